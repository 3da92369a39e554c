#pragma once
// Lobby: the place behind the lobby's screens. The account's heroes stand before a background that the player
// chooses, and answer taps. Screens talk to it through LobbyView.
//
// A hero who stands here has a layer of his own, so that his light falls on nobody else.

#include "engine/effect/world_picture.h"
#include "lobby/LobbyView.h"
#include "lobby/characters/LobbyPlayer.h"
#include "lobby/scene/LobbyCamera.h"
#include "lobby/scene/LobbyFacility.h"

class Lobby : public Component, public LobbyView {
  CLASS(Lobby, Component)

  struct sBGCharInfo {  // where somebody stands
    int32_t Layer = 0;
    Vec3 Pos;  // in the world
    float Scale = 1;
    FIELDS(Layer, Pos, Scale)
    Ref<LobbyPlayer> BGChar;
  };

  Ref<LobbyCamera> lobbyCamera;
  Ref<SceneObject> TfLobbyCamera;           // where the camera stands
  Ref<SceneObject> LobbyBGRoot;             // what the background lies below
  std::vector<sBGCharInfo> ListBGCharInfo;  // the main character's first
  FIELDS(lobbyCamera, TfLobbyCamera, LobbyBGRoot, ListBGCharInfo)

  // --- The lobby
  void InitLobby() override;
  void MoveToLobby() override;
  void EnablePostProcess(bool enable) override;
  void EnableCamera(bool enable) override;

  // --- Its background (lobby_background.cpp)
  void SetBackGround(int32_t lobbythemeid) override;
  void SetBackGroundWithScreenShot() override;
  void SetLobbyBG(bool show) override;
  int32_t GetCurrentBGMID() override { return bgm_; }

  // --- Who stands there
  void ChangeMainChar() override;
  void SetShowLobbyPlayer() override;
  void ShowBgChar(bool show, bool lockShow) override;
  void ShowLobbyPlayerShadow(bool show) override;
  bool IsLobbyPlayerShown() override;
  bool EnterAnimation() override;
  bool IsCharacterAt(Vec2 screenPoint) override { return HeroAt(screenPoint) != nullptr; }

  // --- Rooms of facilities (lobby_rooms.cpp)
  void MoveToFacility(int32_t tableid) override;
  void InitLobbyFacility(const FacilityData& facility) override;
  void ShowRoomEffect(int32_t group, int32_t slot, bool on) override;
  void CompleteFacility(int32_t group, int32_t tableid, bool isOperation) override;
  void SetRoomSound(int32_t group, std::string_view clip) override;
  void FacilityActivation(const FacilityData& facility, Callback<void()> after) override;
  void SetFacilityUpGrade(const FacilityData& facility, Callback<void()> after) override;
  bool FacilityUpgreadFlag() override;
  LobbyFacility* GetLobbyFacility(int32_t group) const;  // null before the first visit

  // --- Rooms that players furnish (furnished_rooms.cpp)
  void MoveToRoom(int32_t tableid) override;
  void ForceToRoom(int32_t tableid) override;
  bool IsSameRoom(int32_t tableid) override { return tableid == mCurRoomTableId; }

  void onCreated() override;
  void onFrame() override;
  void onScreenResized() override { FitPicture(); }
  void onDestroyed() override;

 private:
  bool Receive(sBGCharInfo& stand, const CharData& character);
  void ShowStands(bool show);
  LobbyPlayer* HeroAt(Vec2 screenPoint) const;

  void CreateLobbyBG();
  bool Place(std::string_view background);
  void PlayMusic(int32_t lobbythemeid);
  void FitPicture();
  // What lights a place leaves the heroes alone whom screens show in their pictures.
  void LightOnlyHere(const SceneObject& place) const;

  void HideRooms();
  LobbyFacility* RoomOf(const FacilityData& facility) const;  // null while nobody sees it

  struct WayToRoom;
  Routine OpenRoom(int32_t tableid);
  void StarCloseDoor() { doorIsShut_ = true; }
  void CloseRoom();
  void TurnBack();

  bool mbLockShow = false;
  Ref<SceneObject> LobbyBg;
  Ref<Texture> picture_;      // the player's own, while it is the background
  Ref<WorldPicture> screen_;  // that shows it
  std::vector<Ref<LobbyFacility>> _lobbyfacilitylist;
  int32_t mCurRoomTableId = 0;    // the theme of the room that is open
  std::string mCurRoomSceneName;  // its scene; empty for none
  bool doorIsShut_ = false;
  int32_t bgm_ = LobbyView::GetCurrentBGMID();
};

#pragma once
// FigureRoomScene: a room that players furnish, as it lies on top of the lobby: its figures, its lights, and
// what can be switched on and off in it. Screens ask it for everything and keep nothing of it.
//
//   if (auto* room = FigureRoomScene::Instance()) room->PlacementFigure(tableId, true);
//
// It is built from the account's edit buffers, or from the room of the friend who is visited, and works on
// copies. SaveFigures and SaveLights tell what has become of them.
//
// Who poses a figure calls Take when a touch begins: the room takes hold of what lies there, and it follows
// the touch until that is let go. Of what is selected, a light counts before a bone, that before the figure.

#include "core/device/GameScreenShot.h"
#include "lobby/room/figure/PosableFigure.h"
#include "lobby/room/figure/RoomLight.h"
#include "lobby/scene/LobbyCamera.h"
#include "lobby/scene/RoomScene.h"

class FigureRoomScene : public RoomScene {
  CLASS(FigureRoomScene, RoomScene)

  // --- Set in its scene, beside a GameScreenShot
  Ref<LobbyCamera> RoomCamera;
  Ref<Light> RoomDefaultLight;  // how the player's light shines at first; hidden for good
  Ref<SceneObject> RoomFuncs;   // its children are named as the rows of RoomFunc name their Function
  FIELDS(RoomCamera, RoomDefaultLight, RoomFuncs)

  static FigureRoomScene* Instance() { return s_instance; }  // null outside of rooms

  // --- The room
  Shared<RoomThemeSlotData> RoomSlotData;              // with all functions of its theme, in their order
  void ActiveRoomFunc(const RoomThemeFuncData& data);  // as it says; one of a group is on at a time
  void ResetRoomCamera();

  // --- Its figures. Those that were taken out stay in the list, hidden, for the next time.
  struct sFigureInfo {
    FigureData data;
    Ref<PosableFigure> figure;
  };
  using FigureInfo = std::shared_ptr<sFigureInfo>;
  std::vector<FigureInfo> ListFigureInfo;
  std::vector<FigureInfo> PlacedFigures() const;
  FigureInfo GetPickingFigureInfo() const;                // the one under the touch; null for none
  void PlacementFigure(int32_t tableId, bool placement);  // a row of RoomFigure comes in, or goes

  // --- As the server and the device keep them, as of now
  SharedList<RoomThemeFigureSlotData> SaveFigures();  // those that stand there, numbered from 0
  Block SaveLights() const;

  // --- Posing (posing.cpp). The other figures step back meanwhile.
  bool SetEditMode(const FigureInfo& info);  // begins with it, or goes on; false for one that isn't here
  void EndEditMode();                        // and remembers the pose
  FigureInfo SelectedFigureInfo;             // the last one that was posed
  Ref<EditableBone> SelectedBone;
  Ref<RoomLight> SelectedLight;

  // Ring: of what is selected. Same: what was selected before. OtherFigure: that one is posed now.
  NESTED_ENUM(eTaken, int32_t, Nothing, Ring, Same, Other, OtherFigure)
  eTaken Take();
  void ShowRotAxis(bool show);                                 // the rings of what is selected
  void RotateSelected(RotateAxis::eType slider, float turns);  // by the slider's way: 1 is a whole turn

  // --- What else is done to the figure that is posed
  void SaveSelectedFigureJoints();  // remembers its pose
  void LoadSelectedFigureJoints();  // takes that again
  void ResetSelectedFigure();       // place, pose and face, camera and lights
  // A row of RoomAction: a face, which stays with the figure, or a motion, whose pose it strikes. 0: its face
  // rests.
  void ChangeAction(int32_t tableId);
  void SetCostumeBody(int32_t colorIndex, int32_t flag);  // bits of eCostumeStateFlag

  // --- Pictures (room_pictures.cpp), one at a time and without handles
  Event<bool> OnPostScreenShot;       // whether it was kept
  bool ScreenShot();                  // into the album; false when that is full, which the player is told
  void SetLobbyBGWithScreenShot();    // behind the lobby's characters
  bool SaveScreenShot(int32_t slot);  // of a room that is kept on the device
  static std::string ScreenShotFile(int32_t slot);

  // --- Called by the lobby
  void Init() override;
  Routine LoadFigures() override;

  void onFrame() override;
  void onLateFrame() override;
  void onDestroyed() override;

 private:
  static inline Ref<FigureRoomScene> s_instance;

  void InitFunctions();
  void CreateLights();
  FigureInfo Add(const FigureData& data);  // null when it can't be made
  Vec3 FreePlace(const sFigureInfo& whose) const;
  static void Reset(sFigureInfo& info);

  // --- Posing. None: nobody does.
  enum class eEditType { None, EditWaiting, Moving, Turning };
  void SetEditType(eEditType type);
  void ShowAids(bool show);  // handles and lights, with the other figures in the dark
  SceneObject* Touched(eLayer layer) const;
  void Select(EditableBone* bone, RoomLight* light);  // both null: the whole figure
  SceneObject* Selected() const;
  void Hold(eEditType how);
  void Drag();

  // --- Pictures
  GameScreenShot* BeginPicture(bool isForLobby);  // null when none can be taken
  void ShowHeroes(bool show);
  void OnPicture(bool isKept);
  void OpenAlbumPopup();

  std::vector<Ref<RoomLight>> mListLightObj;
  eEditType EditType = eEditType::None;
  Ref<RotateAxis> heldRings_;
  Vec3 heldAt_;  // the touch in pixels, and how far from the camera it holds
  bool mMakingScreenShot = false;
  bool isForLobby_ = false;  // the picture that is being taken
  DateTime mStartDateTime;
};

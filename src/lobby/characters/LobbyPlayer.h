#pragma once
// LobbyPlayer: a character outside of battles. It stands about, answers taps, greets, and moves its mouth to
// its voice.
//
// Init says who decides what it does: with an animation the character itself, with None a screen that poses
// it. Whatever it does by itself leads back to Idle01.

#include "battle/unit/Unit.h"
#include "engine/model/light.h"
#include "state/records/characters.h"

class LobbyPlayer : public Unit {
  CLASS(LobbyPlayer, Unit)

  // --- Set in its template
  Vec3 LobbyPos{-0.2f, 0, 0.65f};    // where pictures of it are taken, and how high they are
  float LobbyRenderCamSize = 1.05f;  // room for a raised weapon
  std::string ChangeWeaponName;      // of its weapon, for cut-scenes
  float IDLE_INIT_TIME = 15;         // seconds until it first does something else
  float IDLE_TIME_RAND_MIN = 15;
  float IDLE_TIME_RAND_MAX = 35;
  Ref<Light> CharLight;
  FIELDS(LobbyPos, LobbyRenderCamSize, ChangeWeaponName, IDLE_INIT_TIME, IDLE_TIME_RAND_MIN,
         IDLE_TIME_RAND_MAX, CharLight)

  static inline Ref<LobbyPlayer> Main;  // who stands in the lobby; the others are less lively
  int64_t Uid = 0;                      // of the account's character; 0 when it isn't owned

  using Unit::Init;
  void Init(eAnimation animation);
  void Touch();
  bool EnterAnimation();  // false when it has none, hasn't learned it, or a popup hides it
  float NextAniRandTime() const;
  void UpdateLipSync();
  void DressFor(bool battle);  // shows what the costume has for battles alone, or for home alone
  void CharLight_On() { ShowLight(true); }
  void CharLight_Off() { ShowLight(false); }

  // --- Motions of the table. They are spelled in any case.
  using Motion = GameTable::LobbyAnimation::Param;
  static eAnimation BodyOf(const Motion& motion);
  static eFaceAnimation FaceOf(const Motion& motion);
  static bool CanDo(const CharData* character, const Motion& motion);  // some must be learned

  void SetData(int32_t tableId) override;
  void onPhysicsStep() override;

 protected:
  bool InBattle() const override { return false; }

 private:
  void Begin(eAnimation animation, eFaceAnimation face);  // until it ends
  bool HasEnded(eAnimation animation) const;
  void GoOnIdling();
  void HoldPose();
  void ShowLight(bool show);

  eAnimation mCurAni = eAnimation::None;
  float mCheckTime = 0;
  float mAniRandTime = 0;                      // length of the present idle time
  std::vector<const Motion*> mTouchTableList;  // that it may answer taps with
};

namespace GameSupport {

// In its costume, with its weapon put away. A character that isn't owned wears `costumeID`, or its first one.
LobbyPlayer* CreateLobbyPlayer(int32_t tableid, const CharData* charData);
LobbyPlayer* CreateLobbyPlayer(int32_t tableid, int32_t costumeID, const CharData* charData, bool isBook);

}  // namespace GameSupport

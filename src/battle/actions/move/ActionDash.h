#pragma once
// ActionDash: the evade of the defence button: where the stick leads, or backward. It passes through enemies
// and stops before walls.
//
// At the right moment, just before a blow lands or beside a projectile, it turns into the perfect evade and
// time slows down. Out of a flinch it breaks free.

#include "battle/actions/ActionBase.h"
#include "battle/actions/state_machine.h"

class Player;

class ActionDash : public ActionBase {
  CLASS(ActionDash, ActionBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Doing = 1, End = 2)

  bool ShowMeshOnFrontDash = false;  // in truth: it is hidden while it goes forward
  float DashSpeedRatio = 5;          // of the unit's speed; and how far it looks for walls
  float BackDashSpeedRatio = 3;
  float DashTime = 0.2f;
  bool ReleaseSuperArmorAfterCutFrame = false;
  FIELDS(ShowMeshOnFrontDash, DashSpeedRatio, BackDashSpeedRatio, DashTime, ReleaseSuperArmorAfterCutFrame)

  bool BlockEmergencyEvade = false;  // others; the next one fails
  Vec3 Dir;
  float CurDashSpeedRatio = 0;
  eAnimation CurAni = eAnimation::Dash;
  bool IsNoDir = false;  // backward
  float DashDistance = 0;
  float SlowTime = 0;

  bool IsPossibleToDashAttack() const;  // an attack or a blink may follow: it is the first in a row
  void InitChainCount() { mChainCount = 0; }
  float GetEvadeCutFrameLength() const;
  static float SlowDown(const Unit& unit, eAnimation evade);  // time, for a share of that animation

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override;
  void OnCancel() override;

 protected:
  virtual bool ChangeStartState(bool changeAni);
  virtual float StartEvading();  // slows time down and tells for how long
  State mState;
  Ref<Player> mOwnerPlayer;
  bool mEmergencyEvade = false;
  int32_t mChainCount = 0;

 private:
  void ChooseDirection();
  void LeaveImages(float duration, float interval, float fadeout);  // in its way
  void StopBeforeWall();
  void Evade();
  void BreakFree();
  bool GetEvadedProjectile();
  void Step();
  void GiveBack();
  bool reshown_ = false;
};

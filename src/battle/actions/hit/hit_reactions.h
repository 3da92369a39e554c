#pragma once
// The reactions to a hit. ActionHit runs them; nobody commands them.

#include "battle/actions/hit/ActionHit.h"
#include "battle/actions/state_machine.h"

// Flinches.
class HitNormal : public ActionHitBase {
  CLASS(HitNormal, ActionHitBase)
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override { OnStart(std::move(param)); }
};

// Flies, falls, may bounce, and lies. Hits in the air keep it there; a blow downward brings it to the ground.
class HitFloat : public ActionHitBase {
  CLASS(HitFloat, ActionHitBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Float = 1, Fall = 2, FloatEnd = 3, Bounding = 4, DownIdle = 5,
              End = 6)

  bool IsLying() const { return m_state_.Is(eState::DownIdle); }
  void SetDownIdleTime(float time) { mDownIdleTime_ = time; }  // of this launch

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void Launch();
  void Advance();
  State m_state_;
  eState mNextFallState_ = eState::FloatEnd;
  float mDownIdleTime_ = 0.5f;
};

// Is knocked down and lies for the unit's DownDuration.
class HitDown : public ActionHitBase {
  CLASS(HitDown, ActionHitBase)
  NESTED_ENUM(eState, int32_t, Start = 0, Idle = 1, Hit = 2, End = 3)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  static constexpr float END_TIME = 3;
  State m_state_;
  float m_checkEndTime_ = 0;
  bool m_delayedStart_ = false;  // it hasn't landed yet
};

// Is thrown back, and down when its kind falls.
class HitKnockBack : public ActionHitBase {
  CLASS(HitKnockBack, ActionHitBase)
  NESTED_ENUM(eState, int32_t, Start = 0, DownIdle = 1, DownHit = 2, End = 3)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnCancel() override;

 private:
  static constexpr float DOWN_IDLE_TIME = 1;
  State m_state_;
  float m_downTime_ = 0;
};

// Stands helpless for the unit's stunDuration. A hit wakes it, unless it is groggy.
class HitStun : public ActionHitBase {
  CLASS(HitStun, ActionHitBase)

  void Terminate();
  void ChangeDuration(float duration);

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void GiveBack();
  float mOriginalDuration_ = 0;
  float mReduceTime_ = 0;
  bool mGroggy_ = false;
  bool paused_ = false;  // the input is, by this
};

// Gets up.
class HitStandUp : public ActionHitBase {
  CLASS(HitStandUp, ActionHitBase)
  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
};

#pragma once
// ActionHit: what a unit does when it is hit. The attack chooses a reaction (hit_reactions.h), and getting up
// follows where it must. A further hit goes to the reaction that runs, or begins a new one, as the unit's
// kind decides.
//
// In the air a unit doesn't die: it falls first.

#include <array>

#include "battle/actions/ActionBase.h"

class HitFloat;
class HitStun;
class ActionHit;

// The blade sticks for an instant, when the one who is hit has got into his pose.
Routine HoldAfterHit(Ref<Unit> unit, eAnimation pose, bool isCritical);

// What all reactions do: the effect of the hit, its animation, and a short pause for both.
class ActionHitBase : public ActionBase {
  CLASS(ActionHitBase, ActionBase)

  Ref<ActionHit> Parent;  // of a reaction

  void OnStart(ActionParamPtr param) override;
  void OnUpdating(ActionParamPtr param) override;
  void OnCancel() override;

 protected:
  std::shared_ptr<ActionParamHit> m_hitParam;
  eAnimation m_hitAni = eAnimation::None;

  void StartCheckPauseFrame();
  Unit* attacker() const { return m_hitParam ? m_hitParam->attacker.get() : nullptr; }

 private:
  void PlayEffect();
};

class ActionHit : public ActionHitBase {
  CLASS(ActionHit, ActionHitBase)

  NESTED_ENUM(eState, int32_t, None = -1, Normal = 0, Float = 1, Down = 2, KnockBack = 3, Stun = 4,
              StandUp = 5, Die = 6, Abnormal = 7)
  eState State = eState::Normal;

  bool IsDownState() const;  // it was thrown and lies now
  HitStun* GetCurrentStunHitOrNull() const;
  HitFloat* GetCurrentFloatHitOrNull() const;

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnUpdating(ActionParamPtr param) override;
  void OnEnd() override;
  void OnCancel() override;

 private:
  void Choose();
  void Begin(eState state);
  ActionHitBase* running() const { return reactions_[running_]; }

  std::array<Ref<ActionHitBase>, 6> reactions_;  // by State
  size_t running_ = 0;
  bool standsUp_ = false;
  bool mSkipUpdate_ = false;  // it shrugged it off
};

#pragma once
// ActionHit: what a unit does when it is hit. The attack chooses one of the reactions; a further hit goes to
// the reaction that runs, or begins a new one, as the unit's kind decides.

#include "battle/actions/ActionBase.h"

class ActionHitBase : public ActionBase {
  CLASS(ActionHitBase, ActionBase)
};

class ActionHit : public ActionHitBase {
  CLASS(ActionHit, ActionHitBase)

  NESTED_ENUM(eState, int32_t, None = -1, Normal = 0, Float = 1, Down = 2, KnockBack = 3, Stun = 4,
              StandUp = 5, Die = 6, Abnormal = 7)
  eState State = eState::Normal;

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
};

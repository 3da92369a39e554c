#pragma once
// ActionRandomAttack: one blow, by chance, each time.

#include "battle/actions/attack/ActionComboAttack.h"

class ActionRandomAttack : public ActionComboAttack {
  CLASS(ActionRandomAttack, ActionComboAttack)

  void ChangeEndUpdateTime();  // it ends at its cut frame instead, counted anew from now while that is ahead

  Routine UpdateAction() override;
  bool IsLastAttack() const override { return true; }
  float GetAtkRange() override { return 20; }

 protected:
  eAnimation GetCurAni() override;
  void PlayAttack() override;

 private:
  float mCheckEndUpdateTime_ = 0;
};

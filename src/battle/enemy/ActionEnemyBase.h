#pragma once
// ActionEnemyBase: what actions of monsters are known by, also when the monster fights for a player.

#include "battle/actions/ActionBase.h"

class ActionEnemyBase : public ActionBase {
  CLASS(ActionEnemyBase, ActionBase)

  virtual void ExecuteBattleOption(eBOTimingType /*timingType*/, bool /*isProjectile*/) {}
};

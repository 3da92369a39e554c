#pragma once
// PlayerMinion: a monster that fights for whoever summoned it.

#include "battle/unit/Unit.h"

class PlayerMinion : public Unit {
  CLASS(PlayerMinion, Unit)

  Ref<Unit> Owner;
  bool SummoningMinion = false;  // those that it has summoned itself are out
  void SetMinionAttackPower(int32_t ownerLayer, float attackPower);
};

#pragma once
// PlayerMinion: a monster that fights for whoever summoned it.

#include "battle/unit/Unit.h"

class PlayerMinion : public Unit {
  CLASS(PlayerMinion, Unit)

  Ref<Unit> Owner;
  bool SummoningMinion = false;  // those that it has summoned itself are out
  void SetMinionAttackPower(int32_t ownerLayer, float attackPower);

  // --- Out of the dark, and back into it
  void Appear();
  float Vanish();  // gives the seconds that it takes; its caller deactivates it then
};

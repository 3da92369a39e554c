#include "battle/player/PlayerMinion.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerMinion)
void PlayerMinion::SetMinionAttackPower(int32_t ownerLayer, float attackPower) {}

#include "battle/player/PlayerMinion.h"

#include "core/util/scene_objects.h"

REGISTER_CLASS(PlayerMinion)

void PlayerMinion::SetMinionAttackPower(int32_t ownerLayer, float power) {
  const bool isPlayers = ownerLayer == toNumber(eLayer::Player);
  Utility::SetLayer(object(), isPlayers ? eLayer::PlayerClone : eLayer::EnemyClone, true);
  attackPower = power + power * (Owner ? Owner->IncreaseSummonsAttackPowerRate : 0);
}

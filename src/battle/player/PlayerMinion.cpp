#include "battle/player/PlayerMinion.h"

#include "core/util/scene_objects.h"

REGISTER_CLASS(PlayerMinion)

void PlayerMinion::SetMinionAttackPower(int32_t ownerLayer, float power) {
  const bool isPlayers = ownerLayer == toNumber(eLayer::Player);
  Utility::SetLayer(object(), isPlayers ? eLayer::PlayerClone : eLayer::EnemyClone, true);
  attackPower = power + power * (Owner ? Owner->IncreaseSummonsAttackPowerRate : 0);
}

static constexpr Color kDark{0.169f, 0, 0.47f, 1};

void PlayerMinion::Appear() {
  PlayAniImmediate(eAnimation::Appear);
  StartDissolve(0.5f, true, kDark);
}

float PlayerMinion::Vanish() {
  StopBT();
  const float length = PlayAniImmediate(eAnimation::Die);
  StartDissolve(length, false, kDark);
  return length;
}

#include "battle/world/navigators.h"

#include "battle/player/Player.h"

REGISTER_CLASS(EnemyNavigator)
REGISTER_CLASS(BattleAreaNavigator)

bool EnemyNavigator::HasTarget() const { return Target; }

void EnemyNavigator::Init(Player* owner, const Color& defaultColor, float y) {
  mOwner = owner;
  mDefaultColor = defaultColor;
  mRelativePos = {0, y, 0.5f};
  SetTarget(nullptr);
}

void EnemyNavigator::SetTarget(Unit* target) { Target = target; }

void BattleAreaNavigator::Init(Player* owner) {
  mOwner = owner;
  Show(false);
}

void BattleAreaNavigator::SetNextBattleArea(const Vec3& pos) {
  Dest = pos;
  Show(true);
}

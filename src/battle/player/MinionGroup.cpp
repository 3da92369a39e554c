/*
 * Keeps a pool of minions for one owner, which are made once and then sent into play and taken out
 * of it again and again. Make has to fill the pool before Appear, which places only what is
 * already there around the middle of the enemies.
 */
#include "battle/player/MinionGroup.h"

#include "battle/player/PlayerMinion.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/math/random.h"

void MinionGroup::Make(int32_t count, int32_t monster, Unit* owner) {
  while (std::ssize(minions_) < count) {
    PlayerMinion* minion = GameSupport::CreatePlayerMinion(monster, owner);
    if (!minion) return;
    minions_.push_back(minion);
  }
}

void MinionGroup::Appear(Unit& owner, int32_t count, float power) {
  Deactivate();
  const World* world = World::Instance();
  if (!world || !world->EnemyMgr) return;
  const Vec3 center = world->EnemyMgr->GetCenterPosOfEnemies(&owner);
  // Whole steps of a tenth from -3 to 3: a draw of 17 moves the minion by 1.7.
  const auto aside = [] { return static_cast<float>(random::inclusive(-30, 30)) / 10; };
  for (PlayerMinion* minion : std::vector(minions_)) {
    // An empty entry uses up its turn as well: with a count of 3 and the second entry empty, two
    // minions appear.
    if (--count < 0) return;
    if (!minion) continue;
    const float x = center.x + aside(), z = center.z + aside();
    minion->SetInitialPosition({x, owner.posOnGround.y, z}, owner.object()->worldRotation(), 1);
    minion->SetMinionAttackPower(owner.object()->layer(), power);
    minion->Activate();
    minion->StartBT();
    minion->Appear();
  }
}

float MinionGroup::Vanish() {
  float longest = 0;
  for (PlayerMinion* minion : minions_)
    if (minion && minion->IsActivate()) longest = std::max(longest, minion->Vanish());
  return longest;
}

void MinionGroup::Deactivate() {
  for (PlayerMinion* minion : std::vector(minions_)) {
    if (!minion) continue;
    minion->StopBT();
    minion->Deactivate();
  }
}

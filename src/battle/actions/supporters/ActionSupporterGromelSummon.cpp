#include "battle/actions/supporters/ActionSupporterGromelSummon.h"

#include "battle/player/PlayerMinion.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/math/random.h"

REGISTER_CLASS(ActionSupporterGromelSummon)

void ActionSupporterGromelSummon::LoadAfterEnemyMgrInit() {
  constexpr int32_t kMonster = 16;
  const World* world = World::Instance();
  const auto enemies = world ? world->GetEnemyCounts() : std::nullopt;
  if (!enemies) return;
  const int32_t count = world->IsArena() ? 1 : enemies->AtOnce();
  while (std::ssize(mListMinion) < count) {
    PlayerMinion* minion = GameSupport::CreatePlayerMinion(kMonster, m_owner);
    if (!minion) return;
    mListMinion.push_back(minion);
  }
}

// --- Coming

void ActionSupporterGromelSummon::Begin() {
  StartSummon(static_cast<int32_t>(m_owner->GetEnemyListByAbnormalAttr(EAttackAttr::FIRE).size()));
}

void ActionSupporterGromelSummon::StartSummon(int32_t minionCount) {
  AllMinionDeactivate();
  const World* world = World::Instance();
  if (!world || !world->EnemyMgr) return;
  const Vec3 center = world->EnemyMgr->GetCenterPosOfEnemies(m_owner);
  for (PlayerMinion* minion : std::vector(mListMinion)) {
    if (--minionCount < 0) return;
    if (minion) Appear(*minion, center);
  }
}

void ActionSupporterGromelSummon::Appear(PlayerMinion& minion, const Vec3& center) {
  const auto aside = [] { return static_cast<float>(random::inclusive(-30, 30)) / 10; };
  const float x = center.x + aside(), z = center.z + aside();
  minion.SetInitialPosition({x, m_owner->posOnGround.y, z}, m_owner->object()->worldRotation(), 1);
  minion.SetMinionAttackPower(m_owner->object()->layer(), SkillPower());
  minion.Activate();
  minion.StartBT();
  minion.Appear();
}

// --- Going

Routine ActionSupporterGromelSummon::Run() {
  constexpr float mDuration = 20;
  for (; !reached(m_checkTime, mDuration); m_checkTime += time::kPhysicsStep) co_await nextPhysicsStep();
  const World* world = World::Instance();
  if (world && !world->IsOver())
    if (const float length = Vanish(); length > 0) co_await seconds(length);
  AllMinionDeactivate();
}

float ActionSupporterGromelSummon::Vanish() {
  float longest = 0;
  for (PlayerMinion* minion : mListMinion)
    if (minion && minion->IsActivate()) longest = std::max(longest, minion->Vanish());
  return longest;
}

void ActionSupporterGromelSummon::OnCancel() {
  Super::OnCancel();
  AllMinionDeactivate();
}

void ActionSupporterGromelSummon::AllMinionDeactivate() {
  for (PlayerMinion* minion : std::vector(mListMinion)) {
    if (!minion) continue;
    minion->StopBT();
    minion->Deactivate();
  }
}

/*
 * Shows one minion for each burning enemy, out of a group made beforehand in
 * LoadAfterEnemyMgrInit. Run holds them for their time and lets them vanish, while a cancel
 * removes them at once.
 */
#include "battle/actions/supporters/ActionSupporterGromelSummon.h"

#include "battle/world/World.h"

REGISTER_CLASS(ActionSupporterGromelSummon)

void ActionSupporterGromelSummon::LoadAfterEnemyMgrInit() {
  constexpr int32_t kMonster = 16;
  const World* world = World::Instance();
  const auto enemies = world ? world->GetEnemyCounts() : std::nullopt;
  // Without enemy counts no minions are made here.
  if (enemies) mListMinion.Make(world->IsArena() ? 1 : enemies->AtOnce(), kMonster, m_owner);
}

void ActionSupporterGromelSummon::Begin() {
  const auto burning = m_owner->GetEnemyListByAbnormalAttr(EAttackAttr::FIRE).size();
  mListMinion.Appear(*m_owner, static_cast<int32_t>(burning), SkillPower());
}

Routine ActionSupporterGromelSummon::Run() {
  constexpr float mDuration = 20;
  for (; !reached(m_checkTime, mDuration); m_checkTime += time::kPhysicsStep) co_await nextPhysicsStep();
  const World* world = World::Instance();
  // Once the fight is over they go without the vanishing.
  if (world && !world->IsOver())
    if (const float length = mListMinion.Vanish(); length > 0) co_await seconds(length);
  mListMinion.Deactivate();
}

void ActionSupporterGromelSummon::OnCancel() {
  Super::OnCancel();
  mListMinion.Deactivate();
}

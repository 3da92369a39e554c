/*
 * Gives an action one BOEnemy per set id and fires them by timing. Init shares each with the
 * enemy's ListBO, while a set added later through AddBOSet belongs to the action alone.
 */
#include "battle/enemy/ActionEnemyBase.h"

#include "battle/enemy/Enemy.h"

REGISTER_CLASS(ActionEnemyBase)
REGISTER_CLASS(ActionEnemyAttackBase)
REGISTER_CLASS(ActionEnemyCounterAttackBase)

void ActionEnemyBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  mOwnerEnemy = dynamic_cast<Enemy*>(m_owner.get());
  mListBO.clear();
  for (const int32_t setId : BOSetIds) {
    const auto options = AddBOSet(setId);
    if (mOwnerEnemy) mOwnerEnemy->ListBO.push_back(options);  // for what else happens to it
  }
}

void ActionEnemyBase::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ExecuteBattleOption(eBOTimingType::Use, false);
}

void ActionEnemyBase::OnCancel() {
  using enum Unit::eSuperArmor;
  if (mOwnerEnemy) {
    // With shield left, a level up to Lv2 becomes Lv2; without shield it becomes None.
    const bool isShielded = mOwnerEnemy->curShield > 0 && mOwnerEnemy->CurrentSuperArmor <= Lv2;
    mOwnerEnemy->ForceSetSuperArmor(isShielded ? Lv2 : None);
  }
  Super::OnCancel();
}

std::shared_ptr<BOEnemy> ActionEnemyBase::AddBOSet(int32_t setId) {
  return mListBO.emplace_back(std::make_shared<BOEnemy>(setId, m_owner));
}

void ActionEnemyBase::ExecuteBattleOption(eBOTimingType timingType, bool isProjectile) {
  // Runs over a copy, because an option may add to mListBO and so invalidate the loop.
  for (const auto& options : std::vector(mListBO)) options->Execute(timingType, 0, isProjectile, false);
}

#pragma once
// ActionEnemyBase: what a monster does, also when it fights for a player. It carries battle options of its
// own: they fire when it starts, and those of an attack when it hits.
//
// An end or a cancel leaves nothing behind: no invincibility, no lock, no switched-off collision.

#include "battle/actions/ActionBase.h"
#include "battle/buffs/options/option_sources.h"

class Enemy;

class ActionEnemyBase : public ActionBase {
  CLASS(ActionEnemyBase, ActionBase)

  std::vector<int32_t> BOSetIds;
  FIELDS(BOSetIds)

  void Init(int32_t tableId, const SkillRows& listAddCharSkillParam) override;
  void OnStart(ActionParamPtr param) override;
  void OnCancel() override;  // its super armour ends, but for that of a shield
  virtual void ExecuteBattleOption(eBOTimingType timingType, bool isProjectile);
  std::shared_ptr<BOEnemy> AddBOSet(int32_t setId);

 protected:
  Ref<Enemy> mOwnerEnemy;  // none when it fights for a player
  std::vector<std::shared_ptr<BOEnemy>> mListBO;
};

// Attacks: they get the enemy's options that fire on a hit.
class ActionEnemyAttackBase : public ActionEnemyBase {
  CLASS(ActionEnemyAttackBase, ActionEnemyBase)
};

// A guard: a hit sets it off instead of hurting.
class ActionEnemyCounterAttackBase : public ActionEnemyAttackBase {
  CLASS(ActionEnemyCounterAttackBase, ActionEnemyAttackBase)
};

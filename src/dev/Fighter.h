#pragma once
// Fighter: a unit for trying out fights. It strikes all whose layer is hostile to its own, and reacts to hits
// as heroes and enemies do. Its numbers are its own, not a table's.

#include <functional>

#include "battle/unit/Unit.h"

class Fighter : public Unit {
  CLASS(Fighter, Unit)

  float life = 1000;
  float shield = 0;
  bool immune = false;                          // to launches, knock-downs and the like
  std::function<void(eBOTimingType)> onOption;  // its battle options
  FIELDS(life, shield)

  void SetData(int32_t tableId) override;
  Units GetEnemyList(bool onlyEnemy) override;
  Colliders GetEnemyColliderList() override { return GetTargetColliderList(false); }
  Colliders GetTargetColliderList(bool onlyMainCollider) override;
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) override;
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist, bool skipHasShieldTarget,
                                      bool onlyAir) override;
  void ExecuteBattleOption(eBOTimingType timing, int32_t, bool, bool, Projectile*) override {
    if (onOption) onOption(timing);
  }
  bool IsImmuneFloat() const override { return immune; }
  bool IsImmuneDown() const override { return immune; }
  bool IsImmuneKnockback() const override { return immune; }
  // Reacts as heroes and enemies do: commands `Hit`, or tells the reaction that runs.
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
};

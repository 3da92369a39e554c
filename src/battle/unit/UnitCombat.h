#pragma once
// UnitCombat: whom a unit strikes, and what a hit does to it.
//
// The road of a hit: a frame of an animation calls OnAttack, which tells the world. The world finds who
// stands in the way and calls OnHit of each; that one loses life and shield, and its kind makes it react.
// Then the world tells the attacker with OnSuccessAttack. A projectile takes the same road by OnFire and
// OnProjectileHit.
//
// Lists of targets are the caller's own. A hit may kill, hide or destroy anybody: look again after each call.

#include "battle/unit/UnitLooks.h"
#include "core/enums/battle_options.h"

namespace engine {
class ParticleSystem;
}
struct BaseEvent;
struct BuffEvent;
struct AttackEvent;

class UnitCombat : public UnitLooks {
  CLASS(UnitCombat, UnitLooks)

  using Units = std::vector<Ref<Unit>>;
  using Colliders = std::vector<Ref<UnitCollider>>;

  // --- Whom it may strike. Heroes and enemies answer these; others strike nobody.
  virtual Colliders GetTargetColliderList(bool /*onlyMainCollider*/) { return {}; }
  virtual Colliders GetTargetColliderListByAround(const Vec3& /*pos*/, float /*radius*/,
                                                  bool /*onlyMainCollider*/) {
    return {};
  }
  virtual UnitCollider* GetMainTargetCollider(bool /*onlyEnemy*/, float /*checkDist*/ = 0,
                                              bool /*skipHasShieldTarget*/ = false,
                                              bool /*onlyAir*/ = false) {
    return nullptr;
  }
  virtual UnitCollider* GetRandomTargetCollider(bool /*onlyEnemy*/) { return nullptr; }
  virtual UnitCollider* GetRandomTargetColliderByAround(float /*radius*/) { return nullptr; }
  virtual Units GetEnemyList(bool /*onlyEnemy*/) { return {}; }
  virtual Units GetEnemyListByAbnormalAttr(EAttackAttr /*attr*/) { return {}; }
  virtual Colliders GetEnemyColliderList() { return {}; }

  virtual void SetMainTarget(Unit* target);
  virtual void Retarget();
  void SetListTarget(const Units& targets);
  void RemoveTarget(Unit* target);
  void SetEvadedTarget(Unit* target);
  bool HasHitTarget() const { return !listHitTarget.empty(); }
  Unit* GetAliveHitTarget() const;

  // --- How they stand to each other
  UnitCollider* GetNearestColliderFromPos(const Vec3& pos) const;
  Vec3 GetTargetCapsuleEdgePos(Unit* target) const;  // the point of its surface that faces this unit
  float GetDistance(Unit* target) const;             // to its surface
  bool IsTargetInAttackRange(const UnitCollider* hitCollider, eAttackDirection atkDir, float angle,
                             float atkRange) const;
  bool CheckTargetDist(eActionCommand actionCommand, float f);       // in reach of that action, times f
  void SortTargetColliderListByNearDistance(Colliders& list) const;  // near and ahead come first
  void SortTargetListByNearDistance(Units& list) const;

  // Attackers share out eight places around their target; a place is free again when its holder returns it,
  // dies or leaves.
  Vec3 GetTargetDirection(Unit* target, int32_t* selectedIndex);  // takes one
  Vec3 GetTargetDirection(Unit* target, int32_t index) const;
  void ReturnTargetDirection(Unit* target, int32_t index);

  // --- Striking
  virtual bool OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk);
  virtual bool OnAttackOnEndAction(AniEventPtr evt);
  virtual bool OnFire(AniEventPtr evt);
  virtual void OnProjectileHit(Projectile* projectile, UnitCollider* targetCollider, bool notAniEventAtk);
  virtual void OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                               bool isProjectile, bool isCritical, Projectile* projectile);
  virtual void OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                  bool isProjectile, bool isCritical, Projectile* projectile);
  virtual Unit* GetShooter() { return self(); }  // whose shots these are: a drone's are its owner's
  virtual void ClearCombo() {}
  virtual float GetUltimateSkillDefaultAtkPower() { return attackPower; }
  void SetAttackPower(float power) { attackPower = power; }

  // --- Being hit. True when this hit broke the shield.
  virtual bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
                     bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill);
  float CalcDamage(Unit* attacker, eToExecuteType toExecuteType, float damage, bool& isCritical,
                   bool isRangeAttack, bool skipCritical, Projectile* projectile, bool isUltimateSkill);
  virtual bool IsMeleeTarget() const { return true; }  // else only projectiles and chosen hits reach it
  virtual bool IsImmuneFloat() const { return false; }
  virtual bool IsImmuneDown() const { return false; }
  virtual bool IsImmuneKnockback() const { return false; }
  virtual bool IsImmunePulling() const { return false; }
  virtual bool IsAttackImpossible() const { return false; }
  virtual eKnockBackType GetKnockBackType() const { return eKnockBackType::Normal; }
  eAnimation GetHitAni(eHitDirection hitDir) const;
  void RemoveHitTarget();
  void UpdateTargetHp(Unit* target);

  // A hit holds both for some frames of real time, 30 a second.
  void StartPauseFrame(bool isCritical, float pauseFrame, bool isAttacker);
  void StopPauseFrame();

  // --- Life, skill points, shield. What changes is shown, too.
  virtual float GetMaxHp() { return 0; }
  virtual void AddHp(eToExecuteType toExecuteType, float add);
  virtual void AddHpPercentage(eToExecuteType toExecuteType, float addPercentage);  // of all life
  virtual void AddHpPerCost(eToExecuteType toExecuteType, float addPercentage);     // of what it has lost
  virtual void SubHp(float damage, bool isCritical);
  virtual bool SubShield(float sub);
  virtual void EndDotShieldDmg() {}
  virtual void UseSp(float sp, bool decrease);
  virtual void SpRegenIncRate(float /*value*/) {}

  virtual void LoadShieldEffects() {}
  virtual void BreakShield();
  virtual void UpdateShieldGauge() {}
  virtual void StunAfterShieldBreak() {}
  void ChargeShield();
  void ChargeShieldImmediate();

  // --- Marks and abnormal states
  void SetMarkingType(eMarkingType type, float value1, float value2, float value3, int32_t effId);
  void AddAbnormalAttr(EAttackAttr attr);  // each one is taken back once
  void RemoveAbnormalAttr(EAttackAttr attr);
  bool IsCurrentAbnormalAttr(EAttackAttr attr) const;

  // --- Super armour: Lv1 and Lv2 take hits without a reaction, Invincible takes none. A raise gives a number
  // that takes it back, once; 0 when nothing was raised. A unit with a shield stays at Lv2.
  eSuperArmor CurrentSuperArmor = eSuperArmor::None;  // others
  eSuperArmor BeforeSuperArmor = eSuperArmor::None;   // others
  uint32_t SetSuperArmor(eSuperArmor newSuperArmor);
  void RestoreSuperArmor(uint32_t changedSuperArmorId);
  void ForceSetSuperArmor(eSuperArmor superArmor);

 protected:
  // Effects of its own, loaded by its kind.
  Ref<ParticleSystem> m_psHit;
  Ref<ParticleSystem> m_psShieldOnHit;
  Ref<ParticleSystem> m_psShieldBreak;
  Ref<ParticleSystem> m_psShieldAttack;
  std::vector<EAttackAttr> mListCurrentAbnormalAttr;
  RoutineHandle m_crRestoreShield_;  // a broken one comes back

  // Those of `layers` that may be hit, without scenery.
  static Colliders CollidersAround(const Vec3& pos, float radius, uint32_t layers, bool onlyMainCollider);

  void PlayHitEffect();
  void PlayShieldEffect(ParticleSystem* ps);

 private:
  struct Place {  // around this unit
    Ref<Unit> usingUnit;
    bool used = false;
  };
  std::array<Place, 8> m_directions_;
  uint32_t mCreatedSuperArmorId_ = 0;
  RoutineHandle m_crPauseFrame_;

  void ExecuteAttackOptions(const AniEventPtr& evt, bool isSkill, int32_t actionTableId, bool isProjectile,
                            bool isCritical, Projectile* projectile);
  Routine PauseFrame(float frames);
  void EndPauseFrame();
  Routine CheckRestoreShild();
  void Flash(Callback<void()> callbackOnEnd);

  // Options that fire when it is hit may strike back, at one who does the same. So none fires within another.
  void RunHitOptions(eBOTimingType timingType);
  bool runsHitOptions_ = false;

  // The steps of OnHit.
  struct Hit;
  bool IsBlocked(const Hit& hit) const;
  bool Shatter(const Hit& hit);
  void FreezeBy(const sAniEvent& kind);
  void TakeDamage(const Hit& hit, float damage, bool isCritical);
  void TurnToAttacker();
  void GiveHpToAttacker(const Hit& hit, float damage);
  void ShowHit(eHitState hitState, bool isShaken);
  friend class Unit;
};

#pragma once
// GimmickObject: a hazard of the level. It strikes whoever touches it, and whoever breaks it; after a strike
// it is gone, unless it stays.

#include "battle/scenery/EnvObject.h"

class GimmickObject : public EnvObject {
  CLASS(GimmickObject, EnvObject)

  NESTED_ENUM(eAttackTiming, int32_t, None = 0, OnEnter = 1, OnStay = 2)
  NESTED_ENUM(eCollisionCheckLayer, int32_t, None = 0, Player = 1, Enemy = 2, All = 3)
  NESTED_ENUM(eDamageType, int32_t, Absolute = 0,
              Relative = 1)  // Relative: a share of the target's whole life

  eAttackTiming AttackTiming = eAttackTiming::None;  // None: it takes no hits either
  eCollisionCheckLayer ColCheckLayer = eCollisionCheckLayer::Player;
  bool KeepAlive = false;
  float Tick = 0;  // seconds between the strikes on those who stay in it
  eDamageType DamageType = eDamageType::Absolute;
  float Damage = 10;
  bool OnlyDamage = false;  // nobody flinches
  FIELDS(AttackTiming, ColCheckLayer, KeepAlive, Tick, DamageType, Damage, OnlyDamage)

  bool OnEnter(Unit* target);  // true when it struck

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void Activate() override;
  bool IsMeleeTarget() const override { return false; }
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;

  void onPhysicsStep() override;
  void onContactBegin(const Contact& contact) override;
  void onContactStay(const Contact& contact) override;
  void onContactEnd(const Contact&) override {}
  void onTriggerBegin(Collider& other) override;
  void onTriggerStay(Collider& other) override;

 private:
  void Strike(Unit& target);
  float mCheckTime_ = 0;  // seconds since its last strike
};

#pragma once
// Enemy: a monster or a boss of a stage. Its numbers come from its row, its decisions from its behaviour
// tree, its deeds are actions in its template.
//
// The registry makes all enemies at the start of a stage and keeps them hidden; spawn points activate them,
// and who has died and faded out may come again. So what a life changes, Reborn sets back.
//
// A shield gives super armour. When it breaks, it stuns. A boss may have a second form, ChangeEnemy, that
// takes its place when it dies. A second body, its child, does what it does.

#include "assets/tables/battle_sheets.h"
#include "battle/enemy/BTBase.h"
#include "battle/unit/Unit.h"
#include "engine/model/renderer.h"

class BattleSpawnPoint;
class BOEnemy;
class EnemyMesh;
class UIBoss;

class Enemy : public Unit {
  CLASS(Enemy, Unit)

  NESTED_ENUM(eShieldBreakEffectType, int32_t, None = 0, Stun = 1, Groggy = 2, Nothing = 3)

  // --- Set in the template
  float dissolveDuration = 0.7f;  // seconds in which the dead fade; 0: they are gone at once
  Vec3 addHpPos;                  // of the life bar above it; the second while it lies
  Vec3 addHpLyingPos;
  std::vector<Ref<Renderer>> ChangeMtrlMesh;  // those that take the row's texture; none: all
  std::vector<int32_t> BOSetIds;
  FIELDS(dissolveDuration, addHpPos, addHpLyingPos, ChangeMtrlMesh, BOSetIds)

  // --- What it is
  const sheets::Monster::Param* data = nullptr;
  std::vector<std::shared_ptr<BOEnemy>> ListBO;
  std::vector<Ref<EnemyMesh>> ListEnemyMesh;  // pieces that can come off
  EnemyMesh* GetEnemyMeshByName(std::string_view name) const;
  void AddBOSet(int32_t setId);  // to its attacks when it fires on hits, else to itself

  // --- Where it comes from, and what comes after it
  Ref<BattleSpawnPoint> myBattleSpawnPoint;
  Ref<Enemy> ChangeEnemy;
  bool IsSummonEnemy = false;   // another unit called it
  bool IsSpawnCounted = false;  // the registry counts it; given back once, when it leaves
  bool SummoningMinion = false;
  std::vector<Ref<Enemy>> ListMinion;  // whom it summoned
  bool IsAllMinionDead() const;
  virtual void SetParent(Enemy* parent);  // it hangs on that one
  void SetChild(Enemy* child) { this->child = child; }

  // --- Set-up and life
  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  void LoadHUDUI() override;
  void LoadShieldEffects() override;
  void Activate() override;
  void Deactivate() override;
  void Reborn() override;
  void OnDie() override;  // it fades and leaves
  void DropItem() override;
  void Pause() override;
  void Resume() override;
  void Show() override;
  void Hide() override;
  void onPhysicsStep() override;

  // --- Whom it goes for
  bool LockTarget = false;  // it keeps its main target
  BTBase::eTargetOnStart GetTargetOnStart() const;
  Colliders GetTargetColliderList(bool onlyMainCollider) override;
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) override;
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist = 0, bool skipHasShieldTarget = false,
                                      bool onlyAir = false) override;
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override;
  Units GetEnemyList(bool onlyEnemy) override;
  Colliders GetEnemyColliderList() override;
  bool IsAttackImpossible() const override;

  // --- Events and options
  bool OnEvent(BaseEvent& evt) override;
  void ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipWeaponBO, Projectile* projectile) override;
  bool OnAttack(AniEventPtr evt, float atkRatio, bool notAniEventAtk) override;
  bool OnChangeColor(float duration, Color startColor, Color endColor) override;

  // --- Being hit
  bool OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
             bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) override;
  bool IsImmuneFloat() const override;
  bool IsImmuneDown() const override;
  bool IsImmuneKnockback() const override;
  bool IsImmunePulling() const override;
  eKnockBackType GetKnockBackType() const override;
  std::optional<Vec3> IsCollisionWall(const Vec3& startPos, const Vec3& endPos) override;

  // --- Life and shield; what changes is shown
  void AddHp(eToExecuteType toExecuteType, float add) override;
  void AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) override;
  void AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) override;
  void SubHp(float damage, bool isCritical) override;
  bool SubShield(float sub) override;
  void EndDotShieldDmg() override;
  void UpdateShieldGauge() override;
  void StunAfterShieldBreak() override;

  void ReportBossDeath(float cutSceneDuration);  // to the world: a boss without a second form has fallen

 protected:
  void SetStats();

 private:
  void InitActions();
  void StartDropItem();
  Routine UpdateDissolve();
  Routine UpdateColor(float duration, Color from, Color to);
  void ShowOnGauge();  // a boss on that of the screen

  // --- What a hit leads to
  void React(const sAniEvent& blow, Unit& attacker, bool isBroken, eHitState hitState);
  void Flinch(Unit& attacker);
  void BeginHit();  // the reaction to the last hit
  void DieAtOnce();
  void Stun(Unit* attacker, int32_t hitEffectId, float cutFrameLength, eHitState hitState,
            EAttackAttr attribute, bool isCritical);
  bool StunsWhenBroken() const;
  void ChargeShieldAgain();
  Routine ChargingShield();
  Routine UpdateAggro(Ref<Unit> attacker);

  std::vector<std::shared_ptr<BOEnemy>> rowOptions_;  // of ListBO
  std::shared_ptr<ActionParamHit> mActionParamHit_;   // filled again for each hit
  Ref<UIBoss> bossIcon_;
  float m_atkImpossibleTime_ = 0;  // seconds until its tree may attack
  bool mStartDieDissolve_ = false;
  RoutineHandle m_crChargeShield_;
  RoutineHandle mCrAggro_;
};

#pragma once
// PlayerTargets: whom a character goes for, and the arrows that show the way: to enemies, gates, things to be
// defended, and the next area.
//
// The main target is marked. It stays until it falls, the player steers, or 3 seconds pass without an attack;
// with automatic targeting each attack looks for the nearest one.

#include "battle/player/PlayerWeapons.h"

class BattleAreaNavigator;
class EnemyNavigator;

class PlayerTargets : public PlayerWeapons {
  CLASS(PlayerTargets, PlayerWeapons)

  // --- Whom it strikes. Without any enemy it goes for scenery, unless only enemies are asked for.
  Colliders GetTargetColliderList(bool onlyMainCollider) override;
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool onlyMainCollider) override;
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist = 0, bool skipHasShieldTarget = false,
                                      bool onlyAir = false) override;  // makes it the main target
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override;
  UnitCollider* GetRandomTargetColliderByAround(float radius) override;
  Units GetEnemyList(bool onlyEnemy) override;
  Units GetEnemyListByAbnormalAttr(EAttackAttr attr) override;
  Colliders GetEnemyColliderList() override;

  void SetMainTarget(Unit* target) override;
  Unit* TargetEffectOwner() const { return parentEffTarget_; }  // who is marked
  Unit* GetHighestAggroUnit();                                  // it, or a minion: whom enemies go for

  // --- Arrows. Those to enemies are made once, as many as a group may have; a target takes a free one.
  void SetNextBattleAreaNavigator(const Vec3& nextBattleAreaPos);
  void HideBattleAreaNavigator();
  void AddEnemyNavigatorTarget();
  void SetEnemyNavigatorTarget(int32_t index, Unit* target);
  void SetEnemyNavigatorTarget(Unit* target);
  void ClearEnemyNavigators();
  void SetOtherObjectNavigator(Unit* otherObject);
  void ClearOtherObjectNavigator();
  void AddGateNavigator(Unit* gate);
  void ClearGateNavigator();

  // --- From the character whose place it takes
  void CopyNextBattleAreaNavigator(const Player& player);
  void CopyEnemyNavigators(const Player& player);
  void CopyOtherObjectNavigator(const Player& player);

 protected:
  void LoadNavigators();   // once the number of enemies is known
  void UpdateEffTarget();  // in each physics step
  void ForgetTargeting();  // its time starts anew

  Ref<ParticleSystem> effTarget;  // the mark

 private:
  Unit* SteeredTarget();
  void Mark(Unit* target);  // only enemies and their gates; any other: nobody is marked
  Ref<Unit> parentEffTarget_;
  bool checkKeepTargeting_ = false;
  float checkKeepTargetingTime_ = 0;
  Ref<BattleAreaNavigator> battleAreaNavigator_;
  std::vector<Ref<EnemyNavigator>> enemyNavigators_;
  std::vector<Ref<EnemyNavigator>> gateNavigators_;
  Ref<EnemyNavigator> otherObjectNavigator_;
};

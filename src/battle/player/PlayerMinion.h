#pragma once
// PlayerMinion: a monster that fights for whoever summoned it. It has the life and speed of its row and the
// strength of its owner, and goes for those who are near its owner. Nobody can hurt it.
//
// GameSupport::CreatePlayerMinion makes one, for any number of calls. Each call places it, gives it its
// strength and activates it. During a cut-scene it is gone, and comes back with a fresh eye.

#include "assets/tables/battle_sheets.h"
#include "battle/unit/Unit.h"
#include "engine/model/renderer.h"

class PlayerMinion : public Unit {
  CLASS(PlayerMinion, Unit)

  const sheets::Monster::Param* Data = nullptr;
  Ref<Unit> Owner;
  int32_t SummonedBy = 0;        // the id of the latest buff that did
  bool SummoningMinion = false;  // those that it has summoned itself are out
  void SetMinionAttackPower(int32_t ownerLayer, float attackPower);

  // Those of its model that take the row's texture; none: all.
  std::vector<Ref<Renderer>> mChangeMtrlMesh;
  FIELDS(mChangeMtrlMesh)

  // --- Out of the dark, and back into it
  void Appear();
  float Vanish();  // gives the seconds that it takes; its caller deactivates it then

  void SetData(int32_t tableId) override;
  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void Activate() override;
  void Deactivate() override;
  void onPhysicsStep() override;

  // Only what its own attack does; the owner's weapon has no part in it.
  void ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                           bool skipWeaponBO, Projectile* projectile) override;

  Colliders GetTargetColliderList(bool onlyMainCollider) override;  // its owner's
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist = 0, bool skipHasShieldTarget = false,
                                      bool onlyAir = false) override;
  UnitCollider* GetRandomTargetCollider(bool onlyEnemy) override { return GetMainTargetCollider(onlyEnemy); }

 private:
  bool LosesTarget(float checkDist) const;
  bool mbStopBT_ = false;  // for a cut-scene
};

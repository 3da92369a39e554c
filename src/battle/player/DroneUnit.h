#pragma once
// DroneUnit: a small machine that flies beside its owner's head and shoots for it. Nobody can hit it. A
// supporter's drone comes with an effect and leaves after its time or with the battle.

#include "battle/unit/Unit.h"
#include "core/util/scene_objects.h"
#include "engine/model/renderer.h"
#include "engine/ui/tween.h"

class DroneUnit : public Unit {
  CLASS(DroneUnit, Unit)

  NESTED_ENUM(eDroneType, int32_t, None = 0, ByCharacter = 1, BySupporter = 2)
  eDroneType DroneType = eDroneType::None;
  Ref<Unit> Owner;
  float Tick = 0;              // seconds between its shots
  Ref<SceneObject> LaserProp;  // none when it has no laser

  // Its place is one of four, from 0 on. A lifetime of 0 has no end.
  void SetDroneUnit(eDroneType type, Unit* owner, int32_t index, float lifeTime, float tick);
  void SetDroneAttackPower(float attackPower);

  void UpdateMovement(Unit* target);  // one step after its owner, for its actions; it faces the target
  void SetTweenToPos(const Vec3& toPos);

  // --- Its mesh; one without any is never shown
  bool IsActivateMesh() const { return mMesh && mMesh->object()->activeSelf(); }
  void SetActiveMesh(bool active) { Utility::SetActive(mMesh ? mMesh->object() : nullptr, active); }

  // Run by who summons it: until then it is hidden.
  static Routine AppearForSupporter(Ref<DroneUnit> drone);

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  void Activate() override;
  void Deactivate() override;
  // Within 20 metres, or as far as its present attack reaches, and only whom it sees.
  UnitCollider* GetMainTargetCollider(bool onlyEnemy, float checkDist = 0, bool skipHasShieldTarget = false,
                                      bool onlyAir = false) override;
  Unit* GetShooter() override { return Owner ? Owner.get() : this; }
  bool OnHit(Unit*, eToExecuteType, AniEventPtr, float, bool&, eHitState&, Projectile*, bool) override {
    return false;
  }

 private:
  Vec3 PlaceToAppear() const;
  Vec3 PlaceToFollow() const;
  bool IsHidden(Unit& target, float dist) const;  // behind a wall
  float PlayAppear(const Vec3& place);            // gives its seconds
  Routine UpdateLife();

  int32_t mIndex = -1;
  float mLifeTime = 0;
  Ref<ParticleSystem> mEffAppear;
  Ref<Renderer> mMesh;
  Ref<Tween> mTweenPos;
};

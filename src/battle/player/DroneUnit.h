#pragma once
// DroneUnit: a small machine that flies beside its owner's head and shoots for it. Nobody can hit it. A
// supporter's drone comes with an effect and leaves after its time or with the battle.

#include "battle/unit/Unit.h"

class DroneUnit : public Unit {
  CLASS(DroneUnit, Unit)

  NESTED_ENUM(eDroneType, int32_t, None = 0, ByCharacter = 1, BySupporter = 2)
  eDroneType DroneType = eDroneType::None;
  Ref<Unit> Owner;
  float Tick = 0;  // seconds between its shots

  // Its place is one of four, from 0 on. A lifetime of 0 has no end.
  void SetDroneUnit(eDroneType type, Unit* owner, int32_t index, float lifeTime, float tick);
  void SetDroneAttackPower(float attackPower);

  // Run by who summons it: until then it is hidden.
  static Routine AppearForSupporter(Ref<DroneUnit> drone);

  void Init(int32_t tableId, eCharacterType type, const std::string& faceAniControllerPath) override;
  void SetData(int32_t tableId) override;
  void Activate() override;
  void Deactivate() override;
  Unit* GetShooter() override { return Owner ? Owner.get() : this; }
  bool OnHit(Unit*, eToExecuteType, AniEventPtr, float, bool&, eHitState&, Projectile*, bool) override {
    return false;
  }

 private:
  Vec3 PlaceToAppear() const;
  float PlayAppear(const Vec3& place);  // gives its seconds
  Routine UpdateLife();

  int32_t mIndex = -1;
  float mLifeTime = 0;
  Ref<ParticleSystem> mEffAppear;
};

#pragma once
// UnitCollider: a capsule in which a unit can be hit. It lies on the unit's object or on one of its bones,
// and leads from whatever finds the capsule to the unit. A unit has a main one and any number of others.

#include "core/prelude.h"
#include "engine/physics/collider.h"

class Unit;

class UnitCollider : public Component {
  CLASS(UnitCollider, Component)

  Ref<CapsuleCollider> HitCollider;
  Ref<Unit> Owner;
  int32_t HitCount = 0;

  void Init();  // again when the object got another unit
  void Enable(bool enable);
  bool IsEnable() const { return HitCollider && HitCollider->enabled(); }
  void SetRadius(float radius);
  void SetHeight(float height);
  void SetTrigger(bool isTrigger);

  float radius() const { return HitCollider ? HitCollider->radius() : 0; }
  float height() const { return HitCollider ? HitCollider->height() : 0; }
  Bounds bounds() const { return HitCollider ? HitCollider->bounds() : Bounds{}; }
  Vec3 GetCenterPos() const { return HitCollider ? HitCollider->worldCenter() : Vec3{}; }

  void onCreated() override;
  // Whoever meets stands still.
  void onContactBegin(const Contact& contact) override { SetZeroVelocity(contact); }
  void onContactEnd(const Contact& contact) override { SetZeroVelocity(contact); }

 private:
  void SetZeroVelocity(const Contact& contact);
};

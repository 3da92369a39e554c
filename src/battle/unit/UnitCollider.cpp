#include "battle/unit/UnitCollider.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitCollider)
void UnitCollider::Init() {}
void UnitCollider::Enable(bool enable) {}
void UnitCollider::SetRadius(float radius) {}
void UnitCollider::SetHeight(float height) {}
void UnitCollider::SetTrigger(bool isTrigger) {}
void UnitCollider::onCreated() {}
void UnitCollider::SetZeroVelocity(const Contact& contact) {}

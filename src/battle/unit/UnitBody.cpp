/*
 * Registers UnitBody and gives the methods defined here bodies without side effects: the void ones
 * leave the rigid body, the capsule and the fields as they were. Those with a result ignore their
 * arguments and hand back the empty value of their return type, so no order of calls matters among
 * them.
 */
#include "battle/unit/UnitBody.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitBody)
void UnitBody::SetGroundedRigidBody() {}
// The empty braces make false, which is also the answer for a unit without body or capsule.
auto UnitBody::SetFloatingRigidBody() -> bool { return {}; }
void UnitBody::SetFallingRigidBody(bool useGravity) {}
void UnitBody::SetKinematicRigidBody(bool kinematic, bool ignoreGravity) {}
void UnitBody::SetDieRigidbody() {}
void UnitBody::SetLockAxis(eAxisType axisType) {}
void UnitBody::AddLockYAxis() {}
void UnitBody::SetInitialPosition(const Vec3& pos, const Quat& rot, float Scale) {}
void UnitBody::SetInitialRigidBodyPos(const Vec3& pos, const Quat& rot) {}
void UnitBody::IgnoreCollision() {}
void UnitBody::RestoreCollision() {}
void UnitBody::EnableRayCastCol(bool enable) {}
void UnitBody::CheckRaycastCollision() {}
// This gives an optional that holds nothing, not one that holds a default Vec3, so a caller must
// test it before reading a place from it.
auto UnitBody::IsCollisionWall(const Vec3& startPos, const Vec3& endPos) -> std::optional<Vec3> { return {}; }
auto UnitBody::CheckCollisionWall(const Vec3& startPos, const Vec3& endPos) const -> Vec3 { return {}; }
void UnitBody::CheckVisible() {}
auto UnitBody::NeedEscape() const -> bool { return {}; }
auto UnitBody::GetCenterPos() const -> Vec3 { return {}; }
auto UnitBody::GetHeadPos(float heightRatio) const -> Vec3 { return {}; }
auto UnitBody::GetColliderCenter() const -> Vec3 { return {}; }
auto UnitBody::GetColliderRadius() const -> float { return {}; }
void UnitBody::onPhysicsStep() {}
void UnitBody::onContactBegin(const Contact& contact) {}
void UnitBody::onContactStay(const Contact& contact) {}
void UnitBody::onContactEnd(const Contact& contact) {}
auto UnitBody::GetHeight() const -> float { return {}; }
void UnitBody::Land() {}
void UnitBody::Freeze(int32_t axes) {}

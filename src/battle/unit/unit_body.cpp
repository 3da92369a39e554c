#include "battle/unit/Unit.h"

#include "battle/actions/ActionSystem.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "core/util/scene_objects.h"
#include "engine/effect/trail.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"

namespace {

using Utility::bit;
constexpr uint32_t kFloor = bit(eLayer::Floor);
constexpr uint32_t kWalls = bit(eLayer::Wall) | bit(eLayer::EnvObject);

constexpr float kInFloor = 0.1f;  // who stands may be a hair in the floor, so rays from the feet begin higher

bool doesNow(const Unit& unit, eActionCommand command) {
  const ActionBase* action = unit.actionSystem ? unit.actionSystem->peek() : nullptr;
  return action && action->actionCommand == command;
}

}  // namespace

// --- The body's state

void Unit::Freeze(int32_t axes) {
  if (rigidBody) rigidBody->frozen = axes;
}

void Unit::SetGroundedRigidBody() {
  if (!rigidBody || !MainCollider) return;
  isGrounded = true;
  isFalling = false;
  MainCollider->Enable(true);
  rigidBody->mass = m_originalMass;
  rigidBody->useGravity = true;
  Freeze(mDefaultRigidbodyConstraints);
  if (!alwaysKinematic) rigidBody->isKinematic = false;
  posOnGround = object()->worldPosition();
}

bool Unit::SetFloatingRigidBody() {
  if (!rigidBody || !MainCollider) return false;
  if (isGrounded) posOnGround = object()->worldPosition();
  isGrounded = isFalling = false;
  rigidBody->mass = m_massOnFloating;
  rigidBody->useGravity = false;
  if (!alwaysKinematic) rigidBody->isKinematic = false;
  const bool arena = InArena();
  Freeze(arena ? mDefaultRigidbodyConstraints & ~RigidBody::PositionY : mDefaultRigidbodyConstraints);
  MainCollider->Enable(!arena);
  return true;
}

void Unit::SetFallingRigidBody(bool useGravity) {
  if (!rigidBody || !MainCollider) return;
  isGrounded = false;
  isFalling = true;
  MainCollider->Enable(true);
  rigidBody->useGravity = useGravity;
  rigidBody->mass = m_massOnFloating;
  Freeze(InArena() ? mDefaultRigidbodyConstraints & ~RigidBody::PositionY : mDefaultRigidbodyConstraints);
  if (!alwaysKinematic) rigidBody->isKinematic = false;
}

void Unit::SetKinematicRigidBody(bool kinematic, bool ignoreGravity) {
  if (!rigidBody || (alwaysKinematic && !kinematic)) return;
  rigidBody->velocity = {};
  rigidBody->isKinematic = kinematic;
  if (ignoreGravity) rigidBody->useGravity = false;
}

void Unit::SetDieRigidbody() {
  if (MainCollider) MainCollider->Enable(false);
  SetKinematicRigidBody(true, false);
}

void Unit::SetLockAxis(eAxisType axisType) {
  LockAxis = axisType;
  switch (axisType) {
    case eAxisType::Z: mDefaultRigidbodyConstraints = RigidBody::Rotation | RigidBody::PositionZ; break;
    case eAxisType::X: mDefaultRigidbodyConstraints = RigidBody::Rotation | RigidBody::PositionX; break;
    case eAxisType::None: mDefaultRigidbodyConstraints = RigidBody::Rotation; break;
  }
  if (InArena()) AddLockYAxis();
  Freeze(mDefaultRigidbodyConstraints);
}

void Unit::AddLockYAxis() {
  mDefaultRigidbodyConstraints |= RigidBody::PositionY;
  Freeze(mDefaultRigidbodyConstraints);
}

// --- Putting it somewhere

void Unit::SetInitialPosition(const Vec3& pos, const Quat& rot, float Scale) {
  object()->setWorldPosition(pos);
  object()->setWorldRotation(rot);
  object()->setScale({Scale, Scale, Scale});
  if (rigidBody) rigidBody->velocity = {};
  for (Trail* trail : object()->getAllInChildren<Trail>()) trail->clear();
  if (cmptRotate) cmptRotate->Init(object()->worldRotation().toEuler());
  m_prevPos_ = pos;
}

void Unit::SetInitialRigidBodyPos(const Vec3& pos, const Quat& rot) {
  if (rigidBody) SetInitialPosition(pos, rot, 1);
}

// --- Moving it

static Unit::eAxisType lockedAxis(const Unit& unit) {
  const InGameCamera* camera = BattleCamera();
  const bool isSide = camera && camera->Mode == InGameCamera::EMode::SIDE;
  return isSide ? camera->SideSetting.LockAxis : unit.LockAxis;
}

Vec3 Unit::OnLine(Vec3 place) const {
  const eAxisType axis = lockedAxis(*this);
  const Vec3 here = object()->worldPosition();
  if (axis == eAxisType::X) place.x = here.x;
  if (axis == eAxisType::Z) place.z = here.z;
  return place;
}

void Unit::MoveTo(const Vec3& place) {
  if (rigidBody && !rigidBody->isKinematic)
    rigidBody->moveTo(OnLine(place));
  else
    object()->setWorldPosition(OnLine(place));
}

// --- Walls and others

void Unit::IgnoreCollision() {
  checkRayCollision = false;
  for (const eLayer layer : {eLayer::Wall, eLayer::Enemy, eLayer::EnemyGate, eLayer::EnvObject})
    Utility::IgnorePhysics(eLayer::Player, layer);
}

void Unit::RestoreCollision() {
  checkRayCollision = true;
  for (const eLayer layer : {eLayer::Wall, eLayer::Enemy, eLayer::EnemyGate, eLayer::EnvObject})
    Utility::SetPhysicsLayerCollision(eLayer::Player, layer);
}

void Unit::EnableRayCastCol(bool enable) {
  m_checkRayCastCol_ = enable;
  if (enable) m_prevPos_ = object()->worldPosition();
}

// Whoever moved further in a step than he is wide may have passed a wall.
void Unit::CheckRaycastCollision() {
  const World* world = World::Instance();
  if (IgnoreCheckRaycastCol || (world && world->IsOpenSlopeMap)) return;
  const Vec3 from = std::exchange(m_prevPos_, object()->worldPosition());
  if (!checkRayCollision || !rigidBody || !MainCollider || !MainCollider->IsEnable()) return;
  if (doesNow(*this, eActionCommand::Defence)) return;

  const Vec3 way = object()->worldPosition() - from;
  if (dot(way, way) <= m_sqrMinExtent_) return;
  uint32_t layers = kWalls | kFloor;
  if (m_stepForwardDistRatio_ > 1) layers |= Utility::GetEnemyLayer(object()->layer());
  const Vec3 up{0, kInFloor, 0};
  const auto hit = physics::ray(from + up, way, length(way), layers);
  if (!hit) return;
  object()->setWorldPosition(hit->point - up);
  m_prevPos_ = object()->worldPosition();
  if (doesNow(*this, eActionCommand::Floating)) SetGroundedRigidBody();
}

std::optional<Vec3> Unit::IsCollisionWall(const Vec3& startPos, const Vec3& endPos) {
  if (!MainCollider) return std::nullopt;
  const Vec3 up{0, kInFloor, 0};
  if (const auto hit = physics::line(startPos + up, endPos + up, kWalls)) return hit->point - up;
  if (physics::inBox(MainCollider->GetCenterPos(), {0.15f, 0.15f, 0.15f}, {}, kWalls).empty())
    return std::nullopt;
  return startPos;
}

Vec3 Unit::CheckCollisionWall(const Vec3& startPos, const Vec3& endPos) const {
  const Vec3 up{0, kInFloor, 0};
  const auto hit = physics::line(startPos + up, endPos + up, kWalls);
  return hit ? Vec3{hit->point.x, object()->worldPosition().y, hit->point.z} : endPos;
}

bool Unit::NeedEscape() const {
  return MainCollider &&
         physics::ray(MainCollider->GetCenterPos(), -object()->forward(), 2, bit(eLayer::Wall));
}

void Unit::CheckVisible() {
  const Camera* camera = Camera::main();
  isVisible = camera && Utility::IsInViewPort(camera->worldToViewport(GetCenterPos()), 0.2f, 0.8f);
}

// --- Each physics step

void Unit::onPhysicsStep() {
  UpdateBody();
  CheckCloneAI();
}

void Unit::UpdateBody() {
  if (!Camera::main() || !rigidBody || !MainCollider) return;
  CheckVisible();
  if (isGrounded) posOnGround = object()->worldPosition();
  if (alwaysKinematic) rigidBody->isKinematic = true;

  const InGameCamera* camera = BattleCamera();
  if (camera && camera->Mode == InGameCamera::EMode::SIDE) {
    using enum RigidBody::Freeze;
    const int32_t line = PositionX | PositionZ;
    const auto axis = camera->SideSetting.LockAxis;
    if (axis != eAxisType::None)
      Freeze((rigidBody->frozen & ~line) | (axis == eAxisType::Z ? PositionZ : PositionX));
  }
  if (m_checkRayCastCol_) CheckRaycastCollision();
}

void Unit::onContactBegin(const Contact& contact) {
  if (isGrounded || !rigidBody) return;
  const SceneObject& other = *contact.other.object();
  bool lands = other.tag == "Floor";
  if (!lands && !InArena()) {
    const uint32_t enemies = Utility::GetEnemyLayer(object()->layer());
    if (isFalling && other.layer() == toNumber(eLayer::Wall))
      lands = !contact.points.empty() && contact.points.front().normal.y > 0;
    if (!lands && enemies & 1u << other.layer()) {
      const Vec3 feet = object()->worldPosition(), up = object()->up();
      lands = physics::line(feet + up * kInFloor, feet - up * 0.5f, enemies).has_value();
    }
  }
  if (!lands) return;
  isGrounded = true;
  curHp > 0 ? SetGroundedRigidBody() : SetDieRigidbody();
}

// A launch without power never leaves the floor, so that no contact begins: what lasts while it falls counts
// too.
void Unit::onContactStay(const Contact& contact) {
  if (isFalling) onContactBegin(contact);
}

void Unit::onContactEnd(const Contact& contact) {
  if (!rigidBody || rigidBody->isKinematic || alwaysKinematic) return;
  const Vec3 up = object()->up();
  const auto floor = physics::ray(object()->worldPosition() + up * kInFloor, -up, physics::kEndless, kFloor);
  if (floor && floor->distance - kInFloor < 0.15f) return;
  if (contact.other.object()->tag == "Floor") isGrounded = false;
  if (!isGrounded && doesNow(*this, eActionCommand::MoveByDirection)) SetFallingRigidBody(true);
}

// --- Its size

float Unit::GetHeight() const {
  if (aniEvent)
    if (const SceneObject* head = aniEvent->GetBoneByName("Bip001 Head"))
      return head->worldPosition().y - object()->worldPosition().y;
  return MainCollider ? MainCollider->height() : 0;
}

Vec3 Unit::GetCenterPos() const {
  return MainCollider ? MainCollider->GetCenterPos() : object()->worldPosition() + Vec3{0, Height * 0.5f, 0};
}

Vec3 Unit::GetHeadPos(float heightRatio) const {
  return object()->worldPosition() + Vec3{0, MainCollider ? MainCollider->height() * heightRatio : 0, 0};
}

Vec3 Unit::GetColliderCenter() const { return GetCenterPos(); }
float Unit::GetColliderRadius() const { return MainCollider ? MainCollider->radius() : 0; }

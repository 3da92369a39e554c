/*
 * Throws a monster's pieces off when life runs low, and steers the constraints by which other
 * pieces aim. Each physics step compares the life left with blowUpHp; once it is below, every Part
 * leaves its parent and flies, and m_blowUp_ keeps that from happening again until the next
 * Activate. The start and end of the Hit action switch the constraints off and on, and death
 * switches them off. While they are off, the late frame holds the pieces at the rotations stored
 * at the last switch.
 */
#include "battle/enemy/EnemyParts.h"

#include "assets/audio/SoundManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(EnemyParts)
REGISTER_CLASS(Part)

// --- One piece

void Part::onCreated() {
  // Remembered at creation, because AddForce cuts the piece loose and Init needs to know where to
  // put it back.
  m_parent_ = object()->parent();
  m_rigidBody_ = get<RigidBody>();
  m_capsuleCol_ = get<CapsuleCollider>();
  if (SceneObject* effect = psDestroy ? instantiate(psDestroy, object()) : nullptr)
    m_psDestroy_ = effect->get<ParticleSystem>();
}

void Part::Init(Unit* owner) {
  m_owner_ = owner;
  object()->setActive(true);
  object()->setParent(m_parent_);
  Utility::InitTransform(object());
  if (m_rigidBody_) {
    m_rigidBody_->useGravity = false;
    // Kinematic and without gravity, it stays with its parent instead of falling; AddForce
    // reverses both.
    m_rigidBody_->isKinematic = true;
  }
  if (m_capsuleCol_) m_capsuleCol_->trigger = true;

  m_listMtrl_.clear();
  for (const Renderer* mesh : object()->getAll<Renderer>())
    for (Material* material : mesh->materials) {
      m_listMtrl_.emplace_back(material);
      if (owner->aniEvent) owner->aniEvent->AddMtrl(material, true);  // it flashes with the others
    }
  if (!m_psDestroy_) return;
  m_psDestroy_->object()->setParent(object());
  Utility::InitTransform(m_psDestroy_->object());
  m_psDestroy_->object()->setActive(false);
}

void Part::AddForce(const Vec3& originPos, float speed) {
  if (!object()->parent()) return;  // it is off already
  object()->setParent(nullptr);
  if (m_capsuleCol_) m_capsuleCol_->trigger = false;
  if (m_rigidBody_) {
    m_rigidBody_->useGravity = true;
    m_rigidBody_->isKinematic = false;
    // Only the direction from originPos counts, not the distance: a piece 2 to the right of it, at
    // speed 5, gets (5, 0, 0).
    m_rigidBody_->changeVelocity(normalized(object()->worldPosition() - originPos) * speed);
  }
  if (m_owner_ && m_owner_->aniEvent)
    for (Material* material : m_listMtrl_) m_owner_->aniEvent->RemoveMtrl(material);
  if (m_psDestroy_) {
    // The effect leaves the piece first; otherwise a piece without a rigid body, hidden below,
    // would take it along.
    m_psDestroy_->object()->setParent(nullptr);
    m_psDestroy_->object()->setActive(true);
  }
  if (!m_rigidBody_) object()->setActive(false);  // it can't fall: it went to pieces
}

// --- The monster

void EnemyParts::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  Super::Init(id, type, faceAniControllerPath);
  m_aimConsts_.clear();
  for (AimConstraint* aim : object()->getAllInChildren<AimConstraint>()) m_aimConsts_.emplace_back(aim);
  m_parts_.clear();
  for (Part* part : object()->getAllInChildren<Part>()) m_parts_.emplace_back(part);
  ActionBase* hit = actionSystem->GetAction(eActionCommand::Hit);
  if (!hit) return;
  hit->OnStartCallback.add(this, &EnemyParts::BeginHit);
  hit->OnEndCallback.add(this, &EnemyParts::EndHit);
}

void EnemyParts::SetParent(Enemy* newParent) {
  Super::SetParent(newParent);
  SceneObject* bone =
      newParent && newParent->aniEvent ? newParent->aniEvent->GetBoneByName(boneName) : nullptr;
  // Without such a bone it stays where it is in the scene, though the base class has been told of
  // its parent.
  if (!bone) return;
  object()->setParent(bone);
  Utility::InitTransform(object());
}

void EnemyParts::Activate() {
  Super::Activate();
  Retarget();
  ActiveConstraints(true);
  InitParts(false);
  m_blowUp_ = false;
}

void EnemyParts::Deactivate() {
  Super::Deactivate();
  // Pieces that flew off no longer hang below this object, so each has to be hidden by itself.
  for (Part* part : m_parts_)
    if (part) part->object()->setActive(false);
}

void EnemyParts::OnDie() {
  Super::OnDie();
  ActiveConstraints(false);
}

void EnemyParts::InitParts(bool initChild) {
  for (Part* part : m_parts_)
    if (part) part->Init(this);
  // This reaches one body down only: the child is told not to pass it on.
  auto* second = initChild ? dynamic_cast<EnemyParts*>(child.get()) : nullptr;
  if (second) second->InitParts(false);
}

void EnemyParts::ShowAll(bool show) {
  m_blowUp_ = true;
  for (Part* part : m_parts_)
    if (part) part->object()->setActive(show);
}

void EnemyParts::onPhysicsStep() {
  Super::onPhysicsStep();
  if (m_blowUp_ || !IsActivate()) return;  // it may just have fallen out of the world
  const Unit& body = parent ? *parent : *this;
  // On a parent, the parent's life counts. With blowUpHp at 30, a body with 300 of 1000 left keeps
  // its pieces, and one with 299 loses them.
  if (body.maxHp <= 0 || blowUpHp <= body.curHp / body.maxHp * 100) return;
  for (Part* part : m_parts_)
    if (part) part->AddForce(object()->worldPosition(), blowUpPower);
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::Monster, clipBlowUp, 1);
  m_blowUp_ = true;
}

// --- Pieces that aim

void EnemyParts::ActiveConstraints(bool active) {
  m_activeConsts_ = active;
  m_listAimRot_.clear();
  for (AimConstraint* aim : m_aimConsts_) {
    aim->active = active;
    // Stored in the order of m_aimConsts_, since onLateFrame pairs the two lists by index.
    m_listAimRot_.push_back(aim->object()->worldRotation());
  }
}

void EnemyParts::LockConstraints(bool locked) {
  m_listAimRot_.clear();
  for (AimConstraint* aim : m_aimConsts_) {
    // Freezing the axes leaves m_activeConsts_ alone, so onLateFrame writes rotations back only if
    // the constraints were also switched off.
    aim->freezeX = aim->freezeY = aim->freezeZ = locked;
    m_listAimRot_.push_back(aim->object()->worldRotation());
  }
}

void EnemyParts::Retarget() {
  Super::Retarget();
  const World* world = World::Instance();
  Unit* target = mainTarget;
  // Without a main target they aim at the player; without a player either, they are left with no
  // source.
  if (!target && world) target = world->Player;
  for (AimConstraint* aim : m_aimConsts_) {
    aim->sources.clear();
    if (target) aim->sources.push_back({target->object(), 1});
  }
}

void EnemyParts::onLateFrame() {
  Super::onLateFrame();
  if (m_activeConsts_) return;
  // Written again every late frame, so that whatever turned the pieces earlier in the frame
  // doesn't last.
  for (size_t i = 0; i < m_listAimRot_.size() && i < m_aimConsts_.size(); ++i)
    m_aimConsts_[i]->object()->setWorldRotation(m_listAimRot_[i]);
}

/*
 * Wears a breakable thing down blow by blow and breaks it on the last one. A blow enters through
 * OnHit, CountHit decides whether it was the last, and Break then fires the projectile, drops the
 * items, plays the death effect and deactivates the object. Init has to come first, since it makes
 * the hidden copies that the later steps show or fire, and Activate resets the count and the life
 * for a new round.
 */
#include "battle/scenery/EnvObject.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/unit/unit_stats.h"
#include "battle/world/DropItemMgr.h"
#include "core/util/scene_objects.h"
#include "engine/effect/particle_system.h"

REGISTER_CLASS(EnvObject)

template <class T>
static T* makeHidden(const SceneObject* original, SceneObject* parent) {
  // Gives null when there is no template and also when the copy lacks a T, so users of the result
  // check it first.
  SceneObject* made = original ? instantiate(original, parent) : nullptr;
  if (made) made->setActive(false);
  return made ? made->get<T>() : nullptr;
}

// It has neither a row nor animations, so nothing of what other units are set up with.
void EnvObject::Init(int32_t /*tableId*/, eCharacterType type, const std::string& /*faceAniControllerPath*/) {
  charType = type;
  // A level puts what lies in it on its own layer, and there no projectile meets it.
  if (object()->layer() == toNumber(eLayer::Default)) Utility::SetLayer(object(), eLayer::EnvObject, true);
  attackPower = power;
  withoutAniEvent = true;
  rigidBody = get<RigidBody>();
  m_originalMass = 10000;
  if (rigidBody) rigidBody->mass = m_originalMass;
  MainCollider = getInChildren<UnitCollider>();
  // Without a collider among its children the object gets one of its own, because the next line
  // needs MainCollider.
  if (!MainCollider) MainCollider = object()->add<UnitCollider>();
  MainCollider->Init();
  for (CmptBase* part : object()->getAllInChildren<CmptBase>()) part->ResetOwner();
  actionSystem = object()->getOrAdd<ActionSystem>();
  actionSystem->Init(this);
  actionSystem->AddAction(object()->getAllInChildren<ActionBase>());
  cmptBuffDebuff = object()->getOrAdd<CmptBuffDebuff>();
  cmptBuffDebuff->Unused = true;
  unitBuffStats = std::make_unique<UnitBuffStats>(this);

  scale = 1;
  isGrounded = true;
  attacker = mainTarget = evadedTarget = nullptr;
  isFloating = isPause = isPauseFrame = isDying = isVisible = false;
  shakeDuration = 0.2f;

  // The checks keep the copies of an earlier Init. The danger effect hangs on the object and
  // vanishes with it; the other two have no parent and can outlast it.
  if (!mProjectile_) mProjectile_ = makeHidden<Projectile>(projectile, nullptr);
  if (!danger_) danger_ = makeHidden<ParticleSystem>(psDanger, object());
  if (!dead_) dead_ = makeHidden<ParticleSystem>(psDead, nullptr);
}

static void show(Component* effect, bool isShown) {
  if (effect) effect->object()->setActive(isShown);
}

void EnvObject::Activate() {
  IsShow = true;
  object()->setActive(true);
  posOnGround = object()->worldPosition();
  curHp = 1;
  mCurHitCount = 0;
  show(danger_, false);
  show(dead_, false);
  if (DestroyedObj) DestroyedObj->setActive(false);
}

void EnvObject::Deactivate() {
  // With a broken model the object itself stays active and only the models are swapped. Life 0 is
  // then what makes OnHit refuse further blows.
  if (!DestroyedObj) return Super::Deactivate();
  curHp = 0;
  if (!OriginalObj) return;
  OriginalObj->setActive(false);
  DestroyedObj->setActive(true);
}

void EnvObject::DropItem() {
  Super::DropItem();
  DropItemMgr::Instance()->DropItem(this);
}

bool EnvObject::CountHit() {
  // With maxHitCount 10 and dangerPercentage 0.5, blows 1 to 4 only sound and shake, 5 to 9 also
  // show the danger effect, and the tenth returns true before any of that.
  if (++mCurHitCount >= maxHitCount) return true;
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, sndOnHit, 1);
  if (mCurHitCount >= toInt(dangerPercentage * static_cast<float>(maxHitCount))) show(danger_, true);
  Shake();
  return false;
}

bool EnvObject::OnHit(Unit* /*attacker*/, eToExecuteType toExecuteType, AniEventPtr /*attackerAniEvt*/,
                      float /*damage*/, bool& /*isCritical*/, eHitState& /*hitState*/,
                      Projectile* /*projectile*/, bool /*isUltimateSkill*/) {
  if (curHp <= 0) return false;
  if (CountHit()) Break(toExecuteType);
  RemoveHitTarget();
  return true;
}

void EnvObject::Break(eToExecuteType toExecuteType) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, sndDie, 1);
  if (mProjectile_) {
    // The object is owner and target of the shot at once, so a projectile that aims at its target
    // stays here.
    const Projectile::Shot shot{.toExecuteType = toExecuteType, .target = this};
    mProjectile_->Fire(this, sAniEvent(), AniEvent::CreateProjectileInfo(mProjectile_), shot);
  }
  if (HoldsItems()) DropItem();
  PlayDeath();
  Deactivate();
}

// It lies outside of the object, which may be gone before the effect is over.
void EnvObject::PlayDeath() {
  if (!dead_) return;
  // The template's own position serves as the offset: one stored at height 1 plays 1 above the
  // object. The offset isn't turned with the object.
  const Vec3 offset = psDead ? psDead->position() : Vec3{};
  dead_->object()->setWorldPosition(object()->worldPosition() + offset);
  dead_->object()->setWorldRotation(object()->worldRotation());
  dead_->object()->setActive(true);
  EffectManager::Instance()->RegisterStopEff(dead_, nullptr, {});
}

// How a projectile is fired, shown and hidden.

#include "battle/projectiles/Projectile.h"

#include "assets/ResourceMgr.h"
#include "assets/audio/SoundManager.h"
#include "battle/actions/ActionBase.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/projectiles/ProjectileParticle.h"
#include "battle/projectiles/projectile_flight.h"
#include "battle/world/World.h"

REGISTER_CLASS(Projectile)

Projectile::Projectile() : flight_(std::make_unique<Flight>()) {}
// Defined here, where Flight is complete; the unique_ptr in the header couldn't delete it.
Projectile::~Projectile() = default;

// --- What it is made of

static AudioClip* loadSound(const std::string& path) {
  return path.empty() ? nullptr : ResourceMgr::LoadFromAssetBundle<AudioClip>("sound", "Sound/" + path);
}

void Projectile::onCreated() {
  Flight& f = *flight_;
  f.body = get<RigidBody>();
  // A body from the template is taken as it is. One added here is kinematic and without gravity,
  // since the flight's steps move it and not the physics.
  if (!f.body) {
    f.body = object()->add<RigidBody>();
    f.body->useGravity = false;
    f.body->isKinematic = true;
  }
  if (main) {
    f.box = main->get<BoxCollider>();
    f.particles = main->get<ParticleSystem>();
    f.animation = main->get<ClipPlayer>();
  }
  // Has to follow the search above: it hides the projectile, and for that it must know the box to
  // switch off.
  Init();
  if (psHit) psHit->object()->setActive(false);
  f.hitEffect.ps = psHit;
  f.fxSndFire = loadSound(audioPath);
  f.fxSndHit = loadSound(audioHitPath);
}

// Its last hit may still be seen, which has left it meanwhile.
void Projectile::onDestroyed() {
  LeaveAll();
  // PlayHitEffect takes the effect out from under this object, so it wouldn't be destroyed along
  // with it. One that is still below needs nothing.
  if (psHit && !psHit->object()->isBelow(object())) destroyLater(psHit->object(), psHit->duration);
}

static ProjectileMgr* inFlight() {
  const World* world = World::Instance();
  return world ? world->ProjectileMgr.get() : nullptr;
}

bool Projectile::IsOwnerAlive() const { return owner && owner->curHp > 0; }

bool Projectile::IsActivate() const {
  return (main && main->active() && !flight_->hasHit) || (child && child->IsActivate());
}

void Projectile::SetProjectileAtkAttr(EProjectileAtkAttr atkAttr) {
  ProjectileAtkAttr = atkAttr;
  if (child) child->SetProjectileAtkAttr(atkAttr);
}

// --- Firing

void Projectile::Fire(Unit* shooter, const sAniEvent& event, const sProjectileInfo& info, const Shot& shot) {
  if (!main || !shooter) return;
  Flight& f = *flight_;
  // A child starts from the ratio before its parent's factor, so the factors don't multiply down
  // the chain. With an event of 2.0, a parent of 0.5 strikes with 1.0, and its child of 0.3 with
  // 0.6, not 0.3.
  OriginalAtkRatio = shot.parent ? shot.parent->OriginalAtkRatio : event.atkRatio;
  owner = shooter;
  evt = AniEvent::CreateEvent(event);
  evt->atkRatio = OriginalAtkRatio * atkRatio;
  f.info = info;
  ToExecuteType = shot.toExecuteType;
  OwnerActionTableId = shot.ownerActionTableId;
  OwnerAction = shot.ownerCurrentAction;
  Place(shot);
  if (shot.target) f.target = shot.target->GetNearestColliderFromPos(owner->object()->worldPosition());
  // Whom it is fired at may stand so near that the first step hits.
  f.firesChildOnHit = child && startChildType == eStartChildType::ParentHit;
  // Tells this flight from a later one. If the first step brings about another Fire of the same
  // projectile, the number has moved on, and this call must stop, or it would list the newer
  // flight and play its sound a second time.
  const uint32_t number = ++f.number;
  StartProjectile();
  if (f.number != number) return;

  // Only now, since Init takes the projectile off the list and the list accepts only what
  // IsActivate. One that has already hit in its first step isn't entered.
  if (ProjectileMgr* projectiles = inFlight()) projectiles->AddActiveProjectile(this);
  // Hide doesn't stop this routine, so the child still comes when its parent has vanished before
  // the delay is over.
  if (child && startChildType == eStartChildType::Delay) restart("DelayedFireChild", DelayedFireChild());
  PlaySnd(f.fxSndFire, volume);
}

void Projectile::PlaySnd(AudioClip* sound, float loudness) {
  if (SoundManager* sounds = SoundManager::Instance())
    sounds->PlaySnd(SoundManager::eSoundType::FX, sound, loudness);
}

// Where it begins and how it is turned; it is put there when its way begins.
void Projectile::Place(const Shot& shot) {
  Flight& f = *flight_;
  const Unit* base = shot.rootPosOnTarget ? shot.target : owner.get();
  if (shot.rootPosIsParentPos) {
    if (shot.parent) f.rootPos = shot.parent->position();
  } else if (base) {
    const SceneObject& unit = *base->object();
    const SceneObject* bone = base->aniEvent ? base->aniEvent->GetBoneByName(f.info.boneName) : nullptr;
    // Without a bone a child begins at zero, because GetChildInfo has already put a world position
    // into addedPosition. With the parent at x = 5 and the unit at x = 3, adding the unit's place
    // would give 8.
    f.rootPos = bone ? bone->worldPosition() : shot.parent ? Vec3{} : unit.worldPosition();
    f.parentRot = {};
    if (f.info.followParentRot) {
      // The offset turns with the unit, so what lies in front of it stays in front. In the other
      // branch it runs along the axes of the world.
      f.rootPos += unit.worldRotation() * f.info.addedPosition;
      f.parentRot = (bone ? Quat::lookRotation(bone->forward()) : unit.worldRotation()).toEuler();
    } else {
      f.rootPos += f.info.addedPosition;
    }
  }
  main->setWorldRotation(Quat::euler(f.parentRot + f.info.addedRotation));
}

// Others may end or fire it again within its first step.
void Projectile::StartProjectile() {
  Init();
  Show();
  // Has no steps, so no Fly routine will end it; that is why End hides this kind directly.
  if (type == eType::Stay) return;
  if (Step step = BeginFlight())
    restart("Fly", Fly(std::move(step)));
  else
    Hide(false, true);
}

void Projectile::Init() {
  Flight& f = *flight_;
  m_endUpdate = false;
  f.hasHit = false;
  f.time = f.t = 0;
  f.targets.clear();
  f.struck.clear();
  // Ends whatever is left of the flight before: routines, box, place in the list and marks on
  // units, all without calling OnHideFunc.
  Hide(true, false);
  f.sweptTo = position();
  if (m_projectileParticle) m_projectileParticle->Init(owner);
  // A child still under way from the earlier shot is cut short too, as silently.
  if (child) child->Hide(true, false);
}

// --- Seen and hidden

void Projectile::Show() {
  if (!main) return;
  main->setActive(true);
  if (flight_->animation) flight_->animation->play(0);
  if (flight_->box) restart("EnableCollider", EnableCollider(collisionDelay));
}

// From the present step on.
Routine Projectile::OwnTime(float seconds) {
  const auto step = [this] { return owner ? owner->fixedDeltaTime() : 0; };
  // The present step counts: with steps of 0.02, a wait of 0.1 takes four more. The small
  // allowance keeps a sum that falls a hair short from costing one step extra. While the owner's
  // time stands still, the wait goes on.
  for (float passed = step(); passed < seconds - static_cast<float>(time::kRounding); passed += step())
    co_await nextPhysicsStep();
}

Routine Projectile::EnableCollider(float delay) {
  co_await OwnTime(delay);
  Flight& f = *flight_;
  f.hadFirst = false;
  f.isTicking = true;
  f.sinceTick = 0;
  // Without a duration, a Dot keeps its box until it is hidden.
  if (damageType == eDamageType::Dot && duration > 0)
    restart("DisableCollider", DisableCollider(collisionDelay + duration));
  f.box->setEnabled(true);
}

Routine Projectile::DisableCollider(float delay) {
  co_await OwnTime(delay);
  flight_->box->setEnabled(false);
}

void Projectile::End() {
  m_endUpdate = true;
  if (type == eType::Stay) Hide(false, false);  // it has no next step
}

void Projectile::Hide(bool init, bool hideImmediate) {
  if (!main) return;
  for (const char* routine : {"Fly", "EnableCollider", "DisableCollider", "DelayedHide"}) stop(routine);
  // Off before the delay below, so what is still seen for a while can no longer hit.
  if (flight_->box) flight_->box->setEnabled(false);
  if (!init && !hideImmediate && delayedHide > 0) {
    restart("DelayedHide", DelayedHide());
    return;
  }
  Vanish();
  if (!init) OnHideFunc();
}

Routine Projectile::DelayedHide() {
  // Called when the flight ends, not when the picture goes. If it is fired again during the wait,
  // Init stops this routine, and the call isn't made twice.
  OnHideFunc();
  co_await seconds(delayedHide);
  Vanish();
}

void Projectile::Vanish() {
  main->setActive(false);
  flight_->isTicking = false;
  if (ProjectileMgr* projectiles = inFlight()) projectiles->RemoveProjectile(this);
  LeaveAll();
}

// --- What it fires itself

// From where this one is now, or from the ground below.
sProjectileInfo Projectile::GetChildInfo() const {
  sProjectileInfo info = AniEvent::CreateProjectileInfo(child);
  info.addedPosition = position();
  // A hair above the ground under the owner, not under the projectile. FireChild has made sure
  // that there is an owner.
  if (childIgnoreY) info.addedPosition.y = owner->posOnGround.y + 0.01f;
  return info;
}

void Projectile::FireChild() {
  if (!child || !owner) return;
  const UnitCollider* target = flight_->target;
  child->Fire(owner, *evt, GetChildInfo(),
              {.toExecuteType = ToExecuteType,
               .target = target ? target->Owner.get() : nullptr,
               .ownerActionTableId = OwnerActionTableId,
               .parent = this,
               .ownerCurrentAction = OwnerAction});
}

Routine Projectile::DelayedFireChild() {
  co_await seconds(startChildDelay);
  FireChild();
}

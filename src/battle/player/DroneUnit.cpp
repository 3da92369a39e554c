/*
 * Takes a drone from set-up through following and aiming to its departure. Init makes it
 * invincible, and SetDroneUnit gives it owner, place and lifetime; this must come before
 * SetDroneAttackPower, which reads the owner's bonus, and before AppearForSupporter, which ends at
 * once without an owner. While it is in play, UpdateMovement keeps it near the owner and
 * GetMainTargetCollider keeps or replaces the shared mainTarget. UpdateLife counts its time and
 * ends in Deactivate.
 */
#include "battle/player/DroneUnit.h"

#include "assets/audio/SoundManager.h"
#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"
#include "screens/Director.h"

REGISTER_CLASS(DroneUnit)

// --- Set-up

void DroneUnit::SetData(int32_t) {
  if (!withoutAniEvent) folder = "Weapon";
}

void DroneUnit::Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) {
  alwaysKinematic = true;  // nothing pulls it down
  Super::Init(id, type, faceAniControllerPath);
  // One point is enough to count as alive, since OnHit takes nothing off.
  maxHp = curHp = 1;
  // Comes after the base Init, so that it holds whatever type was passed in.
  charType = eCharacterType::Summons;
  LaserProp = object()->findInTree("Prop");
  mMesh = getInChildren<MeshRenderer>();
  if (!mMesh) mMesh = getInChildren<SkinnedRenderer>();
  // The first position tween found is kept, and it rests until SetTweenToPos starts it.
  for (Tween* tween : object()->getAllInChildren<Tween>())
    if (!mTweenPos && tween->property == TweenProperty::Position) mTweenPos = tween;
  if (mTweenPos) mTweenPos->setEnabled(false);
  ForceSetSuperArmor(eSuperArmor::Invincible);
  mEffAppear = GameSupport::CreateParticle("Effect/Supporter/prf_fx_supporter_skill_59_dron_appear", nullptr);
  SoundManager* sounds = SoundManager::Instance();
  sounds->AddAudioClip("DroneAppear", 77, 1);
  sounds->AddAudioClip("DroneAttack", 78, 0.5f);
  sounds->AddAudioClip("DroneHomingAttack", 79, 1);
}

void DroneUnit::SetDroneUnit(eDroneType type, Unit* owner, int32_t index, float lifeTime, float tick) {
  DroneType = type;
  Owner = owner;
  mIndex = index;
  mLifeTime = lifeTime;
  Tick = tick;
  // Needs an owner, and takes its speed once; later changes to the owner's speed don't reach the
  // drone.
  SetSpeed(owner->speed);
}

void DroneUnit::SetDroneAttackPower(float power) {
  // A power of 100 and a rate of 0.2 give 120; without an owner the power stays as it is.
  attackPower = power + power * (Owner ? Owner->IncreaseSummonsAttackPowerRate : 0);
}

// --- Into play and out of it

void DroneUnit::Activate() {
  Super::Activate();
  if (World* world = World::Instance()) world->AddPlayerSummons(this);
}

void DroneUnit::Deactivate() {
  StopBT();
  Super::Deactivate();
  if (World* world = World::Instance()) world->RemovePlayerSummons(this);
}

// --- Beside its owner

// How far ahead and to the right of its owner. One that belongs to a character has the place -1.
Vec3 DroneUnit::PlaceToFollow() const {
  // A place out of range gives the world's origin, not a spot near the owner.
  if (mIndex < -1 || mIndex > 3) return {};
  static constexpr Vec2 kPlaces[] = {{0.5f, 1}, {0.5f, 0.5f}, {0.5f, -0.5f}, {-0.5f, 0.5f}, {-0.5f, -0.5f}};
  // Shifted by one for the place -1: place 0 reads the second entry, half a unit ahead and half to
  // the right.
  const Vec2 place = kPlaces[mIndex + 1];
  const SceneObject& owner = *Owner->object();
  const float height = Owner->MainCollider ? Owner->MainCollider->height() : 0;
  return Owner->posOnGround + Vec3{0, height * 1.2f, 0} + owner.forward() * place.x + owner.right() * place.y;
}

void DroneUnit::UpdateMovement(Unit* target) {
  if (Director::IsPlaying() || !Owner) return;
  const Vec3 here = object()->worldPosition();
  const Vec3 way = PlaceToFollow() - here;
  // Within one unit it stays where it is, so small steps of the owner don't make it twitch.
  if (length(way) > 1 && cmptMovement) cmptMovement->UpdatePosition(normalized(way), speed, false);
  if (!cmptRotate) return;
  if (!target) return cmptRotate->UpdateRotation(Owner->object()->forward(), false, 0.5f);
  // Scenery is aimed at by its own centre, other targets by the collider nearest to the drone.
  const bool isScenery = target->object()->layer() == toNumber(eLayer::EnvObject);
  const UnitCollider* aim = isScenery ? nullptr : target->GetNearestColliderFromPos(here);
  cmptRotate->UpdateRotation((aim ? aim->GetCenterPos() : target->GetCenterPos()) - here, false, 1);
}

void DroneUnit::SetTweenToPos(const Vec3& toPos) {
  if (!mTweenPos) return;
  mTweenPos->to = {toPos.x, toPos.y, toPos.z, 0};
  mTweenPos->setEnabled(true);
}

// --- Whom it shoots

using Utility::bit;

// The first thing on the line decides: a wall hides the target, but another enemy in front
// doesn't. A ray that meets nothing within dist counts as a clear view.
bool DroneUnit::IsHidden(Unit& target, float dist) const {
  constexpr uint32_t kWalls = bit(eLayer::Wall) | bit(eLayer::Wall_Inside);
  constexpr uint32_t kSeen = kWalls | bit(eLayer::Enemy) | bit(eLayer::EnvObject) | bit(eLayer::EnemyGate);
  const Vec3 here = object()->worldPosition();
  const UnitCollider* aim = target.GetNearestColliderFromPos(here);
  const auto first =
      physics::ray(here, (aim ? aim->GetCenterPos() : target.GetCenterPos()) - here, dist, kSeen);
  // The shift binds before the mask, so this tests the bit of the layer that was hit.
  return first && (1u << first->collider->object()->layer() & kWalls);
}

UnitCollider* DroneUnit::GetMainTargetCollider(bool onlyEnemy, float checkDist, bool skipHasShieldTarget,
                                               bool onlyAir) {
  // A current action replaces the distance passed in: a range of 35 gives 35, a range of 8 gives
  // 20. Without an action the given one holds, and 0 then spares the present target the distance
  // check.
  if (ActionBase* action = actionSystem ? actionSystem->peek() : nullptr)
    checkDist = std::max(20.0f, action->GetAtkRange());
  const World* world = World::Instance();
  if (!world || !world->EnemyMgr || !Owner) return nullptr;
  // In the arena a target is kept here even when it is dead or far off.
  if (mainTarget && !world->IsArena() &&
      (mainTarget->curHp <= 0 || !mainTarget->IsActivate() ||
       (checkDist > 0 && GetDistance(mainTarget) > checkDist)))
    SetMainTarget(nullptr);

  const Vec3 here = object()->worldPosition();
  Unit* target = mainTarget;
  UnitCollider* collider = target ? target->GetNearestColliderFromPos(here) : nullptr;
  if (!target) {
    // The search starts from the owner, while the collider is chosen by its distance from the
    // drone.
    target = world->EnemyMgr->GetNearestTarget(Owner, onlyEnemy, skipHasShieldTarget, onlyAir, checkDist);
    if (target) collider = target->GetNearestColliderFromPos(here);
  }
  // At scenery it only shoots when it still finds nobody else the next time.
  if (!target)
    target = world->EnemyMgr->GetNearestTarget(Owner, false, skipHasShieldTarget, onlyAir, checkDist);
  // A hidden target is also cleared from mainTarget below, so the next call searches anew.
  // Kinematic targets skip the test for walls.
  if (target && !target->alwaysKinematic && IsHidden(*target, checkDist)) {
    target = nullptr;
    collider = nullptr;
  }
  // A target from the second search is stored without its collider being returned; the next call
  // finds it as mainTarget and gives the collider.
  SetMainTarget(target);
  return collider;
}

// --- It comes and goes

// Above its owner, one at each corner.
Vec3 DroneUnit::PlaceToAppear() const {
  if (mIndex < 0 || mIndex > 3) return {};
  const SceneObject& owner = *Owner->object();
  const Vec3 ahead = owner.forward(), aside = owner.right();
  // Places 0 and 1 are ahead, 2 and 3 behind; even ones are on the right, odd ones on the left.
  return Owner->GetHeadPos(1.2f) + (mIndex < 2 ? ahead : -ahead) + (mIndex % 2 == 0 ? aside : -aside);
}

float DroneUnit::PlayAppear(const Vec3& place) {
  SoundManager::Instance()->PlaySnd(SoundManager::eSoundType::FX, "DroneAppear");
  // The sound plays even without an effect, and the caller then has nothing to wait for.
  if (!mEffAppear) return 0;
  mEffAppear->object()->setWorldPosition(place);
  mEffAppear->object()->setActive(true);
  mEffAppear->play();
  EffectManager::Instance()->RegisterStopEff(mEffAppear, nullptr, {});
  return mEffAppear->duration;
}

Routine DroneUnit::AppearForSupporter(Ref<DroneUnit> drone) {
  if (!drone->Owner) co_return;
  // Place and facing are fixed before the wait, so the drone appears where the effect played even
  // if its owner has walked on.
  const Vec3 place = drone->PlaceToAppear();
  const Quat facing = drone->Owner->object()->worldRotation();
  co_await seconds(drone->PlayAppear(place));
  // The drone may be destroyed during the wait, so the reference is tested again.
  if (!drone) co_return;
  drone->SetInitialPosition(place, facing, 1);
  // Runs the base Activate alone, without this class's step of joining the world's summons.
  drone->Super::Activate();
  drone->StartBT();
  drone->CommandAction(eActionCommand::DroneFollowOwner);
  if (drone->mLifeTime > 0) drone->restart("UpdateLife", drone->UpdateLife());
}

Routine DroneUnit::UpdateLife() {
  const World* world = World::Instance();
  // Time in a Director scene isn't counted. The end of the battle breaks the loop early.
  for (float lived = 0; lived < mLifeTime && world && !world->IsOver(); co_await nextFrame())
    if (!Director::IsPlaying()) lived += time::delta();
  StopBT();
  // Just the mesh is hidden, as the object still has to see the effect through.
  SetActiveMesh(false);
  if (actionSystem) actionSystem->CancelCurrentAction();
  co_await seconds(PlayAppear(object()->worldPosition()));
  // Switched on again before leaving, so that a later activation doesn't find the mesh hidden.
  SetActiveMesh(true);
  Deactivate();
}

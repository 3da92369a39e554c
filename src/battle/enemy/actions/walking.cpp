/*
 * Moves monsters on foot and holds or ends them in place. The walk to a target claims a place
 * around it, then at each physics step checks for arrival, looks for obstacles, turns and steps
 * ahead; the claimed places have to go back however the walk ends. Hanging around draws directions
 * from a list that empties and is filled again, with a rest between two of them. The hold for a
 * player's skill stops the owner's behaviour until it is released, and the gate only plays its
 * death.
 */
#include "battle/enemy/actions/walking.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/enemy/Enemy.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "core/util/numbers.h"
#include "engine/math/random.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionMoveToTarget)
REGISTER_CLASS(ActionHangingAround)
REGISTER_CLASS(ActionForPlayerSkill)
REGISTER_CLASS(ActionGateDie)

using Utility::bit;

// In the world: large monsters reach further.
static float radiusOf(const Unit& unit) {
  // A radius of 0.5 at scale 2 gives 1. Without a collider it is 0.3, whatever the scale.
  return unit.MainCollider ? unit.MainCollider->radius() * unit.object()->scale().x : 0.3f;
}

// --- Up to its target

void ActionMoveToTarget::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::MoveToTarget;
}

void ActionMoveToTarget::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  mTargetCollider_ = m_owner->GetMainTargetCollider(false);
  // Below zero means that no place around the target is claimed.
  place_ = -1;
  given_.clear();
  mAvoid_ = false;
}

Unit* ActionMoveToTarget::Target() const {
  Unit* target = mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
  // A target that is both hidden and invincible counts as gone, as during
  // ActionHaldisHideAndAttack. One of the two alone isn't enough.
  return target && (target->IsShowMesh || !target->TemporaryInvincible) ? target : nullptr;
}

Vec3 ActionMoveToTarget::Goal(const Unit& target) const {
  const auto* how = paramAs<ActionParamAI>(m_param);
  Vec3 goal = PlaceOf(target);
  // A target with several colliders is approached at the edge of a capsule, not at its origin.
  if (target.ListCollider.size() > 1) goal = m_owner->GetTargetCapsuleEdgePos(const_cast<Unit*>(&target));
  // Moves the goal out to the claimed side of the target, by both radii but at least 1. Radii of
  // 0.3 and 0.3 give 1, and 1 and 0.5 give 1.5.
  if (how && how->posByTargetDir && place_ >= 0)
    goal += m_owner->GetTargetDirection(const_cast<Unit*>(&target), place_) *
            std::max(1.0f, radiusOf(*m_owner) + radiusOf(target));
  // At its own height, so that a target on a step or in the air doesn't seem further away.
  goal.y = PlaceOf(*m_owner).y;
  return goal;
}

float ActionMoveToTarget::StopDistance(const Unit& target) const {
  constexpr float kGap = 0.05f;  // that bodies keep between them
  const float touching = radiusOf(*m_owner) + radiusOf(target) + kGap;
  const auto* how = paramAs<ActionParamAI>(m_param);
  ActionBase* action = how ? m_owner->actionSystem->GetAction(how->distCommand) : nullptr;
  // It stops where the action it walks for can reach, but never inside the other body. Radii of
  // 0.5 and 0.3 touch at 0.85: a range of 2 stops it at 2, a range of 0.5 at 0.85.
  return action ? std::max(touching, action->GetAtkRange()) : touching;
}

bool ActionMoveToTarget::HasArrived(const Unit& target) const {
  const Vec3 here = PlaceOf(*m_owner), goal = Goal(target);
  if (length(goal - here) > StopDistance(target)) return false;
  const auto* how = paramAs<ActionParamAI>(m_param);
  if (!how || !how->posByTargetDir || place_ < 0) return true;
  Vec3 middle = PlaceOf(target);
  middle.y = here.y;
  // Being near isn't enough with a claimed place: seen from the target, it must also stand within
  // 10 degrees of that side.
  return angleBetween(goal - middle, here - middle) <= 10;
}

void ActionMoveToTarget::ReturnPlaces() {
  // Takes the owner straight from the collider, not from Target, so that a hidden target gets its
  // places back too.
  Unit* target = mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
  // Both the current place and the list are emptied as they are read. UpdateAction and OnEnd can
  // therefore both call this, and no place is returned twice.
  if (place_ >= 0) given_.push_back(std::exchange(place_, -1));
  for (const int32_t place : std::exchange(given_, {}))
    if (target) m_owner->ReturnTargetDirection(target, place);
}

bool ActionMoveToTarget::WalkAround(Unit& target) {
  const Vec3 here = PlaceOf(*m_owner), ahead = m_owner->object()->forward();
  const Vec3 from{here.x, m_owner->GetCenterPos().y, here.z};
  // Looks two of its own radii ahead, from the height of its centre.
  const auto hit =
      physics::ray(from, ahead, 2 * radiusOf(*m_owner), bit(eLayer::Player) | bit(eLayer::EnvObject));
  // The way is free, so it turns to the goal, which moves along with the target.
  if (!hit) {
    if (const Vec3 way = Goal(target) - here; m_owner->cmptRotate && way != Vec3{})
      m_owner->cmptRotate->UpdateRotation(way, false, 1);
    return true;
  }
  // An object of the surroundings ends the walk; it isn't walked around.
  if (hit->collider->object()->layer() == toNumber(eLayer::EnvObject)) return false;
  // The old place is kept until the walk ends and not returned at once, so it stays claimed while
  // a new one is asked for.
  if (place_ >= 0) given_.push_back(place_);
  m_owner->GetTargetDirection(&target, &place_);
  const Vec3 aside = m_owner->object()->right() * (random::below(0, 2) == 0 ? -1.0f : 1.0f);
  if (m_owner->cmptRotate) m_owner->cmptRotate->UpdateRotation(aside, true, 1);
  // This step goes sideways. The next one faces the target again and moves on without looking for
  // arrival or obstacles, and the one after that checks as usual.
  mAvoid_ = true;
  return true;
}

void ActionMoveToTarget::GoOn() {
  AniEvent* animations = m_owner->aniEvent;
  const eAnimation run =
      animations && animations->HasAni(eAnimation::RunFast) ? eAnimation::RunFast : eAnimation::Run;
  // Starts the clip only when another is playing, or each step would begin it anew.
  if (animations && animations->curAniType != run) m_owner->PlayAni(run);
  if (m_owner->cmptMovement)
    m_owner->cmptMovement->UpdatePosition(m_owner->object()->forward(), m_owner->speed, true);
}

Routine ActionMoveToTarget::UpdateAction() {
  if (Unit* target = Target()) {
    LookAtTarget(target);
    m_owner->GetTargetDirection(target, &place_);
  }
  // Asked anew at each step, so the walk ends once the target hides or disappears.
  while (Unit* target = Target()) {
    if (std::exchange(mAvoid_, false)) {
      LookAtTarget(target);
    } else if (HasArrived(*target)) {
      // A target in the air isn't looked at; the owner keeps its heading.
      if (target->isGrounded) LookAtTarget(target);
      break;
    } else if (!WalkAround(*target)) {
      break;
    }
    GoOn();
    co_await nextPhysicsStep();
  }
  ReturnPlaces();
}

void ActionMoveToTarget::OnEnd() {
  ReturnPlaces();
  if (m_owner->cmptMovement)
    m_owner->cmptMovement->UpdatePosition(m_owner->object()->forward(), m_owner->speed, true);
  Super::OnEnd();
}
void ActionMoveToTarget::OnCancel() {
  // A cancelled walk doesn't get to the call at the end of UpdateAction, so the places are
  // returned here.
  ReturnPlaces();
  Super::OnCancel();
}

// --- Around it

void ActionHangingAround::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::HangingAround;
}

void ActionHangingAround::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  how_ = std::dynamic_pointer_cast<ActionParamHangingAround>(param);
  // Later code reads how_ without a check, so a missing or different parameter is replaced by the
  // defaults.
  if (!how_) how_ = std::make_shared<ActionParamHangingAround>();
  aniLength = Utility::GetRandom(how_->minDuration, how_->maxDuration, 10);
  mTargetCollider_ = m_owner->GetMainTargetCollider(true);
  m_listDir_.clear();
  way_ = {};
  // Sets the way and m_curAni_, so it must come before the clip is played.
  ChooseDirection();
  m_owner->PlayAni(m_curAni_);
}

void ActionHangingAround::ChooseDirection() {
  using enum eDirection;
  // Drawn entries leave the list, so each one gets its turn before the list is filled again.
  if (m_listDir_.empty()) m_listDir_ = how_->directions;
  if (m_listDir_.empty())  // each twice; the last three go on as before
    for (int32_t i = 0; i < 21; ++i) m_listDir_.push_back(static_cast<eDirection>(i % toNumber(Random) + 1));
  const auto chosen = m_listDir_.begin() + random::below(0, static_cast<int32_t>(m_listDir_.size()));
  const eDirection dir = *chosen;
  m_listDir_.erase(chosen);
  const Unit* target = mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
  // Way takes its directions from the owner's own axes in this case, so the owner must face the
  // target first.
  if (target && !how_->turn) m_owner->LookAtTarget(PlaceOf(*target));
  // Entries outside this range keep the way and the clip they find. The check relies on the order
  // of the enum.
  if (dir < Left || dir > Forward) return;
  const bool isAhead = dir == LeftForward || dir == RightForward || dir == Forward;
  const AniEvent* animations = m_owner->aniEvent;
  const bool canRunBack = animations && animations->HasAni(eAnimation::RunBack);
  // Plain left and right count as not ahead and share the clip for going back.
  m_curAni_ = isAhead ? eAnimation::Run : canRunBack ? eAnimation::RunBack : eAnimation::Walk;
  if (target) way_ = Way(dir, *target);
}

bool ActionHangingAround::IsNearEnough() const {
  // Without a distance command it is never near enough. With randomCheckDist a check in range
  // succeeds one time in four, so monsters don't all stop at the same moment.
  return how_->distActionCommand != eActionCommand::None &&
         m_owner->CheckTargetDist(how_->distActionCommand, 1.2f) &&
         (!how_->randomCheckDist || random::below(0, 4) == 0);
}

Vec3 ActionHangingAround::Way(eDirection dir, const Unit& target) const {
  const Vec3 to = normalized(PlaceOf(target) - PlaceOf(*m_owner));
  const Vec3 ahead = how_->turn ? to : m_owner->object()->forward();
  // Two who face each other have opposite right sides, so the target's is reversed to match the
  // owner's.
  const Vec3 right = how_->turn ? target.object()->right() * -1.0f : m_owner->object()->right();
  // At 0.8 a diagonal leans to the side, about 51 degrees off straight ahead instead of 45.
  const float slant = how_->turn ? 1 : 0.8f;
  Vec3 way;
  switch (dir) {
    using enum eDirection;
    case Left: way = right * -1.0f; break;
    case Right: way = right; break;
    case LeftForward: way = ahead * slant - right; break;
    case RightForward: way = ahead * slant + right; break;
    case Back: way = ahead * -1.0f; break;
    case LeftBack: way = ahead * -1.0f - right; break;
    case RightBack: way = right - ahead; break;
    default: way = ahead; break;
  }
  // Dropped before normalizing, so that a difference in height doesn't shorten the level way.
  way.y = 0;
  return normalized(way);
}

// A side view ties the fighters to a line.
static Vec3 AlongSideView(Vec3 way) {
  const InGameCamera* camera = BattleCamera();
  // Applied at each step and not stored in way_, so a change of the camera's mode takes effect at
  // once.
  if (!camera || camera->Mode != InGameCamera::EMode::SIDE) return way;
  if (camera->SideSetting.LockAxis == Unit::eAxisType::Z) way.z = 0;
  if (camera->SideSetting.LockAxis == Unit::eAxisType::X) way.x = 0;
  return way;
}

// A pause between two directions doesn't count as time spent.
Routine ActionHangingAround::Rest() {
  m_owner->PlayAni(eAnimation::Idle01);
  const float pause = Utility::GetRandom(0, 1, 10);
  // Coming into range cuts the rest short, and the caller's loop then ends as well.
  for (float t = 0; t < pause && !IsNearEnough(); t += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
  m_owner->PlayAni(m_curAni_);
}

Routine ActionHangingAround::UpdateAction() {
  constexpr float kMoveTime = 2;
  float moved = 0;
  while (!reached(m_checkTime, aniLength) && !IsNearEnough()) {
    const Unit* target = mTargetCollider_ ? mTargetCollider_->Owner.get() : nullptr;
    if (!target) {
      // Otherwise the running clip would go on with nobody to circle.
      m_owner->PlayAni(eAnimation::Idle01);
      co_return;
    }
    const Vec3 way = AlongSideView(way_);
    if (how_->turn && m_owner->cmptRotate)
      m_owner->cmptRotate->UpdateRotation(way, false, 1);
    else
      m_owner->LookAtTarget(PlaceOf(*target));
    if (m_owner->cmptMovement) m_owner->cmptMovement->UpdatePosition(way, m_owner->backwardSpeed, true);
    constexpr uint32_t kStops = bit(eLayer::Wall) | bit(eLayer::EnvObject) | bit(eLayer::Wall_Inside);
    // An obstacle within 1 ahead ends the whole action; no other direction is tried.
    if (physics::ray(PlaceOf(*m_owner), way, 1, kStops)) co_return;
    m_checkTime += m_owner->fixedDeltaTime();
    moved += m_owner->fixedDeltaTime();
    co_await nextPhysicsStep();
    if (moved < kMoveTime) continue;
    moved = 0;
    // Comes before the rest, because Rest goes back to the clip that is chosen here.
    ChooseDirection();
    co_await Rest();
  }
}

// --- Held by a player's skill

void ActionForPlayerSkill::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ActionForPlayerSkill;
}

void ActionForPlayerSkill::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  // The stopped behaviour, the locked death and the kinematic body last for the whole hold.
  // Release undoes the last two, and OnEnd starts the behaviour again.
  m_owner->StopBT();
  m_owner->LockDie(true);
  m_owner->SetKinematicRigidBody(true, false);
  const auto* how = paramAs<ActionParamForPlayerSkill>(param);
  state_ = how ? how->state : ActionParamForPlayerSkill::eState::Stun;
  if (how && how->attacker && !m_owner->isGrounded) {
    Vec3 place = PlaceOf(*m_owner);
    // An owner caught in the air is brought to the attacker's height and keeps its level position.
    place.y = PlaceOf(*how->attacker).y;
    m_owner->SetInitialPosition(place, m_owner->object()->worldRotation(), m_owner->scale);
  }
  // Zero means that no hit clip is playing, only the looped pose of the hold.
  aniLength = 0;
  m_actionStandUp_ = nullptr;
  const bool lies = state_ == ActionParamForPlayerSkill::eState::Down;
  m_owner->PlayAniImmediate(lies ? eAnimation::DownIdle : eAnimation::Stun);
}

void ActionForPlayerSkill::OnUpdating(ActionParamPtr param) {
  // Once it is getting up, hits belong to that action, and the poses below would break into it.
  if (m_actionStandUp_) return m_actionStandUp_->OnUpdating(param);
  const auto* hit = paramAs<ActionParamHit>(param);
  // Comes before the check for a hit clip, so monsters without one still show the effect.
  if (hit && hit->hitEffId > 0)
    EffectManager::Instance()->Play(m_owner, hit->hitEffId, EffectManager::eType::Each_Monster_Normal_Hit, 0,
                                    false, false);
  if (!m_owner->HasHitAni()) return;
  const bool lies = state_ == ActionParamForPlayerSkill::eState::Down;
  const eAnimation pose = lies ? eAnimation::DownHit : eAnimation::Hit;
  aniLength = m_owner->PlayAniImmediate(pose);
  // A hit during a hit clip starts the time over, so the new clip plays in full.
  m_checkTime = 0;
  restart("HoldAfterHit", HoldAfterHit(m_owner, pose, false));
}

Routine ActionForPlayerSkill::UpdateAction() {
  const bool lies = state_ == ActionParamForPlayerSkill::eState::Down;
  while (!m_endUpdate) {
    // The time only runs during a hit clip. After one of 0.5 seconds the pose returns and both
    // values go back to 0, which turns this check off until the next hit.
    if (aniLength > 0 && reached(m_checkTime += time::kPhysicsStep, aniLength)) {
      m_owner->PlayAniImmediate(lies ? eAnimation::DownIdle : eAnimation::Stun);
      m_checkTime = aniLength = 0;
    }
    co_await nextPhysicsStep();
  }
  // Only one who lies has to get up. A stunned owner, or one without HitStandUp among its
  // children, is done here.
  m_actionStandUp_ = lies ? m_owner->getInChildren<HitStandUp>() : nullptr;
  if (!m_actionStandUp_) co_return;
  // The other action is driven by hand from inside this one, so its start has to be called before
  // its routine is awaited.
  m_actionStandUp_->OnStart(nullptr);
  co_await m_actionStandUp_->UpdateAction();
}

void ActionForPlayerSkill::Release() {
  m_owner->SetGroundedRigidBody();
  m_owner->LockDie(false);
  m_owner->SetKinematicRigidBody(false, false);
}

void ActionForPlayerSkill::OnEnd() {
  Release();
  Super::OnEnd();
  // Hit points can run out during the hold, and the dead must not get their behaviour back.
  if (m_owner->curHp > 0) m_owner->ResetBT();
}
void ActionForPlayerSkill::OnCancel() {
  // Without this check, cancelling an idle action would unlock what another one holds.
  if (isPlaying) Release();
  Super::OnCancel();
}

// --- A gate breaks

void ActionGateDie::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Die;
}

void ActionGateDie::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // The action can also start with hit points left, and then death still has to be set. At zero it
  // isn't set a second time.
  if (m_owner->curHp > 0) m_owner->SetDie();
  aniLength = m_owner->PlayAni(eAnimation::Die);
}

Routine ActionGateDie::UpdateAction() {
  // Runs on frames and their time, not on physics steps as the other actions here do.
  for (; !reached(m_checkTime, aniLength); m_checkTime += time::delta()) co_await nextFrame();
}

// The end of other actions would let it die again.
void ActionGateDie::OnEnd() {
  // The base's OnEnd is left out on purpose, so clearing the flag and reporting the end have to be
  // done here.
  isPlaying = false;
  OnEndCallback();
}

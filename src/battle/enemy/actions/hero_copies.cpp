/*
 * Runs leaping, dashing and whirling attacks that enemies aim at one target. The common base finds
 * the target's collider in OnStart, lets the owner pass through others during a jump and takes
 * that back in OnEnd or OnCancel. Each attack is a coroutine that goes on by physics steps,
 * counting m_checkTime against the clip that was started last, so the clock is set back when a new
 * clip has to be timed. In the air, UpdateJump must be called at every step, except where the
 * rigid body carries the fall.
 */
#include "battle/enemy/actions/hero_copies.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/Enemy.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionEnemyVorhalBase)
REGISTER_CLASS(ActionEnemyVelsaBrandish)
REGISTER_CLASS(ActionEnemyVelsaCloneAttack)
REGISTER_CLASS(ActionEnemyVelsaJumpDownAttack)
REGISTER_CLASS(ActionEnemyBrivetJumpDownAttack)
REGISTER_CLASS(ActionEnemyBrivetTeleportAttack)
REGISTER_CLASS(ActionEnemyMirenneJumpThrowAttack)
REGISTER_CLASS(ActionEnemyMirenneWhirlWind)
REGISTER_CLASS(ActionEnemyDorvaneJumpSlowFallingAttack)

using Utility::bit;

static Vec3 atHeight(Vec3 place, float y) { return {place.x, y, place.z}; }

// As far as the first wall.
static Vec3 beforeWall(const Vec3& from, const Vec3& to) {
  // Only walls count here. The point that was hit is brought back to the starting height, so the
  // way stays level.
  const auto wall = physics::line(from, to, bit(eLayer::Wall));
  return wall ? atHeight(wall->point, from.y) : to;
}

// --- What they have in common

void ActionEnemyVorhalBase::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
}
Unit* ActionEnemyVorhalBase::Target() const {
  // The collider is kept for the whole action, yet its owner may go meanwhile. Callers therefore
  // ask again after each wait.
  return mTargetCollider ? mTargetCollider->Owner.get() : nullptr;
}
void ActionEnemyVorhalBase::OnEnd() {
  PassEnemies(false);
  Super::OnEnd();
}
void ActionEnemyVorhalBase::OnCancel() {
  // Only a running action takes this back; another one may have set it for itself.
  if (isPlaying) PassEnemies(false);
  Super::OnCancel();
}

void ActionEnemyVorhalBase::Jump() {
  // Stays on after the leap until OnEnd, OnCancel or a state of the attack ends it.
  PassEnemies(true);
  m_owner->PlayAniImmediate(eAnimation::Jump01);
  if (m_owner->cmptJump) m_owner->cmptJump->StartJump(false, 0);
}

// --- Velsa

void ActionEnemyVelsaBrandish::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ChargingAttack2;
}

Routine ActionEnemyVelsaBrandish::UpdateAction() {
  constexpr eAnimation kDash = eAnimation::ChargeBrandish;
  constexpr float kBeyond = 2;
  const float cut = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(kDash) : 0;
  Play(kDash);
  if (const Unit* target = Target()) {
    const Vec3 from = PlaceOf(*m_owner), way = normalized(PlaceOf(*target) - from);
    // The dash goes 2 m past the target: from 5 m away it is 7 m long. A wall at 4 m shortens it
    // to 4, and one at a metre or less makes it 0, so the blow is struck on the spot.
    const Vec3 goal = PlaceOf(*target) + way * kBeyond;
    const auto wall =
        physics::ray(from, way, length(goal - from), bit(eLayer::Wall) | bit(eLayer::EnvObject));
    const float distance = !wall ? length(goal - from) : wall->distance <= 1 ? 0 : wall->distance;
    m_owner->LookAtTarget(goal);
    m_owner->OnStepForward(cut, distance, true, 0, false);
  }
  for (; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
}

void ActionEnemyVelsaCloneAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ChargingAttack;
}

Routine ActionEnemyVelsaCloneAttack::UpdateAction() {
  Play(eAnimation::ChargeEnd);
  const float cut = m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::ChargeEnd) : 0;
  for (; !reached(m_checkTime, cut); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
  constexpr eActionCommand kStrike = eActionCommand::CloneHomingAttack;
  Unit* clone = m_owner->GetClone(0);
  // Checked after the wait, since the target may be gone by now. A clone that lacks this strike is
  // never shown.
  if (!Target() || !clone || !clone->actionSystem || !clone->actionSystem->HasAction(kStrike)) co_return;
  m_owner->ShowClone(0, PlaceOf(*m_owner), m_owner->object()->worldRotation());
  const auto how = std::make_shared<ActionParamAttack>();
  // The clone gets the target along with its order, so it doesn't depend on choosing the same one
  // itself.
  how->target = Target();
  clone->CommandAction(kStrike, how);
}

// --- Down upon the target

void ActionEnemyVelsaJumpDownAttack::Init(int32_t id, const SkillRows& skills) {
  using enum eState;
  Super::Init(id, skills);
  actionCommand = eActionCommand::HoldingDefBtnAttack;
  // The states follow one another: up unseen, a pause in the air, a short hop and the fall, the
  // landing, the end. Their callbacks do what is needed once on entry; UpdateAction decides when
  // to move on.
  mState.Init();
  mState.Bind(eState::Jump, [this](bool) {
    // Named with its class, because the enumerator Jump brought in above hides the method of that
    // name in this function.
    ActionEnemyVorhalBase::Jump();
    m_owner->ShowMesh(false);
    return true;
  });
  mState.Bind(DownAttackStart, [this](bool) {
    // Solid and visible again before the blow falls, not only at the end of the action.
    PassEnemies(false);
    m_owner->ShowMesh(true);
    return true;
  });
  mState.Bind(DownAttackDoing, [this](bool) {
    Play(eAnimation::PrepareGestureSkill03);
    if (m_owner->cmptJump)
      m_owner->cmptJump->StartShortJump(m_owner->cmptJump->m_shortJumpPowerRatio, false, 0);
    return true;
  });
  mState.Bind(DownAttackEnd, [this](bool) {
    Land();
    return true;
  });
  mState.Bind(End, nullptr);
}

void ActionEnemyVelsaJumpDownAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  mState.ChangeState(eState::Jump, true);
}

void ActionEnemyVelsaJumpDownAttack::Land() {
  if (const AniEventPtr blow =
          m_owner->aniEvent ? m_owner->aniEvent->GetEventOnEndAction(Landing()) : nullptr)
    m_owner->OnAttackOnEndAction(blow);
  // Started after the landing blow, and the clock goes back to zero so that the landing clip is
  // timed from its beginning.
  Play(Landing());
  m_checkTime = 0;
}

void ActionEnemyVelsaJumpDownAttack::Home(const Vec3& dest) {
  const Unit* target = Target();
  if (!target || !m_owner->cmptMovement) return;
  const Vec3 from = PlaceOf(*m_owner);
  // Height is left out of this comparison: within one collider radius of dest, seen from above,
  // the steering stops.
  if (length(atHeight(dest, from.y) - from) <= mTargetCollider->radius()) return;
  // While dest was fixed when the action began, this point moves along with the target: one radius
  // in front of it. A target that walks away is followed during the fall.
  const Vec3 goal = PlaceOf(*target) + target->object()->forward() * mTargetCollider->radius();
  m_owner->cmptMovement->UpdatePosition(goal - from, m_owner->speed * 5, true);
}

Routine ActionEnemyVelsaJumpDownAttack::UpdateAction() {
  using enum eState;
  const float wait =
      m_owner->aniEvent ? m_owner->aniEvent->GetCutFrameLength(eAnimation::PrepareGestureSkill03) : 0;
  const Vec3 dest = Target() ? m_owner->GetTargetCapsuleEdgePos(Target()) : PlaceOf(*m_owner);
  for (bool isFast = false; !mState.Is(End);) {
    // Noted before the state may change, so the step that touches the ground still steers once,
    // and the steps after it don't.
    const bool isLanding = mState.Is(DownAttackEnd);
    m_checkTime += m_owner->fixedDeltaTime();
    if (mState.Is(eState::Jump)) {
      // Being on the ground counts as well, or an owner that never rises would stay in this state.
      if (m_owner->isFalling || m_owner->isGrounded) {
        mState.ChangeState(DownAttackStart, true);
        // The pause is counted from here and not from the leap.
        m_checkTime = 0;
      }
    } else if (mState.Is(DownAttackStart)) {
      if (reached(m_checkTime, wait)) mState.ChangeState(DownAttackDoing, false);
    } else if (mState.Is(DownAttackDoing)) {
      if (m_owner->isGrounded) mState.ChangeState(DownAttackEnd, true);
    } else if (HasPlayed()) {
      mState.ChangeState(End, true);
    }
    // The fast fall begins only when the short hop has passed its peak, and isFast keeps it from
    // being set again at every step.
    if (!isFast && m_owner->isFalling && (mState.Is(DownAttackDoing) || isLanding) && m_owner->cmptJump) {
      m_owner->cmptJump->SetFastFall();
      isFast = true;
    }
    if (m_owner->cmptJump) m_owner->cmptJump->UpdateJump();
    if (!isLanding) Home(dest);
    co_await nextPhysicsStep();
  }
}

// --- Brivet

void ActionEnemyBrivetTeleportAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::TeleportAttack;
}

void ActionEnemyBrivetTeleportAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // Left true by the previous use, it would make Strike return at once.
  strikes_ = false;
  Play(eAnimation::Teleport);
  Vec3 dest = PlaceOf(*m_owner);
  if (Unit* target = Target()) {
    m_owner->SetMainTarget(target);
    const Vec3 edge = atHeight(m_owner->GetTargetCapsuleEdgePos(target), dest.y);
    // One metre short of the target's edge, on the owner's side: with the owner at 0 and the edge
    // at 6, it arrives at 5. The dest on the right is still the starting place.
    dest = beforeWall(dest, edge + normalized(dest - edge));
  }
  // Takes the length that Play has just stored, so the step lasts as long as the teleport clip.
  // Without a target it leads to where the owner already is.
  m_owner->StartStepForward(aniLength, dest, {this, &ActionEnemyBrivetTeleportAttack::Strike});
}

void ActionEnemyBrivetTeleportAttack::Strike() {
  // The call may come after the action has ended, or a second time; both are ignored. The exchange
  // sets the flag and tests its old value in one go.
  if (!isPlaying || std::exchange(strikes_, true)) return;
  Play(eAnimation::TeleportAttack);
  m_checkTime = 0;
}

Routine ActionEnemyBrivetTeleportAttack::UpdateAction() {
  // The length of the teleport clip doesn't end this loop: it waits for Strike, and then for the
  // clip that Strike started.
  for (; !strikes_ || !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
}

// --- Mirenne

void ActionEnemyMirenneJumpThrowAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::HoldingDefBtnAttack;
}

Routine ActionEnemyMirenneJumpThrowAttack::UpdateAction() {
  const auto step = [this] {
    if (m_owner->cmptJump) m_owner->cmptJump->UpdateJump();
  };
  Jump();
  // One step comes before the first check, since an owner still marked as grounded would otherwise
  // skip its rise.
  do {
    step();
    co_await nextPhysicsStep();
  } while (!m_owner->isFalling && !m_owner->isGrounded);

  Play(eAnimation::JumpAttack);
  m_owner->SetFallingRigidBody(true);
  for (m_checkTime = 0; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) {
    // Set and not added, so speed from the leap is wiped out. With steps of 0.02 s this is 0.01986
    // of gravity, upwards, against the 0.02 that gravity adds in a step: the owner all but hangs
    // in the air during the throw.
    if (m_owner->rigidBody)
      m_owner->rigidBody->velocity = physics::kGravity * (-0.993f * m_owner->fixedDeltaTime());
    co_await nextPhysicsStep();
  }
  m_owner->PlayAni(eAnimation::Jump02);
  // UpdateJump takes over again and brings the owner down; the landing clip waits for the ground.
  while (!m_owner->isGrounded) {
    step();
    co_await nextPhysicsStep();
  }
  aniLength = m_owner->PlayAni(eAnimation::Jump03);
  for (m_checkTime = 0; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
}

void ActionEnemyMirenneWhirlWind::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::ChargingAttack;
}

void ActionEnemyMirenneWhirlWind::GoToTarget() {
  const Vec3 from = PlaceOf(*m_owner);
  // Needs a target, which both callers check first. The owner is set there at once, without a
  // slide, and turns only afterwards, from its new place.
  const Vec3 place = beforeWall(from, atHeight(m_owner->GetTargetCapsuleEdgePos(Target()), from.y));
  m_owner->SetInitialPosition(place, m_owner->object()->worldRotation(), m_owner->scale);
  m_owner->LookAtTarget(PlaceOf(*Target()));
}

Routine ActionEnemyMirenneWhirlWind::UpdateAction() {
  if (!Target()) co_return;
  GoToTarget();
  // A RotateCount of 3 starts three turns, but the third brings left to 0 and the closing clip
  // replaces it a step later, so two are seen in full.
  for (float left = RotateCount; left > 0;) {  // the last turn is its end
    m_checkTime += m_owner->fixedDeltaTime();
    if (HasPlayed()) {
      m_checkTime = 0;
      Play(eAnimation::ChargingAttack);
      // Between turns it follows a target that has got more than 1.5 m away; a nearer one is left
      // to the whirl.
      if (Target() && length(PlaceOf(*Target()) - PlaceOf(*m_owner)) > 1.5f) GoToTarget();
      --left;
    }
    co_await nextPhysicsStep();
  }
  Play(eAnimation::ChargeEnd2);  // so long she stands there before the first turn of the next time
  co_await seconds(aniLength);
}

// --- Dorvane

void ActionEnemyDorvaneJumpSlowFallingAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::HoldingDefBtnAttack;
}

Routine ActionEnemyDorvaneJumpSlowFallingAttack::UpdateAction() {
  constexpr float kHeld = 0.7f;  // of gravity
  const auto step = [this] {
    if (m_owner->cmptJump) m_owner->cmptJump->UpdateJump();
  };
  Jump();
  do {
    step();
    co_await nextPhysicsStep();
  } while (!m_owner->isFalling && !m_owner->isGrounded);

  // A second, weaker hop at 0.7 of the usual strength gives height for the clip that prepares the
  // fall.
  if (m_owner->cmptJump)
    m_owner->cmptJump->StartShortJump(m_owner->cmptJump->m_shortJumpPowerRatio * 0.7f, false, 0);
  aniLength = m_owner->PlayAni(eAnimation::PrepareSlowFallingAttack);
  for (m_checkTime = 0; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) {
    step();
    co_await nextPhysicsStep();
  }

  m_owner->SetFallingRigidBody(true);
  // With a length of 0 the attack clip starts on the first pass. It begins anew whenever it has
  // run out, so a fall of 2.5 s with a clip of 1 s starts it three times. The loop stops 0.3 above
  // the ground to leave room for the finish.
  for (aniLength = 0; !m_owner->IsBeforeGround(0.3f) && !m_owner->isGrounded;) {
    if (HasPlayed()) {
      Play(eAnimation::SlowFallingAttack);
      m_checkTime = 0;
    }
    m_checkTime += m_owner->fixedDeltaTime();
    // Added to the speed at each step, not set. It takes back 0.7 of gravity, so the owner sinks
    // with the remaining 0.3, about 2.9 instead of 9.8 metres per second squared.
    if (m_owner->rigidBody)
      m_owner->rigidBody->changeVelocity(physics::kGravity * (-kHeld * time::kPhysicsStep));
    co_await nextPhysicsStep();
  }
  aniLength = m_owner->PlayAni(eAnimation::FinishSlowFallingAttack);
  for (m_checkTime = 0; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) co_await nextPhysicsStep();
}

// Whoever is struck out of her flight hops once more.
void ActionEnemyDorvaneJumpSlowFallingAttack::OnCancel() {
  // Noted before Super::OnCancel, so it doesn't matter what that call does to isPlaying.
  const bool flew = isPlaying;
  Super::OnCancel();
  // The dead don't hop, nor does one whose action wasn't running.
  if (!flew || m_owner->curHp <= 0 || !m_owner->cmptJump) return;
  m_owner->PlayAniImmediate(eAnimation::Jump01);
  // Started directly and not through Jump, which would let the owner pass through others again
  // with no action left to end it.
  m_owner->cmptJump->StartJump(false, 0);
}

/*
 * Flies a large boss in legs: a climb, a level flight to a point at the edge, an attack, another
 * climb, and the way back to the middle to land. OnStart has to choose reach_, middle_ and edge_
 * first, since the legs steer by them. The legs are coroutines awaited one after another, and each
 * reads the owner's position anew at every physics step. The action for broken wings shares none
 * of this: it plays a director once and waits for its callback.
 */
#include "battle/enemy/actions/moth_flights.h"

#include "battle/actions/ActionSystem.h"
#include "battle/cutscene/PlayOr.h"
#include "battle/enemy/EnemyParts.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/math/random.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionGraxulFlight)
REGISTER_CLASS(ActionGraxulBreath)
REGISTER_CLASS(ActionGraxulDownhill)
REGISTER_CLASS(ActionGraxulBrokenWings)

// --- Legs of a flight

void ActionGraxulFlight::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  // Three collider radii, so a big body needn't hit the exact point. Without a collider the radius
  // counts as 1, which gives 3.
  reach_ = 3 * (m_owner->MainCollider ? m_owner->MainCollider->radius() : 1);
  const BaseEnemyMgr* enemies = BattleEnemies();
  middle_ = enemies ? enemies->AreaCenter().value_or(Vec3{}) : Vec3{};
  // Stands in when there are no edge points or the drawn one is null, so a flight has somewhere to
  // go.
  edge_ = middle_ + Vec3{25, 0, 0};
  const auto edges = enemies ? enemies->GetEdgePoints() : std::vector<Ref<SceneObject>>{};
  // With five points last is 4, and the draw gives 0 to 3.
  const int32_t last = static_cast<int32_t>(edges.size()) - 1;  // the last one is never drawn
  if (const SceneObject* edge =
          edges.empty() ? nullptr : edges[static_cast<size_t>(random::below(0, last))].get())
    edge_ = edge->worldPosition();
}

void ActionGraxulFlight::Aloft(bool invincible) { m_owner->TemporaryInvincible = invincible; }

void ActionGraxulFlight::OnEnd() {
  Aloft(false);
  m_owner->ForceSetSuperArmor(superArmor);
  Super::OnEnd();
}
void ActionGraxulFlight::OnCancel() {
  // An action that isn't playing must not touch flags which another one may have set on the same
  // owner.
  if (isPlaying) {
    Aloft(false);
    m_owner->ForceSetSuperArmor(superArmor);
  }
  Super::OnCancel();
}

void ActionGraxulFlight::Move(const Vec3& dir, float speed) {
  if (m_owner->cmptMovement) m_owner->cmptMovement->UpdatePosition(dir, m_owner->speed * speed, false);
}

float ActionGraxulFlight::Turn(const Vec3& dir, float lerp) {
  const Vec3 level{dir.x, 0, dir.z};
  // Without a level part there is no heading to turn to, so nothing counts as left of the turn.
  if (level == Vec3{}) return 0;
  if (m_owner->cmptRotate) m_owner->cmptRotate->UpdateRotation(level, false, lerp);
  return angleBetween(m_owner->object()->forward(), level);
}

Routine ActionGraxulFlight::TakeOff(float height) {
  RaiseSuperArmor(Unit::eSuperArmor::Lv2);
  m_owner->PlayAni(eAnimation::FlyIdle);
  // Measures the way from where this climb began, not the height above the ground, so a second
  // climb adds to what is left of the first.
  for (const Vec3 from = Here(); length(Here() - from) <= height;) {
    m_owner->SetFloatingRigidBody();
    m_owner->posOnGround = Here();
    Move({0, 1, 0}, 1.5f);
    co_await nextPhysicsStep();
  }
}

// Whoever comes no nearer for a while counts as having arrived: something stands in the way.
Routine ActionGraxulFlight::FlyTo(Vec3 dest, float speed) {
  Aloft(true);
  // Taking its own height keeps the flight level and makes the distances below horizontal ones.
  dest.y = Here().y;
  float nearest = length(dest - Here()), stuck = 0;
  while (length(dest - Here()) > reach_ && stuck < 2) {
    Move(dest - Here(), speed);
    Turn(dest - Here(), 1);
    co_await nextPhysicsStep();
    const float distance = length(dest - Here());
    // Only a gain of more than 0.01 on the nearest distance so far resets the clock. From 12 to
    // 11.9 it does; from 12 to 11.995 the time adds up, and after two seconds of that the flight
    // ends.
    stuck = distance < nearest - 0.01f ? 0 : stuck + m_owner->fixedDeltaTime();
    nearest = std::min(nearest, distance);
  }
  Aloft(false);
}

Routine ActionGraxulFlight::BackToMiddleAndLand() {
  co_await FlyTo(middle_, 1);
  m_owner->PlayAni(eAnimation::FlyIdle);
  while (!m_owner->isGrounded) {
    Move({0, -1, 0}, 4);
    co_await nextPhysicsStep();
  }
  m_owner->SetGroundedRigidBody();
  aniLength = m_owner->PlayAni(eAnimation::FlyLanding);
  for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

// --- Breath

void ActionGraxulBreath::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::GraxulBreath;
}

Routine ActionGraxulBreath::UpdateAction() {
  co_await TakeOff(takeOffDistance1);
  co_await FlyTo(edge_, 3);
  // With the default distances it climbs 10, sinks 7 and breathes about 3 above its start.
  // Touching the ground ends the descent early. It arrives facing the edge, so it turns to the
  // middle on the way down.
  for (const Vec3 from = Here(); length(Here() - from) <= takeOffDistance2 && !m_owner->isGrounded;) {
    Move({0, -1, 0}, 1);
    Turn(middle_ - Here(), 0.5f);
    co_await nextPhysicsStep();
  }
  aniLength = m_owner->PlayAniImmediate(eAnimation::AirAttack01);
  for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
  co_await TakeOff(takeOffDistance2);
  co_await BackToMiddleAndLand();
}

// --- Dive

void ActionGraxulDownhill::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::GraxulDownhill;
}

Routine ActionGraxulDownhill::UpdateAction() {
  constexpr float kHeight = 10;
  co_await TakeOff(kHeight);
  co_await FlyTo(edge_, 2);
  // Mirrors the edge point through the middle, at the middle's height. With the middle at 10, 2, 0
  // and the edge at 35, 9, 0 this gives -15, 2, 0.
  const Vec3 across = middle_ * 2.0f - Vec3{edge_.x, middle_.y, edge_.z};
  while (Turn(across - Here(), 1) > 1) co_await nextPhysicsStep();
  co_await Dive(across);
  co_await TakeOff(kHeight);
  co_await BackToMiddleAndLand();
}

// Straight down at first, and ever more ahead.
Routine ActionGraxulDownhill::Dive(Vec3 dest) {
  m_owner->PlayAniImmediate(eAnimation::FlyMove);
  const float height = m_owner->MainCollider ? m_owner->MainCollider->height() : 2;
  float part = 0;
  for (float flown = 0; flown < 8; flown += m_owner->fixedDeltaTime()) {
    // The change from falling to flying ahead takes 0.7 seconds. After 0.35 part is 0.5, and both
    // directions weigh the same.
    part += m_owner->fixedDeltaTime() / 0.7f;
    const float ahead = smoothStep(0, 1, part);
    Move(Vec3{0, -1, 0} * (1 - ahead) + normalized(dest - Here()) * ahead, 2);
    Turn(dest - Here(), 1);
    const Vec3 level{dest.x, Here().y, dest.z};
    // Ends the dive close to the far side or before a wall. The height still to fall doesn't
    // count, as level lies at the owner's own height. The eight seconds above end a dive that
    // meets neither.
    if (length(level - Here()) <= reach_ ||
        physics::ray(Here(), m_owner->object()->forward(), height / 2 + reach_, Utility::bit(eLayer::Wall)))
      co_return;
    co_await nextPhysicsStep();
  }
}

// --- Without wings

void ActionGraxulBrokenWings::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::BrokenWings;
  // Each Init allows the scene once more, while the director is created just once and kept.
  m_played_ = false;
  if (!m_director_) m_director_ = GameSupport::CreateDirector("drt_graxul_wing_destroyed");
  if (m_director_) m_director_->Init(m_owner);
}

void ActionGraxulBrokenWings::OnStart(ActionParamPtr param) {
  // After the first time OnStart and UpdateAction both return at once, and OnEnd only clears
  // isPlaying.
  if (m_played_) return;
  Super::OnStart(std::move(param));
  if (Player* player = BattlePlayer()) {
    if (player->actionSystem) player->actionSystem->CancelCurrentAction();
    // A player in the air is put down where posOnGround says, so that the scene doesn't find them
    // in mid jump.
    if (!player->isGrounded)
      player->SetInitialPosition(player->posOnGround, player->object()->worldRotation(), player->scale);
  }
  m_owner->SetKinematicRigidBody(true, true);
  m_owner->SetInitialPosition(m_owner->posOnGround, m_owner->object()->worldRotation(), m_owner->scale);
  if (auto* body = dynamic_cast<EnemyParts*>(m_owner.get())) body->HideParts();
  // OnEnd starts the behaviour again with ResetBT.
  m_owner->StopBT();
  PlayOr(m_director_, {this, &ActionGraxulBrokenWings::EndDirector});
}

Routine ActionGraxulBrokenWings::UpdateAction() {
  if (m_played_) co_return;
  const auto isHeld = [] {
    // The end of the director isn't enough: the action also lasts while the player's input is
    // paused. Without a player nothing holds it.
    const Player* player = BattlePlayer();
    return player && player->Input && player->Input->isPause;
  };
  while (!m_endUpdate || isHeld()) co_await nextPhysicsStep();
}

void ActionGraxulBrokenWings::EndDirector() {
  m_endUpdate = true;
  m_owner->SetGroundedRigidBody();
}

void ActionGraxulBrokenWings::OnEnd() {
  // The exchange gives the old value, so the first end runs in full and marks the scene as played.
  if (std::exchange(m_played_, true)) {
    isPlaying = false;
    return;
  }
  Super::OnEnd();
  m_owner->ResetBT();
}

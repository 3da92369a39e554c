/*
 * Carries out the evade. OnStart enters the Start state, whose function picks direction, speed and
 * animation, shortens the way before walls and then tries to hand over: Evade to ExtreamEvade,
 * BreakFree to EmergencyAttack, both by queueing the next action and setting m_endUpdate. If
 * neither takes over, UpdateAction calls Step on each physics step, which moves the unit for
 * DashTime and then lets the animation finish. GiveBack, shared by OnEnd and OnCancel, takes back
 * the invincibility, the hidden mesh and the way through enemies.
 */
#include "battle/actions/move/ActionDash.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/player/Player.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/clip_relays.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/geometry.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

REGISTER_CLASS(ActionDash)

using enum eActionCommand;

void ActionDash::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = Defence;
  conditionActionCommand = {MoveByDirection, Attack01, Hit, Defence, ChargingAttack};
  extraCondition = {eActionCondition::Grounded};
  cancelActionCommand = {Defence};
  cancelDuringSameActionCount = 1;
  cancelDuringSameActionByCutFrame = true;
  superArmor = Unit::eSuperArmor::None;
  // Null when the owner is no Player, so each use checks it first.
  mOwnerPlayer = dynamic_cast<Player*>(m_owner.get());
  mState.Init();
  mState.Bind(eState::Start, [this](bool changeAni) { return ChangeStartState(changeAni); });
  mState.Bind(eState::Doing, [this](bool) {
    m_owner->SetFallingRigidBody(true);
    m_owner->PlayAniImmediate(eAnimation::Jump02);
    return true;
  });
  mState.Bind(eState::End, [this](bool) {
    m_owner->PlayAniImmediate(eAnimation::Jump03);
    return true;
  });
}

bool ActionDash::IsPossibleToDashAttack() const {
  // OnStart raises the count, and a cancel by another dash doesn't clear it, so the second dash in
  // a row has 2 and fails here. A dash out of a flinch fails too, since it plays DashOnHit.
  return mChainCount == 1 && (CurAni == eAnimation::Dash || CurAni == eAnimation::BackDash);
}

float ActionDash::GetEvadeCutFrameLength() const {
  return std::min(m_owner->aniEvent->GetCutFrameLength(eAnimation::Dash),
                  m_owner->aniEvent->GetCutFrameLength(eAnimation::BackDash));
}

// --- Its start

void ActionDash::OnStart(ActionParamPtr param) {
  const World* world = World::Instance();
  if (world && world->InGameCamera) world->InGameCamera->StopAni();
  // A blocked dash ends before it counts in the chain or makes the unit invincible. GiveBack
  // clears the flag, so it costs one dash only.
  if (BlockEmergencyEvade) {
    m_endUpdate = true;
    return;
  }
  Super::OnStart(param);
  m_owner->TemporaryInvincible = true;
  ++mChainCount;
  const ActionSystem& system = *m_owner->actionSystem;
  // Only a flinch can be broken: the action before must have been a hit, and its state Normal.
  mEmergencyEvade =
      system.BeforeActionCommand == Hit && system.BeforeHitActionState == toNumber(ActionHit::eState::Normal);
  mState.ChangeState(eState::Start, true);
}

bool ActionDash::ChangeStartState(bool) {
  PassEnemies(true);
  // Comes first, because the steps below read or change Dir, CurDashSpeedRatio and CurAni, which
  // it sets.
  ChooseDirection();
  if (mEmergencyEvade) {
    CurAni = eAnimation::DashOnHit;
    // The images last for half the animation. With a length of 1 second they run for 0.5, one
    // every 0.05, and fade over 1.
    const float seconds = m_owner->aniEvent->GetAniLength(CurAni) * 0.5f;
    LeaveImages(seconds, seconds * 0.1f, seconds * 2);
  } else {
    LeaveImages(DashTime, 0.05f, 0.24f);
  }
  // Has to run before DashDistance is worked out, since it may lower the ratio.
  StopBeforeWall();
  Dir.y = 0;
  m_owner->StopStepForward();
  if (ShowMeshOnFrontDash && !IsNoDir) m_owner->ShowMesh(false);
  aniLength = m_owner->PlayAniImmediate(CurAni);
  // With a speed of 4, a ratio of 5 and a DashTime of 0.2 this is 4; a wall nearby makes it less.
  DashDistance = m_owner->originalSpeed * CurDashSpeedRatio * DashTime;
  mEmergencyEvade ? BreakFree() : Evade();
  if (mOwnerPlayer) mOwnerPlayer->ExecuteBattleOption(eBOTimingType::OnAllEvade, 0, false, false, nullptr);
  return true;
}

void ActionDash::ChooseDirection() {
  const auto* ai = paramAs<ActionParamAI>(m_param);
  Vec3 wanted = m_owner->Input ? m_owner->Input->GetDirection() : Vec3{};
  // A direction from the AI replaces the one of the stick.
  if (ai) wanted = Utility::GetDirectionVector(m_owner.get(), ai->Direction);
  const Vec3 forward = m_owner->object()->forward();

  // Backward needs the ground. In the air the dash goes forward, wherever the stick points.
  IsNoDir = m_owner->isGrounded && (mEmergencyEvade || wanted == Vec3{});
  if (IsNoDir) {
    // A cornered unit in the arena moves forward but keeps the speed and animation of the back
    // dash, as IsNoDir stays true.
    const bool isCornered = InArena() && wanted == Vec3{} && m_owner->NeedEscape();
    Dir = isCornered ? forward : -forward;
  } else {
    Dir = m_owner->isGrounded ? wanted : forward;
  }
  CurDashSpeedRatio = IsNoDir ? BackDashSpeedRatio : DashSpeedRatio;
  CurAni = IsNoDir ? eAnimation::BackDash : eAnimation::Dash;
}

void ActionDash::LeaveImages(float duration, float interval, float fadeout) {
  if (m_owner->afterImg) m_owner->afterImg->Play(m_owner->aniEvent->listMesh, duration, interval, fadeout);
}

void ActionDash::StopBeforeWall() {
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  const auto wall = physics::ray(m_owner->GetCenterPos(), Dir, CurDashSpeedRatio, kWalls);
  // The ratio doubles as the length of the ray. With a ratio of 5 and a wall at distance 3 it
  // drops to 3; at a distance of 1 or less it becomes 0 and the unit dashes on the spot.
  if (wall) CurDashSpeedRatio = wall->distance <= 1 ? 0 : wall->distance;
}

// --- What it may turn into

void ActionDash::Evade() {
  if (mOwnerPlayer) mOwnerPlayer->ExecuteBattleOption(eBOTimingType::OnEvade, 0, false, false, nullptr);
  const auto* evade = m_owner->actionSystem->GetAction<ActionSelectSkillBase>(ExtreamEvade);
  BaseEnemyMgr* enemies = BattleEnemies();
  if (!evade || !evade->PossibleToUse || !enemies || !enemies->HasAliveMonster()) return;

  Unit* target = enemies->GetEvadedTarget(m_owner);
  // Set even when it is null, so no target of an earlier evade remains.
  m_owner->SetEvadedTarget(target);
  // Projectiles are searched only if no enemy was evaded. A player already in a perfect evade
  // doesn't get a second one.
  if ((mOwnerPlayer && mOwnerPlayer->ExtreamEvading) || (!target && !GetEvadedProjectile()))
    return SetNextAction(None);
  SlowTime = StartEvading();
  auto param = std::make_shared<ActionParamExtreamEvade>();
  // The perfect evade goes on with the same animation.
  param->AniEvade = CurAni;
  SetNextAction(ExtreamEvade, param);
  m_endUpdate = true;
}

float ActionDash::StartEvading() { return SlowDown(*m_owner, CurAni); }

float ActionDash::SlowDown(const Unit& unit, eAnimation evade) {
  // An animation of 0.8 seconds and a rate of 0.5 give 0.4. The result is returned even without a
  // world to slow down.
  const float seconds = unit.aniEvent->GetAniLength(evade) * battleConfig().EvadeSlowMotionAniRate;
  if (World* world = World::Instance()) {
    world->SetSlowTime(battleConfig().EvadeSlowTimeScale, seconds);
    if (world->InGameCamera) world->InGameCamera->EnableMotionBlur(seconds);
  }
  return seconds;
}

bool ActionDash::GetEvadedProjectile() {
  const World* world = World::Instance();
  if (!world || !world->ProjectileMgr) return false;
  const Vec3 here = m_owner->GetCenterPos();
  Projectile* nearest = nullptr;
  float best = 9999;
  // Looks for the nearest active shot of the other side within the configured distance; at equal
  // distances the first one stays. Its owner becomes the evaded target.
  for (Projectile* shot : world->ProjectileMgr->GetProjectile(here, battleConfig().EvadeProjectileDistance)) {
    if (!shot || !shot->owner || !shot->IsActivate()) continue;
    if (Utility::IsMySideLayer(m_owner->object()->layer(), shot->owner->object()->layer())) continue;
    const float distance = length(shot->object()->worldPosition() - here);
    if (distance >= best) continue;
    best = distance;
    nearest = shot;
  }
  if (nearest) m_owner->SetEvadedTarget(nearest->owner);
  return nearest;
}

void ActionDash::BreakFree() {
  if (mOwnerPlayer && mOwnerPlayer->IsActiveWeaponSkill())
    mOwnerPlayer->ExecuteBattleOption(eBOTimingType::OnEmergencyEvade, 0, false, false, nullptr);
  const ActionBase* attack = m_owner->actionSystem->GetAction(EmergencyAttack);
  const auto* skill = dynamic_cast<const ActionSelectSkillBase*>(attack);
  // An attack that isn't a select skill needs no further check. Without a usable one the dash
  // simply goes on.
  if (!attack || (skill && !skill->PossibleToUse)) return;
  m_endUpdate = true;
  SetNextAction(EmergencyAttack);
}

// --- On its way

Routine ActionDash::UpdateAction() {
  // Read only now, because it belongs to the animation that OnStart has just begun.
  m_aniCutFrameLength = m_owner->aniEvent ? m_owner->aniEvent->GetCurCutFrameLength() : 0;
  reshown_ = false;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    // A back dash doesn't turn the unit; it keeps facing the way it did.
    if (!IsNoDir && m_owner->cmptRotate) m_owner->cmptRotate->UpdateRotation(Dir, true, 1);
    Step();
  }
}

void ActionDash::Step() {
  // m_checkTime runs on from the start of the dash, so aniLength includes the moving part: with a
  // DashTime of 0.2 and an animation of 0.6, the unit moves for 0.2 seconds and stays in the
  // action for another 0.4.
  if (!reached(m_checkTime, DashTime)) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (m_owner->cmptMovement)
      m_owner->cmptMovement->UpdatePosition(Dir, m_owner->originalSpeed * CurDashSpeedRatio, true);
    // The exchange lets this happen once in a dash, on the step that reaches DashTime.
    if (reached(m_checkTime, DashTime) && !std::exchange(reshown_, true)) m_owner->ShowMesh(true);
  } else if (mState.Is(eState::Doing)) {
    if (!m_owner->isGrounded && !m_owner->IsBeforeGround(0.2f)) return;
    if (!m_owner->isGrounded) m_owner->SetGroundedRigidBody();
    mState.ChangeState(eState::End, true);
  } else if (mState.Is(eState::End)) {
    m_endUpdate = m_owner->aniEvent->IsAniPlaying(eAnimation::Jump03) == AniEvent::eAniPlayingState::End;
  } else {
    m_checkTime += m_owner->fixedDeltaTime();
    if (ReleaseSuperArmorAfterCutFrame && reached(m_checkTime, m_aniCutFrameLength))
      m_owner->TemporaryInvincible = false;
    // In the air the action outlasts its animation until the unit has landed.
    m_endUpdate = reached(m_checkTime, aniLength) && m_owner->isGrounded;
  }
}

// --- Its end

void ActionDash::GiveBack() {
  // Dir and CurDashSpeedRatio are left as they are, since ContinueDash of the perfect evade still
  // reads them after this action.
  BlockEmergencyEvade = false;
  m_owner->ShowMesh(true);
  m_owner->TemporaryInvincible = false;
  if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
  PassEnemies(false);
}

void ActionDash::OnEnd() {
  Super::OnEnd();
  mChainCount = 0;
  GiveBack();
}

void ActionDash::OnCancel() {
  // Does its own cleanup in place of Super::OnCancel, so the flags and the super armor have to be
  // handled here.
  isCancel = true;
  isPlaying = false;
  const eActionCommand next = m_owner->actionSystem->NextActionCommand;
  // These three use up the chain; after another cancel the next dash counts on.
  if (next == Attack01 || next == RushAttack || next == Teleport) mChainCount = 0;
  RestoreSuperArmor();
  GiveBack();
}

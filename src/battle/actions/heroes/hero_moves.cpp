/*
 * Holds the kinds of move that heroes share, from combos, strikes and charges to counters, jumps
 * and evades, with the helpers that turn heroes, pull enemies and alter blows. Init sets when a
 * move may start and what may break it off, OnStart picks and plays a clip, and UpdateAction is a
 * routine that goes on one physics step at a time. What a move changes on its owner is put back in
 * OnEnd and OnCancel alike. Changes to blows stay, because they are made on the unit's own clip
 * events.
 */
#include "battle/actions/heroes/hero_moves.h"

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/InputController.h"
#include "battle/player/Player.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/ui/clip_player.h"
#include "state/GameInfo.h"

REGISTER_CLASS(HeroCombo)
REGISTER_CLASS(HeroFastCombo)
REGISTER_CLASS(HeroStrike)
REGISTER_CLASS(HeroBreakFree)
REGISTER_CLASS(HeroCharge)
REGISTER_CLASS(HeroCounter)
REGISTER_CLASS(HeroJumpCombo)
REGISTER_CLASS(HeroJumpDown)
REGISTER_CLASS(HeroJumpThrow)
REGISTER_CLASS(HeroEvade)
REGISTER_CLASS(HeroEvadeBlade)
REGISTER_CLASS(HeroStaticField)
REGISTER_CLASS(HeroEvadeFloor)
REGISTER_CLASS(HeroUltimate)

using enum eActionCommand;
using AniState = AniEvent::eAniPlayingState;

// --- Blows

void heroes::strengthen(Unit& unit, const Clips& clips, float percent) {
  // Scales the ratios where they are stored: at 50 percent 1.2 becomes 1.8. Each further call
  // scales the result again, so callers must see to it that they call once.
  if (percent == 0) return;
  for (const eAnimation clip : clips)
    for (const AniEventPtr& blow : unit.aniEvent->GetAllAttackEvent(clip))
      blow->atkRatio += blow->atkRatio * percent / 100;
}

// Sets the behaviour for good, and a repeated call changes nothing more. With meleeOnly the other
// blows of the clip keep theirs.
void heroes::react(Unit& unit, eAnimation clip, eBehaviour behaviour, bool meleeOnly) {
  AniEvent& animations = *unit.aniEvent;
  for (const AniEventPtr& blow :
       meleeOnly ? animations.GetAllMeleeAttackEvent(clip) : animations.GetAllAttackEvent(clip))
    blow->behaviour = behaviour;
}

Vec3 heroes::atHeight(Vec3 place, float y) {
  place.y = y;
  return place;
}

float heroes::pointsPerSecond(const Player& player) {
  const BattleConfig& config = battleConfig();
  return config.USMaxSP / config.USSPRegenSpeedTime * (1 + player.SPRegenIncRate);
}

void heroes::endSpending(Unit& unit) {
  if (unit.cmptBuffDebuff) unit.cmptBuffDebuff->RemoveDebuff(eEventType::EVENT_DEBUFF_DECREASE_SP);
}

void heroes::reactToShots(const Unit& unit, const Clips& clips, Projectile::EProjectileAtkAttr reaction) {
  for (const eAnimation clip : clips)
    for (Projectile* shot : unit.aniEvent->GetAllProjectile(clip))
      if (shot) shot->SetProjectileAtkAttr(reaction);
}

// Taken from the first blow of the clip, and 0 if it has none.
float heroes::reachOf(const Unit& unit, eAnimation clip) {
  const AniEventPtr first = unit.aniEvent->GetFirstAttackEvent(clip);
  return first ? first->visionRange : 0;
}

// With automatic targeting off she turns with the stick. Otherwise she turns to the nearest enemy,
// within dist and angle if dist is above 0, and without those limits if not. If nobody is found
// she keeps her facing.
void heroes::aim(Unit& unit, float dist, float angle) {
  if (!FSaveData::Instance()->AutoTargetingSkill) {
    if (unit.Input) unit.cmptRotate->UpdateRotation(unit.Input->GetDirection(), true, 1);
    return;
  }
  BaseEnemyMgr* enemies = BattleEnemies();
  if (!enemies) return;
  const Unit* target = dist > 0 ? enemies->GetNearestTarget(&unit, dist, angle)
                                : enemies->GetNearestTarget(&unit, true, false, false, 0);
  if (target) unit.LookAtTarget(target->object()->worldPosition());
}

// Lv1 does not make a unit firm; it takes a higher level, or immunity to floating or knockback.
bool heroes::isFirm(const Unit& unit) {
  return toNumber(unit.CurrentSuperArmor) > toNumber(Unit::eSuperArmor::Lv1) || unit.IsImmuneFloat() ||
         unit.IsImmuneKnockback();
}

// Whoever is only just arriving would never begin to fight.
static bool mayBePulled(const Unit* unit) {
  if (!unit || unit->curHp <= 0 || heroes::isFirm(*unit)) return false;
  return !unit->actionSystem || !unit->actionSystem->IsCurrentAction(Appear);
}

void heroes::beginPull(const Unit::Units& units) {
  // Goes through a copy, since cancelling an action may change the list that the caller passed.
  for (Unit* unit : Unit::Units(units)) {
    if (!mayBePulled(unit)) continue;
    if (unit->actionSystem) unit->actionSystem->CancelCurrentAction();
    unit->StopStepForward();
  }
}

// Moves them, but leaves their actions running: cancelling those is the part of beginPull, which
// comes first. Inactive units and those without a main collider are passed over.
void heroes::pull(const Unit::Units& units, const Vec3& center) {
  for (Unit* unit : Unit::Units(units)) {
    if (!mayBePulled(unit) || !unit->IsActivate() || !unit->MainCollider) continue;
    unit->StopStepForward();
    if (unit->cmptMovement) unit->cmptMovement->PullTo(center);
  }
}

// --- On the ground

void HeroCombo::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // Both lists must hold the same blows, as OnStart strengthens the clips of the original one.
  // Without blows of its own the move keeps what the base Init set.
  if (!blows_.empty()) attackAnimations = mOriginalAtkAnis = blows_;
}

void HeroCombo::OnStart(ActionParamPtr param) {
  // Once per action, because strengthen would add the bonus to its own result at the next start.
  if (!std::exchange(isPrepared_, true)) heroes::strengthen(*m_owner, mOriginalAtkAnis, mValue1);
  Super::OnStart(std::move(param));
}

void HeroFastCombo::StartAttack() {
  // The speed is raised with the first blow and kept through the chain; isFaster_ remembers that
  // there is something to undo.
  if (CurrentAttackIndex == 0 && mValue1 > 0) {
    m_owner->SetSpeedRateByBuff(mValue1 / 100, true, true);
    isFaster_ = true;
  }
  Super::StartAttack();
}

void HeroFastCombo::SlowDown() {
  // Clears the mark as it reads it, so a second call does nothing. The rate is worked out again
  // from her buffs instead of being set to 0.
  if (std::exchange(isFaster_, false)) m_owner->SetSpeedRateByCalcBuff(eToExecuteType::Unit, true, true);
}

void HeroFastCombo::OnEnd() {
  // A next index that is not above the current one means that no blow follows: at blow 1 a next of
  // 2 keeps her fast, a next of 1 slows her. Death slows her too.
  if (m_nextAttackIndex <= CurrentAttackIndex || m_owner->curHp <= 0) SlowDown();
  Super::OnEnd();
}

void HeroFastCombo::OnCancel() {
  Super::OnCancel();
  SlowDown();
}

void HeroStrike::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = rules_.command;
  // A strike that answers a blow gets no armour from here and can come out of Defence alone.
  const bool answers = rules_.command == EmergencyAttack;
  if (!answers) superArmor = Unit::eSuperArmor::Lv1;
  if (answers || rules_.fromDash) conditionActionCommand = {Defence};
  if (rules_.fromDash) extraCondition = {eActionCondition::Grounded};
  // Replaces the shorter list set for fromDash, so the order of these two matters.
  if (rules_.isSkill)
    extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill,
                      eActionCondition::NoUsingQTE, eActionCondition::NoUsingUSkill};
  if (rules_.yields)
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
}

eAnimation HeroStrike::Choose() {
  // The strong clip needs both a value above 0 and a clip given in the rules.
  return mValue1 > 0 && rules_.strongClip != eAnimation::None ? rules_.strongClip : rules_.clip;
}

void HeroStrike::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  // PlayAndFace and UpdateAction read mCurAni, so the choice comes before them.
  mCurAni = Choose();
  PlayAndFace();
}

void HeroStrike::PlayAndFace() {
  aniLength = m_owner->PlayAniImmediate(mCurAni);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(mCurAni);
  heroes::aim(*m_owner, dist, lookAtTargetAngle);
}

Routine HeroStrike::UpdateAction() {
  // A strike that follows keeps turning to its target until the first blow falls. For the others
  // this is 0, so the test in the loop is never true.
  const float firstBlow = rules_.follows ? m_owner->aniEvent->GetFirstAttackEventLength(mCurAni) : 0;
  for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
    if (m_checkTime < firstBlow) heroes::aim(*m_owner, dist, lookAtTargetAngle);
    co_await nextPhysicsStep();
  }
}

// Stops the step that a strike may have begun, so she does not slide on after a cancel.
void HeroStrike::OnCancel() {
  Super::OnCancel();
  m_owner->StopStepForward();
}

float HeroStrike::GetAtkRange() {
  // While no clip has been chosen the plain one of the rules stands in for it.
  return heroes::reachOf(*m_owner, mCurAni == eAnimation::None ? rules_.clip : mCurAni);
}

eAnimation HeroBreakFree::Choose() {
  if (mValue1 >= 1) heroes::react(*m_owner, eAnimation::EvadeCounter, eBehaviour::GroggyAttack);
  return eAnimation::EvadeCounter;
}

// --- Held

UIButtonPressing* HeroCharge::attackButton() {
  // The screen may be missing at any link of this chain, so callers have to expect null.
  const World* world = World::Instance();
  const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  return controls ? controls->btnAtk.get() : nullptr;
}

void HeroCharge::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  const auto effect = [this](const char* step) {
    return GameSupport::CreateParticle("Effect/Character/prf_fx_" + hero_ + "_charge_" + step,
                                       m_owner->object());
  };
  m_psStart = effect("step01");
  // Emptied first, so that a second Init does not add to the old list. Gather uses level minus one
  // as the index, which needs one effect per level.
  m_listPSCharge.clear();
  for (int32_t i = 0; i < levels_; ++i) m_listPSCharge.push_back(effect("step02"));
}

void HeroCharge::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  isReleased_ = false;
  mDir = {};
  // The button counts levels too and has to know how many this hero has.
  if (UIButtonPressing* button = attackButton()) button->m_maxChargeCount = levels_;
  if (AimsAtStart()) FaceMainTarget(true);
  if (m_psStart) m_psStart->object()->setActive(true);
}

// The call that means the button was let go. Once the attack has begun it is ignored, and during a
// pause it cancels the charge instead of releasing it.
void HeroCharge::OnUpdating(ActionParamPtr) {
  const World* world = World::Instance();
  if (mbStartAttack) return;
  if (world && world->IsPause) return m_owner->actionSystem->CancelCurrentAction();
  isReleased_ = true;
}

void HeroCharge::FaceMainTarget(bool anyway) {
  // The target is stored in either case; the setting decides merely whether she turns to it.
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider && (anyway || FSaveData::Instance()->AutoTargeting))
    m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
}

void HeroCharge::FaceForRelease() {
  if (FSaveData::Instance()->AutoTargetingSkill)
    FaceMainTarget(true);
  else
    heroes::aim(*m_owner);
}

void HeroCharge::Gather(float held) {
  const UIButtonPressing* button = attackButton();
  // Without a button a level takes 0.8 seconds: 1.7 seconds held make 2 levels. Less than one
  // level counts as 1, and more than levels_ as levels_. A time of 0 gives the highest at once.
  const float perLevel = button ? button->m_chargeTime : 0.8f;
  m_chargeCount = perLevel > 0 ? std::clamp(toInt(held / perLevel), 1, levels_) : levels_;
  // The effect starts when the level changes, not at each step.
  if (m_chargeCount != m_beforeChargeCount) PlayEffCharge(m_chargeCount - 1);
  m_beforeChargeCount = m_chargeCount;
}

// Gathers and walks until OnUpdating sets isReleased_, then hands over to Release, which is each
// hero's own.
Routine HeroCharge::UpdateAction() {
  for (float held = 0; !isReleased_; co_await nextPhysicsStep()) {
    held += m_owner->fixedDeltaTime();
    Gather(held);
    UpdateMove(m_owner->speed);
  }
  StopAllEffCharge();
  // Gather never gives less than 1, so a lower count here means that she let go before the first
  // step, and there is nothing to release.
  if (m_chargeCount < 1) {
    m_owner->actionSystem->CancelCurrentAction();
    co_return;
  }
  StartChargeAttack();
  ShowSkillNames({m_data});
  co_await Release();
}

Routine HeroCharge::Play(eAnimation clip) {
  aniLength = m_owner->PlayAniImmediate(clip);
  for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

void HeroCharge::UpdateMoveOnAttack(float speed) {
  const Vec2 stick = m_owner->Input ? m_owner->Input->GetRawDirection() : Vec2{};
  const Camera* camera = Camera::main();
  if (stick == Vec2{} || !camera) return;
  // The stick is read as the camera sees it: straight up moves her along the camera's forward,
  // flattened to the ground. Without any input she neither turns nor moves.
  mDir = heroes::atHeight(camera->object()->right() * stick.x + camera->object()->forward() * stick.y, 0);
  m_owner->cmptRotate->UpdateRotation(mDir, true, 1);
  m_owner->cmptMovement->UpdatePosition(mDir, speed, false);
}

void HeroCharge::LungeAtAnybody(eAnimation clip, bool staysLevel) {
  constexpr float kBeyond = 2;
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  // The stored target serves as a switch: a random enemy is picked if there was one, and without
  // one she stays.
  mTargetCollider = mTargetCollider ? m_owner->GetRandomTargetCollider(false) : nullptr;
  if (!mTargetCollider) return;
  const Vec3 here = m_owner->object()->worldPosition();
  const Vec3 there = heroes::atHeight(mTargetCollider->Owner->object()->worldPosition(), here.y);
  const Vec3 way = normalized(there - here);
  // Goes through the enemy and 2 past it: from 0 with the enemy at 5 the goal is 7. A wall at 4
  // shortens the step to 4, and a wall no more than 1 away prevents it.
  const Vec3 goal = there + way * kBeyond;
  m_owner->LookAtTarget(goal);
  const auto wall = physics::ray(here, way, length(goal - here), kWalls);
  const float distance = wall ? wall->distance : length(goal - here);
  if (!wall || distance > 1)
    m_owner->OnStepForward(m_owner->aniEvent->GetCutFrameLength(clip), distance, true, 0, staysLevel);
}

bool HeroCharge::GoToNext() {
  constexpr float kNear = 1.5f;
  // Stays with one enemy until it is dead and then takes the nearest. The result false means that
  // nobody is left.
  if (!target_ || target_->curHp <= 0) target_ = NearestEnemy();
  if (!target_) return false;
  const Vec3 way = target_->object()->worldPosition() - m_owner->object()->worldPosition();
  if (length(way) > kNear) GoToTarget(*target_);
  return true;
}

void HeroCharge::GoToTarget(Unit& target) {
  const Vec3 here = m_owner->object()->worldPosition();
  Vec3 goal = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(&target), here.y);
  m_owner->SetMainTarget(&target);
  // Taken before a wall can shorten the goal. She then stands at the goal, so the last line looks
  // one step further along the same way.
  const Vec3 way = normalized(goal - here);
  if (const auto wall = physics::ray(here, way, length(goal - here), 1u << toNumber(eLayer::Wall)))
    goal = heroes::atHeight(wall->point, here.y);
  m_owner->SetInitialPosition(m_owner->OnLine(goal), m_owner->object()->worldRotation(), 1);
  m_owner->LookAtTarget(goal + way);
}

// --- Waiting for a blow

void HeroCounter::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = HoldingDefBtnAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  // An empty list means that the commands set by the base Init stay.
  if (!cancel_.empty()) cancelActionCommand = cancel_;
  superArmor = Unit::eSuperArmor::Lv2;
}

void HeroCounter::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  aniLength = m_owner->PlayAniImmediate(eAnimation::Counter);
  // Readies her for a new hit. A counter that sets this when it is struck reacts once per start.
  mAttack = false;
  ShowSkillNames({m_data});
}

// Options that hold during the skill end with it, so OnEnd and OnCancel both come here.
void HeroCounter::EndOptions() {
  if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
}

void HeroCounter::OnEnd() {
  Super::OnEnd();
  EndOptions();
}

void HeroCounter::OnCancel() {
  Super::OnCancel();
  EndOptions();
}

// --- In the air

void HeroJumpCombo::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // The length of this list is what ChangeAttackState counts against, so it limits the blows in
  // the air.
  attackAnimations.resize(static_cast<size_t>(blows_));
}

// Drops whatever was to follow and lets the update loop end.
void HeroJumpCombo::Land() {
  SetNextAction(None);
  m_endUpdate = true;
}

// Whoever asks for one more blow than there are comes down with it.
bool HeroJumpCombo::ChangeAttackState(bool) {
  // Within 0.3 of the ground she counts as landed, so that no blow begins that the landing would
  // cut short.
  if (m_owner->isGrounded || m_owner->IsBeforeGround(0.3f)) {
    Land();
    return false;  // what it changed to stays
  }
  // With three blows the indices 0 to 2 strike in the air, and 3 sends her down.
  if (m_nextAttackIndex < std::ssize(attackAnimations)) {
    StartAttack();
    if (FSaveData::Instance()->AutoTargeting) {
      mTargetCollider = m_owner->GetMainTargetCollider(true, 0, false, true);
      if (mTargetCollider) LookAtTarget(mTargetCollider->Owner);
    }
    m_owner->SetFallingRigidBody(true);
  } else {
    m_state.ChangeState(eState::JumpDownAttack, true);
  }
  return true;
}

void HeroJumpDown::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = HoldingDefBtnAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  const auto effect = [this](const char* what) {
    return GameSupport::CreateParticle("Effect/Character/prf_fx_" + hero_ + "_teleport_" + what,
                                       m_owner->object());
  };
  mEffJumpStart = effect("start");
  mEffJumpEnd = effect("finish");

  mState.Init();
  // She is hidden from the jump until DownAttackStart and passes through enemies meanwhile.
  // ShowAgain undoes both.
  mState.Bind(eState::Jump, [this](bool) {
    PassEnemies(true);
    m_owner->PlayAniImmediate(eAnimation::Jump01);
    m_owner->cmptJump->StartJump(m_owner->cmptJump->m_jumpPower, false, 0);
    m_owner->ShowMesh(false);
    Flash(mEffJumpStart);
    return true;
  });
  mState.Bind(eState::DownAttackStart, [this](bool) {
    ShowAgain();
    Flash(mEffJumpEnd);
    return true;
  });
  mState.Bind(eState::DownAttackDoing, [this](bool) {
    m_owner->PlayAniImmediate(eAnimation::PrepareGestureSkill03);
    m_owner->cmptJump->StartShortJump(m_owner->cmptJump->m_shortJumpPowerRatio, false, 0);
    return true;
  });
  mState.Bind(eState::DownAttackEnd, [this](bool) {
    // The blow on landing is set off by hand, from the event of the clip that is meant for the end
    // of an action.
    if (const AniEventPtr blow = m_owner->aniEvent->GetEventOnEndAction(blow_))
      m_owner->OnAttackOnEndAction(blow);
    m_owner->PlayAniImmediate(blow_);
    return true;
  });
  // Has nothing to do on entry; UpdateAction stops when it sees this state.
  mState.Bind(eState::End, {});
}

void HeroJumpDown::Flash(const Ref<ParticleSystem>& effect) {
  if (!effect) return;
  effect->object()->setActive(true);
  EffectManager::Instance()->RegisterStopEff(effect, m_owner->object(), {});
}

void HeroJumpDown::ShowAgain() {
  PassEnemies(false);
  m_owner->ShowMesh(true);
}

void HeroJumpDown::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  mState.ChangeState(eState::Jump, true);
}

void HeroJumpDown::Home(Unit& target) {
  const SceneObject& body = *target.object();
  const Vec3 here = m_owner->object()->worldPosition();
  const float radius = target.GetColliderRadius();
  const Vec3 edge = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(&target), here.y);
  // Near enough to the edge, she stops homing and does not jitter around the goal.
  if (length(edge - here) <= radius) return;
  // Aims at a point before the target, one radius from its middle. Height is taken out below, so
  // homing moves her sideways and leaves the fall to the jump.
  const Vec3 goal = body.worldPosition() + body.forward() * radius;
  m_owner->cmptMovement->UpdatePosition(normalized(heroes::atHeight(goal, here.y) - here), m_owner->speed * 5,
                                        true);
}

Routine HeroJumpDown::UpdateAction() {
  const float cut = m_owner->aniEvent->GetCutFrameLength(eAnimation::PrepareGestureSkill03);
  const UnitCollider* collider = m_owner->GetMainTargetCollider(true);
  // Chosen once for the whole jump. It may be gone later, so it is tested at each step before she
  // homes.
  const Ref<Unit> target = collider ? collider->Owner : nullptr;
  for (bool fast = false; !mState.Is(eState::End); co_await nextPhysicsStep()) {
    if (mState.Is(eState::Jump)) {
      // Grounded counts as well as falling, or a jump that never got off the ground would keep her
      // in this state, unseen.
      if (m_owner->isFalling || m_owner->isGrounded) mState.ChangeState(eState::DownAttackStart, true);
    } else if (mState.Is(eState::DownAttackStart)) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (reached(m_checkTime, cut)) mState.ChangeState(eState::DownAttackDoing, false);
    } else if (mState.Is(eState::DownAttackDoing)) {
      if (m_owner->isGrounded) mState.ChangeState(eState::DownAttackEnd, true);
    } else if (m_owner->aniEvent->IsAniPlaying(blow_) == AniState::End) {
      mState.ChangeState(eState::End, true);
    }
    const bool comesDown = mState.Is(eState::DownAttackDoing) || mState.Is(eState::DownAttackEnd);
    // The faster fall is asked for once, in the first step in which she both comes down and falls.
    if (comesDown && m_owner->isFalling && !std::exchange(fast, true)) m_owner->cmptJump->SetFastFall();
    m_owner->cmptJump->UpdateJump();
    if (target && Homes() && !mState.Is(eState::DownAttackEnd) && !mState.Is(eState::End)) Home(*target);
  }
}

// Both ways out show her again, as a cancel may come while she is hidden.
void HeroJumpDown::OnEnd() {
  Super::OnEnd();
  ShowAgain();
}

void HeroJumpDown::OnCancel() {
  Super::OnCancel();
  ShowAgain();
}

float HeroJumpDown::GetAtkRange() { return heroes::reachOf(*m_owner, blow_); }

void HeroJumpThrow::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = HoldingDefBtnAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  mState.Init();
  mState.Bind(eState::Jump, [this](bool) {
    PassEnemies(true);
    m_owner->PlayAniImmediate(eAnimation::Jump01);
    m_owner->cmptJump->StartJump(m_owner->cmptJump->m_jumpPower, false, 0);
    return true;
  });
  mState.Bind(eState::AttackStart, [this](bool) {
    // The length of the throw is how long she hangs in the air; clip() also gives the reach.
    aniLength = m_owner->PlayAniImmediate(clip());
    m_owner->SetFallingRigidBody(true);
    return true;
  });
  mState.Bind(eState::Falling, [this](bool) { return m_owner->PlayAni(eAnimation::Jump02) >= 0; });
  mState.Bind(eState::EndFall, [this](bool) { return m_owner->PlayAni(eAnimation::Jump03) >= 0; });
}

void HeroJumpThrow::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  Aim();
  mState.ChangeState(eState::Jump, true);
}

Routine HeroJumpThrow::UpdateAction() {
  // With gravity at 9.81 and steps of 0.02 this gives her about 0.195 upwards per step, against
  // the 0.196 that gravity takes, so she all but hangs there while she throws.
  constexpr float kHold = 0.993f;  // of gravity
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    if (mState.Is(eState::Jump)) {
      if (m_owner->isFalling || m_owner->isGrounded) mState.ChangeState(eState::AttackStart, true);
    } else if (mState.Is(eState::AttackStart)) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (reached(m_checkTime, aniLength))
        mState.ChangeState(eState::Falling, true);
      else if (m_owner->rigidBody)
        m_owner->rigidBody->velocity = {0, -kHold * physics::kGravity.y * m_owner->fixedDeltaTime(), 0};
    } else if (mState.Is(eState::Falling)) {
      if (m_owner->isGrounded) mState.ChangeState(eState::EndFall, true);
    } else {
      const AniState landing = m_owner->aniEvent->IsAniPlaying(eAnimation::Jump03, true);
      // Blending counts as still landing; anything but that and Playing ends the move.
      m_endUpdate = landing != AniState::Blending && landing != AniState::Playing;
    }
    // Left out during the throw, when the velocity is set by hand above.
    if (!mState.Is(eState::AttackStart)) m_owner->cmptJump->UpdateJump();
  }
}

float HeroJumpThrow::GetAtkRange() { return heroes::reachOf(*m_owner, clip()); }

// --- Away from a blow

float HeroEvade::Duration() const {
  // Time is added if the parameter is that of a perfect evade. With another or none it is the
  // configured duration alone.
  const auto* evade = paramAs<ActionParamExtreamEvade>(m_param);
  return battleConfig().BuffDuration + (evade ? evade->AddedDuration : 0);
}

void HeroEvade::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  const float duration = Duration();
  if (mOwnerPlayer && BlocksNext()) mOwnerPlayer->ExtreamEvading = true;
  Begin(duration);
  // Restarted by its name, so a second evade begins its time anew and does not run beside the
  // first.
  restart("EndEvadingBuff", EndEvadingBuff(duration));
}

void HeroEvade::OnEnd() {
  Super::OnEnd();
  IsSkillEnd = false;  // it lasts until what it left behind is gone
}

// First the rest of the dash, then the effect, and then the end that OnEnd has held back.
Routine HeroEvade::EndEvadingBuff(float duration) {
  co_await ContinueDash();
  co_await Last(duration);
  ForceEnd();
}

Routine HeroEvade::Last(float duration) {
  // Steps during a pause do not count, so pausing does not use up the effect.
  for (float passed = 0; !reached(passed, duration); co_await nextPhysicsStep())
    if (!World::Instance() || !World::Instance()->IsPause) passed += time::kPhysicsStep;
}

// Sends a blow that no clip of hers strikes. The power is used as given, so the caller has to
// multiply it by any ratio beforehand.
void HeroEvade::Strike(const AniEventPtr& blow, const Unit::Colliders& targets, float power) {
  AttackEvent attack;
  attack.eventType = eEventType::EVENT_BATTLE_ON_DIRECT_HIT;
  attack.sender = m_owner;
  attack.aniEvent = blow;
  attack.atkPower = power;
  attack.atkDir = eAttackDirection::Skip;
  attack.listTargetCollider = targets;
  attack.ActionTableId = TableId;
  attack.IsProjectile = true;
  EventMgr::Instance()->SendEvent(attack);
}

Unit::Colliders HeroEvade::Around(const Vec3& place, float radius) const {
  Unit::Colliders found = m_owner->GetTargetColliderListByAround(place, radius, false);
  // Must come before the loop below, which reads each Owner untested.
  std::erase_if(found, [](const Ref<UnitCollider>& collider) { return !collider || !collider->Owner; });
  Unit::Units order;
  for (const UnitCollider* collider : found) order.push_back(collider->Owner);
  if (const BaseEnemyMgr* enemies = BattleEnemies()) enemies->SortListTargetByNearDistance(m_owner, order);
  const auto rank = [&](const Ref<UnitCollider>& collider) {
    return std::ranges::find(order, collider->Owner) - order.begin();
  };
  // Sorts colliders by the rank of their unit, nearest first. Those of one unit share a rank and
  // keep their order: B1, A1, B2 with A nearer become A1, B1, B2.
  std::ranges::stable_sort(found, {}, rank);
  return found;
}

void HeroEvadeBlade::Make(const std::string& projectile, const char* bone, float ratio) {
  // Destroys an earlier blade, so that Make can be called again.
  onDestroyed();
  mPjtBlade = GameSupport::CreateProjectile("Projectile/" + projectile);
  mAniEvt = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None, eAttackDirection::Skip, 0,
                                  0, ratio);
  mPjtInfo = AniEvent::CreateProjectileInfo(mPjtBlade);
  mPjtInfo.boneName = bone;
  mPjtInfo.attach = mPjtInfo.followParentRot = true;
}

void HeroEvadeBlade::onDestroyed() {
  if (mPjtBlade) destroy(mPjtBlade->object());
}

Routine HeroEvadeBlade::Last(float duration) {
  if (mPjtBlade) {
    // Set before Fire, so the blade lasts as long as the effect. Without a blade the time is
    // waited out all the same.
    mPjtBlade->duration = duration;
    mPjtBlade->Fire(m_owner, *mAniEvt, mPjtInfo,
                    {.target = m_owner->evadedTarget, .ownerActionTableId = TableId});
  }
  for (float passed = 0; !reached(passed, duration); passed += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

void HeroStaticField::Begin(float duration) {
  EffectManager::Instance()->Play(m_owner, rules_.field, EffectManager::eType::Common, duration, false,
                                  false);
}

Routine HeroStaticField::Last(float duration) {
  const AniEventPtr spark =
      AniEvent::CreateEvent(eBehaviour::Attack, rules_.spark, eHitDirection::None, "", {}, {}, {});
  spark->isRangeAttack = true;
  // The interval counts as already passed at the start, so the first spark comes with the first
  // step.
  for (float passed = 0, sinceSpark = ElectrostaticInterval; !reached(passed, duration);
       co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    sinceSpark += m_owner->fixedDeltaTime();
    if (!reached(sinceSpark, ElectrostaticInterval)) continue;
    sinceSpark = 0;
    Unit::Colliders targets = Around(m_owner->object()->worldPosition(), ElectrostaticRange);
    // Around has sorted them, so the cut leaves the nearest: a count of 3 with five found keeps
    // three. It counts colliders and not units, and 0 means no limit.
    if (ElectrostaticTargetCount > 0 && std::ssize(targets) > ElectrostaticTargetCount)
      targets.resize(static_cast<size_t>(ElectrostaticTargetCount));
    if (!targets.empty()) Strike(spark, targets, m_owner->attackPower * ElectrostaticDamageRatio);
  }
  EffectManager::Instance()->StopEffImmediate(rules_.field, EffectManager::eType::Common, m_owner->object());
}

void HeroEvadeFloor::Make(const std::string& effect) {
  mEffFloor = GameSupport::CreateParticle("Effect/Character/" + effect, nullptr);
  // The box decides whether she stands in the floor. Without an effect it is null, and then
  // nothing heals.
  mBoxFloor = mEffFloor ? mEffFloor->object()->getInChildren<BoxCollider>() : nullptr;
}

void HeroEvadeFloor::RemoveFloor() {
  if (mEffFloor) EffectManager::Instance()->StopEffImmediate(mEffFloor, nullptr, {});
}

Routine HeroEvadeFloor::Last(float duration) {
  constexpr float kAhead = 1.25f;
  if (mEffFloor) {
    // Placed once, 1.25 ahead of her on the ground. It has no parent and stays there when she
    // walks off.
    mEffFloor->object()->setWorldPosition(m_owner->posOnGround + m_owner->object()->forward() * kAhead);
    mEffFloor->object()->setActive(true);
    if (auto* clips = mEffFloor->object()->get<ClipPlayer>()) clips->play(0);
    EffectManager::Instance()->RegisterStopEffByDuration(mEffFloor, nullptr, duration, {});
  }
  const World* world = World::Instance();
  const bool inArena = world && world->IsArena();
  float sinceHealed = HealsEvery();  // the first step into it heals at once
  for (float passed = 0; !reached(passed, duration); co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    // In the arena the floor goes as soon as the fight stops or she falls, even if time is left.
    if (inArena && (!world->IsFighting() || m_owner->curHp <= 0)) break;
    OnStep();
    if (!mBoxFloor || !mBoxFloor->boundsContain(m_owner->object()->worldPosition())) {
      // Any step outside loses the time gathered, so after coming back she has to stand in it for
      // a whole interval.
      sinceHealed = 0;
      continue;
    }
    sinceHealed += m_owner->fixedDeltaTime();
    if (!reached(sinceHealed, HealsEvery())) continue;
    // mValue2 is a percentage: 3 heals 0.03 of her health.
    m_owner->AddHpPercentage(eToExecuteType::Unit, mValue2 / 100);
    sinceHealed = 0;
  }
  // Also reached by the early way out, when the stop registered for the full duration is still to
  // come.
  RemoveFloor();
}

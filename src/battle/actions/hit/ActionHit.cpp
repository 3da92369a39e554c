/*
 * Takes a unit from the blow until it is up again, or dead. ActionHit turns the behaviour of the
 * attack into a state, and the state is the index of the reaction that then does the work. OnStart
 * begins it, UpdateAction waits for it and adds getting up or dying, and OnUpdating passes further
 * hits on to it. The index outlives the state, so that a reaction can still be closed when the
 * state is already None. What the reactions share, the effect and the pause of both fighters, lies
 * in ActionHitBase.
 */
#include "battle/actions/hit/ActionHit.h"

#include "assets/effects/EffectManager.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/hit/hit_reactions.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"

REGISTER_CLASS(ActionHitBase)
REGISTER_CLASS(ActionHit)

// --- What all reactions do

void ActionHitBase::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  // Null if the action was started with something other than a hit. Then there is no effect, and
  // the pose is chosen for no direction.
  m_hitParam = std::dynamic_pointer_cast<ActionParamHit>(param);
  if (m_hitParam && m_hitParam->hitState == eHitState::Success) PlayEffect();
  m_hitAni = m_owner->GetHitAni(m_hitParam ? m_hitParam->hitDir : eHitDirection::None);
  m_owner->SetStepForwardRatio(1, 1);
  const World* world = World::Instance();
  if (world && world->InGameCamera) world->InGameCamera->EndUserSetting();
}

// The new hit replaces the old one even if it is skipped, so attacker() names the latest. A
// skipped hit has neither effect nor pause.
void ActionHitBase::OnUpdating(ActionParamPtr param) {
  m_hitParam = std::dynamic_pointer_cast<ActionParamHit>(param);
  if (!m_hitParam || m_hitParam->skip) return;
  PlayEffect();
  StartCheckPauseFrame();
}

// Reads m_hitParam without asking, so callers must have checked that it isn't null.
void ActionHitBase::PlayEffect() {
  if (m_hitParam->skip || m_hitParam->hitEffId <= 0) return;
  using eType = EffectManager::eType;
  const eType type = m_hitParam->critical ? eType::Each_Monster_Critical_Hit : eType::Each_Monster_Normal_Hit;
  EffectManager::Instance()->Play(m_owner, m_hitParam->hitEffId, type, 0, false, false);
}

// HoldAfterHit pauses both fighters, so both have to be released together.
static void stopPauses(Unit& unit) {
  unit.StopPauseFrame();
  if (unit.attacker) unit.attacker->StopPauseFrame();
}

// The pauses are released first, or a cancelled reaction could leave both standing still. A unit
// that is still in the air is handed over to falling.
void ActionHitBase::OnCancel() {
  stopPauses(*m_owner);
  if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
  Super::OnCancel();
}

void ActionHitBase::StartCheckPauseFrame() {
  restart("CheckPauseFrame", HoldAfterHit(m_owner, m_hitAni, m_hitParam && m_hitParam->critical));
}

// Waits until the pose has reached its cut time, then pauses both for the frames the attack names.
// The unit may be gone after the wait, which leaves attack null and ends it before anything else
// is touched. A unit tagged Player isn't paused when it is hit, and neither is its attacker; nor
// is there a pause while the animation runs slower than 1.
Routine HoldAfterHit(Ref<Unit> unit, eAnimation pose, bool isCritical) {
  stopPauses(*unit);
  if (!unit->aniEvent) co_return;
  co_await seconds(unit->aniEvent->GetCutFrameLength(pose));
  const AniEventPtr attack = unit ? unit->attackerAniEvt : nullptr;
  if (!attack || attack->pauseFrame <= 0 || !unit->aniEvent || unit->aniEvent->aniSpeed() < 1) co_return;
  if (unit->object()->tag == "Player") co_return;
  unit->StartPauseFrame(isCritical, attack->pauseFrame, false);
  if (unit->attacker) unit->attacker->StartPauseFrame(isCritical, attack->pauseFrame, true);
}

// --- Choosing and running one

void ActionHit::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Hit;
  cancelActionCommand = {eActionCommand::Defence};
  // The reactions are components on the same object, so a second Init must not add them again.
  if (reactions_[0]) return;
  SceneObject* on = object();
  // The order has to be that of eState, from Normal 0 to StandUp 5, as Begin uses the state as the
  // index. Die and Abnormal have no entry and must not be given to Begin.
  reactions_ = {on->add<HitNormal>(),    on->add<HitFloat>(), on->add<HitDown>(),
                on->add<HitKnockBack>(), on->add<HitStun>(),  on->add<HitStandUp>()};
  for (ActionHitBase* reaction : reactions_) {
    reaction->Init(tableId, listAddCharSkillParam);
    reaction->Parent = this;
  }
}

void ActionHit::OnStart(ActionParamPtr param) {
  Super::OnStart(param);
  mSkipUpdate_ = standsUp_ = false;
  if (m_owner->curHp <= 0)
    SetNextAction(eActionCommand::Die,
                  std::make_shared<ActionParamDie>(ActionParamDie::eState::Normal, attacker()));
  else
    Choose();
  // What hangs on the unit takes the same hit, after its own action has been broken off.
  if (Unit* child = m_owner->child) {
    if (child->actionSystem) child->actionSystem->CancelCurrentAction();
    child->CommandAction(eActionCommand::Hit, param);
  }
}

// An immune unit starts no reaction: it goes on to Immune, and mSkipUpdate_ keeps the rest of this
// action quiet. A thrown one is locked against dying before its flight begins, and HitFloat opens
// the lock again. After a knock-back only the type KnockDown has to get up. Without a hit
// parameter it is a plain Attack, thus Normal.
void ActionHit::Choose() {
  m_owner->LockDie(false);
  const eBehaviour behaviour = m_hitParam ? m_hitParam->attackerBehaviour : eBehaviour::Attack;
  const auto react = [this](eState state, bool isImmune, bool standsUp) {
    if (isImmune) {
      mSkipUpdate_ = true;
      return SetNextAction(eActionCommand::Immune, m_hitParam);
    }
    standsUp_ = standsUp;
    Begin(state);
  };
  switch (behaviour) {
    case eBehaviour::UpperAttack:
      if (!m_owner->IsImmuneFloat()) m_owner->LockDie(true);
      return react(eState::Float, m_owner->IsImmuneFloat(), true);
    case eBehaviour::DownAttack: return react(eState::Down, m_owner->IsImmuneDown(), true);
    case eBehaviour::KnockBackAttack:
      return react(eState::KnockBack, m_owner->IsImmuneKnockback(),
                   m_owner->GetKnockBackType() == Unit::eKnockBackType::KnockDown);
    case eBehaviour::StunAttack:
    case eBehaviour::GroggyAttack: return react(eState::Stun, false, false);
    default: return react(eState::Normal, false, false);
  }
}

void ActionHit::Begin(eState state) {
  State = state;
  running_ = static_cast<size_t>(state);
  running()->OnStart(m_hitParam);
}

Routine ActionHit::UpdateAction() {
  if (mSkipUpdate_ || m_owner->curHp <= 0) co_return;
  co_await running()->UpdateAction();
  if (standsUp_ && m_owner->curHp <= 0) {
    SetNextAction(eActionCommand::Die,
                  std::make_shared<ActionParamDie>(ActionParamDie::eState::Down, attacker()));
  } else if (standsUp_) {
    // The reaction must be ended before Begin moves the index on to StandUp, since OnEnd below
    // reaches only the one that runs last.
    running()->OnEnd();
    Begin(eState::StandUp);
    co_await running()->UpdateAction();
  }
  while (m_owner->aniEvent && m_owner->aniEvent->isPauseFrame) co_await nextFrame();
}

void ActionHit::OnUpdating(ActionParamPtr param) {
  if (State == eState::None || mSkipUpdate_) return;
  running()->OnUpdating(param);
  // Asked after the reaction has had the hit: HitFloat opens the lock for a unit on the ground,
  // which can then die here, while one in the air goes on falling.
  if (m_owner->curHp > 0 || m_owner->isLockDie) return;
  m_owner->actionSystem->CancelCurrentAction();
  m_owner->CommandAction(eActionCommand::Die);
}

void ActionHit::OnEnd() {
  Super::OnEnd();
  State = eState::None;
  m_owner->LockDie(false);
  // When the unit was dead at the start or immune, no reaction was begun, and the index still
  // points to an earlier one.
  if (running()->isPlaying) running()->OnEnd();
  m_owner->RemoveHitTarget();
}

void ActionHit::OnCancel() {
  Super::OnCancel();
  if (running()->isPlaying) running()->OnCancel();
  State = eState::None;
}

// --- Asked by others

HitFloat* ActionHit::GetCurrentFloatHitOrNull() const {
  return State == eState::Float ? static_cast<HitFloat*>(running()) : nullptr;
}
HitStun* ActionHit::GetCurrentStunHitOrNull() const {
  return State == eState::Stun ? static_cast<HitStun*>(running()) : nullptr;
}
bool ActionHit::IsDownState() const {
  const HitFloat* flight = GetCurrentFloatHitOrNull();
  return flight && flight->IsLying();
}

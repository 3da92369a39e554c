/*
 * Gives a monster its everyday actions: arriving, waiting, stepping back, striking and leaving.
 * Init names the command, OnStart picks a clip and stores its length in aniLength, and
 * UpdateAction then lets m_checkTime run up to it. Leaving does without that clock and is over
 * after one frame. Arriving and leaving both stop the behaviour tree; an arrival starts it again
 * in OnEnd, which for a cut-scene is called once more by the cut-scene's end callback.
 */
#include "battle/enemy/actions/common_actions.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/Enemy.h"
#include "battle/events/EventMgr.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/numbers.h"
#include "core/util/scene_objects.h"

REGISTER_CLASS(ActionEnemyClip)
REGISTER_CLASS(ActionAppear)
REGISTER_CLASS(ActionDisappear)
REGISTER_CLASS(ActionWait)
REGISTER_CLASS(ActionBackDash)
REGISTER_CLASS(ActionAttack)

// --- A clip

void ActionEnemyClip::Play(eAnimation ani) { aniLength = m_owner->PlayAniImmediate(ani); }

// Nothing here sets m_checkTime back, so a subclass relies on it being at its start when the
// action begins. The unit's fixedDeltaTime is added, not the world's, so the count follows the
// unit's own pace.
Routine ActionEnemyClip::UpdateAction() {
  while (!reached(m_checkTime, aniLength)) {
    m_checkTime += m_owner->fixedDeltaTime();
    co_await nextPhysicsStep();
  }
}

void ActionWait::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Wait;
}
void ActionWait::OnStart(ActionParamPtr param) {
  // Passed on as a copy, not moved, because the range is read from it just below.
  Super::OnStart(param);
  const auto* range = paramAs<ActionParamAI>(param);
  // The wait comes from the range and not from the idle clip, whose length is ignored. Without AI
  // parameters it is zero.
  aniLength = range ? Utility::GetRandom(range->minValue, range->maxValue, 10) : 0;
  m_owner->PlayAni(eAnimation::Idle01);
}

void ActionBackDash::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::BackDash;
}
void ActionBackDash::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  Play(eAnimation::BackDash);
}

// --- Coming

void ActionAppear::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Appear;
}

void ActionAppear::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  for (Unit* unit : {m_owner.get(), m_owner->child.get()})
    if (unit) unit->ExecuteBattleOption(eBOTimingType::GameStart, 0, false, false, nullptr);
  // Stopped until OnEnd resets it, so that the tree gives no orders during the arrival.
  m_owner->StopBT();

  // Cleared before the cut-scene is tried, since that path returns early and a leftover true would
  // make UpdateAction wait for a clip that was not started.
  mPlaysAni_ = false;
  m_hasDirector_ = PlayCutScene();
  if (m_hasDirector_) return;
  mPlaysAni_ = m_owner->aniEvent && m_owner->aniEvent->HasAni(eAnimation::Appear);
  aniLength = m_owner->PlayAniImmediate(mPlaysAni_ ? eAnimation::Appear : eAnimation::Idle01);
}

// The stage's own comes before that of its row. It plays on while this action is over at once.
bool ActionAppear::PlayCutScene() {
  if (!m_owner->HasDirector("BossAppear")) return false;
  World* world = World::Instance();
  const Callback<void()> onEnd(this, &ActionAppear::EndBossAppear);
  if (world && world->PlayDirector("BossAppear", onEnd)) return true;
  if (world && world->InGameCamera) world->InGameCamera->ExcludCullingMask(toNumber(eLayer::Player));
  // Off for the length of the unit's own cut-scene; EndBossAppear turns it on again.
  m_owner->EnableRayCastCol(false);
  return m_owner->PlayDirector("BossAppear", onEnd);
}

Routine ActionAppear::UpdateAction() {
  while (mPlaysAni_ && !reached(m_checkTime, aniLength)) {
    m_checkTime += time::delta();
    co_await nextFrame();
  }
}

void ActionAppear::OnEnd() {
  Super::OnEnd();
  // While the cut-scene runs, the tree stays stopped. EndBossAppear clears the flag and calls
  // OnEnd again, and that second pass gets beyond this line.
  if (!mOwnerEnemy || m_hasDirector_) return;  // it acts when its cut-scene is over
  mOwnerEnemy->ResetBT();
  mOwnerEnemy->actionSystem->CancelCurrentAction();
}

void ActionAppear::EndBossAppear() {
  // Must come before the OnEnd below, which would otherwise return early and leave the tree
  // stopped.
  m_hasDirector_ = false;
  m_owner->EnableRayCastCol(true);
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_ENEMY_BOSS_APPEAR, m_owner);
  m_owner->actionSystem->CancelCurrentAction();
  OnEnd();
}

// --- Leaving

void ActionDisappear::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Disappear;
}

void ActionDisappear::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->StopBT();
}

Routine ActionDisappear::UpdateAction() {
  // The cast gives null for any other target or for none, so only a portal is told.
  if (auto* way = dynamic_cast<PassPortal*>(m_owner->mainTarget.get())) way->OnPassed();
  m_owner->OnDie();
  EventMgr::Instance()->SendEvent(eEventSubject::World, eEventType::EVENT_GAME_PASS_PORTAL, m_owner);
  co_await nextFrame();
}

// The end of other actions would let it die.
void ActionDisappear::OnEnd() {
  // Super::OnEnd is not called, so these two fields are reset by hand.
  isPlaying = false;
  m_curCancelDuringSameActionCount = 0;
}

// --- Striking

void ActionAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = actionCmd;
}

void ActionAttack::Face(UnitCollider* target) {
  if (!target || !target->Owner) return;
  // Read from m_param, because OnStart has already moved its own parameter away.
  const auto* how = paramAs<ActionParamAI>(m_param);
  how && how->LookAtByRotate && m_owner->cmptRotate ? LookAtTargetByCmptRotate(target->Owner)
                                                    : LookAtTarget(target->Owner);
}

void ActionAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  aniLength = m_owner->PlayAni(ani);
  AniEvent* animations = m_owner->aniEvent;
  if (!animations) return;
  m_aniCutFrameLength = animations->GetCutFrameLength(ani);
  // A cut frame above zero shortens the action: a clip of 2 s with its cut at 1.4 s ends after 1.4
  // s. The flash below takes its duration from the result, so it has to come later.
  if (m_aniCutFrameLength > 0) aniLength = m_aniCutFrameLength;
  if (m_owner->CurrentSuperArmor == Unit::eSuperArmor::Lv1)
    animations->SetFlash({1, 0.1f, 0, 1}, 0.4f, 1, aniLength);
  const AniEventPtr first = animations->GetFirstAttackEvent(ani);
  Face(m_owner->GetMainTargetCollider(first && first->behaviour == eBehaviour::Projectile));
}

Routine ActionAttack::UpdateAction() {
  const AniEvent* animations = m_owner->aniEvent;
  const float firstBlow = animations ? animations->GetFirstAttackEventLength(ani) : 0;
  const sAniInfo* info = animations ? animations->GetAniInfo(ani) : nullptr;
  while (!reached(m_checkTime, aniLength)) {
    // Turning stops once the first blow is due. With that blow at 0.5 s, the unit follows its
    // target up to 0.5 s and then keeps its direction, so the target can step aside.
    if (info && info->rotateToTarget && m_checkTime <= firstBlow) {
      UnitCollider* target = m_owner->GetMainTargetCollider(false);
      if (target && target->Owner) LookAtTarget(target->Owner);
    }
    m_checkTime += m_owner->fixedDeltaTime();
    co_await nextPhysicsStep();
  }
}

void ActionAttack::OnCancel() {
  Super::OnCancel();
  // A cancelled strike may end before the flash from OnStart has run its time.
  if (m_owner->aniEvent) m_owner->aniEvent->SetOriginalShaderColor();
}

float ActionAttack::GetAtkRange() {
  const AniEventPtr next = m_owner->aniEvent ? m_owner->aniEvent->GetNextAttackEvent(ani, false) : nullptr;
  // The larger of the two ranges counts: 3 and 5 give 5. Without a next attack event it is 0.
  return next ? std::max(next->visionRange, next->atkRange) : 0;
}

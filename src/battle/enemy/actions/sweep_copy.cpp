// The chimney sweep's dark copy, and the guard who answers a hit.

#include "assets/effects/EffectManager.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/actions/hero_copies.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "core/util/numbers.h"
#include "engine/effect/particle_system.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionHaldisHideAndAttack)
REGISTER_CLASS(ActionHaldisWheelAttack)
REGISTER_CLASS(ActionHaldisStatSpeedUp)
REGISTER_CLASS(ActionSkarnDefence)

// --- Hiding

void ActionHaldisHideAndAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::HideAndAttack;
  extraCondition = {eActionCondition::Grounded};
}

// Behind the target, else as near to it as there is room.
void ActionHaldisHideAndAttack::Reappear(const Unit& target) {
  // Stays off through the strike that follows; BeSolid switches it on again at the end or on a
  // cancel.
  m_owner->checkRayCollision = false;
  const Vec3 from = target.object()->worldPosition(), ahead = target.object()->forward();
  const float y = m_owner->object()->worldPosition().y;
  constexpr uint32_t kBlocks =
      Utility::bit(eLayer::Wall) | Utility::bit(eLayer::EnvObject) | Utility::bit(eLayer::Wall_Inside);
  // If every spot below is blocked, it comes back where it vanished.
  Vec3 place = m_owner->object()->worldPosition();
  // Negative values lie behind the target. For a target at x 10 that looks along x, the order is
  // 5, then 15, 14 and so on down to 10, then 9, 8 and 7. The first free spot wins.
  for (const float far : {-5, 5, 4, 3, 2, 1, 0, -1, -2, -3}) {
    const Vec3 spot{from.x + ahead.x * far, y, from.z + ahead.z * far};
    if (!physics::inBox(spot, {0.6f, 0.6f, 0.6f}, {}, kBlocks).empty()) continue;
    place = spot;
    break;
  }
  m_owner->SetInitialPosition(place, m_owner->object()->worldRotation(), m_owner->scale);
  m_owner->LookAtTarget(from);
}

Routine ActionHaldisHideAndAttack::UpdateAction() {
  // The clip plays to its end before the mesh goes, so the vanishing can be seen.
  co_await seconds(m_owner->PlayAniImmediate(eAnimation::Skill02));
  m_owner->ShowMesh(false);
  m_owner->TemporaryInvincible = true;
  PassEnemies(true);
  // Counts plain physics steps, not the owner's own fixedDeltaTime as the whirling does.
  for (m_checkTime = 0; m_checkTime < HideTime; m_checkTime += time::kPhysicsStep) co_await nextPhysicsStep();
  // A target that is gone by now leaves the owner in its place, but it still shows itself and
  // strikes.
  if (Target()) Reappear(*Target());
  m_owner->ShowMesh(true);
  m_owner->TemporaryInvincible = false;
  PassEnemies(false);
  // The draw gives 0 or 1, so both strikes are equally likely.
  co_await seconds(
      m_owner->PlayAniImmediate(random::below(0, 2) == 1 ? eAnimation::Attack09 : eAnimation::Attack08));
}

void ActionHaldisHideAndAttack::BeSolid() {
  m_owner->checkRayCollision = true;
  m_owner->TemporaryInvincible = false;
}
void ActionHaldisHideAndAttack::OnEnd() {
  BeSolid();
  Super::OnEnd();
}
void ActionHaldisHideAndAttack::OnCancel() {
  // Another action may have made the owner invincible, and cancelling this one while it isn't
  // playing must not undo that.
  if (isPlaying) BeSolid();
  Super::OnCancel();
}

// --- Whirling

void ActionHaldisWheelAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::WheelAttack;
}

Routine ActionHaldisWheelAttack::Turn(eAnimation ani, bool follows) {
  // HasPlayed compares m_checkTime with aniLength, so both have to be set anew for every clip.
  aniLength = m_owner->PlayAni(ani);
  for (m_checkTime = 0; !HasPlayed(); m_checkTime += m_owner->fixedDeltaTime()) {
    if (follows && mTargetCollider) m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
    co_await nextPhysicsStep();
  }
}

Routine ActionHaldisWheelAttack::UpdateAction() {
  co_await Turn(eAnimation::Attack02, false);
  // Counts after the turn, so at least one happens even when rotateCnt is 0. With 3 it whirls
  // three times between the opening and the closing clip.
  int32_t turns = 0;
  do co_await Turn(eAnimation::Attack03, true);
  while (++turns < rotateCnt);
  co_await Turn(eAnimation::Attack04, false);
}

// --- Getting faster

void ActionHaldisStatSpeedUp::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::StatSpeedUp;
  // A repeated Init keeps the effect it has instead of hanging a second one on the owner.
  if (!mEff_)
    mEff_ = GameSupport::CreateParticle("Effect/Monster/prf_fx_monster_haldis_skill_loop", m_owner->object());
}

void ActionHaldisStatSpeedUp::OnStart(ActionParamPtr param) {
  // Handed over as a copy, not moved, because the range is read from it below.
  Super::OnStart(param);
  const auto* range = paramAs<ActionParamAI>(param);
  // Drawn at the start and kept for OnEnd. Without a range the buff is sent with a value of 0.
  mValue_ = range ? Utility::GetRandom(range->minValue, range->maxValue, 10) : 0;
  aniLength = m_owner->PlayAni(eAnimation::Skill01);
  if (!mEff_) return;
  mEff_->object()->setActive(true);
  // The effect would otherwise have nothing here to stop it when its owner dies.
  EffectManager::Instance()->RegisterStopEffAtOwnerDie(mEff_, m_owner);
}

void ActionHaldisStatSpeedUp::OnEnd() {
  Super::OnEnd();
  // The owner gets faster once the clip is over, not as it starts. The value has to be filled in
  // before the event is sent.
  BuffEvent& faster = NewBuff(eEventSubject::Self, eEventType::EVENT_STAT_SPEED_UP, eBuffDebuffType::Buff,
                              EffectManager::eType::None);
  faster.value = mValue_;
  EventMgr::Instance()->SendEvent(faster);
}

// --- The guard

void ActionSkarnDefence::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = actionCmd;
}

void ActionSkarnDefence::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->PlayAni(aniDefence);
  // A hit answered in an earlier run must not set off the counter at once.
  mbCounter_ = false;
  const UnitCollider* target = m_owner->GetMainTargetCollider(true);
  if (target && target->Owner) LookAtTarget(target->Owner);
}

// Only leaves a mark; the waiting loop sees it at its next check and goes on to the attack.
void ActionSkarnDefence::OnUpdating(ActionParamPtr /*param*/) { mbCounter_ = true; }

Routine ActionSkarnDefence::UpdateAction() {
  // Ends with the first hit or after defenceTime, whichever comes first. If the time runs out, the
  // action ends without an attack. Further hits during the attack change nothing, as the mark
  // isn't read again.
  while (!mbCounter_ && !reached(m_checkTime, defenceTime)) {
    m_checkTime += m_owner->fixedDeltaTime();
    co_await nextPhysicsStep();
  }
  if (mbCounter_) co_await seconds(m_owner->PlayAni(aniAttack));
}

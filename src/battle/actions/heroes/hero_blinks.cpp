// Dashes, and strikes out of them.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(HeroDash)
REGISTER_CLASS(HeroTeleport)
REGISTER_CLASS(HeroBlinkStrike)

void HeroDash::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // Has to follow the base Init, which would otherwise put the command back.
  std::erase(conditionActionCommand, eActionCommand::ChargingAttack);
}

void HeroBlinkStrike::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  // The bound functions outlive Init, so they copy this helper. It holds nothing but the action's
  // pointer.
  const auto play = [this](eAnimation clip) {
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(clip);
    return true;
  };
  mState.Init();
  mState.Bind(eState::Start, [play](bool) { return play(eAnimation::EvadeDouble); });
  mState.Bind(eState::Attack, [this, play](bool) {
    // Turns once more, because the target may have moved while she dashed.
    if (target_) m_owner->LookAtTarget(target_->GetCenterPos());
    return play(mValue1 > 0 ? rules_.strongStrike : rules_.strike);
  });
}

void HeroBlinkStrike::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (mValue1 > 0)
    for (const eAnimation clip : {rules_.strike, rules_.strongStrike})
      heroes::react(*m_owner, clip, eBehaviour::StunAttack);
  target_ = m_owner->GetMainTargetCollider(true);
  if (target_) {
    m_owner->LookAtTarget(target_->GetCenterPos());
    m_owner->SetMainTarget(target_->Owner);
  }
  // Entering Start sets aniLength, which becomes the time of the dash two lines on, so this has to
  // come first.
  mState.ChangeState(eState::Start, true);
  mDestPos = GetDestPos();
  mMoveTime = aniLength;
  // EndStartState is called when the step is over, and by UpdateAction too if she arrives or gets
  // stuck before that.
  m_owner->StartStepForward(mMoveTime, mDestPos, {this, &Self::EndStartState});
}

// A step before its edge, or at the wall before that.
Vec3 HeroBlinkStrike::GetDestPos() const {
  const Vec3 here = m_owner->object()->worldPosition();
  if (!target_ || !target_->Owner) return here;
  const Vec3 edge = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(target_->Owner), here.y);
  const Vec3 goal = edge + normalized(here - edge);
  const auto wall =
      physics::ray(here, normalized(goal - here), length(goal - here), 1u << toNumber(eLayer::Wall));
  return wall ? heroes::atHeight(wall->point, here.y) : goal;
}

void HeroBlinkStrike::EndStartState() {
  // Both callers may arrive: the second finds the state changed and does nothing, as does a call
  // after the action has stopped.
  if (!mState.Is(eState::Start) || !isPlaying) return;
  if (rules_.landsThere && m_owner->rigidBody) m_owner->MoveTo(mDestPos);
  m_owner->StopStepForward();
  mState.ChangeState(eState::Attack, true);
}

Routine HeroBlinkStrike::UpdateAction() {
  constexpr float kThere = 1.5f;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    // The goal is worked out anew at each step and so follows the target. A dash of 0.4 is given
    // up after 0.6, and she strikes from where she is.
    m_checkTime += m_owner->fixedDeltaTime();
    if (mState.Is(eState::Attack)) {
      m_endUpdate = reached(m_checkTime, aniLength);
    } else if (m_owner->holdPositionRef > 0 || m_checkTime > mMoveTime * 1.5f ||
               length(GetDestPos() - m_owner->object()->worldPosition()) <= kThere) {
      EndStartState();
    }
  }
}

void HeroBlinkStrike::OnCancel() {
  Super::OnCancel();
  m_endUpdate = true;
}

void HeroTeleport::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  superArmor = Unit::eSuperArmor::Invincible;
}

void HeroTeleport::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  m_owner->PlayAniImmediate(eAnimation::EvadeDouble);
  // Without a target she stays visible, and UpdateAction cancels the move at once.
  hasTarget_ = m_owner->GetMainTargetCollider(true) != nullptr;
  m_owner->ShowMesh(!hasTarget_);
}

Routine HeroTeleport::UpdateAction() {
  if (hasTarget_)
    co_await Super::UpdateAction();
  else
    m_owner->actionSystem->CancelCurrentAction();
}

// Here and in OnCancel, since OnStart may have hidden her.
void HeroTeleport::OnEnd() {
  Super::OnEnd();
  m_owner->ShowMesh(true);
}

void HeroTeleport::OnCancel() {
  Super::OnCancel();
  m_owner->ShowMesh(true);
}

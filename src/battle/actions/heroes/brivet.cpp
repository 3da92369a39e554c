// Brivet: exact. A flash tells when her dash cuts in; she blinks to her target, and a dark lantern draws all
// together.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/buffs/options/BattleOption.h"
#include "battle/player/Player.h"
#include "battle/projectiles/Projectile.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Attr = Projectile::EProjectileAtkAttr;

void setAttribute(const Unit& unit, std::initializer_list<eAnimation> clips, Attr attribute) {
  for (const eAnimation clip : clips)
    for (Projectile* shot : unit.aniEvent->GetAllProjectile(clip))
      if (shot) shot->SetProjectileAtkAttr(attribute);
}

HERO_MOVE(ActionBrivetComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04_1})
HERO_MOVE(ActionBrivetJumpComboAttack, HeroJumpCombo, 3)
HERO_MOVE(ActionBrivetUpperAttack, ActionUpperAttack)
HERO_MOVE(ActionBrivetUSkill, HeroUltimate, 4301, 50008, 50009)

class ActionBrivetDash : public ActionDash {
  CLASS(ActionBrivetDash, ActionDash)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::MoveByDirection, Do::Attack01, Do::Hit, Do::Defence};
  }
};
REGISTER_CLASS(ActionBrivetDash)

// --- Blows that the right moment cuts short

class ActionBrivetRushAttack : public HeroStrike {
  CLASS(ActionBrivetRushAttack, HeroStrike)
  ActionBrivetRushAttack() : Super({.dist = 15}) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  eAnimation Choose() override {
    if (mValue1 == 1) heroes::react(*m_owner, RushAttack, eBehaviour::GroggyAttack, true);
    return mValue1 > 1 ? RushAttack2 : RushAttack;
  }
  Routine UpdateAction() override {
    const bool twice = SetAddAction;
    for (; !reached(m_checkTime, twice ? m_aniCutFrameLength : aniLength);
         m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
    if (!twice) co_return;
    PlayAndFace();
    for (m_checkTime = 0; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(ActionBrivetRushAttack)

class ActionBrivetTimingHoldAttack : public HeroStrike {
  CLASS(ActionBrivetTimingHoldAttack, HeroStrike)
  ActionBrivetTimingHoldAttack() : Super({.command = Do::TimingHoldAttack, .clip = EvadeTiming}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingUSkill};
  }
};
REGISTER_CLASS(ActionBrivetTimingHoldAttack)

class BrivetCharge : public HeroCharge {
  CLASS(BrivetCharge, HeroCharge)
  BrivetCharge() : Super("brivet") {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(BrivetCharge)

// One long cut whose steps follow the target.
class ActionBrivetChargeAttack : public BrivetCharge {
  CLASS(ActionBrivetChargeAttack, BrivetCharge)
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(clip());
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    FaceMainTarget(true);
    if (mTargetCollider) m_owner->SetMainTarget(mTargetCollider->Owner);
    aniLength = m_owner->PlayAniImmediate(clip());
    const float cut = m_owner->aniEvent->GetCutFrameLength(clip());
    for (m_checkTime = 0; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      if (!mTargetCollider || m_checkTime > cut) continue;
      m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
      m_owner->SetStepForwardDir(m_owner->object()->forward());
    }
    co_await seconds(mValue1 >= 2 ? m_owner->PlayAni(ChargeEnd2) : 0.2f);
  }

 private:
  eAnimation clip() const { return mValue1 >= 1 ? ChargeBrandish2 : ChargeBrandish; }
};
REGISTER_CLASS(ActionBrivetChargeAttack)

class ActionBrivetChargeHomingAttack : public BrivetCharge {
  CLASS(ActionBrivetChargeHomingAttack, BrivetCharge)
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargingAttack);
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    setAttribute(*m_owner, {ChargingAttack, ChargingAttack2}, mValue1 >= 2 ? Attr::KNOCKBACK : Attr::NORMAL);
    co_await Play(mValue1 > 0 ? ChargingAttack2 : ChargingAttack);
  }
};
REGISTER_CLASS(ActionBrivetChargeHomingAttack)

// --- To her target

class ActionBrivetTeleportAttack : public ActionTeleport {
  CLASS(ActionBrivetTeleportAttack, ActionTeleport)
  NESTED_ENUM(eState, int32_t, Start = 0, Attack = 1)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnCancel() override {
    Super::OnCancel();
    m_endUpdate = true;
  }

 private:
  Vec3 GetDestPos() const;
  void EndStartState();
  State mState;
  Ref<UnitCollider> target_;
  float mMoveTime = 0;
};
REGISTER_CLASS(ActionBrivetTeleportAttack)

void ActionBrivetTeleportAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  const auto play = [this](eAnimation clip) {
    return [this, clip](bool) {
      m_checkTime = 0;
      aniLength = m_owner->PlayAniImmediate(clip);
      return true;
    };
  };
  mState.Init();
  mState.Bind(eState::Start, play(EvadeDouble));
  mState.Bind(eState::Attack, play(EvadeDouble_1));
}

void ActionBrivetTeleportAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  if (mValue1 > 0) heroes::react(*m_owner, EvadeDouble_1, eBehaviour::StunAttack);
  target_ = m_owner->GetMainTargetCollider(true);
  if (target_) {
    m_owner->LookAtTarget(target_->GetCenterPos());
    m_owner->SetMainTarget(target_->Owner);
  }
  mState.ChangeState(eState::Start, true);
  mMoveTime = aniLength;
  m_owner->StartStepForward(mMoveTime, GetDestPos(), {this, &Self::EndStartState});
}

// A step before its edge, or at the wall before that.
Vec3 ActionBrivetTeleportAttack::GetDestPos() const {
  const Vec3 here = m_owner->object()->worldPosition();
  if (!target_ || !target_->Owner) return here;
  const Vec3 edge = heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(target_->Owner), here.y);
  const Vec3 goal = edge + normalized(here - edge);
  const auto wall =
      physics::ray(here, normalized(goal - here), length(goal - here), 1u << toNumber(eLayer::Wall));
  return wall ? heroes::atHeight(wall->point, here.y) : goal;
}

void ActionBrivetTeleportAttack::EndStartState() {
  if (!mState.Is(eState::Start) || !isPlaying) return;
  m_owner->StopStepForward();
  mState.ChangeState(eState::Attack, true);
}

Routine ActionBrivetTeleportAttack::UpdateAction() {
  constexpr float kThere = 1.5f;
  for (; !m_endUpdate; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (mState.Is(eState::Attack)) {
      m_endUpdate = reached(m_checkTime, aniLength);
    } else if (m_owner->holdPositionRef > 0 || m_checkTime > mMoveTime * 1.5f ||
               length(GetDestPos() - m_owner->object()->worldPosition()) <= kThere) {
      EndStartState();
    }
  }
}

// --- Skills of the evade button

class ActionBrivetDropAttack : public HeroStrike {
  CLASS(ActionBrivetDropAttack, HeroStrike)
  ActionBrivetDropAttack()
      : Super({.command = Do::HoldingDefBtnAttack,
               .clip = DownAttack,
               .strongClip = DownAttack2,
               .isSkill = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
  }
  eAnimation Choose() override {
    setAttribute(*m_owner, {DownAttack, DownAttack2}, mValue1 >= 2 ? Attr::DOWN : Attr::NORMAL);
    return Super::Choose();
  }
};
REGISTER_CLASS(ActionBrivetDropAttack)

class ActionBrivetJumpDownAttack : public HeroJumpDown {
  CLASS(ActionBrivetJumpDownAttack, HeroJumpDown)
  ActionBrivetJumpDownAttack() : Super("brivet", GestureSkill03_02) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  void OnStart(ActionParamPtr param) override {
    if (mValue1 > 0) heroes::react(*m_owner, GestureSkill03_02, eBehaviour::DownAttack);
    Super::OnStart(std::move(param));
  }
};
REGISTER_CLASS(ActionBrivetJumpDownAttack)

// --- The dark lantern: gathers them, and hurts nobody

class ActionBrivetEvadeBlackhole : public HeroEvade {
  CLASS(ActionBrivetEvadeBlackhole, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    mEffBlackhole = GameSupport::CreateParticle("Effect/Character/prf_fx_brivet_evade_portal", nullptr);
  }
  void RemoveEffect() override {
    Super::RemoveEffect();
    HidePortal();
  }

 protected:
  float Duration() const override { return GameInfo::Instance()->BattleConfig->BuffDuration * (1 + mValue1); }
  void Begin(float duration) override;
  Routine Last(float duration) override;

 private:
  static bool IsPullable(const Unit& unit) {
    return toNumber(unit.CurrentSuperArmor) <= toNumber(Unit::eSuperArmor::Lv1) && !unit.IsImmuneFloat() &&
           !unit.IsImmuneKnockback();
  }
  void HidePortal() {
    if (mEffBlackhole) EffectManager::Instance()->StopEffImmediate(mEffBlackhole, nullptr, {});
  }
  Ref<ParticleSystem> mEffBlackhole;
  Vec3 mBlackholePos;
  Unit::Units mListTarget;
};
REGISTER_CLASS(ActionBrivetEvadeBlackhole)

void ActionBrivetEvadeBlackhole::Begin(float duration) {
  constexpr float kAhead = 1.25f;
  mBlackholePos = m_owner->posOnGround + m_owner->object()->forward() * kAhead;
  mListTarget = m_owner->GetEnemyList(true);
  if (mEffBlackhole && !mListTarget.empty()) {
    mEffBlackhole->object()->setWorldPosition(mBlackholePos);
    mEffBlackhole->object()->setActive(true);
    EffectManager::Instance()->RegisterStopEffByDuration(mEffBlackhole, nullptr, duration, {});
  }
  for (Unit* target : Unit::Units(mListTarget)) {
    if (!target || !IsPullable(*target)) continue;
    if (target->actionSystem) target->actionSystem->CancelCurrentAction();
    target->StopStepForward();
  }
}

Routine ActionBrivetEvadeBlackhole::Last(float duration) {
  for (float passed = 0; !reached(passed, duration) && !mListTarget.empty(); co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    for (Unit* target : Unit::Units(mListTarget)) {
      if (!target || !target->IsActivate() || !target->MainCollider || !IsPullable(*target)) continue;
      target->StopStepForward();
      if (target->cmptMovement) target->cmptMovement->PullTo(mBlackholePos);
    }
  }
  HidePortal();
}

}  // namespace

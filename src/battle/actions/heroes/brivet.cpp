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

// These moves run on their base class; the arguments after it are what sets them apart.
HERO_MOVE(ActionBrivetComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04_1})
HERO_MOVE(ActionBrivetJumpComboAttack, HeroJumpCombo, 3)
HERO_MOVE(ActionBrivetUpperAttack, ActionUpperAttack)
HERO_MOVE(ActionBrivetUSkill, HeroUltimate, 4301, 50008, 50009)
HERO_MOVE(ActionBrivetDash, HeroDash)
HERO_MOVE(ActionBrivetTeleportAttack, HeroBlinkStrike)

// --- Blows that the right moment cuts short

class ActionBrivetRushAttack : public HeroStrike {
  // A rush of one blow, or of two when SetAddAction is set. mValue1 picks the strength: 0 plays
  // RushAttack as it is, 1 makes the same clip a GroggyAttack, 2 and above plays RushAttack2.
  CLASS(ActionBrivetRushAttack, HeroStrike)
  ActionBrivetRushAttack() : Super({.dist = 15}) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Set after Super::Init, so that this list is the one that stands and TimingHoldAttack, the
    // class below, can cut in. The charges and the two down attacks do the same.
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  eAnimation Choose() override {
    if (mValue1 == 1) heroes::react(*m_owner, RushAttack, eBehaviour::GroggyAttack, true);
    return mValue1 > 1 ? RushAttack2 : RushAttack;
  }
  Routine UpdateAction() override {
    // Read once, so a change of the flag during the blow doesn't count. With a length of 1 and a
    // cut at 0.6, a single blow runs for 1 second, while a double one leaves the first at 0.6 and
    // counts from 0 again.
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
  // With mValue1 at 0 she cuts with ChargeBrandish and waits 0.2 seconds more; 1 takes
  // ChargeBrandish2 with the same wait; from 2 on ChargeEnd2 follows and is waited out instead.
  CLASS(ActionBrivetChargeAttack, BrivetCharge)
  float GetAtkRange() override { return heroes::reachOf(*m_owner, clip()); }

 protected:
  Routine Release() override {
    FaceMainTarget(true);
    if (mTargetCollider) m_owner->SetMainTarget(mTargetCollider->Owner);
    aniLength = m_owner->PlayAniImmediate(clip());
    const float cut = m_owner->aniEvent->GetCutFrameLength(clip());
    for (m_checkTime = 0; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      // She follows the target up to the cut frame and then keeps her direction. The collider is
      // tested in each step because it may vanish between two of them.
      if (!mTargetCollider || m_checkTime > cut) continue;
      m_owner->LookAtTarget(mTargetCollider->GetCenterPos());
      // Read after the turn, so that the step goes where she faces now and not where she faced one
      // step ago.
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
  float GetAtkRange() override { return heroes::reachOf(*m_owner, ChargingAttack); }

 protected:
  Routine Release() override {
    // NORMAL is written out as well, so an earlier KNOCKBACK doesn't stay on the shots. At 1 the
    // second clip plays with NORMAL shots; KNOCKBACK needs 2.
    heroes::reactToShots(*m_owner, {ChargingAttack, ChargingAttack2},
                         mValue1 >= 2 ? Attr::KNOCKBACK : Attr::NORMAL);
    co_await Play(mValue1 > 0 ? ChargingAttack2 : ChargingAttack);
  }
};
REGISTER_CLASS(ActionBrivetChargeHomingAttack)

// --- Skills of the evade button

class ActionBrivetDropAttack : public HeroStrike {
  CLASS(ActionBrivetDropAttack, HeroStrike)
  ActionBrivetDropAttack()
      : Super({.command = Do::HoldingDefBtnAttack,
               .clip = DownAttack,
               .strongClip = DownAttack2,
               .isSkill = true,
               .yields = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  eAnimation Choose() override {
    // Both clips are prepared before Super picks one, so it doesn't matter here which it takes.
    heroes::reactToShots(*m_owner, {DownAttack, DownAttack2}, mValue1 >= 2 ? Attr::DOWN : Attr::NORMAL);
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
    // At 0 the blow keeps the behaviour it has. The change comes before Super::OnStart begins the
    // move.
    if (mValue1 > 0) heroes::react(*m_owner, GestureSkill03_02, eBehaviour::DownAttack);
    Super::OnStart(std::move(param));
  }
};
REGISTER_CLASS(ActionBrivetJumpDownAttack)

// --- The dark lantern: gathers them, and hurts nobody

class ActionBrivetEvadeBlackhole : public HeroEvade {
  // Draws the enemies found at its start to one fixed point. The portal is only a picture: it is
  // made once in Init, shown in Begin and hidden afterwards, and the pull works without it if it
  // couldn't be made.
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
  bool BlocksNext() const override { return false; }
  // A BuffDuration of 3 gives 3, 6 and 9 seconds for mValue1 at 0, 1 and 2.
  float Duration() const override { return battleConfig().BuffDuration * (1 + mValue1); }
  void Begin(float duration) override;
  Routine Last(float duration) override;

 private:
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
  // Taken once; enemies that come near later aren't added. With none, the portal isn't shown and
  // Last is over at once.
  mListTarget = m_owner->GetEnemyList(true);
  if (mEffBlackhole && !mListTarget.empty()) {
    // Moved before it is shown, so it doesn't appear at the place of its last use.
    mEffBlackhole->object()->setWorldPosition(mBlackholePos);
    mEffBlackhole->object()->setActive(true);
    EffectManager::Instance()->RegisterStopEffByDuration(mEffBlackhole, nullptr, duration, {});
  }
  heroes::beginPull(mListTarget);
}

Routine ActionBrivetEvadeBlackhole::Last(float duration) {
  for (float passed = 0; !reached(passed, duration) && !mListTarget.empty(); co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    heroes::pull(mListTarget, mBlackholePos);
  }
  // Needed when the list runs empty early, as the effect was registered for the whole duration.
  HidePortal();
}

}  // namespace

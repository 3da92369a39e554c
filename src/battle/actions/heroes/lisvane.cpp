// Lisvane: near and far. He throws knives on lines and pulls all to the first one hit, leaps, and answers
// when he is hit.

#include "assets/config/battle_config.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/buffs/options/BattleOption.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/events/EventMgr.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/factory.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Reaction = Projectile::EProjectileAtkAttr;

// Sets up Lisvane's moves, from macro lines for the plain ones to classes for the charged throws,
// the counter and the leaps. The charged throws share a base that turns him on release and plays
// whatever Clip() names, so a variant mostly changes the clip or what its knives do on a hit. The
// leaps drive the jump step by step, and the rising one hands over to the attack from the air.
// What has to last longer than a blow, such as the pull or the perfect evade's bonus, is counted
// by a routine of its own.
HERO_MOVE(ActionLisvaneComboAttack, HeroCombo, {Attack01, Attack05, Attack03, Attack06})
HERO_MOVE(ActionLisvaneDash, HeroDash)
HERO_MOVE(ActionLisvaneTeleportAttack, HeroBlinkStrike, {.strongStrike = EvadeDouble_2, .landsThere = true})
HERO_MOVE(ActionLisvaneUSkill, HeroUltimate, 9301, 50019, 50020)

// --- Knives, thrown when the button is let go

class LisvaneCharge : public HeroCharge {
  CLASS(LisvaneCharge, HeroCharge)
  explicit LisvaneCharge(bool glows = false) : Super("lisvane"), glows_(glows) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    // The base makes the lights, so it has to run first, and it must leave at least one in the
    // list, as front() needs it.
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
    Ref<ParticleSystem> other = m_listPSCharge.front();  // each of the two has one light of its own
    m_listPSCharge.clear();
    // After the swap m_psStart is the light from the list and other is the former start light.
    // Either way one light stays and the other is destroyed.
    if (glows_) std::swap(m_psStart, other);
    if (other) destroy(other->object());
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Clip()); }

 protected:
  // Both the range and the release ask here, so an override changes the two together.
  virtual eAnimation Clip() const { return AttackCharge2; }
  bool AimsAtStart() const override { return false; }
  Routine Release() override {
    // He isn't turned at the start of the charge, so this is where the knives get their direction.
    heroes::aim(*m_owner);
    co_await Play(Clip());
  }

 private:
  bool glows_;
};
REGISTER_CLASS(LisvaneCharge)

class ActionLisvaneChargeAttack : public LisvaneCharge {
  CLASS(ActionLisvaneChargeAttack, LisvaneCharge)

 protected:
  eAnimation Clip() const override { return mValue3 > 0 ? ChargeEnd2 : ChargeEnd; }
  Routine Release() override {
    // The reaction is set on ChargeEnd only, so it is skipped when mValue3 picks ChargeEnd2.
    // mValue2 goes before mValue1: with both at 1 and mValue3 at 0, the knives throw up and don't
    // stun. It has to be done before Super::Release() starts the throw.
    if (mValue3 <= 0 && (mValue1 > 0 || mValue2 > 0))
      heroes::reactToShots(*m_owner, {ChargeEnd}, mValue2 > 0 ? Reaction::UPPER : Reaction::STUN);
    return Super::Release();
  }
};
REGISTER_CLASS(ActionLisvaneChargeAttack)

// The first one hit is the place to which all others are pulled.
class ActionLisvaneChargeKnifeAttack : public LisvaneCharge {
  CLASS(ActionLisvaneChargeKnifeAttack, LisvaneCharge)
  ActionLisvaneChargeKnifeAttack() : Super(true) {}

  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // Each throw may pull once, so the flag from the last one is cleared before any new knife can
    // hit.
    mbBlackholeOnce = false;
    for (Projectile* knife : m_owner->aniEvent->GetAllProjectile(Clip()))
      if (knife) knife->OnHitFunc = {this, &Self::OnProjectileHit};
  }

 private:
  bool OnProjectileHit(Unit* hitTarget) {
    // The exchange stands last on purpose: a hit on nothing, or a row without the pull, doesn't
    // use up the one time. If three knives hit, the first starts the pull and the other two return
    // false.
    if (!hitTarget || mValue1 < 1 || std::exchange(mbBlackholeOnce, true)) return false;
    restart("UpdateBlackhole", UpdateBlackhole(hitTarget));
    return true;
  }
  Routine UpdateBlackhole(Ref<Unit> hitTarget);
  bool mbBlackholeOnce = false;
};
REGISTER_CLASS(ActionLisvaneChargeKnifeAttack)

Routine ActionLisvaneChargeKnifeAttack::UpdateBlackhole(Ref<Unit> hitTarget) {
  constexpr float kSeconds = 2.7f;
  constexpr int32_t kLines = 51900;
  // A copy, so the pull can go on when the one who was hit is gone.
  Vec3 place = hitTarget->object()->worldPosition();
  EffectManager::Instance()->Play(hitTarget, kLines, EffectManager::eType::Common, kSeconds, false, false);
  // Taken once: enemies who appear during the pull aren't drawn in.
  mListTarget = m_owner->GetEnemyList(true);
  heroes::beginPull(mListTarget);
  for (float passed = 0; !reached(passed, kSeconds); co_await nextPhysicsStep()) {
    // Counts bare physics steps, not the owner's fixedDeltaTime() as the actions do, so a change
    // in his own pace doesn't alter the length.
    passed += time::kPhysicsStep;
    // The centre moves along only while he is active and firm. Otherwise the last place stays.
    if (hitTarget && hitTarget->IsActivate() && heroes::isFirm(*hitTarget))
      place = hitTarget->object()->worldPosition();  // others would be pushed along by the crowd
    heroes::pull(mListTarget, place);
  }
}

// --- Out of a dash

class ActionLisvaneDashAttack : public HeroStrike {
  CLASS(ActionLisvaneDashAttack, HeroStrike)
  ActionLisvaneDashAttack() : Super({.strongClip = RushAttack2, .dist = 12, .yields = true}) {}
  float TurnTime = 0.2f;  // then it follows its target
  FIELDS(TurnTime)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  Routine UpdateAction() override {
    constexpr float kAgain = 0.2f;
    for (float turning = 0; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      turning += m_owner->fixedDeltaTime();
      // The first turn waits for TurnTime. Afterwards the count resumes at kAgain, so the next
      // wait is TurnTime less 0.2: with the default 0.2 he aims at every step from then on, with
      // 0.5 every 0.3 s.
      if (!reached(turning, TurnTime)) continue;
      heroes::aim(*m_owner, dist, lookAtTargetAngle);
      turning = kAgain;
    }
  }
};
REGISTER_CLASS(ActionLisvaneDashAttack)

// --- Skills of the evade button

class ActionLisvaneTornadoAttack : public HeroStrike {
  CLASS(ActionLisvaneTornadoAttack, HeroStrike)
  ActionLisvaneTornadoAttack()
      : Super({.command = Do::HoldingDefBtnAttack,
               .clip = DownAttack,
               .strongClip = DownAttack2,
               .isSkill = true,
               .yields = true}) {}
  // mValue2 goes before the base's choice, so DownAttack3 is played whatever the base would pick.
  eAnimation Choose() override { return mValue2 > 0 ? DownAttack3 : Super::Choose(); }
};
REGISTER_CLASS(ActionLisvaneTornadoAttack)

// Poses until somebody dares to hit him.
class ActionLisvaneCounterAttack : public HeroCounter {
  CLASS(ActionLisvaneCounterAttack, HeroCounter)
  ActionLisvaneCounterAttack() : Super({Do::TimingHoldAttack}) {}
  float EndTime = 3;  // seconds that he waits
  FIELDS(EndTime)

  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // Prepared on the answering clip right at the start, as the hit may come at any moment.
    if (mValue1 > 0) heroes::react(*m_owner, CounterAttack, eBehaviour::GroggyAttack);
    // Has to follow Super::OnStart(): the pose lasts EndTime seconds, not the length of a clip.
    aniLength = EndTime;
  }
  void OnUpdating(ActionParamPtr) override {  // hit
    // Only the first hit is answered. A later one would start the clip over.
    if (std::exchange(mAttack, true)) return;
    // UpdateAction() keeps running and reads both values anew at each step. Hit at 1.4 s with an
    // answer of 0.9 s, the clock goes back to 0 and the whole takes 2.3 s.
    m_checkTime = 0;
    heroes::aim(*m_owner);
    aniLength = m_owner->PlayAniImmediate(CounterAttack);
  }
  Routine UpdateAction() override {
    for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
  // The reach of the answer, as the pose itself hits nobody.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, CounterAttack); }
};
REGISTER_CLASS(ActionLisvaneCounterAttack)

// --- Leaps

// At the right moment: up, and knives down. An option adds one that makes slow.
class ActionLisvaneTimingHoldAttack : public ActionSelectSkillBase {
  CLASS(ActionLisvaneTimingHoldAttack, ActionSelectSkillBase)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    ComeDown();
  }
  void OnCancel() override {
    Super::OnCancel();
    ComeDown();
  }
  void onDestroyed() override {
    // The knife was made in Init() for this action alone, so it goes with it.
    if (mPjt) destroy(mPjt->object());
  }
  float GetAtkRange() override { return 20; }

 private:
  // Called at the end and on a cancel alike, since either can find him still in the air, where
  // this action no longer moves him.
  void ComeDown() {
    m_owner->ShowMesh(true);
    if (!m_owner->isGrounded) m_owner->SetFallingRigidBody(true);
  }
  void FireProjectile();
  bool OnProjectileHit(Unit* target);
  Ref<Projectile> mPjt;
};
REGISTER_CLASS(ActionLisvaneTimingHoldAttack)

void ActionLisvaneTimingHoldAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  actionCommand = Do::TimingHoldAttack;
  extraCondition = {eActionCondition::Grounded};
  superArmor = Unit::eSuperArmor::Lv1;
  // A second Init() keeps the knife that is there. If none could be made, FireProjectile() just
  // does nothing.
  if (!mPjt) mPjt = GameSupport::CreateProjectile("Projectile/pjt_character_lisvane_wskill_17_02");
  if (mPjt) mPjt->OnHitFunc = {this, &Self::OnProjectileHit};
}

void ActionLisvaneTimingHoldAttack::OnStart(ActionParamPtr param) {
  constexpr float kShare = 0.9f;  // of his usual jump
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  // A usual power of 10 gives 9 here.
  m_owner->cmptJump->StartJump(m_owner->cmptJump->originalJumpPower * kShare, false, 0);
  m_owner->checkRayCollision = true;
  m_owner->ShowMesh(true);
  if (const UnitCollider* target = m_owner->GetMainTargetCollider(true))
    m_owner->LookAtTarget(target->GetCenterPos());
  aniLength = m_owner->PlayAniImmediate(ComboAttack);
}

Routine ActionLisvaneTimingHoldAttack::UpdateAction() {
  for (bool fired = false, fast = false; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // At four fifths of the clip: 1.2 s of 1.5. The exchange comes last, so the flag is set only
    // when the knife's time has come.
    if (SetAddAction && reached(m_checkTime, aniLength * 0.8f) && !std::exchange(fired, true))
      FireProjectile();
    // Once per leap, at the first step in which he falls, and ahead of that step's UpdateJump().
    if (m_owner->isFalling && !std::exchange(fast, true)) m_owner->cmptJump->SetFastFall();
    // The jump moves only when it is called, so it has to run at every step.
    m_owner->cmptJump->UpdateJump();
  }
}

void ActionLisvaneTimingHoldAttack::FireProjectile() {
  Unit* target = NearestEnemy();
  // There is no second try in the same leap, as the caller has already set its flag.
  if (!target || !mPjt) return;
  // This knife belongs to no clip, so its blow is built by hand, with its strength from
  // AddActionValue1.
  const AniEventPtr blow = AniEvent::CreateEvent(eBehaviour::Projectile, 0, eHitDirection::None,
                                                 eAttackDirection::Skip, 0, 0, AddActionValue1);
  sProjectileInfo info = AniEvent::CreateProjectileInfo(mPjt);
  info.boneName = "root";
  info.followParentRot = true;
  info.addedPosition = {0, 0, -5};
  mPjt->Fire(m_owner, *blow, info, {.target = target, .ownerActionTableId = TableId});
}

bool ActionLisvaneTimingHoldAttack::OnProjectileHit(Unit* target) {
  if (!target) return false;
  BuffEvent& slow = NewBuff(eEventSubject::Self, eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffDebuffType::Debuff,
                            EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
  // The one slowed is the sender, as the subject is Self.
  slow.sender = target;
  slow.id = -TableId;  // no row's, so it adds to no other slowness
  slow.value = 0.1f;
  slow.duration = 10;
  EventMgr::Instance()->SendEvent(slow);
  return true;
}

// From the top of the jump it goes straight down again.
class ActionLisvaneUpperJump : public ActionUpperJump {
  CLASS(ActionLisvaneUpperJump, ActionUpperJump)
  Routine UpdateAction() override {
    // The loop ends when he starts to fall or touches ground again, for example when something
    // stops the rise early.
    for (; !m_endUpdate && !m_owner->isFalling; co_await nextPhysicsStep()) {
      m_owner->cmptJump->UpdateJump();
      m_endUpdate = m_owner->isGrounded;
    }
  }
  void OnEnd() override {
    Super::OnEnd();
    // Queued whichever way the rise ended.
    SetNextAction(Do::AirDownAttack);
  }
};
REGISTER_CLASS(ActionLisvaneUpperJump)

class ActionLisvaneAirDownAttack : public ActionAirDownAttack {
  CLASS(ActionLisvaneAirDownAttack, ActionAirDownAttack)
  void OnStart(ActionParamPtr param) override {
    const AniEventPtr last = m_owner->aniEvent->GetLastAttackEvent(GestureSkill03);
    // Changed before Super::OnStart(), so it holds from the first moment of the attack.
    if (mValue1 > 0 && last) last->behaviour = eBehaviour::KnockBackAttack;
    Super::OnStart(std::move(param));
  }
};
REGISTER_CLASS(ActionLisvaneAirDownAttack)

// --- He slips out of his own shadow, and what his row brings lasts a while

class ActionLisvaneExtreamEvade : public HeroEvade {
  CLASS(ActionLisvaneExtreamEvade, HeroEvade)

  void OnStart(ActionParamPtr param) override {
    // Value and duration are put into the option before the evade starts, so that it begins with
    // this row's numbers. An mValue2 of 20 becomes 0.2.
    if (BOCharSkill && m_data) {
      BOCharSkill->ChangeBattleOptionValue1(m_data->CharAddBOSetID1, TableId, mValue2 / 100);
      BOCharSkill->ChangeBattleOptionDuration(eBOTimingType::DuringSkill, TableId, Duration());
    }
    Super::OnStart(std::move(param));
  }

 protected:
  // mValue1 adds percent: a BuffDuration of 5 with 20 gives 6 seconds. The option gets the same
  // length in OnStart().
  float Duration() const override { return battleConfig().BuffDuration * (1 + mValue1 / 100); }
  void Begin(float duration) override {
    constexpr int32_t kGleam = 50021;
    EffectManager::Instance()->Play(m_owner, kGleam, EffectManager::eType::Common, duration, false, false);
  }
  Routine Last(float duration) override {
    co_await Super::Last(duration);
    // Ends the option under the same timing and TableId with which OnStart() set its duration.
    if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
  }
  bool LocksDirection() const override { return false; }
};
REGISTER_CLASS(ActionLisvaneExtreamEvade)

}  // namespace

// Haldis: wild, near. Six blows and a scratch; her whirl draws all in; hit while she waits, she vanishes and
// strikes where nobody looks for her.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

HERO_MOVE(ActionHaldisComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04, Attack05, Attack06})
HERO_MOVE(ActionHaldisUpperAttack, ActionUpperAttack)
HERO_MOVE(ActionHaldisUSkill, HeroUltimate, 10301, 50023, 50024)

void endWith(const Unit& unit, eAnimation clip, eBehaviour behaviour) {
  // Changes the last blow of the clip in place, for good. It sets a value and scales nothing, so
  // callers may repeat it at each start. A clip without blows is left alone.
  if (const AniEventPtr last = unit.aniEvent->GetLastAttackEvent(clip)) last->behaviour = behaviour;
}

// On landing she goes on to the EndFall state, where the base Land would drop the next action and
// end the update at once.
class ActionHaldisJumpComboAttack : public HeroJumpCombo {
  CLASS(ActionHaldisJumpComboAttack, HeroJumpCombo)
  void Land() override { m_state.ChangeState(eState::EndFall, true); }
};
REGISTER_CLASS(ActionHaldisJumpComboAttack)

// --- Held: she whirls, or throws her brushes

class HaldisCharge : public HeroCharge {
  CLASS(HaldisCharge, HeroCharge)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    // Calls past HeroCharge::Init, which would make a start effect from the hero's name and one
    // more effect per level.
    ActionChargeAttack::Init(tableId, listAddParam);  // one light is enough for her
    cancelActionCommand = {Do::Defence};
    // HeroCharge::OnStart switches this effect on, so it has to be stored in m_psStart.
    m_psStart =
        GameSupport::CreateParticle("Effect/Character/prf_fx_haldis_charge_step01", m_owner->object());
  }
};
REGISTER_CLASS(HaldisCharge)

class ActionHaldisChargeThrowAttack : public HaldisCharge {
  CLASS(ActionHaldisChargeThrowAttack, HaldisCharge)
  float GetAtkRange() override { return heroes::reachOf(*m_owner, clip()); }

 protected:
  bool AimsAtStart() const override { return FSaveData::Instance()->AutoTargetingSkill; }
  Routine Release() override {
    // Faces anew on release, since target and stick may have changed while she held. Play then
    // waits until the throw is over.
    FaceForRelease();
    co_await Play(clip());
  }

 private:
  // GetAtkRange and Release both ask here, so the reach given is that of the clip that will be
  // played.
  eAnimation clip() const { return mValue1 >= 1 ? ChargeEnd3 : ChargeEnd2; }
};
REGISTER_CLASS(ActionHaldisChargeThrowAttack)

// An option gives her further turns, and the reach from which she draws others in.
class ActionHaldisChargeAttack : public Restoring<HaldisCharge> {
  // Held, she charges like the others. On release she whirls: ChargingStart once, ChargingAttack
  // once per turn, then ChargeEnd. With the option set, DrawIn works all through the first two.
  CLASS(ActionHaldisChargeAttack, Restoring<HaldisCharge>)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    if (mValue3 > 0) superArmor = Unit::eSuperArmor::Lv2;
  }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    // May run at each start, because it sets the behaviour and adds nothing. Blows of the clip
    // that are not melee keep theirs.
    if (mValue2 >= 1) heroes::react(*m_owner, ChargeEnd, eBehaviour::KnockBackAttack, true);
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, ChargingStart); }

 protected:
  // Takes off the debuff that drains her points.
  void Restore() override { heroes::endSpending(*m_owner); }
  bool AimsAtStart() const override { return false; }
  Routine Release() override;

 private:
  // The clock must start again with each clip, or the time of the last one would count against the
  // new one.
  void Begin(eAnimation clip) {
    m_checkTime = 0;
    aniLength = m_owner->PlayAniImmediate(clip);
  }
  void DrawIn(float reach);
};
REGISTER_CLASS(ActionHaldisChargeAttack)

Routine ActionHaldisChargeAttack::Release() {
  constexpr float kQuicker = 2;
  // The option holds hundredths: mValue1 of 3 and AddActionValue1 of 0.02 give 3 + 2 = 5 turns.
  // The 0.01 guards against a product that float arithmetic leaves a hair under the whole number.
  int32_t turns = toInt(mValue1) + (SetAddAction ? toInt(AddActionValue1 * 100 + 0.01f) : 0);
  Begin(ChargingStart);
  for (; m_owner->curHp > 0; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (reached(m_checkTime, aniLength)) {
      // Compared before it is lowered: with 2 turns left ChargingAttack plays twice more, with 0
      // the whirl ends after ChargingStart.
      if (turns-- < 1) break;
      Begin(ChargingAttack);
    }
    // She can be steered during the turns themselves, at double speed, but not while she winds up.
    if (m_owner->aniEvent->curAniType == ChargingAttack) UpdateMoveOnAttack(m_owner->speed * kQuicker);
    if (SetAddAction) DrawIn(AddActionValue2);
  }
  // Waits out the last clip, so that the action does not end before its blow has landed.
  co_await seconds(m_owner->PlayAniImmediate(ChargeEnd));
}

// As near as her brushes reach. Large ones are found in several places, and are drawn once.
void ActionHaldisChargeAttack::DrawIn(float reach) {
  const Vec3 here = m_owner->object()->worldPosition();
  Unit::Units drawn;
  for (const UnitCollider* collider : m_owner->GetTargetColliderListByAround(here, reach, false)) {
    const Ref<Unit> unit = collider ? collider->Owner : nullptr;
    // Those who cannot move, are dead or stand firm are left out, and so, below, are those still
    // appearing.
    if (!unit || !unit->cmptMovement || unit->curHp <= 0 || heroes::isFirm(*unit)) continue;
    if (unit->actionSystem && unit->actionSystem->IsCurrentAction(Do::Appear)) continue;
    if (std::ranges::find(drawn, unit) == drawn.end()) drawn.push_back(unit);
  }
  // Interrupts all who were found, even those too near to be pulled below.
  heroes::beginPull(drawn);
  for (Unit* unit : drawn) {
    // Pulling stops at twice the sum of both radii: with 0.5 and 0.7 that is 2.4. Height is left
    // out of the distance, so one in the air above her counts as near.
    const float near = 2 * (m_owner->GetColliderRadius() + unit->GetColliderRadius());
    if (length(heroes::atHeight(unit->object()->worldPosition(), here.y) - here) > near)
      unit->cmptMovement->PullTo(here);
  }
}

// --- Out of a dash

class HaldisRush : public HeroStrike {
  // Reaches for targets up to 12 away, and yields to skills.
  CLASS(HaldisRush, HeroStrike)
  explicit HaldisRush(eAnimation clip = RushAttack) : Super({.clip = clip, .dist = 12, .yields = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // HeroStrike::Init sets these conditions for strikes with fromDash; this one sets them itself,
    // after the base.
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
  }
  // HeroStrike::OnStart calls this before it plays the clip, so the last blow is already changed
  // when the clip starts.
  eAnimation Choose() override {
    const eAnimation clip = Super::Choose();
    if (mValue1 > 0) endWith(*m_owner, clip, eBehaviour::GroggyAttack);
    return clip;
  }
};
REGISTER_CLASS(HaldisRush)

HERO_MOVE(ActionHaldisRushAttack, HaldisRush)
HERO_MOVE(ActionHaldisRushScratchAttack, HaldisRush, DashAttack2)

// Up one chimney, and down another behind her target.
HERO_MOVE(ActionHaldisTeleport, HeroTeleport)

// --- In the middle of her combo

// Goes for the next one as soon as the first one is down.
class ActionHaldisWildComboAttack : public HeroStrike {
  CLASS(ActionHaldisWildComboAttack, HeroStrike)
  ActionHaldisWildComboAttack()
      : Super({.command = Do::AttackDuringAttack, .clip = ComboAttack, .isSkill = true}) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    IsRepeatSkill = true;
  }
  eAnimation Choose() override { return mValue1 >= 1 ? ComboAttackFinish : ComboAttack; }
  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    KeepTarget();
  }
  // Like the base loop, but with an eye on the target: when its health is gone she turns to
  // another and goes on with the same clip.
  Routine UpdateAction() override {
    for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
      if (target_ && target_->curHp <= 0) {
        heroes::aim(*m_owner);
        KeepTarget();
      }
      co_await nextPhysicsStep();
    }
  }

 private:
  void KeepTarget() {
    Unit* nearest = FSaveData::Instance()->AutoTargetingSkill ? NearestEnemy() : nullptr;
    // Keeps the old target if nobody is found. A dead one then stays, and the search is repeated
    // in the next step.
    if (nearest) target_ = nearest;
  }
  Ref<Unit> target_;
};
REGISTER_CLASS(ActionHaldisWildComboAttack)

// --- Waits, and whoever hits her hits soot

class ActionHaldisCounterAttack : public HeroCounter {
  // She waits in the Counter clip. The first hit starts CounterAttack and hides her, and at its
  // cut frame she shows again and is set down beside her target.
  CLASS(ActionHaldisCounterAttack, HeroCounter)
  ActionHaldisCounterAttack() : Super({Do::TimingHoldAttack}) {}

  void OnStart(ActionParamPtr param) override {
    Super::OnStart(std::move(param));
    if (mValue1 > 0) endWith(*m_owner, CounterAttack, eBehaviour::KnockBackAttack);
    isGone_ = false;
  }
  void OnUpdating(ActionParamPtr param) override;  // hit
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    ComeBack();
  }
  void OnCancel() override {
    Super::OnCancel();
    ComeBack();
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, CounterAttack); }

 private:
  void SetDest();
  // Called from both ways out, because a cancel between the hit and the cut frame would leave her
  // unseen.
  void ComeBack() {
    m_owner->ShowMesh(true);
    m_owner->checkRayCollision = true;
  }
  Ref<Unit> mTarget;
  bool isGone_ = false;
};
REGISTER_CLASS(ActionHaldisCounterAttack)

void ActionHaldisCounterAttack::OnUpdating(ActionParamPtr) {
  // The first hit alone counts: mAttack stays set until HeroCounter::OnStart clears it, so later
  // hits do not start the clip again.
  if (std::exchange(mAttack, true)) return;
  // The time spent waiting must not count against the counterattack, whose length replaces that of
  // the waiting clip below.
  m_checkTime = 0;
  mTarget = FSaveData::Instance()->AutoTargetingSkill ? NearestEnemy() : nullptr;
  heroes::aim(*m_owner);
  ForceQuitBuffDebuff = true;
  aniLength = m_owner->PlayAniImmediate(CounterAttack);
  m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(CounterAttack);
  m_owner->ShowMesh(false);
  isGone_ = true;
}

Routine ActionHaldisCounterAttack::UpdateAction() {
  for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    // While she merely waits isGone_ is false, so the loop does nothing but measure the clip.
    if (!isGone_ || !reached(m_checkTime, m_aniCutFrameLength)) continue;
    isGone_ = false;
    m_owner->ShowMesh(true);
    SetDest();
  }
}

void ActionHaldisCounterAttack::SetDest() {
  m_owner->checkRayCollision = false;
  const Vec3 here = m_owner->object()->worldPosition();
  // Without automatic targeting mTarget is null, and she reappears on the spot where she was hit.
  if (!mTarget || !mTarget->GetNearestColliderFromPos(here)) return;
  // Goes to the edge of the target's capsule and not its middle, at her own height and with her
  // facing unchanged.
  m_owner->SetInitialPosition(
      m_owner->OnLine(heroes::atHeight(m_owner->GetTargetCapsuleEdgePos(mTarget), here.y)),
      m_owner->object()->worldRotation(), 1);
}

// --- A perfect evade: soot in everybody's eyes

class ActionHaldisExtreamEvade : public HeroEvade {
  CLASS(ActionHaldisExtreamEvade, HeroEvade)

 protected:
  float Duration() const override { return battleConfig().BuffDuration + mValue3; }
  void Begin(float duration) override {
    constexpr float kToAStandstill = 10;
    constexpr int32_t kSoot = 52002;
    EffectManager::Instance()->Play(m_owner, kSoot, EffectManager::eType::Common, 0, false, false);
    // The fields below have to be filled before SendEvent. The slowing gets the same duration that
    // Last waits, so both end together.
    BuffEvent& slow = NewBuff(eEventSubject::ActiveEnemiesInRange,
                              eEventType::EVENT_DEBUFF_SPEED_DOWN_AND_SKIP_CUR_ANI, eBuffDebuffType::Debuff,
                              EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Speed);
    slow.id = TableId;
    slow.value = kToAStandstill;
    slow.value2 = mValue1;  // metres
    slow.value3 = mValue2;  // how many; 0 for all
    slow.duration = duration;
    slow.effId = 20063;
    EventMgr::Instance()->SendEvent(slow);
  }
  Routine Last(float duration) override { co_await seconds(duration); }
};
REGISTER_CLASS(ActionHaldisExtreamEvade)

}  // namespace

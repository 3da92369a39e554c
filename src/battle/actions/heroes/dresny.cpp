// Damaris: up and down. She lifts them, sinks slowly and strikes until she lands; where somebody missed her,
// a forecast lies on the ground, and whoever hits those it caught is healed.

#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "core/FSaveData.h"
#include "engine/effect/particle_system.h"
#include "engine/physics/collider.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

HERO_MOVE(ActionDresnyComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack05})
HERO_MOVE(ActionDresnyUSkill, HeroUltimate, 18301, 50037, 50038)

// With the wind behind her: other blows, faster ones.
class ActionDresnyCombo2Attack : public HeroCombo {
  CLASS(ActionDresnyCombo2Attack, HeroCombo)
  ActionDresnyCombo2Attack() : Super({Attack06, Attack07, Attack08, Attack09}) {}

  void OnStart(ActionParamPtr param) override {
    ActionComboAttack::OnStart(std::move(param));  // her first value is no strength
    // The value is a percentage: 30 raises the rate by 0.3. OnEnd and OnCancel set it back to 0.
    m_owner->SetSpeedRate(mValue1 / 100, true, true);
  }
  void OnEnd() override {
    Super::OnEnd();
    m_owner->SetSpeedRate(0, true, true);
  }
  void OnCancel() override {
    Super::OnCancel();
    // Has to happen here as well as in OnEnd, or an interrupted combo would leave her fast for
    // good.
    m_owner->SetSpeedRate(0, true, true);
  }
};
REGISTER_CLASS(ActionDresnyCombo2Attack)

// --- Up, and down again

class ActionDresnyUpperAttack : public ActionUpperAttack {
  CLASS(ActionDresnyUpperAttack, ActionUpperAttack)

 protected:
  // Hands the way up to the UpperJump action through a parameter: how strong the jump is, which
  // action asked for it, and that she sinks slowly for 0.5 at first. Without a jump component the
  // parameter keeps its own default power.
  void ToUpperJump() override {
    const auto jump = std::make_shared<ActionParamUpperJump>();
    if (m_owner->cmptJump) jump->jumpPower = m_owner->cmptJump->m_jumpPower;
    jump->ExecuteAction = this;
    jump->SlowFalling = true;
    jump->SlowFallingDuration = 0.5f;
    SetNextAction(Do::UpperJump, jump);
  }
};
REGISTER_CLASS(ActionDresnyUpperAttack)

// Only the way up; no stick moves her meanwhile.
class ActionDresnyUpperJump : public ActionUpperJump {
  CLASS(ActionDresnyUpperJump, ActionUpperJump)

  Routine UpdateAction() override {
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      // Only marks the end, so the jump and the position are still updated in this step.
      if (m_owner->isFalling) m_endUpdate = true;
      m_owner->cmptJump->UpdateJump();
      // An empty direction and a speed of 0 keep the movement going without letting the stick
      // steer it.
      m_owner->cmptMovement->UpdatePosition({}, 0, true);
    }
  }
  void OnEnd() override {
    Super::OnEnd();
    // Set after Super::OnEnd and only at a regular end. If the jump is cancelled, the strike on
    // the way down doesn't follow.
    SetNextAction(Do::AirDownAttack);
  }
};
REGISTER_CLASS(ActionDresnyUpperJump)

// One animation strikes as long as she falls. With practice the landing does, too.
class ActionDresnyAirAttack : public ActionAirDownAttack {
  CLASS(ActionDresnyAirAttack, ActionAirDownAttack)

  Routine UpdateAction() override {
    for (; !m_endUpdate; co_await nextPhysicsStep()) {
      if (m_state.Is(eState::Start)) {
        // The clock stands still while she falls, so the length of the clip doesn't matter; only
        // the ground ends this state.
        if (m_owner->isGrounded) m_state.ChangeState(eState::End, true);
      } else {
        m_checkTime += m_owner->fixedDeltaTime();
        m_endUpdate = reached(m_checkTime, aniLength);
      }
      // Needed in both states: without it she would hang in the air and never reach the ground
      // that ends Start.
      m_owner->cmptJump->UpdateJump();
    }
  }

 protected:
  bool ChangeStartState(bool) override {
    m_curAni = PrepareGestureSkill03;
    aniLength = m_owner->PlayAniImmediate(m_curAni);
    return true;
  }
  bool ChangeEndState(bool changeAni) override {
    if (mValue1 > 0) return Super::ChangeEndState(changeAni);
    // Without the landing blow there is nothing to wait for. With both at 0 the next step adds its
    // time, finds the length reached and ends the action.
    m_checkTime = aniLength = 0;
    return true;
  }
};
REGISTER_CLASS(ActionDresnyAirAttack)

// --- Held: she lets the balloon have its way, and strikes from up there

class ActionDresnyChargeAttack : public HeroCharge {
  CLASS(ActionDresnyChargeAttack, HeroCharge)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    ActionChargeAttack::Init(tableId, listAddParam);  // one effect serves the whole time
    cancelActionCommand = {Do::TimingHoldAttack};
    // Makes a new particle at each call, so the start and the charging list each have their own,
    // although both come from the same prefab.
    const auto effect = [this] {
      return GameSupport::CreateParticle("Effect/Character/prf_fx_dresny_charge_step_start",
                                         m_owner->object());
    };
    m_psStart = effect();
    m_listPSCharge = {effect()};
  }
  // Measured on the clip that Release is going to play, so the range follows mValue1 too.
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Clip()); }

 protected:
  // With auto targeting off she isn't turned when the charge begins. Release still aims before the
  // blow.
  bool AimsAtStart() const override { return FSaveData::Instance()->AutoTargetingSkill; }
  Routine Release() override;

 private:
  eAnimation Clip() const { return mValue1 > 0 ? AttackCharge_1 : AttackCharge; }
};
REGISTER_CLASS(ActionDresnyChargeAttack)

Routine ActionDresnyChargeAttack::Release() {
  CmptJump& jump = *m_owner->cmptJump;
  // Up through the enemies, then the blow at the highest point, then down to the landing clip.
  // Enemies may be passed only on the way up; that ends before she aims.
  PassEnemies(true);
  m_owner->PlayAniImmediate(Jump01);
  jump.StartJump(jump.m_jumpPower, false, 0);
  // The jump moves on only when UpdateJump is called. That is why each loop here calls it, and why
  // she stays in the air during the blow, where nobody does.
  for (; !m_owner->isFalling && !m_owner->isGrounded; co_await nextPhysicsStep()) jump.UpdateJump();

  PassEnemies(false);
  heroes::aim(*m_owner);
  co_await Play(Clip());  // she hangs there meanwhile

  m_owner->PlayAni(Jump02);
  for (; !m_owner->isGrounded; co_await nextPhysicsStep()) jump.UpdateJump();
  m_owner->PlayAni(Jump03);
  // Waits for the state of the clip instead of counting time, and keeps the jump updated until the
  // landing is played out.
  while (m_owner->aniEvent->IsAniPlaying(Jump03) != AniEvent::eAniPlayingState::End) {
    jump.UpdateJump();
    co_await nextPhysicsStep();
  }
}

// --- One animation each, that the right moment for the evade button cuts short

class DresnyStrike : public HeroStrike {
  CLASS(DresnyStrike, HeroStrike)
  explicit DresnyStrike(const StrikeRules& rules = {}) : Super(rules) {
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(DresnyStrike)

HERO_MOVE(ActionDresnyDashAttack, DresnyStrike,
          {.clip = DashAttack, .strongClip = DashAttack_1, .dist = 12, .fromDash = true, .yields = true})

HERO_MOVE(ActionDresnyEvadeCharge2Attack, DresnyStrike,
          {.command = Do::HoldingDefBtnAttack,
           .clip = EvadeCharge2,
           .isSkill = true,
           .yields = true,
           .follows = true})

class ActionDresnyEvadeChargeAttack : public ActionDresnyEvadeCharge2Attack {
  CLASS(ActionDresnyEvadeChargeAttack, ActionDresnyEvadeCharge2Attack)

 protected:
  // The command and the other rules come from the class above; only the clip differs, with a
  // stronger one from 1 on.
  eAnimation Choose() override { return mValue1 >= 1 ? EvadeCharge_1 : EvadeCharge; }
};
REGISTER_CLASS(ActionDresnyEvadeChargeAttack)

HERO_MOVE(ActionDresnyEmergencyAttack, HeroBreakFree)

// The evade button at the right moment: her prediction comes true after all.
class ActionDresnyTimingHoldAttack : public HeroStrike {
  CLASS(ActionDresnyTimingHoldAttack, HeroStrike)
  ActionDresnyTimingHoldAttack() : Super({.command = Do::TimingHoldAttack, .clip = EvadeTiming}) {
    // Other skills are not ruled out, as this one is there to cut them short. Only an ultimate and
    // being in the air prevent it.
    extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingUSkill};
  }

 protected:
  // mValue2 wins: with both values above 0 she plays EvadeTiming_2, and mValue1 no longer matters.
  eAnimation Choose() override {
    return mValue2 > 0 ? EvadeTiming_2 : mValue1 > 0 ? EvadeTiming_1 : EvadeTiming;
  }
};
REGISTER_CLASS(ActionDresnyTimingHoldAttack)

// --- A perfect evade: a forecast on the ground. Whoever steps into it is marked, again and again.

class ActionDresnyExtreamEvade : public HeroEvade {
  // The floor is a single effect, made in Init and used again for each evade. Last lays it down
  // and looks who stands in it, Mark sends the debuff, and RemoveFloor takes the effect away.
  CLASS(ActionDresnyExtreamEvade, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Created without a parent, so it stays on the ground and doesn't walk with her.
    mEffFloor =
        GameSupport::CreateParticle(mValue2 > 0 ? "Effect/Character/prf_fx_dresny_battle_evade_skill_upgrade"
                                                : "Effect/Character/prf_fx_dresny_battle_evade_skill",
                                    nullptr);
    // The area that catches enemies is a box inside the effect itself. The effect also sets how
    // long the floor lasts; if it can't be created, the time is 0.
    mBoxFloor = mEffFloor ? mEffFloor->object()->getInChildren<BoxCollider>() : nullptr;
    mDuration = mEffFloor ? mEffFloor->duration : 0;
  }
  // Goes past HeroEvade straight to ActionExtreamEvade, so the floor can outlast the evade. It is
  // removed by RemoveEffect, by the next evade or at the end of Last.
  void OnEnd() override { ActionExtreamEvade::OnEnd(); }
  void RemoveEffect() override {
    Super::RemoveEffect();
    RemoveFloor();
  }

 protected:
  float Duration() const override { return mDuration; }
  bool BlocksNext() const override { return false; }
  // There is only one floor, so the old one has to be stopped before Last lays it somewhere else.
  void Begin(float) override { RemoveFloor(); }
  Routine Last(float duration) override;

 private:
  void Mark(Unit& enemy);
  void RemoveFloor() {
    if (mEffFloor) EffectManager::Instance()->StopEffImmediate(mEffFloor, nullptr, {});
  }
  float mDuration = 0;
  Ref<ParticleSystem> mEffFloor;
  Ref<BoxCollider> mBoxFloor;
};
REGISTER_CLASS(ActionDresnyExtreamEvade)

Routine ActionDresnyExtreamEvade::Last(float duration) {
  if (!mEffFloor || !mBoxFloor) co_return;
  // Placed before it is switched on, so it doesn't flash up where it lay the last time.
  mEffFloor->object()->setWorldPosition(m_owner->posOnGround);
  mEffFloor->object()->setActive(true);
  EffectManager::Instance()->RegisterStopEffByDuration(mEffFloor, nullptr, duration, {});
  const World* world = World::Instance();
  const bool inArena = world && world->IsArena();
  // The box is tested in each round, since the effect may be gone before its time is up.
  for (float passed = 0; !reached(passed, duration) && mBoxFloor; co_await nextPhysicsStep()) {
    passed += m_owner->fixedDeltaTime();
    // In an arena the floor goes as soon as the fight is over or she has fallen. Elsewhere neither
    // is looked at, and it stays its full time.
    if (inArena && (!world->IsFighting() || m_owner->curHp <= 0)) break;
    // Whoever already carries this mark is left out, so it isn't sent in each step. If it runs out
    // while he is still inside, he gets it again: with marks of 2 on a floor of 6, about three
    // times. What counts is the enemy's position, not whether his body touches the box.
    for (Unit* enemy : m_owner->GetEnemyList(true))
      if (enemy && enemy->curHp > 0 && enemy->MarkingInfo.MarkingType != Unit::eMarkingType::GiveHp &&
          mBoxFloor->boundsContain(enemy->object()->worldPosition()))
        Mark(*enemy);
  }
  RemoveFloor();
}

void ActionDresnyExtreamEvade::Mark(Unit& enemy) {
  constexpr int32_t kDropThatHeals = 30028;
  BuffEvent& mark = NewBuff(eEventSubject::Self, eEventType::EVENT_DEBUFF_MARKING, eBuffDebuffType::Debuff,
                            EffectManager::eType::Each_Monster_Normal_Hit, eBuffIconType::Debuff_Temp6);
  // The subject is Self, so the enemy has to be named as the sender for the mark to concern him
  // and not her.
  mark.sender = &enemy;
  mark.id = TableId;
  // A table value of 20 means 0.2.
  mark.value = mValue3 / 100;  // of the damage
  // The same type that Last tests for; if they differed, a marked enemy would be marked anew in
  // each step.
  mark.value2 = toNumber(Unit::eMarkingType::GiveHp);
  mark.value3 = 1;  // the healing takes its way there
  // The mark has its own time, apart from that of the floor, so it can go on after the enemy has
  // stepped out.
  mark.duration = mValue1;
  mark.effId = kDropThatHeals;
  EventMgr::Instance()->SendEvent(mark);
}

}  // namespace

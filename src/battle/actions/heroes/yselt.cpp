// Yolande, the ice seller: measured, a saw's length away. The saw turns on and on; cold slows and softens,
// and freezes whoever she spends skill points on.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/events/EventMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "battle/world/factory.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Supplies the moves of a hero who fights with ice. The simple strikes state their rules in the
// constructor, and Choose may pick a stronger clip or change the reaction to its hits. Three moves
// run their own course: the held saw counts turns and looks for a target on each physics step, the
// leap goes through a state machine from jump to landing, and the perfect evade leaves two debuffs
// and an effect where it happened. Skill points matter in two places: the held saw ends their
// spending in Restore, and the second skill on the held dash button pays once in Choose.
HERO_MOVE(ActionYseltComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack04_1})
HERO_MOVE(ActionYseltAirComboAttack, HeroJumpCombo)
HERO_MOVE(ActionYseltUSkill, HeroUltimate, 12301, 50027, 50028)

// --- Held: the saw turns, and she with it, to whoever is next

class ActionYseltChargeAttack : public Restoring<HeroCharge> {
  CLASS(ActionYseltChargeAttack, Restoring<HeroCharge>)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    ActionChargeAttack::Init(tableId, listAddParam);  // one effect serves the whole time
    // A default, not an override: a list the base has filled stays as it is.
    if (cancelActionCommand.empty()) cancelActionCommand = {Do::Defence};
    const auto effect = [this] {
      return GameSupport::CreateParticle("Effect/Character/prf_fx_yselt_charge_step01", m_owner->object());
    };
    m_psStart = effect();
    m_listPSCharge = {effect()};
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, AttackCharge_1); }

 protected:
  // TurnToNext chooses whom she faces while the saw turns, so nothing is aimed beforehand.
  bool AimsAtStart() const override { return false; }
  Routine Release() override;
  // Release doesn't end the spending itself, so this is the one place where it happens.
  void Restore() override { heroes::endSpending(*m_owner); }

 private:
  void TurnToNext();
};
REGISTER_CLASS(ActionYseltChargeAttack)

Routine ActionYseltChargeAttack::Release() {
  // Forgotten from the last use, so that the first enemy hit counts as new and she turns to him.
  target_ = nullptr;
  co_await seconds(m_owner->PlayAniImmediate(AttackCharge));
  aniLength = m_owner->PlayAniImmediate(AttackCharge_1);
  m_checkTime = 0;
  // The first turn is already under way and counts when it ends. With an mValue1 of 2 the clip
  // runs through twice, is started a third time and at the next step gives way to AttackCharge_2;
  // with 0 it gives way at once.
  for (int32_t turns = toInt(mValue1); turns > 0; co_await nextPhysicsStep()) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (reached(m_checkTime, aniLength)) {
      m_checkTime = 0;
      m_owner->PlayAniImmediate(AttackCharge_1);
      --turns;
    }
    TurnToNext();
  }
  co_await seconds(m_owner->PlayAniImmediate(AttackCharge_2));
}

// To the nearest of those whom the saw hits, or else to the nearest one.
void ActionYseltChargeAttack::TurnToNext() {
  const World* world = World::Instance();
  if (!world || !world->EnemyMgr) return;
  Unit* next = world->EnemyMgr->GetNearestTarget(m_owner, m_owner->listHitTarget);
  // Nobody is being hit, so target_ is cleared and she follows the nearest one on each step.
  // Someone the saw does hit is turned to once, until another takes his place.
  if (!next) {
    next = world->EnemyMgr->GetNearestTarget(m_owner, true, false, false, 0);
    target_ = nullptr;
  }
  if (!next || next == target_ || m_owner->aniEvent->curAniType != AttackCharge_1) return;
  target_ = next;
  m_owner->cmptRotate->UpdateRotation(next->object()->worldPosition() - m_owner->object()->worldPosition(),
                                      false, 1);
}

// --- One animation each

// Slides at them, and with practice comes back.
class ActionYseltDashAttack : public HeroStrike {
  CLASS(ActionYseltDashAttack, HeroStrike)
  ActionYseltDashAttack()
      : Super({.clip = DashAttack, .strongClip = DashAttack_1, .dist = 12, .yields = true}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
    cancelActionCommand = {Do::TimingHoldAttack};
  }
};
REGISTER_CLASS(ActionYseltDashAttack)

// Ice slides over the square: one block, or three.
class ActionYseltEvadeDoubleAttack : public HeroStrike {
  CLASS(ActionYseltEvadeDoubleAttack, HeroStrike)
  ActionYseltEvadeDoubleAttack()
      : Super({.command = Do::Teleport, .clip = EvadeDouble, .isSkill = true, .yields = true}) {}

 protected:
  eAnimation Choose() override {
    const eAnimation clip = mValue1 >= 1 ? EvadeDouble_1 : EvadeDouble;
    if (mValue2 >= 1) heroes::reactToShots(*m_owner, {clip}, Projectile::EProjectileAtkAttr::STUN);
    return clip;
  }
};
REGISTER_CLASS(ActionYseltEvadeDoubleAttack)

// The saw goes into the ground, and the cold comes out.
class ActionYseltEvadeDouble2Attack : public HeroStrike {
  CLASS(ActionYseltEvadeDouble2Attack, HeroStrike)
  ActionYseltEvadeDouble2Attack()
      : Super({.command = Do::Teleport, .clip = EvadeDouble2, .isSkill = true, .yields = true}) {}

 protected:
  eAnimation Choose() override {
    if (mValue1 > 0) heroes::react(*m_owner, EvadeDouble2, eBehaviour::GroggyAttack);
    return EvadeDouble2;
  }
};
REGISTER_CLASS(ActionYseltEvadeDouble2Attack)

// Out of a hit: splinters to all sides. Nothing replaces it.
class ActionYseltEmergencyAttack : public HeroStrike {
  CLASS(ActionYseltEmergencyAttack, HeroStrike)
  ActionYseltEmergencyAttack() : Super({.command = Do::EmergencyAttack, .clip = EvadeCounter}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    // With a cooldown she keeps the armour the base gave; without one, a move that could be
    // repeated at will goes unarmoured.
    if (MaxCoolTime <= 0) superArmor = Unit::eSuperArmor::None;
  }

 protected:
  eAnimation Choose() override {
    if (mValue1 >= 1)
      heroes::reactToShots(*m_owner, {EvadeCounter}, Projectile::EProjectileAtkAttr::KNOCKBACK);
    return EvadeCounter;
  }
};
REGISTER_CLASS(ActionYseltEmergencyAttack)

// --- The dash button, held

// Jumps to her target, and from up there the ice comes down.
class ActionYseltEvadeChargeAttack : public ActionSelectSkillBase {
  // Goes from Jump to AttackStart, Falling, AttackEnd and End, never back. The handlers bound in
  // Init start what belongs to a state, and UpdateAction decides when the next one is due.
  CLASS(ActionYseltEvadeChargeAttack, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, AttackStart = 1, Falling = 2, AttackEnd = 3, End = 4)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  float GetAtkRange() override { return heroes::reachOf(*m_owner, EvadeCharge); }

 private:
  void JumpCloser();
  State mState;
};
REGISTER_CLASS(ActionYseltEvadeChargeAttack)

void ActionYseltEvadeChargeAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  actionCommand = Do::HoldingDefBtnAttack;
  extraCondition = {eActionCondition::Grounded, eActionCondition::NoUsingSkill, eActionCondition::NoUsingQTE,
                    eActionCondition::NoUsingUSkill};
  extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE, eActionCondition::UseUSkill};
  superArmor = Unit::eSuperArmor::Lv1;
  mState.Init();
  // She may pass through enemies while she closes in, until AttackStart takes that back.
  mState.Bind(eState::Jump, [this](bool) {
    PassEnemies(true);
    JumpCloser();
    m_owner->PlayAniImmediate(Jump01);
    m_owner->cmptJump->StartJump(m_owner->cmptJump->m_jumpPower, false, 0);
    return true;
  });
  mState.Bind(eState::AttackStart, [this](bool) {
    PassEnemies(false);
    aniLength = m_owner->PlayAniImmediate(EvadeCharge);
    heroes::aim(*m_owner);
    return true;
  });
  mState.Bind(eState::Falling, [this](bool) { return m_owner->PlayAni(Jump02) >= 0; });
  mState.Bind(eState::AttackEnd, [this](bool) { return m_owner->PlayAni(Jump03) >= 0; });
  mState.Bind(eState::End, {});
}

void ActionYseltEvadeChargeAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  if (mValue1 >= 1) heroes::reactToShots(*m_owner, {EvadeCharge}, Projectile::EProjectileAtkAttr::STUN);
  // The last use may have left the state at End, where the loop in UpdateAction would stop at
  // once, so it must start over here.
  mState.ChangeState(eState::Jump, true);
}

// More than half of the way lies behind her before she leaves the ground.
void ActionYseltEvadeChargeAttack::JumpCloser() {
  constexpr float kLeft = 0.4f;
  const UnitCollider* target = m_owner->GetMainTargetCollider(true);
  if (!target || !target->Owner || !m_owner->rigidBody) return;
  const Vec3 here = m_owner->object()->worldPosition();
  const Vec3 edge = m_owner->GetTargetCapsuleEdgePos(target->Owner);
  // lerp starts at the edge, so 0.4 is what remains: from 10 away she comes to 4. Her own height
  // is kept, so a target on higher ground doesn't lift her.
  m_owner->MoveTo(heroes::atHeight(lerp(edge, here, kLeft), here.y));
}

Routine ActionYseltEvadeChargeAttack::UpdateAction() {
  using AniState = AniEvent::eAniPlayingState;
  for (; !mState.Is(eState::End); co_await nextPhysicsStep()) {
    if (mState.Is(eState::Jump)) {
      if (m_owner->isFalling || m_owner->isGrounded) mState.ChangeState(eState::AttackStart, true);
    } else if (mState.Is(eState::AttackStart)) {
      // Counts in this state alone, so the time spent rising doesn't shorten the attack.
      m_checkTime += m_owner->fixedDeltaTime();
      if (reached(m_checkTime, aniLength)) mState.ChangeState(eState::Falling, false);
    } else if (mState.Is(eState::Falling)) {
      if (m_owner->isGrounded) mState.ChangeState(eState::AttackEnd, true);
    } else if (m_owner->aniEvent->IsAniPlaying(Jump03) == AniState::End) {
      mState.ChangeState(eState::End, true);
    }
    // Looks at the state after the changes above, so she hangs from the very step in which the
    // attack begins.
    if (!mState.Is(eState::AttackStart)) m_owner->cmptJump->UpdateJump();  // she hangs there meanwhile
  }
}

// Saws around them. At a price each blow is critical, and the last one freezes.
class ActionYseltEvadeCharge2Attack : public HeroStrike {
  CLASS(ActionYseltEvadeCharge2Attack, HeroStrike)
  ActionYseltEvadeCharge2Attack()
      : Super({.command = Do::HoldingDefBtnAttack,
               .clip = EvadeCharge2,
               .isSkill = true,
               .yields = true,
               .follows = true}) {}

 protected:
  eAnimation Choose() override;
};
REGISTER_CLASS(ActionYseltEvadeCharge2Attack)

eAnimation ActionYseltEvadeCharge2Attack::Choose() {
  const eAnimation clip = mValue1 >= 1 ? EvadeCharge2_1 : EvadeCharge2;
  // A share of 0.3 costs 30 points, and exactly 30 are enough.
  const float cost = AddActionValue1 * 100;
  const bool pays = SetAddAction && m_owner->curSp >= cost;
  // Written in both cases, because the events belong to the hero and keep their values: after a
  // paid use the next unpaid one would otherwise still be critical. The same goes for the freeze
  // below.
  for (const AniEventPtr& blow : m_owner->aniEvent->GetAllAttackEvent(clip)) blow->IsCritical = pays;
  if (const AniEventPtr last = m_owner->aniEvent->GetLastAttackEvent(clip)) {
    last->atkAttr = pays ? EAttackAttr::Freeze : EAttackAttr::NONE;
    last->AtkAttrValue1 = pays ? AddActionValue2 : 0;
  }
  // Paid once for the whole move, whether or not its blows hit.
  if (pays) m_owner->UseSp(cost, false);
  return clip;
}

// --- A perfect evade leaves winter behind: all are slower, and feel each blow more

class ActionYseltExtreamEvade : public HeroEvade {
  CLASS(ActionYseltExtreamEvade, HeroEvade)

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Has no parent, so it stays where the evade happened and does not follow her; for the same
    // reason onDestroyed has to remove it.
    mPsStart = GameSupport::CreateParticle("Effect/Character/prf_fx_yselt_evasion", nullptr);
  }
  void ForceEnd() override {
    Super::ForceEnd();
    if (mPsStart) mPsStart->object()->setActive(false);
  }
  void onDestroyed() override {
    if (mPsStart) destroy(mPsStart->object());
  }

 protected:
  float Duration() const override { return battleConfig().BuffDuration + mValue3; }
  void Begin(float duration) override {
    if (mPsStart) {
      // Moved before it is shown, or it would start at the place of the last evade.
      mPsStart->object()->setWorldPosition(m_owner->object()->worldPosition());
      mPsStart->object()->setActive(true);
    }
    Chill(eEventType::EVENT_DEBUFF_SPEED_DOWN, eBuffIconType::Debuff_Speed, TableId, mValue1, duration);
    // No row's id, so it adds to nothing else.
    Chill(eEventType::EVENT_DEBUFF_DMG_RATE_UP, eBuffIconType::Debuff_Def, -TableId, mValue2, duration);
  }
  // The debuffs were given the same time when they were sent, so waiting is all that is left.
  Routine Last(float duration) override { co_await seconds(duration); }

 private:
  void Chill(eEventType type, eBuffIconType icon, int32_t id, float value, float duration) {
    BuffEvent& cold = NewBuff(eEventSubject::ActiveEnemies, type, eBuffDebuffType::Debuff,
                              EffectManager::eType::Each_Monster_Normal_Hit, icon);
    cold.id = id;
    cold.value = value;
    cold.duration = duration;
    EventMgr::Instance()->SendEvent(cold);
  }
  Ref<ParticleSystem> mPsStart;
};
REGISTER_CLASS(ActionYseltExtreamEvade)

}  // namespace

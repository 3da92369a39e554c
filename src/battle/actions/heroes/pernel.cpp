// Pirmin: near, then bang. Punches, a kick, a blast of steam, tins that burst; he drops on his target.

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "core/FSaveData.h"
#include "engine/effect/particle_system.h"
#include "engine/physics/rigid_body.h"
#include "state/GameInfo.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;
using Reaction = Projectile::EProjectileAtkAttr;

// Defines and registers the attacks of a hero who fights close up, from punches and a charged
// blast to a leap onto the target. Most moves only name their clips and rules, or change how shots
// throw enemies back before a clip begins. The teleport is the long one: a small state machine
// takes it from the jump through the fall to the blow, while its routine advances the state, the
// jump and the homing in each physics step. Both of its ways out restore collision with enemies
// and the dash count.
HERO_MOVE(ActionPernelComboAttack, HeroCombo, {Attack05, Attack06, Attack07, Attack08})
HERO_MOVE(ActionPernelKickAttack, HeroStrike, {.dist = 12, .fromDash = true, .yields = true})
HERO_MOVE(ActionPernelBoostPunchAttack, HeroStrike,
          {.clip = RushAttack2, .strongClip = RushAttack3, .dist = 12, .fromDash = true, .yields = true})
HERO_MOVE(ActionPernelEmergencyAttack, HeroStrike, {.command = Do::EmergencyAttack, .clip = CounterAttack})
HERO_MOVE(ActionPernelUSkill, HeroUltimate, 11301, 50025, 50026)

class ActionPernelJumpComboAttack : public HeroJumpCombo {
  CLASS(ActionPernelJumpComboAttack, HeroJumpCombo)
  ActionPernelJumpComboAttack() : Super(3) {}
  // Goes to EndFall directly, whatever state the jump combo is in when he touches the ground.
  void Land() override { m_state.ChangeState(eState::EndFall, true); }
};
REGISTER_CLASS(ActionPernelJumpComboAttack)

// He bows, and the spout looks at them.
class ActionPernelChargeAttack : public HeroCharge {
  CLASS(ActionPernelChargeAttack, HeroCharge)
  ActionPernelChargeAttack() : Super("pernel") { cancelActionCommand = {Do::Defence}; }

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Super::Init has made these effects by now, so they can only be removed after it. The list is
    // emptied too, or it would keep entries for destroyed objects.
    for (const Ref<ParticleSystem>& effect : m_listPSCharge)  // the kettle knows no levels
      if (effect) destroy(effect->object());
    m_listPSCharge.clear();
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Clip()); }

 protected:
  // The turn is left to Release, which faces the main target just before the clip.
  bool AimsAtStart() const override { return false; }
  Routine Release() override {
    // ChargingAttack2 is played only when mValue1 is above 0, so mValue2 alone would change a clip
    // that never comes. Both are asked for.
    if (mValue1 > 0 && mValue2 > 0) heroes::reactToShots(*m_owner, {ChargingAttack2}, Reaction::KNOCKBACK);
    FaceMainTarget();
    co_await Play(Clip());
  }

 private:
  eAnimation Clip() const { return mValue1 > 0 ? ChargingAttack2 : ChargingAttack; }
};
REGISTER_CLASS(ActionPernelChargeAttack)

// --- The evade button held

class ActionPernelBombAttack : public HeroStrike {
  CLASS(ActionPernelBombAttack, HeroStrike)
  ActionPernelBombAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = EvadeCharge2, .isSkill = true, .yields = true}) {}
  // The clip is the same either way. Choose serves as the moment to set the reaction of its shots,
  // before the clip is played.
  eAnimation Choose() override {
    if (mValue1 >= 1) heroes::reactToShots(*m_owner, {EvadeCharge2}, Reaction::KNOCKBACK);
    return EvadeCharge2;
  }
};
REGISTER_CLASS(ActionPernelBombAttack)

// Follows whom it is meant for, and then the next one.
class ActionPernelExplostionPunchAttack : public HeroStrike {
  CLASS(ActionPernelExplostionPunchAttack, HeroStrike)
  ActionPernelExplostionPunchAttack()
      : Super({.command = Do::HoldingDefBtnAttack,
               .clip = DownAttack,
               .strongClip = DownAttack2,
               .isSkill = true,
               .yields = true}) {}

  eAnimation Choose() override {
    // The base chooses between the plain and the strong clip first, so that the reaction is put on
    // the one that will really be played.
    const eAnimation clip = Super::Choose();
    if (mValue2 > 0) heroes::reactToShots(*m_owner, {clip}, Reaction::GROGGY);
    return clip;
  }
  Routine UpdateAction() override {
    // Without auto targeting target stays null for the whole loop, and he keeps the direction he
    // began with.
    const bool follows = FSaveData::Instance()->AutoTargetingSkill;
    Ref<Unit> target = follows ? NearestEnemy() : nullptr;
    for (; !reached(m_checkTime, aniLength); co_await nextPhysicsStep()) {
      m_checkTime += m_owner->fixedDeltaTime();
      // A fallen target is replaced at once. If nobody is left he stops turning, but the clip
      // still runs to its end.
      if (target && target->curHp <= 0) target = NearestEnemy();
      if (target) m_owner->LookAtTarget(target->object()->worldPosition());
    }
  }
};
REGISTER_CLASS(ActionPernelExplostionPunchAttack)

// --- Gone in steam, and down on them. The next dash is a first one again.

class ActionPernelTeleportAttack : public ActionSelectSkillBase {
  // Runs through Jump, DownAttackStart, DownAttackDoing, DownAttackEnd and End in this order. The
  // handlers bound in Init do what belongs to entering a state; GoOn decides when to leave it.
  CLASS(ActionPernelTeleportAttack, ActionSelectSkillBase)
  NESTED_ENUM(eState, int32_t, Jump = 0, DownAttackStart = 1, DownAttackDoing = 2, DownAttackEnd = 3, End = 4)

  void Init(int32_t tableId, const SkillRows& listAddParam) override;
  void OnStart(ActionParamPtr param) override;
  Routine UpdateAction() override;
  void OnEnd() override {
    Super::OnEnd();
    Arrive();
  }
  void OnCancel() override {
    Super::OnCancel();
    Arrive();
  }
  float GetAtkRange() override { return heroes::reachOf(*m_owner, Blow()); }

 private:
  eAnimation Blow() const { return mValue2 > 0 ? EvadeDouble_2 : EvadeDouble_1; }
  // Shared by the end and a cancel, because either can come while he still passes through enemies.
  // An owner without that dash just skips the count.
  void Arrive() {
    PassEnemies(false);
    if (auto* dash = m_owner->actionSystem->GetAction<ActionDash>(Do::Defence)) dash->InitChainCount();
  }
  void Leap();
  void Land();
  // Takes at most one step along the states in a call, since the tests are one chain.
  void GoOn();
  void Home();

  State mState;
  Ref<UnitCollider> mTargetCollider;
  Vec3 mDestPos;
};
REGISTER_CLASS(ActionPernelTeleportAttack)

void ActionPernelTeleportAttack::Init(int32_t tableId, const SkillRows& listAddParam) {
  Super::Init(tableId, listAddParam);
  actionCommand = Do::Teleport;
  conditionActionCommand = cancelActionCommand = {Do::Defence};
  superArmor = Unit::eSuperArmor::Lv1;
  mState.Init();
  mState.Bind(eState::Jump, [this](bool) { return Leap(), true; });
  mState.Bind(eState::DownAttackStart, [this](bool) { return PassEnemies(false), true; });
  // The change counts as done only if the clip could be played, that is, if its length is not
  // negative.
  mState.Bind(eState::DownAttackDoing, [this](bool) { return m_owner->PlayAniImmediate(EvadeDouble) >= 0; });
  mState.Bind(eState::DownAttackEnd, [this](bool) { return Land(), true; });
  mState.Bind(eState::End, {});
}

void ActionPernelTeleportAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  ShowSkillNames({m_data});
  if (mValue1 > 0) heroes::react(*m_owner, Blow(), eBehaviour::UpperAttack);
  // His own place is the fallback, so without a target he jumps and strikes where he stands. It
  // must be set before the change to Jump, because Leap reads it.
  mDestPos = m_owner->object()->worldPosition();
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  if (mTargetCollider && mTargetCollider->Owner)
    mDestPos = m_owner->GetTargetCapsuleEdgePos(mTargetCollider->Owner);
  mState.ChangeState(eState::Jump, true);
}

// Most of the way is over at once; only the last part is a leap.
void ActionPernelTeleportAttack::Leap() {
  constexpr float kLeft = 0.4f;
  PassEnemies(true);
  const Vec3 here = m_owner->object()->worldPosition();
  if (mTargetCollider && m_owner->rigidBody)
    m_owner->MoveTo(heroes::atHeight(mDestPos + (here - mDestPos) * kLeft, here.y));
  m_owner->PlayAniImmediate(Jump01);
  m_owner->cmptJump->StartJump(m_owner->cmptJump->m_jumpPower, false, 0);
}

void ActionPernelTeleportAttack::Land() {
  // This event belongs to no moment inside the clip, so it is sent by hand on landing. A clip
  // without one just plays.
  if (const AniEventPtr blow = m_owner->aniEvent->GetEventOnEndAction(Blow()))
    m_owner->OnAttackOnEndAction(blow);
  m_owner->PlayAniImmediate(Blow());
}

void ActionPernelTeleportAttack::GoOn() {
  if (mState.Is(eState::Jump)) {
    // Being on the ground counts as well, so a jump that never gets to fall can't hold him in this
    // state.
    if (m_owner->isFalling || m_owner->isGrounded) mState.ChangeState(eState::DownAttackStart, true);
  } else if (mState.Is(eState::DownAttackStart)) {
    m_checkTime += m_owner->fixedDeltaTime();
    if (reached(m_checkTime, m_owner->aniEvent->GetCutFrameLength(EvadeDouble)))
      mState.ChangeState(eState::DownAttackDoing, false);
  } else if (mState.Is(eState::DownAttackDoing)) {
    if (m_owner->isGrounded) mState.ChangeState(eState::DownAttackEnd, true);
  } else if (m_owner->aniEvent->IsAniPlaying(Blow()) == AniEvent::eAniPlayingState::End) {
    mState.ChangeState(eState::End, true);
  }
}

// While he falls, to the front of his target.
void ActionPernelTeleportAttack::Home() {
  // The collider may be gone, or have no owner any more; then he falls straight down.
  const Unit* target = mTargetCollider ? mTargetCollider->Owner.get() : nullptr;
  if (!target || !mState.Is(eState::DownAttackDoing)) return;
  const SceneObject& body = *target->object();
  const Vec3 here = m_owner->object()->worldPosition();
  const float radius = mTargetCollider->radius();
  // Close enough is one radius of the target, measured level from the destination noted at the
  // start. With a radius of 0.5 he is no longer pulled from 0.5 on.
  if (length(heroes::atHeight(mDestPos, here.y) - here) <= radius) return;
  const Vec3 goal = heroes::atHeight(body.worldPosition() + body.forward() * radius, here.y);
  m_owner->cmptMovement->UpdatePosition(normalized(goal - here), m_owner->speed * 10, true);
}

Routine ActionPernelTeleportAttack::UpdateAction() {
  // fast lives as long as the loop, so the fast fall is set once and not in each step.
  for (bool fast = false; !mState.Is(eState::End); co_await nextPhysicsStep()) {
    // The state goes on first, so that the fall and the homing below already work with the new
    // one.
    GoOn();
    const bool comesDown = mState.Is(eState::DownAttackDoing) || mState.Is(eState::DownAttackEnd);
    if (comesDown && m_owner->isFalling && !std::exchange(fast, true)) m_owner->cmptJump->SetFastFall();
    m_owner->cmptJump->UpdateJump();
    Home();
  }
}

// --- What a perfect evade leaves behind: hot tea that goes round him

class ActionPernelEvadeBlade : public HeroEvadeBlade {
  CLASS(ActionPernelEvadeBlade, HeroEvadeBlade)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // The two values are independent: mValue2 picks the projectile, mValue1 the number passed
    // last.
    Make(mValue2 > 0 ? "pjt_character_pernel_blade_02" : "pjt_character_pernel_blade", "root",
         mValue1 > 0 ? 0.6f : 0.4f);
  }

 protected:
  // Half as long again as other buffs: a BuffDuration of 4 gives 6.
  float Duration() const override { return battleConfig().BuffDuration * 1.5f; }
};
REGISTER_CLASS(ActionPernelEvadeBlade)

}  // namespace

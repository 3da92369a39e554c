// Fenwye: fastest near by. Six blows that a dash doesn't break; gone in flour, and back behind them. The
// ultimate skill is a transformation.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/heroes/hero_moves.h"
#include "battle/actions/heroes/transformation.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/buffs/options/option_sources.h"
#include "battle/player/InputController.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/FSaveData.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"

namespace {

using Do = eActionCommand;
using enum eAnimation;

// Gives a second hero blows, a teleport, held charges and an evade, and turns layers into the bit
// masks its physics queries need. Most blows share one base whose Play and Wait are chained with
// co_await, so a move reads as a sequence of clips. Both count in m_checkTime, which a move
// therefore can't use for two waits at once. The values of the table row decide in each move which
// clip is taken, how often it repeats or how long it lasts.
constexpr uint32_t layer(eLayer layer) { return 1u << toNumber(layer); }

HERO_MOVE(ActionFenwyeComboAttack, HeroCombo, {Attack01, Attack02, Attack03, Attack07, Attack08, Attack09})
HERO_MOVE(ActionFenwyeUSkill, HeroTransformation,
          {.row = 6301,
           .blows = {USkillAttack01, USkillAttack02, USkillAttack03, USkillAttack04},
           .addedSpeed = 0.5f,
           .effects = {30011, 30012, 30013, 30014}})

class ActionFenwyeDash : public ActionDash {
  CLASS(ActionFenwyeDash, ActionDash)
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Set after Super::Init, so that the base's setup can't overwrite it.
    cancelDuringSameActionCount = 2;
  }
};
REGISTER_CLASS(ActionFenwyeDash)

// --- Blows that the right moment cuts short

class FenwyeStrike : public HeroStrike {
  // Base of the blows that TimingHoldAttack may cancel. Its Init replaces the list of the base
  // class, so a move that wants another list must set it after calling this one.
  CLASS(FenwyeStrike, HeroStrike)
  explicit FenwyeStrike(const StrikeRules& rules = {}) : Super(rules) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }

 protected:
  // Also stores the length in aniLength, so that this field fits the clip now playing.
  Routine Play(eAnimation clip) {  // to its end
    aniLength = m_owner->PlayAniImmediate(clip);
    co_await Wait(aniLength);
  }
  // Starts again from 0 each time, so lengths are counted from the call and not from the start of
  // the move. The test comes before the step: a length already reached costs no step.
  Routine Wait(float length) {
    for (m_checkTime = 0; !reached(m_checkTime, length); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
};
REGISTER_CLASS(FenwyeStrike)

class ActionFenwyeRushAttack : public FenwyeStrike {
  CLASS(ActionFenwyeRushAttack, FenwyeStrike)
  ActionFenwyeRushAttack() : Super({.strongClip = RushAttack2, .dist = 12}) {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    conditionActionCommand = {Do::Defence};
    extraCondition = {eActionCondition::Grounded};
    extraCancelCondition = {eActionCondition::UseSkill, eActionCondition::UseQTE,
                            eActionCondition::UseUSkill};
  }
};
REGISTER_CLASS(ActionFenwyeRushAttack)

// Kneads: one blow, the same again and again, and a last one.
class ActionFenwyeChainAttack : public FenwyeStrike {
  CLASS(ActionFenwyeChainAttack, FenwyeStrike)
  ActionFenwyeChainAttack()
      : Super({.command = Do::AttackDuringAttack, .clip = ComboAttack, .isSkill = true}) {}
  int32_t mRepeatCount = 3;  // after the first time
  FIELDS(mRepeatCount)

  Routine UpdateAction() override {
    // Has to come before the last clip is played, as it changes what that clip's hit does.
    if (mValue1 >= 2) heroes::react(*m_owner, ComboAttackFinish, eBehaviour::KnockBackAttack);
    // The opening blow is already running when this routine begins; here it is only waited out.
    co_await Wait(aniLength);
    // Counts down to 0 inclusive, so 3 gives four rounds of the repeated clip, and with a first
    // value of 1 or more, 7 gives eight.
    for (int32_t left = mRepeatCount + (mValue1 >= 1 ? 4 : 0); left >= 0; --left)
      co_await Play(ComboAttackRepeat);
    co_await Play(ComboAttackFinish);
  }
};
REGISTER_CLASS(ActionFenwyeChainAttack)

class ActionFenwyeKikoshoAttack : public FenwyeStrike {
  CLASS(ActionFenwyeKikoshoAttack, FenwyeStrike)
  ActionFenwyeKikoshoAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = DownAttack, .isSkill = true}) {}
  // The highest step is asked first, otherwise a value of 2 would stop at DownAttack2.
  eAnimation Choose() override {
    return mValue1 >= 2 ? DownAttack3 : mValue1 >= 1 ? DownAttack2 : DownAttack;
  }
};
REGISTER_CLASS(ActionFenwyeKikoshoAttack)

// The answer to a blow that was broken free from.
HERO_MOVE(ActionFenwyeEmergencyAttack, HeroStrike, {.command = Do::EmergencyAttack, .clip = CounterAttack})

// Up with a blow, higher unless a ceiling is near, and down with all its weight.
class ActionFenwyeJumpDownAttack : public FenwyeStrike {
  CLASS(ActionFenwyeJumpDownAttack, FenwyeStrike)
  ActionFenwyeJumpDownAttack()
      : Super({.command = Do::HoldingDefBtnAttack, .clip = UpperAttack01, .isSkill = true}) {}

  // Opening blow up to its cut frame, a jump to the top, a turn there with perhaps a second push,
  // a fast fall, and the landing blow. The flight has no fixed time: it ends with the ground, also
  // when the jump never gets to falling.
  Routine UpdateAction() override {
    co_await Wait(m_aniCutFrameLength);
    CmptJump& jump = *m_owner->cmptJump;
    jump.StartJump(jump.m_jumpPower, false, 0);
    while (!m_owner->isFalling && !m_owner->isGrounded) co_await Fly();
    Turn();
    while (!m_owner->isGrounded) {
      // The second push may carry the hero up again, so the fast fall waits for the first falling
      // step and is set once.
      if (m_owner->isFalling && !std::exchange(isFast_, true)) jump.SetFastFall();
      co_await Fly();
    }
    const eAnimation blow = mValue1 >= 1 ? GestureSkill03_02 : GestureSkill03;
    // Triggered by hand at the landing, where the chosen clip has such an event.
    if (const AniEventPtr landing = m_owner->aniEvent->GetEventOnEndAction(blow))
      m_owner->OnAttackOnEndAction(landing);
    co_await Play(blow);
  }
  // Measured by the plain landing blow, even when the stronger one will play; 0 if it has no
  // attack event.
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(GestureSkill03);
    return first ? first->visionRange : 0;
  }

 private:
  // The jump moves on only when updated, so both flight loops go through here, one physics step at
  // a time.
  Routine Fly() {
    m_owner->cmptJump->UpdateJump();
    co_await nextPhysicsStep();
  }
  void Turn() {
    constexpr float kHalf = 0.3f;
    // PlayAndFace takes no clip, so the one to play is set beforehand.
    mCurAni = PrepareGestureSkill03;
    PlayAndFace();
    // The action is used again for later jumps, so the mark of the last fall is cleared.
    isFast_ = false;
    CmptJump& jump = *m_owner->cmptJump;
    // A box reaching 0.3 each way around the head. If it touches either kind of wall, the second
    // push is left out and the fall begins from here. Otherwise a ratio of 0.4 gives a push of 1.
    if (physics::inBox(m_owner->GetHeadPos(0.9f), {kHalf, kHalf, kHalf}, {},
                       layer(eLayer::Wall) | layer(eLayer::Wall_Inside))
            .empty())
      jump.StartShortJump(jump.m_shortJumpPowerRatio * 2.5f, false, 0);
  }
  bool isFast_ = false;
};
REGISTER_CLASS(ActionFenwyeJumpDownAttack)

// Gone, behind the nearest enemy, and there again.
class ActionFenwyeTeleportAttack : public Vanishing<FenwyeStrike> {
  CLASS(ActionFenwyeTeleportAttack, Vanishing<FenwyeStrike>)
  ActionFenwyeTeleportAttack() : Super({.command = Do::TimingHoldAttack, .clip = Teleport}) {}

  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    // Takes back the TimingHoldAttack that FenwyeStrike has just set, so it must stay below
    // Super::Init.
    cancelActionCommand = {};
    extraCondition = {eActionCondition::Grounded};
  }
  // The target is looked for once the hero is out of sight, not at the start. One that is
  // alwaysKinematic is not gone behind, but still faced and struck at; with no target the blow
  // goes straight ahead.
  Routine UpdateAction() override {
    constexpr float kUnseen = 0.1f;
    Vanish();
    co_await Wait(aniLength);
    const Ref<Unit> target = NearestEnemy();
    if (target && !target->alwaysKinematic) GoBehind(*target);
    // Lies between the move and the return, so that the change of place isn't seen.
    co_await Wait(kUnseen);
    Restore();
    // Tested again, because the enemy may have gone during the wait.
    if (target) m_owner->LookAtTarget(target->object()->worldPosition());
    co_await Play(TeleportAttack);
  }
  float GetAtkRange() override { return 20; }

 private:
  void GoBehind(const Unit& target) {
    constexpr float kAway = 1.5f;
    const SceneObject& body = *target.object();
    const Vec3 back = body.forward() * -1;
    // Something solid within 1.5 units behind the enemy: the hero stays where it was rather than
    // end up inside it.
    if (physics::ray(body.worldPosition(), back, kAway, layer(eLayer::Wall) | layer(eLayer::EnvObject)))
      return;
    Vec3 place = body.worldPosition() + back * kAway;
    // Not below the hero's own ground: with ground at 0, an enemy at -1 gives 0, one at 3 gives 3.
    place.y = std::max(place.y, m_owner->posOnGround.y);
    if (auto* rigid = m_owner->object()->get<RigidBody>()) rigid->moveTo(place);
  }
};
REGISTER_CLASS(ActionFenwyeTeleportAttack)

// --- Held

class ActionFenwyeChargeAttack : public HeroCharge {
  CLASS(ActionFenwyeChargeAttack, HeroCharge)
  ActionFenwyeChargeAttack() : Super("fenwye") {}
  void Init(int32_t tableId, const SkillRows& listAddParam) override {
    Super::Init(tableId, listAddParam);
    cancelActionCommand = {Do::TimingHoldAttack};
  }
  // Asks the same clip() as the release, so range and blow agree when the first value changes the
  // clip.
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(clip());
    return first ? first->visionRange : 0;
  }

 protected:
  bool AimsAtStart() const override { return FSaveData::Instance()->AutoTargetingSkill; }
  // With automatic aiming the hero turns to the main target, otherwise to where the stick points.
  // Without an Input it keeps its direction.
  Routine Release() override {
    if (AimsAtStart())
      FaceMainTarget(true);
    else if (m_owner->Input)
      m_owner->cmptRotate->UpdateRotation(m_owner->Input->GetDirection(), true, 1);
    co_await Play(clip());
    // A short rest that still belongs to the move, after the clip has run out.
    co_await seconds(0.2f);
  }

 private:
  eAnimation clip() const { return mValue1 >= 1 ? AttackCharge2_1 : AttackCharge2; }
};
REGISTER_CLASS(ActionFenwyeChargeAttack)

// From one enemy to any other, passing through them. With nobody there, one blow where it stands.
class ActionFenwyeChargeBrandishAttack : public HeroCharge {
  CLASS(ActionFenwyeChargeBrandishAttack, HeroCharge)
  ActionFenwyeChargeBrandishAttack() : Super("fenwye") {}
  float GetAtkRange() override {
    const AniEventPtr first = m_owner->aniEvent->GetFirstAttackEvent(ChargeBrandish);
    return first ? first->visionRange : 0;
  }

 protected:
  Routine Release() override {
    mTargetCollider = m_owner->GetMainTargetCollider(true);
    // Before the first lunge, or the bodies of the enemies would stand in the way.
    PassEnemies(true);
    // Two lunges for each step of the charge and the first value on top: a count of 2 with a value
    // of 1 gives five.
    const int32_t count = 2 * m_chargeCount + toInt(mValue1);
    for (int32_t i = 0; i < count; ++i) {
      LungeAtAnybody(ChargeBrandish);
      // The target is read again after each lunge. With nobody there the first blow still plays
      // and the move then ends; later on it ends without another blow.
      if (mTargetCollider || i == 0) co_await Play(ChargeBrandish);
      if (!mTargetCollider) co_return;
    }
  }
};
REGISTER_CLASS(ActionFenwyeChargeBrandishAttack)

// --- Away from a blow

// What the row adds while the skill lasts, lasts longer by its first value.
class ActionFenwyeExtreamEvade : public HeroEvade {
  CLASS(ActionFenwyeExtreamEvade, HeroEvade)
  void OnStart(ActionParamPtr param) override {
    // The value is in percent, so 50 passes 0.5. It comes before Super::OnStart, so that the
    // longer time is in place when the evade begins.
    if (mValue1 > 0 && BOCharSkill)
      BOCharSkill->IncreaseBattleOptionDuration(eBOTimingType::DuringSkill, TableId, mValue1 / 100);
    Super::OnStart(std::move(param));
  }
  // Broken off, the evade also takes back what the row added, which would otherwise last out its
  // lengthened time.
  void ForceEnd() override {
    Super::ForceEnd();
    if (BOCharSkill) BOCharSkill->EndBattleOption(eBOTimingType::DuringSkill, TableId);
  }

 protected:
  // Stretched by the same percentage as the options, so both end together: 4 seconds with a value
  // of 50 become 6.
  float Duration() const override { return Super::Duration() * (1 + mValue1 / 100); }
};
REGISTER_CLASS(ActionFenwyeExtreamEvade)

}  // namespace

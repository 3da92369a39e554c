// The characters that fight by the shared rules, with little or nothing to add.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionRandomAttack.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/actions/attack/upper_attacks.h"
#include "battle/player/characters/CharacterPlayer.h"
#include "battle/player/characters/kit_actions.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitIK.h"
#include "core/util/scene_objects.h"

using enum eActionCommand;

namespace {

// Class names of actions, written as text, so the compiler does not check them against the classes
// they name.
constexpr std::string_view kAnySkill = "ActionSelectSkillBase", kTeleport = "ActionTeleport",
                           kChainRush = "ActionVelsaChainRushAttack";

class Velsa : public CharacterPlayer {
  CLASS(Velsa, CharacterPlayer)
  Velsa() : Super({.attack = kChainRush, .blink = "ActionVelsaTeleport"}) {}
};
class Mirenne : public CharacterPlayer {
  CLASS(Mirenne, CharacterPlayer)
  Mirenne() : Super({.blink = kTeleport}) {}
};
class Brivet : public CharacterPlayer {
  CLASS(Brivet, CharacterPlayer)
  Brivet() : Super({.blink = kTeleport, .holdsTiming = true, .timingEffect = 402}) {}
};
class Lisvane : public CharacterPlayer {
  CLASS(Lisvane, CharacterPlayer)
  Lisvane()
      : Super({.blink = "ActionLisvaneTeleportAttack",
               .holdsTiming = true,
               .counter = "ActionLisvaneCounterAttack",
               .timingEffect = 50022}) {}
};
class Haldis : public CharacterPlayer {
  CLASS(Haldis, CharacterPlayer)
  Haldis()
      : Super({.attack = kChainRush,
               .blink = kTeleport,
               .strikesUp = false,
               .counter = "ActionHaldisCounterAttack"}) {}
};
class Pernel : public CharacterPlayer {
  CLASS(Pernel, CharacterPlayer)
  Pernel() : Super({.attack = kChainRush, .blink = "ActionPernelTeleportAttack", .strikesUp = false}) {}
};
class Yselt : public CharacterPlayer {
  CLASS(Yselt, CharacterPlayer)
  Yselt() : Super({.attack = kChainRush, .blink = kAnySkill, .strikesUp = false}) {}
};
class Zarova : public CharacterPlayer {
  CLASS(Zarova, CharacterPlayer)
  Zarova()
      : Super({.attack = "ActionZarovaAttackHoldAttack",
               .strikesInAir = false,
               .blink = kTeleport,
               .holdsTiming = true,
               .strikesUp = false}) {}
};
class Ulvina : public CharacterPlayer {
  CLASS(Ulvina, CharacterPlayer)
  Ulvina() : Super({.blink = kAnySkill, .holdsTiming = true, .timingEffect = 1020}) {}
};
class Dresny : public CharacterPlayer {
  CLASS(Dresny, CharacterPlayer)
  Dresny() : Super({.blink = kAnySkill, .holdsTiming = true, .timingEffect = 1023}) {}
};

class Kaelor : public CharacterPlayer {
  CLASS(Kaelor, CharacterPlayer)
  Kaelor()
      : Super({.attack = "ActionKaelorDash2Attack",
               .blink = kAnySkill,
               .holdsTiming = true,
               .timingEffect = 1020}) {}

  void Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) override {
    Super::Init(id, type, faceAniControllerPath);
    // Done after the base Init, and only with an aniEvent, under whose object the effect is looked
    // for.
    if (aniEvent) Utility::SetLayer(aniEvent->object()->find("Effect_Victory"), object()->layer(), true);
  }
};

// Throws things: while IK is on, its body and arms reach for their targets.
class Dorvane : public CharacterPlayer {
  CLASS(Dorvane, CharacterPlayer)

  void Init(int32_t id, eCharacterType type, const std::string& faceAniControllerPath) override {
    Super::Init(id, type, faceAniControllerPath);
    auto* ik = object()->getOrAdd<UnitIK>();
    // When the IK cannot be set up, the bones and targets below are left alone and the character
    // goes on without it.
    if (!ik->InitIK()) return;
    using enum UnitIK::eBipedIK;
    // Each part is tied to its own bone and its target gets full weight. The IK is therefore
    // switched off last, so that the character does not begin by reaching for something.
    for (const UnitIK::eBipedIK part : {LeftHand, RightHand, Body}) {
      ik->GetIKObject(part)->SetBiped(part, ik->limbs->bone(part), true, 0);
      ik->limbs->target(part).weight = 1;
    }
    ik->EnableIK(false);
  }
  // A press during one of these four combos goes to the running action as an update, which leaves
  // it to decide what follows. Any other press is handled by the base.
  void OnEventAtk() override {
    ActionBase* action = current();
    for (const eActionCommand combo : {Attack01, GroundSkillCombo, AirShotAttack, HoldingDefBtnAttack})
      if (action && action->actionCommand == combo) return action->OnUpdating(nullptr);
    Super::OnEventAtk();
  }
  void OnEventDefence() override {
    if (!actionSystem->IsCurrentUSkillAction()) CommandAction(Defence);
  }
  // The ground combo follows directly only when Attack01 is a ContinuedCombo that is running and
  // past the cut frame of its last attack, and the ground slot holds Dorvane's own action. If one
  // of these fails, the base handles the swipe.
  void OnEventSpecialAtk() override {
    if (IsUsingSkill()) return;
    const auto* combo = dynamic_cast<const ContinuedCombo*>(actionSystem->GetAction(Attack01));
    const bool goesOn = combo &&
                        isA(actionSystem->GetAction(GroundSkillCombo), "ActionDorvaneGroundSkillCombo") &&
                        actionSystem->IsCurrentAction(Attack01) && combo->IsAfterLastAttackCutFrame();
    if (!goesOn) return Super::OnEventSpecialAtk();
    CommandAction(GroundSkillCombo);
  }
};

// Charges each blow of its combo.
class Quenra : public CharacterPlayer {
  CLASS(Quenra, CharacterPlayer)
  Quenra()
      : Super({.attack = "ActionQuenraChainRushAttack",
               .strikesInAir = false,
               .blink = kAnySkill,
               .counter = "ActionQuenraCounterAttack",
               .timingEffect = 30015}) {}

  // The timing attack needs both the action and the right moment; otherwise the same button makes
  // the character blink. During the ultimate skill it does neither.
  void OnEventDefence() override {
    if (actionSystem->IsCurrentUSkillAction()) return;
    if (actionSystem->HasAction(TimingHoldAttack) && IsRightMoment())
      CommandAction(TimingHoldAttack);
    else
      Blink();
  }
  // A swipe counts only during the last blow of the combo, and only with an upper attack in the
  // AttackDuringAttack slot. Earlier swipes are dropped, since the base is not called.
  void OnEventSpecialAtk() override {
    if (IsUsingSkill() || !actionSystem->GetAction<ActionUpperAttack>(AttackDuringAttack)) return;
    if (const auto* combo = dynamic_cast<ActionComboAttack*>(current()); combo && combo->IsLastAttack())
      StrikeOnSwipe();
  }
  // Charging a blow needs a running action that is both a ChargedCombo and an ActionComboAttack.
  // The last blow is left out, so holding the button there goes to the base.
  void OnEventChargeAtkStart() override {
    ActionBase* action = current();
    const auto* combo = dynamic_cast<ActionComboAttack*>(action);
    auto* charged = dynamic_cast<ChargedCombo*>(action);
    if (!charged || !combo || combo->IsLastAttack()) return Super::OnEventChargeAtkStart();
    charged->StartCharging();
  }
  // The counterpart of the start: only a charge that the combo is holding ends here, and any other
  // release goes to the base.
  void OnEventChargeAtkEnd() override {
    auto* charged = dynamic_cast<ChargedCombo*>(current());
    if (!charged || !charged->IsCharging()) return Super::OnEventChargeAtkEnd();
    charged->EndCharging();
  }
};

class Ebrisa : public CharacterPlayer {
  CLASS(Ebrisa, CharacterPlayer)
  Ebrisa() : Super({.blink = kAnySkill}) {}

  void OnEventSpecialAtk() override {
    ActionBase* action = current();
    // During a skill a swipe matters only to a FollowedCharge, which is told to go on with the
    // attack from the AttackDuringAttack slot. Other skills ignore it.
    if (IsUsingSkill()) {
      if (auto* charge = dynamic_cast<FollowedCharge*>(action)) charge->SetNextAttackDuringAttackAction();
      return;
    }
    auto* attack = dynamic_cast<ActionRandomAttack*>(action);
    // Checked before anything is changed, so a swipe without a follow-up leaves the running attack
    // and the charge as they were.
    if (!attack || attack->actionCommand != Attack01 || !actionSystem->HasAction(AttackDuringAttack)) return;
    LockCharge();
    attack->ChangeEndUpdateTime();
    // The follow-up is named as the next action and not started here; the running attack hands
    // over to it.
    attack->SetNextAction(AttackDuringAttack);
  }
};

// Attacks as long as the attack button is held, one blow at least, and another attack joins in when it can.
class Gromel : public CharacterPlayer {
  CLASS(Gromel, CharacterPlayer)
  Gromel() : Super({.blink = kAnySkill}) {}

  void onPhysicsStep() override {
    Super::onPhysicsStep();
    // The action system is tested here because physics steps do not wait for it to exist.
    const ActionBase* action = actionSystem ? actionSystem->peek() : nullptr;
    if (!action || action->actionCommand != Attack01) return;
    // A missing action casts to null, so PossibleToUse is read only from one that exists.
    auto* beside = dynamic_cast<AttackBeside*>(mActionAtkHoldAtk_.get());
    if (beside && mActionAtkHoldAtk_->PossibleToUse)
      beside->ManuallyStart();
    else if (Input && Input->isPause)
      StopAttack();
  }
  void OnAfterCreateInPVP() override {
    Super::OnAfterCreateInPVP();
    FindHoldAttack();
  }
  void OnEventAtk() override {
    if (ActionTargetingAttack* attack = Attack())
      attack->OnUpdating(nullptr);
    else
      AttackFromDash();
  }
  // While an attack runs, a new press only marks it as held again and does not start a second one.
  // skipAttack bars just the start.
  void OnEventAtkPressStart() override {
    if (ActionTargetingAttack* attack = Attack())
      attack->SetHeld(true);
    else if (!skipAttack)
      CommandAction(Attack01);
  }
  // Letting go does not cancel anything; it clears the mark, and the attack ends by its own rules.
  void OnEventAtkTouchEnd() override {
    if (ActionTargetingAttack* attack = Attack()) attack->SetHeld(false);
  }
  // This handler and the two below are empty to keep the base from acting: a held button here
  // means going on with the attack, not charging.
  void OnEventSpecialAtk() override {}
  void OnEventChargeAtkStart() override {}
  void OnEventChargeAtkEnd() override {}

 protected:
  void OnAfterChangeWeapon() override {
    Super::OnAfterChangeWeapon();
    FindHoldAttack();
  }

 private:
  // Judged by type and not by command, so this is null while another kind of action runs, and
  // callers must test it.
  ActionTargetingAttack* Attack() const {  // that runs
    return dynamic_cast<ActionTargetingAttack*>(actionSystem->peek());
  }
  void StopAttack() {
    // A character without health keeps its current action and does not walk on.
    if (curHp <= 0) return;
    actionSystem->CancelCurrentAction();
    WalkOn();
  }
  // Keeps the action so that the physics step need not look it up each time. Both callers run
  // their base first and then fetch it anew; the result is null if the slot holds no such action.
  void FindHoldAttack() {
    mActionAtkHoldAtk_ = actionSystem->GetAction<ActionSelectSkillBase>(AttackDuringAttack);
  }
  Ref<ActionSelectSkillBase> mActionAtkHoldAtk_;
};

REGISTER_CLASS(Velsa)
REGISTER_CLASS(Mirenne)
REGISTER_CLASS(Dorvane)
REGISTER_CLASS(Brivet)
REGISTER_CLASS(Quenra)
REGISTER_CLASS(Lisvane)
REGISTER_CLASS(Haldis)
REGISTER_CLASS(Pernel)
REGISTER_CLASS(Yselt)
REGISTER_CLASS(Zarova)
REGISTER_CLASS(Gromel)
REGISTER_CLASS(Ulvina)
REGISTER_CLASS(Kaelor)
REGISTER_CLASS(Dresny)
REGISTER_CLASS(Ebrisa)

}  // namespace

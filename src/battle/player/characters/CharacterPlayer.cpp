/*
 * Turns button presses and hits into actions according to a character's rules, so that a character
 * can often be described by data alone. A press first goes to an action that is already running
 * and wants it, then to a dash that can turn into an attack, and last starts a new action. Where a
 * rule is empty or leaves the usual behaviour on, the base class handles the event. The helpers at
 * the end serve characters with code of their own.
 */
#include "battle/player/characters/CharacterPlayer.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/actions/skills/ActionUSkillBase.h"
#include "battle/hud/battle_controls.h"
#include "battle/hud/battle_panel.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"

REGISTER_CLASS(CharacterPlayer)

using enum eActionCommand;

// --- What it does now

bool CharacterPlayer::isA(const ActionBase* action, std::string_view className) {
  // An empty or unknown class name gives false, as does a missing action. Classes derived from the
  // named one count as well.
  const ClassInfo* type = action && !className.empty() ? ClassInfo::find(className) : nullptr;
  return type && action->classInfo().isA(*type);
}

ActionBase* CharacterPlayer::current() const { return actionSystem->currentAction(); }

bool CharacterPlayer::IsUsingSkill() const {
  return actionSystem->IsCurrentSkillAction() || actionSystem->IsCurrentUSkillAction();
}

void CharacterPlayer::onPhysicsStep() {
  Super::onPhysicsStep();
  if (rules_.timingEffect == 0 || !actionSystem || !actionSystem->HasAction(TimingHoldAttack)) return;
  const bool isRight = IsRightMoment();
  if (isRight)
    EffectManager::Instance()->Play(this, rules_.timingEffect, EffectManager::eType::Common, 0, false, false);
  const World* world = World::Instance();
  // Told in each step, right moment or not, so that the flash also goes out again. An opponent's
  // timing isn't shown on the player's controls.
  if (!OpponentPlayer && world && world->UIPlay) world->UIPlay->ShowDashFlash(isRight);
}

bool CharacterPlayer::OnHit(Unit* from, eToExecuteType toExecuteType, AniEventPtr blow, float damage,
                            bool& isCritical, eHitState& hitState, Projectile* projectile,
                            bool isUltimateSkill) {
  const bool broken =
      Super::OnHit(from, toExecuteType, blow, damage, isCritical, hitState, projectile, isUltimateSkill);
  if (rules_.counter.empty() || hitState == eHitState::OnlyEffect) return broken;
  // Asked after the base class has dealt with the hit, since that may have changed the action. The
  // stance answers if it is still running.
  if (ActionBase* action = current(); isA(action, rules_.counter)) action->OnUpdating(nullptr);
  return broken;
}

// --- The attack button

bool CharacterPlayer::AttackFromDash() {
  const auto* dash = dynamic_cast<const ActionDash*>(current());
  if (!dash || !dash->IsPossibleToDashAttack()) return false;
  CommandAction(RushAttack);
  return true;
}

void CharacterPlayer::OnEventAtk() {
  ActionBase* action = current();
  if (isA(action, rules_.attack)) return action->OnUpdating(nullptr);
  if (rules_.strikesInAir) return Super::OnEventAtk();
  if (actionSystem->IsCurrentUSkillAction() || AttackFromDash()) return;
  // A running attack gets the press as an update, which lets it go on to its next blow; commanding
  // Attack01 again would start another action.
  if (action && action->actionCommand == Attack01) return action->OnUpdating(nullptr);
  CommandAction(Attack01);
}

void CharacterPlayer::LockCharge() {
  const World* world = World::Instance();
  const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  if (controls && controls->btnAtk) controls->btnAtk->lockCharge = true;
}

void CharacterPlayer::StrikeOnSwipe() {
  LockCharge();
  CommandAction(AttackDuringAttack);
}

void CharacterPlayer::OnEventSpecialAtk() {
  if (rules_.strikesUp) return Super::OnEventSpecialAtk();
  // A swipe counts just during the normal attack, and if the character has a strike for it.
  if (!IsUsingSkill() && actionSystem->HasAction(AttackDuringAttack) &&
      actionSystem->IsCurrentAction(Attack01))
    StrikeOnSwipe();
}

// --- The dash button

bool CharacterPlayer::MayBlink() {
  const auto* blink = actionSystem->GetAction<ActionSelectSkillBase>(Teleport);
  if (!isA(blink, rules_.blink) || !blink->PossibleToUse) return false;
  const Ref<ActionDash> dash = dynamic_cast<ActionDash*>(current());
  if (!dash || !dash->IsPossibleToDashAttack()) return false;
  // This also makes the enemy found the main target, even if the blink is then refused for its
  // timing.
  if (!GetMainTargetCollider(true)) return false;
  const World* world = World::Instance();
  const BattleControls* controls = world && world->UIPlay ? world->UIPlay->Controls() : nullptr;
  // The second press must come within the dash's evade time: with a length of 0.4, a deltaTime of
  // 0.3 blinks, while 0.4 gives a plain dash.
  return dash && controls && controls->btnDash &&
         controls->btnDash->deltaTime < static_cast<double>(dash->GetEvadeCutFrameLength());
}

void CharacterPlayer::Blink() { CommandAction(MayBlink() ? Teleport : Defence); }

void CharacterPlayer::OnEventDefence() {
  if (rules_.blink.empty()) return Super::OnEventDefence();
  if (actionSystem->IsCurrentUSkillAction()) return;
  // The timed strike goes before the blink, as both hang on the same button.
  if (rules_.holdsTiming && CheckTimingHoldAttack()) return;
  Blink();
}

// --- Ends

void CharacterPlayer::WalkOn() {
  const Vec2 stick = Input ? Input->GetRawDirection() : Vec2{};
  // A stick at rest commands nothing, so the character stays as it is.
  if (stick != Vec2{})
    CommandAction(MoveByDirection,
                  std::make_shared<ActionParamMoveByDirection>(Vec3{stick.x, stick.y, 0}, true));
}

void CharacterPlayer::EndUltimate() {
  if (!UsingUltimateSkill) return;
  if (auto* ultimate = actionSystem->GetAction<ActionUSkillBase>(USkill01)) ultimate->ForceEnd(true);
}

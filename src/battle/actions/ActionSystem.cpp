/*
 * Holds the actions of one unit and runs at most one at a time. DoAction() finds the action for a
 * command, mayReplace() weighs it against the present one and cancels that if it gives way, and
 * UpdateAction() takes the new one through OnStart(), its own routine, OnEnd() and HandOver(),
 * which can lead to a next action or to Idle. A cancelled action gets OnCancel() instead of
 * OnEnd(). These callbacks may start or cancel actions themselves, so run_ goes up with each start
 * and cancel, and is compared afterwards to tell whether the same run is still on.
 */
#include "battle/actions/ActionSystem.h"

#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/hit/ActionHit.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/World.h"
#include "core/enums/stages.h"
#include "engine/math/random.h"

REGISTER_CLASS(ActionSystem)

using enum eActionCommand;

namespace {

bool contains(const std::vector<eActionCommand>& commands, eActionCommand command) {
  return std::find(commands.begin(), commands.end(), command) != commands.end();
}

// Between the markers of a class.
constexpr bool within(eActionCommand command, eActionCommand begin, eActionCommand end) {
  // The markers themselves do not count. A new command has to stand between the markers of its
  // class in the enum to be recognised.
  return command > begin && command < end;
}
constexpr bool isNormalAttack(eActionCommand c) { return within(c, StartAttack_, EndAttack_); }
constexpr bool isCharacterSkill(eActionCommand c) { return within(c, StartSkill_, EndSkill_); }
constexpr bool isWeaponSkill(eActionCommand c) { return within(c, StartWpnSkill_, EndWpnSkill_); }
constexpr bool isQTE(eActionCommand c) { return within(c, StartQTE_, EndQTE_); }
constexpr bool isUSkill(eActionCommand c) { return within(c, StartUSkill_, EndUSkill_); }
constexpr bool isHit(eActionCommand c) { return within(c, StartHit_, EndHit_); }
constexpr bool isSkill(eActionCommand c) { return isCharacterSkill(c) || isWeaponSkill(c); }

bool isSelectSkill(const ActionBase& action) {
  return action.classInfo().isA(ActionSelectSkillBase::staticClass());
}

// Somebody who flinches may be called away, one who flies or lies may not.
bool isCaughtInHit(const ActionBase& action) {
  if (action.actionCommand != Hit) return false;
  const auto* hit = dynamic_cast<const ActionHit*>(&action);
  return !hit || hit->State != ActionHit::eState::Normal;
}

}  // namespace

// --- Its actions

void ActionSystem::Init(Unit* owner) {
  if (owner) m_owner_ = owner;
  m_currentAction_ = nullptr;
}

bool ActionSystem::AddAction(ActionBase* action, int32_t tableId, const SkillRows& listAddCharSkillParam,
                             const OptionSetRow* paramBOSet) {
  if (!action || std::find(ListAction.begin(), ListAction.end(), action) != ListAction.end()) return false;
  if (paramBOSet) action->SetBattleOptionSetParam(*paramBOSet);
  action->Init(tableId, listAddCharSkillParam);
  ListAction.push_back(action);
  return true;
}

void ActionSystem::AddAction(const std::vector<ActionBase*>& actions) {
  for (ActionBase* action : actions)
    if (std::find(ListAction.begin(), ListAction.end(), action) == ListAction.end())
      ListAction.push_back(action);
  // This goes over the whole list, so actions that were there before are initialised again, with
  // table id 0. The copy keeps the loop valid if an Init() changes ListAction.
  for (const Ref<ActionBase>& action : std::vector(ListAction)) action->Init(0, {});
}

void ActionSystem::RemoveAction(eActionCommand command) {
  const Ref<ActionBase> action = GetAction(command);
  if (!action) return;
  if (m_currentAction_ == action) CancelCurrentAction();
  std::erase(ListAction, action);
  destroy(action.get());
}

ActionBase* ActionSystem::GetAction(eActionCommand command) const {
  // The first match in the order of adding wins; a second action with the same command is not
  // found while the first is there.
  for (ActionBase* action : ListAction)
    if (action && action->actionCommand == command) return action;
  return nullptr;
}

ActionBase* ActionSystem::findByTableId(int32_t tableId) const {
  // An action's own TableId goes before a parent's: for 101, the action with TableId 101 is
  // returned even if one with ParentTableId 101 stands earlier in the list.
  for (ActionBase* action : ListAction)
    if (action && action->TableId == tableId) return action;
  for (auto* skill : GetActionList<ActionSelectSkillBase>())
    if (skill->ParentTableId == tableId) return skill;
  return nullptr;
}

ActionBase* ActionSystem::GetBeforeActionOrNull() const {
  return BeforeActionCommand == None ? nullptr : GetAction(BeforeActionCommand);
}

// --- Starting

ActionBase* ActionSystem::DoAction(eActionCommand command, ActionParamPtr param, bool checkAniSpeed) {
  const World* world = World::Instance();
  if ((world && world->IsEndGame) || !m_owner_ || !isShown()) return nullptr;
  if (command == m_owner_->IgnoreAction || (m_owner_->skipAttack && IsAnyAttackAction(command)))
    return nullptr;
  const Ref<ActionBase> action = GetAction(command);
  if (!action || action->DontUse) return nullptr;
  // A unit whose animations stand still takes no command, but one without hit points passes, so
  // that it can still be told to die.
  if (checkAniSpeed && m_owner_->curHp > 0 && m_owner_->aniEvent && m_owner_->aniEvent->aniSpeed() <= 0)
    return nullptr;
  const auto* player = dynamic_cast<const Player*>(m_owner_.get());
  if (player && player->UsingUltimateSkill && (command == Defence || isSkill(command))) return nullptr;
  if (isSelectSkill(*action) && !static_cast<const ActionSelectSkillBase&>(*action).PossibleToUse)
    return nullptr;

  // Set before the test, so that the end of the present action can already see which command is
  // coming. Both stay set if the start is then refused.
  NextActionCommand = command;
  m_param_ = std::move(param);
  // Cancelling the present action runs callbacks that may destroy the new one, hence the second
  // look at the Ref.
  if (!mayReplace(*action) || !action) return nullptr;
  m_currentAction_ = action;
  ++run_;
  restart("UpdateAction", UpdateAction());
  return action;
}

// Whether it may start now. The present action is cancelled then, and sometimes before the last test.
bool ActionSystem::mayReplace(ActionBase& next) {
  Ref<ActionBase> current = currentAction();
  // currentAction() has cancelled an idle action by now, so a resting unit takes the command
  // without the conditions of either side being asked.
  if (!current) {
    BeforeActionCommand = None;
    return true;
  }
  // These two tests keep DoAction() from replacing the action at all, even by hits and skills,
  // which would pass the last test below.
  if (current->SkipConditionCheck) return false;
  if (current->cancelActionCommand.empty() && current->extraCancelCondition.empty()) return false;

  const eActionCommand command = next.actionCommand;
  if (!next.conditionActionCommand.empty()) {
    if (!contains(next.conditionActionCommand, current->actionCommand)) return false;
    if (current->actionCommand == command) {
      if (!current->CancelActionDuringSameAction()) return false;
    } else if (!isCaughtInHit(*current)) {
      // An attack set up by BindToAttackButton() finds MoveByDirection in its list and cancels the
      // run here, before Grounded is asked. A unit caught in a hit is not released here and has to
      // pass the cancel test below.
      SetBeforeActionCommand(current->actionCommand);
      CancelCurrentAction();
      if (m_currentAction_) return false;  // its end began another one
    }
  }
  for (const eActionCondition condition : next.extraCondition)
    if (!holds(condition)) return false;

  current = m_currentAction_;
  if (!current) return true;
  SetBeforeActionCommand(current->actionCommand);
  const auto& conditions = current->extraCancelCondition;
  // Hits, character and weapon skills and QTEs pass at once. Others need one match in either list:
  // with the lists of BindToAttackButton(), Jump passes by its command and a USkill by UseUSkill.
  if (!isHit(command) && !isSkill(command) && !isQTE(command) &&
      !contains(current->cancelActionCommand, command) &&
      std::none_of(conditions.begin(), conditions.end(),
                   [&](auto condition) { return lets(condition, command); }))
    return false;
  CancelCurrentAction();
  // OnCancel() may have started another action, which then keeps its place.
  return !m_currentAction_;
}

// Asks about the present state of the unit. mayReplace() needs all conditions of the next action
// to hold, so one without a case here does not block.
bool ActionSystem::holds(eActionCondition condition) {
  switch (condition) {
    case eActionCondition::Grounded: return m_owner_->isGrounded;
    case eActionCondition::Jumping: return !m_owner_->isGrounded;
    case eActionCondition::NoUsingSkill: return !IsCurrentSkillAction();
    case eActionCondition::NoUsingQTE: return !IsCurrentQTEAction();
    case eActionCondition::NoUsingUSkill: return !IsCurrentUSkillAction();
    case eActionCondition::UseSkill: return IsCurrentSkillAction();
    case eActionCondition::UseQTE: return IsCurrentQTEAction();
    case eActionCondition::UseUSkill: return IsCurrentUSkillAction();
    default: return true;
  }
}

// Reads the same conditions from the other side: UseSkill asks here whether the next command is a
// skill, not whether one is running. A single match is enough to let it through, so a condition
// without a case answers false.
bool ActionSystem::lets(eActionCondition condition, eActionCommand next) const {
  switch (condition) {
    case eActionCondition::Grounded: return m_owner_->isGrounded;
    case eActionCondition::Jumping: return !m_owner_->isGrounded;
    case eActionCondition::NoUsingSkill: return !isSkill(next);
    case eActionCondition::NoUsingQTE: return !isQTE(next);
    case eActionCondition::NoUsingUSkill: return !isUSkill(next);
    case eActionCondition::All: return true;
    case eActionCondition::UseSkill: return isSkill(next);
    case eActionCondition::UseQTE: return isQTE(next);
    case eActionCondition::UseUSkill: return isUSkill(next);
    default: return false;
  }
}

// --- Running

// Any call in here may replace or cancel the action, hide the unit or destroy both; `run_` tells.
Routine ActionSystem::UpdateAction() {
  const Ref<ActionBase> action = m_currentAction_;
  const uint32_t run = run_;
  const auto isOver = [&] { return run != run_ || !action || m_currentAction_ != action; };
  if (m_owner_->actionSystem == this) m_owner_->StopStepForward();  // else it acts beside its steps
  action->OnStart(m_param_);
  if (isOver()) co_return;
  if (isSelectSkill(*action)) {
    auto& skill = static_cast<ActionSelectSkillBase&>(*action);
    // Reached only if OnStart() left the action running, so a skill that is replaced during its
    // own start begins no cool time here.
    if (!skill.ExplicitStartCoolTime) skill.StartCoolTime();
  }
  // A cancel during this wait stops the routine, so OnEnd() does not follow OnCancel().
  co_await action->UpdateAction();
  if (isOver()) co_return;
  action->OnEnd();
  if (isOver()) co_return;
  m_owner_->OnEndAction();
  if (!isOver()) HandOver(*action);
}

void ActionSystem::HandOver(ActionBase& ended) {
  // Copied first, because SetNextAction() and RemoveAction() below change or destroy the ended
  // action.
  const eActionCommand command = ended.actionCommand, next = ended.nextAction;
  const ActionParamPtr param = ended.nextParam;
  if (next == None && m_owner_->curHp <= 0) return;  // the dead lie as they fell
  if (next == None) SetBeforeActionCommand(command);
  // Cleared before DoAction(), so that the next action is not tested against the one that has just
  // ended.
  m_currentAction_ = nullptr;

  if (next != None && next != eActionCommand::RemoveAction) {
    ended.SetNextAction(None);
    DoAction(next, param, false);
    return;
  }
  if (next == eActionCommand::RemoveAction) RemoveAction(command);
  const auto* player = dynamic_cast<const Player*>(m_owner_.get());
  const bool evades = player && player->ExtreamEvading && player->tableId == toNumber(ePlayerCharType::Tavik);
  // A unit without Input gets no idle action from here, and neither does this one character while
  // ExtreamEvading is set.
  if (m_owner_->Input && !evades) DoAction(Idle, m_param_, next == eActionCommand::RemoveAction);
}

void ActionSystem::CancelCurrentAction() {
  const Ref<ActionBase> action = m_currentAction_;
  const uint32_t run = run_;
  if (!action) return;
  // Say run_ is 7. The first call notes 7 and runs OnCancel(); if that starts another action, the
  // nested cancel finds 7 noted, skips OnCancel(), raises run_ to 8 and clears the action, and
  // DoAction() makes it 9. Back in the first call 7 differs from 9, so it returns and leaves the
  // new action alone.
  if (cancelling_ != run) {  // else its end calls another one, which finds it here
    cancelling_ = run;
    action->OnCancel();
    // What it would have led to is called off with it, unless its end has begun it anew.
    if (action && (run == run_ || m_currentAction_ != action)) action->SetNextAction(None);
    if (run != run_) return;  // it began another one
    if (action && isSelectSkill(*action) && m_owner_->IsActivate()) m_owner_->PlayAni(eAnimation::Idle01);
    if (run != run_) return;
  }
  // Raised although the routine is stopped below, because the cancel may come from inside that
  // routine, which then leaves at its next isOver().
  ++run_;
  m_currentAction_ = nullptr;
  stop("UpdateAction");
}

// --- What it does

ActionBase* ActionSystem::currentAction() {
  // Asking has an effect: an idle action is cancelled and counts as none. The IsCurrent questions
  // and some cases of holds() come through here, so read m_currentAction_ where idling must go on.
  if (m_currentAction_ && m_currentAction_->actionCommand == Idle) CancelCurrentAction();
  return m_currentAction_;
}

void ActionSystem::SetBeforeActionCommand(eActionCommand command) {
  BeforeActionCommand = command;
  // The state is taken from m_currentAction_, so this has to be called before the hit is cancelled
  // or cleared.
  const auto* hit = dynamic_cast<const ActionHit*>(m_currentAction_.get());
  if (command == Hit && hit) BeforeHitActionState = toNumber(hit->State);
}

bool ActionSystem::IsAnyAttackAction(eActionCommand c) {
  // Boss skills count here but not in IsCurrentAnyAttackAction(), which takes AttackPattern
  // instead.
  return isNormalAttack(c) || isSkill(c) || isUSkill(c) || isQTE(c) ||
         within(c, StartBossSkill_, EndBossSkill_);
}
bool ActionSystem::IsSkillAction(eActionCommand command) { return isSkill(command); }
bool ActionSystem::IsWeaponSkillAction(eActionCommand command) { return isWeaponSkill(command); }
bool ActionSystem::IsHitAction(eActionCommand command) { return isHit(command); }
bool ActionSystem::IsQTEAction(eActionCommand command) { return isQTE(command); }
bool ActionSystem::IsUSkillAction(eActionCommand command) { return isUSkill(command); }
bool ActionSystem::IsSupporterAction(eActionCommand command) {
  return within(command, StartSupporterSkill_, EndSupporterSkill_);
}
bool ActionSystem::IsMoveAction(eActionCommand command) {
  return command == MoveByDirection || command == MoveToTarget;
}
bool ActionSystem::IsDashAction(eActionCommand command) { return command == Dash || command == BackDash; }

// Some weapons fight by themselves.
static ActionSystem* weaponOf(const Unit* owner) {
  const auto* player = dynamic_cast<const Player*>(owner);
  const Unit* weapon = player ? player->GetCurrentUnitWeaponOrNull() : nullptr;
  return weapon ? weapon->actionSystem.get() : nullptr;
}

bool ActionSystem::IsNormalAttackAction(eActionCommand command) {
  if (isNormalAttack(command)) return true;
  ActionSystem* weapon = weaponOf(m_owner_);
  return weapon && weapon->IsNormalAttackAction(command);
}

bool ActionSystem::IsCurrentNormalAttackAction() {
  const ActionBase* current = currentAction();
  if (current && (isNormalAttack(current->actionCommand) || current->actionCommand == AttackPattern))
    return true;
  // If the weapon in hand has its own action system, its answer is final, and the IsNormalAttack
  // flag of the unit's own skill is not looked at.
  if (ActionSystem* weapon = weaponOf(m_owner_)) return weapon->IsCurrentNormalAttackAction();
  return current && isSelectSkill(*current) &&
         static_cast<const ActionSelectSkillBase*>(current)->IsNormalAttack;
}

eActionCommand ActionSystem::currentCommand() {
  const ActionBase* current = currentAction();
  return current ? current->actionCommand : None;
}
bool ActionSystem::IsCurrentAction(eActionCommand command) {
  const ActionBase* current = currentAction();
  return current && current->actionCommand == command;
}
bool ActionSystem::IsCurrentAnyAttackAction() {
  const eActionCommand c = currentCommand();
  return isNormalAttack(c) || isSkill(c) || isUSkill(c) || isQTE(c) || c == AttackPattern;
}
bool ActionSystem::IsCurrentSkillAction() { return isSkill(currentCommand()); }
bool ActionSystem::IsCurrentHitAction() { return isHit(currentCommand()); }
bool ActionSystem::IsCurrentQTEAction() { return isQTE(currentCommand()); }
bool ActionSystem::IsCurrentUSkillAction() { return isUSkill(currentCommand()); }
bool ActionSystem::IsCurrentWeaponSkillAction() { return isWeaponSkill(currentCommand()); }

// --- All skills at once

void ActionSystem::LoadAfterEnemyMgrInit() {
  for (const Ref<ActionBase>& action : std::vector(ListAction))
    if (action) action->LoadAfterEnemyMgrInit();
}
void ActionSystem::IncreaseSuperArmorDurationBySkill(float addRatio) {
  for (auto* skill : GetActionList<ActionSelectSkillBase>()) skill->IncreaseSuperArmorDuration(addRatio);
}
void ActionSystem::ResetAllSetAddActioin() {
  for (auto* skill : GetActionList<ActionSelectSkillBase>()) skill->SetAddAction = false;
}

ActionSelectSkillBase* ActionSystem::GetSelectSkillActionDuringCooltimeOrNull() const {
  // This list is a copy, so ListAction stays whole. Of three skills that are cooling, one is
  // picked at random; with none, the result is null.
  auto skills = GetActionList<ActionSelectSkillBase>();
  std::erase_if(skills, [](const auto* skill) { return !skill->PassingCoolTime; });
  return skills.empty() ? nullptr
                        : skills[static_cast<size_t>(random::below(0, static_cast<int32_t>(skills.size())))];
}

#pragma once
// ActionSystem: decides what a unit does. It holds the unit's actions and runs one of them, the current one.
//
// A command names an action. It starts when the unit may, when its own conditions hold, and when the current
// one lets itself be replaced; that one is cancelled first. The action's first stretch runs inside DoAction.
// At its end the next one follows, or idle for whom a player steers.
//
// Asking changes things: `currentAction` ends an idle that runs, GetCurrentAction<T> one that no longer
// plays. Rules need exactly that. Whoever only looks uses `peek`.
//
// An action may start, end and hand over to others within DoAction, and may hide or kill its unit. After each
// call out of here, ask again what is current.

#include <string>
#include <vector>

#include "battle/actions/ActionBase.h"
#include "core/prelude.h"

class ActionSelectSkillBase;

class ActionSystem : public Component {
  CLASS(ActionSystem, Component)

  // --- Its actions
  void Init(Unit* owner);
  // False for none, and for one that it has already. Of two with one command the earlier one is found.
  bool AddAction(ActionBase* action, int32_t tableId = 0, const SkillRows& listAddCharSkillParam = {},
                 const OptionSetRow* paramBOSet = nullptr);
  void AddAction(const std::vector<ActionBase*>& actions);  // and sets all up anew
  void RemoveAction(eActionCommand command);                // cancels it first
  void ClearAction() { ListAction.clear(); }
  std::vector<Ref<ActionBase>> ListAction;

  ActionBase* GetAction(eActionCommand command) const;
  template <class T>
  T* GetAction(eActionCommand command) const {
    return as<T>(GetAction(command));
  }
  template <class T>
  std::vector<T*> GetActionList() const;
  template <class T>
  T* GetActionOrNullByTableId(int32_t tableId) const {
    return as<T>(findByTableId(tableId));
  }
  bool HasAction(eActionCommand command) const { return GetAction(command); }
  bool HasNoAction() const { return ListAction.empty(); }
  ActionBase* GetBeforeActionOrNull() const;

  // --- What it does
  ActionBase* DoAction(eActionCommand actionCommand, ActionParamPtr param, bool checkAniSpeed);
  void CancelCurrentAction();
  ActionBase* currentAction();  // ends a running idle
  template <class T>
  T* GetCurrentAction();                                 // ends one that no longer plays
  ActionBase* peek() const { return m_currentAction_; }  // changes nothing

  eActionCommand BeforeActionCommand = eActionCommand::None;
  int32_t BeforeHitActionState = 0;  // ActionHit::eState, when that was the one before
  eActionCommand NextActionCommand = eActionCommand::None;
  void SetBeforeActionCommand(eActionCommand command);

  // --- Kinds of commands. Those about the current one read it through currentAction().
  static bool IsAnyAttackAction(eActionCommand command);
  static bool IsSkillAction(eActionCommand command);
  static bool IsWeaponSkillAction(eActionCommand command);
  static bool IsHitAction(eActionCommand command);
  static bool IsQTEAction(eActionCommand command);
  static bool IsUSkillAction(eActionCommand command);
  static bool IsSupporterAction(eActionCommand command);
  static bool IsMoveAction(eActionCommand command);
  static bool IsDashAction(eActionCommand command);
  bool IsNormalAttackAction(eActionCommand command);  // also of a weapon that is a unit itself
  bool IsCurrentAction(eActionCommand command);
  bool IsCurrentAnyAttackAction();
  bool IsCurrentNormalAttackAction();
  bool IsCurrentSkillAction();
  bool IsCurrentHitAction();
  bool IsCurrentQTEAction();
  bool IsCurrentUSkillAction();
  bool IsCurrentWeaponSkillAction();

  // --- All skills at once
  void LoadAfterEnemyMgrInit();
  void IncreaseSuperArmorDurationBySkill(float addRatio);
  void ResetAllSetAddActioin();
  ActionSelectSkillBase* GetSelectSkillActionDuringCooltimeOrNull() const;  // one of them, by chance

 private:
  template <class T>
  static T* as(ActionBase* action);
  ActionBase* findByTableId(int32_t tableId) const;
  bool mayReplace(ActionBase& next);                                 // and cancels the current one
  bool holds(eActionCondition condition);                            // for one that wants to start
  bool lets(eActionCondition condition, eActionCommand next) const;  // the current one be replaced
  Routine UpdateAction();
  void HandOver(ActionBase& ended);

  Ref<Unit> m_owner_;
  eActionCommand currentCommand();

  Ref<ActionBase> m_currentAction_;
  uint32_t run_ = 0;         // grows with each start and each cancel
  uint32_t cancelling_ = 0;  // the run that is being cancelled
  ActionParamPtr m_param_;
};

template <class T>
T* ActionSystem::as(ActionBase* action) {
  return action && action->classInfo().isA(T::staticClass()) ? static_cast<T*>(action) : nullptr;
}
template <class T>
std::vector<T*> ActionSystem::GetActionList() const {
  std::vector<T*> found;
  for (ActionBase* action : ListAction)
    if (T* one = as<T>(action)) found.push_back(one);
  return found;
}
template <class T>
T* ActionSystem::GetCurrentAction() {
  ActionBase* current = m_currentAction_;
  if (!current) return nullptr;
  if (current->isPlaying) return as<T>(current);
  CancelCurrentAction();
  return nullptr;
}

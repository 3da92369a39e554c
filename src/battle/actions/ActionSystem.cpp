#include "battle/actions/ActionSystem.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(ActionSystem)
void ActionSystem::Init(Unit* owner) {}
auto ActionSystem::AddAction(ActionBase* action, int32_t tableId, const SkillRows& listAddCharSkillParam,
                             const OptionSetRow* paramBOSet) -> bool {
  return {};
}
void ActionSystem::AddAction(const std::vector<ActionBase*>& actions) {}
void ActionSystem::RemoveAction(eActionCommand command) {}
auto ActionSystem::GetAction(eActionCommand command) const -> ActionBase* { return {}; }
auto ActionSystem::GetBeforeActionOrNull() const -> ActionBase* { return {}; }
auto ActionSystem::DoAction(eActionCommand actionCommand, ActionParamPtr param, bool checkAniSpeed)
    -> ActionBase* {
  return {};
}
void ActionSystem::CancelCurrentAction() {}
auto ActionSystem::currentAction() -> ActionBase* { return {}; }
void ActionSystem::SetBeforeActionCommand(eActionCommand command) {}
auto ActionSystem::IsAnyAttackAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsSkillAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsHitAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsQTEAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsUSkillAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsSupporterAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsMoveAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsDashAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsNormalAttackAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsCurrentAction(eActionCommand command) -> bool { return {}; }
auto ActionSystem::IsCurrentAnyAttackAction() -> bool { return {}; }
auto ActionSystem::IsCurrentNormalAttackAction() -> bool { return {}; }
auto ActionSystem::IsCurrentSkillAction() -> bool { return {}; }
auto ActionSystem::IsCurrentHitAction() -> bool { return {}; }
auto ActionSystem::IsCurrentQTEAction() -> bool { return {}; }
auto ActionSystem::IsCurrentUSkillAction() -> bool { return {}; }
auto ActionSystem::IsCurrentWeaponSkillAction() -> bool { return {}; }
void ActionSystem::LoadAfterEnemyMgrInit() {}
void ActionSystem::IncreaseSuperArmorDurationBySkill(float addRatio) {}
void ActionSystem::ResetAllSetAddActioin() {}
auto ActionSystem::GetSelectSkillActionDuringCooltimeOrNull() const -> ActionSelectSkillBase* { return {}; }
auto ActionSystem::findByTableId(int32_t tableId) const -> ActionBase* { return {}; }
auto ActionSystem::mayReplace(ActionBase& next) -> bool { return {}; }
auto ActionSystem::holds(eActionCondition condition) -> bool { return {}; }
auto ActionSystem::lets(eActionCondition condition, eActionCommand next) const -> bool { return {}; }
Routine ActionSystem::UpdateAction() { co_return; }
void ActionSystem::HandOver(ActionBase& ended) {}

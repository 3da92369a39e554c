#include "battle/actions/ActionBase.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(ActionBase)
void ActionBase::SetNextAction(eActionCommand action, ActionParamPtr param) {}
void ActionBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {}
void ActionBase::OnStart(ActionParamPtr param) {}
Routine ActionBase::UpdateAction() { co_return; }
void ActionBase::OnEnd() {}
void ActionBase::OnCancel() {}
void ActionBase::LookAtTarget(Unit* target) {}
auto ActionBase::CancelActionDuringSameAction() -> bool { return {}; }
void ActionBase::LookAtTargetByCmptRotate(Unit* target) {}
void ActionBase::ChangeConditionActionCommand(eActionCommand curActionCommand,
                                              eActionCommand newActionCommand) {}
void ActionBase::LoadCameraAni(const std::string& cameraAniName) {}
void ActionBase::ShowSkillNames(const SkillRows& datas) {}
void ActionBase::RaiseSuperArmor(Unit::eSuperArmor level) {}
void ActionBase::RestoreSuperArmor() {}

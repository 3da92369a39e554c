#include "battle/actions/ActionSelectSkillBase.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(ActionSelectSkillBase)
void ActionSelectSkillBase::AddSkillInfo(const sheets::CharacterSkillPassive::Param& row) {}
auto ActionSelectSkillBase::GetLastChildAction() const -> ActionSelectSkillBase* { return {}; }
void ActionSelectSkillBase::SetChildSkillEndFlag(bool set) {}
void ActionSelectSkillBase::StartCoolTime() {}
void ActionSelectSkillBase::StopCoolTime() {}
void ActionSelectSkillBase::DecreaseSkillCoolTime(float ratio) {}
auto ActionSelectSkillBase::PossibleToUseInAI() -> bool { return {}; }
void ActionSelectSkillBase::ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId,
                                                bool isProjectile) {}
void ActionSelectSkillBase::IncreaseSuperArmorDuration(float addRatio) {}
void ActionSelectSkillBase::UpdateMove(float speed) {}
void ActionSelectSkillBase::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {}
void ActionSelectSkillBase::OnStart(ActionParamPtr param) {}
void ActionSelectSkillBase::OnEnd() {}
void ActionSelectSkillBase::OnCancel() {}
Routine ActionSelectSkillBase::UpdateCoolTime(Ref<ActionSelectSkillBase> skill) { co_return; }

#include "battle/buffs/CmptBuffDebuff.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(CmptBuffDebuff)
void CmptBuffDebuff::Execute(const std::shared_ptr<BuffEvent>& evt, Callback<void()> callbackOnEnd) {}
auto CmptBuffDebuff::IsExecution(eEventType eventType) const -> bool { return {}; }
auto CmptBuffDebuff::HasBuff() const -> bool { return {}; }
auto CmptBuffDebuff::HasDebuff() const -> bool { return {}; }
auto CmptBuffDebuff::HasDebuff(eEventType eventType) const -> bool { return {}; }
auto CmptBuffDebuff::HasBuffIcon(eBuffIconType bufficon) const -> bool { return {}; }
auto CmptBuffDebuff::GetCount(eBuffDebuffType type) const -> int32_t { return {}; }
void CmptBuffDebuff::RemoveExecute(int32_t id, bool manualHideEff, bool forceRemove) {}
void CmptBuffDebuff::Clear() {}
void CmptBuffDebuff::ClearAllBuff() {}
void CmptBuffDebuff::ClearAllDebuff() {}
void CmptBuffDebuff::RemoveBuff(int32_t num, bool checkDuration) {}
void CmptBuffDebuff::RemoveDebuff(int32_t num, bool withRemoveIncapable) {}
void CmptBuffDebuff::RemoveDebuff(eEventType eventType) {}
void CmptBuffDebuff::RemoveDebuffById(int32_t id) {}
void CmptBuffDebuff::AddDebuffDuration(int32_t buffType, int32_t count, float add) {}

#include "battle/unit/Unit.h"

#include "assets/effects/EffectManager.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

auto Unit::OnEvent(BaseEvent& evt) -> bool { return {}; }
void Unit::EndBattleOption(int32_t battleOptionSetId) {}
auto Unit::HasBuff() const -> bool { return {}; }
auto Unit::HasDebuff() const -> bool { return {}; }
auto Unit::HasBuffIcon(eBuffIconType bufficon) const -> bool { return {}; }
auto Unit::GetDebuffTimeReduceValue(eToExecuteType toExecuteType) const -> float { return {}; }

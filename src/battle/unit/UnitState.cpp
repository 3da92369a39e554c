#include "battle/unit/UnitState.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"
#include "battle/unit/unit_stats.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UnitState)
auto UnitState::deltaTime() const -> float { return {}; }
auto UnitState::fixedDeltaTime() const -> float { return {}; }
auto UnitState::IsActivate() const -> bool { return {}; }
UnitState::UnitState() {}
UnitState::~UnitState() = default;

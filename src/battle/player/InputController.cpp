#include "battle/player/InputController.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(InputController)
auto InputController::GetDirection() const -> Vec3 { return {}; }

#include "battle/actions/action_params.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

void ActionParamHit::Set(Unit* attacker, eBehaviour behaviour, float jumpPower, eHitDirection dir,
                         int32_t effId, bool isCritical, float aniCutFrameLength, eHitState state,
                         EAttackAttr attr) {}

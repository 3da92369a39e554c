/*
 * Registers three component types whose actual behaviour is left to subclasses.
 */
#include "battle/hud/battle_panel.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(UIBoss)
REGISTER_CLASS(UIHpBar)
REGISTER_CLASS(UI3DBuffDebuffIcon)

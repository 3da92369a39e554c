/*
 * Registers the two classes; their few method bodies are in the header.
 */
#include "battle/player/CostumeUnit.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(AttachObject)
REGISTER_CLASS(CostumeUnit)

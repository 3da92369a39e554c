#pragma once
// Where labels stand whose neighbours have texts of any length.

#include "core/prelude.h"
#include "engine/ui/label.h"

void PlaceBehind(Label* label, const Label* before);  // 10 units behind its text; either may be missing

#pragma once
// What the game relies on and no class can check by itself, such as where triggers may lie. A new rule is a
// short function and its row in rules.cpp.

#include "library.h"

namespace pack {

// When the library was checked: looks at all that could be read and built without a fault.
void checkRules(Library& library);

}  // namespace pack

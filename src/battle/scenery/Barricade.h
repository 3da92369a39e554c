#pragma once
// Barricade: shuts the way into an area of a level, or out of it. The area shows and hides it.

#include "core/prelude.h"

class Barricade : public Component {
  CLASS(Barricade, Component)
};

#pragma once
// PortalEntry: where the player leaves an area of a stage for the next one.

#include "core/prelude.h"

class PortalEntry : public Component {
  CLASS(PortalEntry, Component)

  float JumpTime = 1;    // seconds in the air
  float JumpWeight = 2;  // the arc is steered by a point so many times as high as its higher end
  FIELDS(JumpTime, JumpWeight)

  static inline bool IsAcrossByAniPlaying = false;  // the player crosses by an animation
};

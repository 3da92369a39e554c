#pragma once

#include "screens/Director.h"

// Plays a cut-scene and goes on at its end, or at once when it is missing or has no length.
inline void PlayOr(Director* director, const Callback<void()>& next) {
  if (!director || director->GetDuration() <= 0) return next();
  director->SetCallbackOnEnd2(next);
  director->Play();
}

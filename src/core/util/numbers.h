#pragma once
// Utility: shared constants, random steps, short forms of counts, and numbers that run to a value.

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "core/prelude.h"

namespace Utility {

constexpr int32_t ADDED_PROJECTILE_COUNT = 1;     // spare projectiles of an animation event
constexpr float EPSILON = 0.0001f;                // between frames of animation events
constexpr float DEFAULT_PAUSE_FRAMERATE = 1.75f;  // of animation events
inline float SEC_PER_FRAME = 0;                   // by the frame rate that the player chose

// One of min, min + 1 / ratio, ... max.
float GetRandom(float min, float max, float ratio);

// Calls `var` once a physics step with whole numbers on the way from one value to the other.
Routine UpdateCoroutineValue(Callback<void(float)> var, float value, float endValue, float duration);
inline void StopCoroutine(Component* /*behaviour*/, RoutineHandle& routine) { routine.stop(); }

}  // namespace Utility

namespace ExtensionPrimitiveDataType {
std::string ToKMB(int32_t input);  // 1999 is "1K"
}

namespace ExtensionList {
template <class T>
void Swap(std::vector<T>& list, int32_t from, int32_t to) {
  std::swap(list.at(from), list.at(to));
}
}  // namespace ExtensionList

/*
 * Draws random steps, runs a value to its end over physics steps, and shortens counts by scaling
 * and cutting them.
 */
#include "core/util/numbers.h"

#include <cmath>

#include "engine/math/random.h"

float Utility::GetRandom(float min, float max, float ratio) {
  // For 0 to 1 with ratio 10 it draws a whole number from 0 to 10 and divides it by 10.
  return static_cast<float>(random::inclusive(toInt(min * ratio), toInt(max * ratio))) / ratio;
}

Routine Utility::UpdateCoroutineValue(Callback<void(float)> var, float value, float endValue,
                                      float duration) {
  float t = 0;
  do {
    // A duration of 0 or less makes t 1 at once, so `var` is called a single time.
    t += duration > 0 ? time::kPhysicsStep / duration : 1;
    var(std::trunc(lerp(value, endValue, t)));
    co_await nextPhysicsStep();
  } while (t < 1);
}

std::string ExtensionPrimitiveDataType::ToKMB(int32_t input) {
  const float count = std::abs(static_cast<float>(input));
  const auto shortened = [&](std::string_view text, float factor) {
    // Cut without its sign, -1999 reads -1K; flooring -1.999 would give -2K.
    return fillIn(text, toInt(std::copysign(std::floor(count * factor), static_cast<float>(input))));
  };
  // Widened first, as the lowest int32_t has no positive counterpart.
  const int64_t exact = std::abs(int64_t{input});
  if (exact < 1'000) return toText(input);
  if (exact < 1'000'000) return shortened("{0}K", 0.001f);
  if (exact < 1'000'000'000) return shortened("{0}M", 0.000001f);
  return shortened("{0:#,#}B", 0.000000001f);
}

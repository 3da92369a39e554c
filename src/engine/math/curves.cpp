#include "engine/math/curves.h"

#include "engine/math/math.h"

namespace engine {

namespace {

// Four arcs, each a quarter as high as the last.
float bounceOut(float t) {
  constexpr float kSteepness = 7.5625f, kWidth = 2.75f;
  if (t < 1 / kWidth) return kSteepness * t * t;
  const float middle = (t < 2 / kWidth ? 1.5f : t < 2.5f / kWidth ? 2.25f : 2.625f) / kWidth;
  const float floor = t < 2 / kWidth ? 0.75f : t < 2.5f / kWidth ? 0.9375f : 0.984375f;
  return kSteepness * (t - middle) * (t - middle) + floor;
}

// Of the family that the curve begins; the other two are this one turned round. Those that go beyond do it
// farther when they have but half the way for it.
float in(Curve family, float t, bool isHalf) {
  switch (family) {
    case Curve::QuadIn: return t * t;
    case Curve::CubicIn: return t * t * t;
    case Curve::QuartIn: return t * t * t * t;
    case Curve::QuintIn: return t * t * t * t * t;
    case Curve::SineIn: return 1 - std::cos(t * kPi / 2);
    case Curve::ExpoIn: return t > 0 ? std::exp2(10 * (t - 1)) : 0;
    case Curve::CircIn: return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
    case Curve::BounceIn: return 1 - bounceOut(1 - t);
    case Curve::BackIn: {
      const float beyond = isHalf ? 2.5949095f : 1.70158f;  // a tenth of the way
      return t * t * ((beyond + 1) * t - beyond);
    }
    case Curve::ElasticIn: {
      if (t <= 0 || t >= 1) return t;
      const float swing = isHalf ? 0.45f : 0.3f;
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - swing / 4) * 2 * kPi / swing);
    }
    default: return t;
  }
}

}  // namespace

float onCurve(Curve curve, float t) {
  if (curve == Curve::Spring) return 1 - std::cos(4.5f * kPi * t) * std::pow(1 - clamp01(t), 5.0f);
  const int32_t number = toNumber(curve);
  if (curve == Curve::Linear || number < 0 || number > toNumber(Curve::ElasticInOut)) return t;
  const int32_t kind = (number < toNumber(Curve::Linear) ? number : number - toNumber(Curve::BounceIn)) % 3;
  const Curve family = static_cast<Curve>(number - kind);
  if (kind == 0) return in(family, t, false);
  if (kind == 1) return 1 - in(family, 1 - t, false);
  return t < 0.5f ? in(family, 2 * t, true) / 2 : 1 - in(family, 2 - 2 * t, true) / 2;
}

}  // namespace engine

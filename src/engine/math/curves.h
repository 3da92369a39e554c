#pragma once
// Curve: how a value goes from one end to the other: slowly at first (In), at the end (Out) or at both
// (InOut). All begin at 0 and end at 1; springs, backs and elastic ones go beyond on their way.

#include "engine/text/enum_names.h"

namespace engine {

ENUM(Curve, int32_t, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut, CubicInOut, QuartIn, QuartOut, QuartInOut,
     QuintIn, QuintOut, QuintInOut, SineIn, SineOut, SineInOut, ExpoIn, ExpoOut, ExpoInOut, CircIn, CircOut,
     CircInOut, Linear, Spring, BounceIn, BounceOut, BounceInOut, BackIn, BackOut, BackInOut, ElasticIn,
     ElasticOut, ElasticInOut)

float onCurve(Curve curve, float t);  // the share of the way after the share t of the time

}  // namespace engine

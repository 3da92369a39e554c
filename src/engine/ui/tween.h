#pragma once
// Tween: moves one value of its object from one end to the other: place, colour, opacity, fill or size.
//
// It is enabled while it runs, and only then. Several may lie on one object, one for each property.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

ENUM(TweenProperty, int32_t, Position, Rotation, Scale, Color, Alpha, Fill, Width, Height)
ENUM(Ease, int32_t, Linear, In, Out, InOut, Back, Bounce)
ENUM(TweenStyle, int32_t, Once, Loop, PingPong)

class Tween : public Component {
  CLASS(Tween, Component)

  TweenProperty property = TweenProperty::Position;
  Vec4 from;  // x, y, z; red, green, blue, opacity; or x alone
  Vec4 to;
  float duration = 1;  // seconds
  float delay = 0;
  Ease ease = Ease::Linear;
  TweenStyle style = TweenStyle::Once;
  bool unscaled = false;  // goes on at time scale 0
  Event<> finished;
  FIELDS(property, from, to, duration, delay, ease, style, unscaled, finished)

  // Starts one on an object from the present value, in place of one that moves the same property. A duration
  // of 0 sets the end value inside the call.
  static Tween* start(SceneObject& object, TweenProperty property, float duration, const Vec4& to);

  void play(bool forward = true);           // from where it stands
  void restart();                           // from the beginning, forward
  void rewind();                            // to the beginning, standing
  float factor() const { return factor_; }  // 0 to 1
  void setFactor(float factor);

  void onFrame() override;

 private:
  void apply();
  float factor_ = 0;
  float waited_ = 0;
  bool forward_ = true;
};

}  // namespace engine

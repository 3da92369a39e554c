#pragma once
// Tween: moves one value of its object from one end to the other: place, colour, opacity, fill or size.
//
// It is enabled while it runs, and only then; enabling one lets it go on from where it stands. Several may
// lie on one object, one for each property.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

ENUM(TweenProperty, int32_t, Position, Rotation, Scale, Color, Alpha, Fill, Width, Height, FieldOfView)
ENUM(Ease, int32_t, Linear, In, Out, InOut, Back, Bounce)
ENUM(TweenStyle, int32_t, Once, Loop, PingPong)

// The value of an object that a property names: x, y, z (degrees for a rotation); red, green, blue, opacity;
// or x alone. Opacity is that of the widget on the object, else of its panel. What the object lacks reads as
// 0 and isn't set.
Vec4 propertyOf(const SceneObject& object, TweenProperty property);
void setProperty(SceneObject& object, TweenProperty property, const Vec4& value);
// The value a part of the way, 0 to 1, from one to the other; exact at both ends.
Vec4 between(const Vec4& from, const Vec4& to, float part, Ease ease);

class Tween : public Component {
  CLASS(Tween, Component)

  TweenProperty property = TweenProperty::Position;
  Vec4 from;
  Vec4 to;
  float duration = 1;  // seconds
  float delay = 0;     // seconds, before it starts from its beginning
  Ease ease = Ease::Linear;
  TweenStyle style = TweenStyle::Once;
  bool unscaled = false;  // goes on at time scale 0
  Event<> finished;       // in a frame of its own, also when the duration is 0
  FIELDS(property, from, to, duration, delay, ease, style, unscaled, finished)

  // Starts one on an object from the present value and stops those that move the same property. A duration of
  // 0 sets the end value inside the call. The tween is kept for the next start; set what else it needs at
  // once.
  static Tween* start(SceneObject& object, TweenProperty property, float duration, const Vec4& to);

  void play(bool forward = true);           // from where it stands
  void restart();                           // from the beginning, forward
  void rewind();                            // to the beginning, standing
  float factor() const { return factor_; }  // 0 to 1
  void setFactor(float factor);

  void onFrame() override;

 private:
  void advance(float part);
  float factor_ = 0;
  float waited_ = 0;
  bool forward_ = true;
  bool startedByCode_ = false;
};

}  // namespace engine

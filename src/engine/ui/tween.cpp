/*
 * Reads and writes one property of an object as a Vec4 and moves it frame by frame between two
 * such values. While a tween is enabled, onFrame waits out the delay, turns the elapsed time into
 * a part of the duration and hands it to advance, which picks the next factor by style; setFactor
 * then eases it and writes the property. The factor itself stays linear, so play can turn round
 * halfway.
 */
#include "engine/ui/tween.h"

#include "engine/math/curves.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "engine/timeline/virtual_camera.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"

namespace engine {

REGISTER_CLASS(Tween)

// --- Properties

// The angle of the camera on an object, a real or a virtual one.
static float* lensOf(const SceneObject& object) {
  // A virtual camera takes precedence over a real one.
  if (auto* place = object.get<VirtualCamera>()) return &place->fieldOfView;
  auto* camera = object.get<Camera>();
  return camera ? &camera->fieldOfView : nullptr;
}

Vec4 propertyOf(const SceneObject& object, TweenProperty property) {
  const auto asVec4 = [](const Vec3& v) { return Vec4{v.x, v.y, v.z, 0}; };
  const auto* widget = object.get<Widget>();
  switch (property) {
    case TweenProperty::Position: return asVec4(object.position());
    case TweenProperty::Rotation: return asVec4(object.rotation().toEuler());
    case TweenProperty::Scale: return asVec4(object.scale());
    case TweenProperty::Color: {
      const Color color = widget ? widget->color() : Color{0, 0, 0, 0};
      return {color.r, color.g, color.b, color.a};
    }
    case TweenProperty::Alpha: {
      const auto* panel = object.get<Panel>();
      return {widget ? widget->alpha() : panel ? panel->alpha() : 0};
    }
    case TweenProperty::Fill: {
      const auto* image = object.get<ImageWidget>();
      return {image ? image->fill() : 0};
    }
    case TweenProperty::Width: return {widget ? static_cast<float>(widget->width()) : 0};
    case TweenProperty::Height: return {widget ? static_cast<float>(widget->height()) : 0};
    case TweenProperty::FieldOfView: {
      const float* lens = lensOf(object);
      return {lens ? *lens : 0};
    }
  }
  return {};
}

void setProperty(SceneObject& object, TweenProperty property, const Vec4& value) {
  const Vec3 point{value.x, value.y, value.z};
  auto* widget = object.get<Widget>();
  switch (property) {
    case TweenProperty::Position: return object.setPosition(point);
    case TweenProperty::Rotation: return object.setRotation(Quat::euler(point));
    case TweenProperty::Scale: return object.setScale(point);
    case TweenProperty::Color:
      if (widget) widget->setColor({value.x, value.y, value.z, value.w});
      return;
    case TweenProperty::Alpha:
      if (widget)
        widget->setAlpha(value.x);
      else if (auto* panel = object.get<Panel>())
        panel->setAlpha(value.x);
      return;
    case TweenProperty::Fill:
      if (auto* image = object.get<ImageWidget>()) image->setFill(value.x);
      return;
    case TweenProperty::Width:
      if (widget) widget->setWidth(roundHalfEven(value.x));
      return;
    case TweenProperty::Height:
      if (widget) widget->setHeight(roundHalfEven(value.x));
      return;
    case TweenProperty::FieldOfView:
      if (float* lens = lensOf(object)) *lens = value.x;
      return;
  }
}

static float eased(float t, Ease ease) {
  switch (ease) {
    case Ease::Linear: return t;
    // At t = 0.5, In gives 0.25, Out 0.75 and InOut 0.5.
    case Ease::In: return t * t;
    case Ease::Out: return t * (2 - t);
    case Ease::InOut: return t * t * (3 - 2 * t);
    case Ease::Back: return onCurve(Curve::BackOut, t);
    case Ease::Bounce: return onCurve(Curve::BounceOut, t);
  }
  return t;
}

Vec4 between(const Vec4& from, const Vec4& to, float part, Ease ease) {
  // Both ends skip the sum, whose rounding could miss them slightly.
  if (part <= 0) return from;
  if (part >= 1) return to;
  return from + (to - from) * eased(part, ease);
}

// --- Playing

Tween* Tween::start(SceneObject& object, TweenProperty property, float duration, const Vec4& to) {
  Ref<Tween> tween;
  for (Tween* other : object.getAll<Tween>()) {
    if (other->property != property) continue;
    // Tweens not made by start are only disabled; one that start made earlier is used again with
    // its settings reset.
    other->setEnabled(false);
    if (other->startedByCode_) tween = other;
  }
  if (!tween) tween = object.add<Tween>();
  if (!tween) return nullptr;
  tween->startedByCode_ = true;
  tween->property = property;
  tween->from = propertyOf(object, property);
  tween->to = to;
  tween->duration = duration;
  tween->delay = 0;
  tween->ease = Ease::Linear;
  tween->style = TweenStyle::Once;
  tween->unscaled = false;
  // Handlers of the former use would otherwise hear of this one.
  tween->finished.clear();
  tween->restart();
  return tween;
}

void Tween::setFactor(float factor) {
  factor_ = clamp01(factor);
  setProperty(*object(), property, between(from, to, factor_, ease));
}

void Tween::play(bool forward) {
  forward_ = forward;
  // The value is there at once, but the tween is still enabled, so that onFrame announces the end
  // later.
  if (duration <= 0 && style == TweenStyle::Once) setFactor(forward ? 1 : 0);
  setEnabled(true);
}

void Tween::restart() {
  waited_ = 0;
  setFactor(0);
  play();
}

void Tween::rewind() {
  waited_ = 0;
  setFactor(0);
  setEnabled(false);
}

void Tween::onFrame() {
  float seconds = unscaled ? time::unscaledDelta() : time::delta();
  if (waited_ < delay) {
    waited_ += seconds;
    if (waited_ < delay) return;
    // What exceeds the delay counts: with a delay of 0.5, 0.48 waited and a frame of 0.05, it
    // moves on by 0.03 seconds.
    seconds = waited_ - delay;
  }
  advance(duration > 0 ? seconds / duration : 1);
  // An exact comparison will do, since clamping in setFactor yields exactly 0 or 1 at the ends.
  if (style != TweenStyle::Once || factor_ != (forward_ ? 1 : 0)) return;
  // Disabled first, so a handler may start it again without being undone.
  setEnabled(false);
  finished();
}

void Tween::advance(float part) {
  if (style == TweenStyle::Once) return setFactor(forward_ ? factor_ + part : factor_ - part);
  // Keeps the fraction: 0.9 + 0.3 starts over at 0.2. The direction plays no part here.
  if (style == TweenStyle::Loop) return setFactor(factor_ + part - std::floor(factor_ + part));
  // The way runs from 0 to 2, the second half being the return: 0.9 forward plus 0.3 makes 1.2,
  // which is factor 0.8 going back.
  const float way = std::fmod((forward_ ? factor_ : 2 - factor_) + part, 2.0f);  // there and back
  forward_ = way <= 1;
  setFactor(forward_ ? way : 2 - way);
}

}  // namespace engine

/*
 * Turns a value from 0 to 1 into the place of a widget, and the place of the pointer back into a
 * value. set() clamps, snaps and stores, then calls refresh() and only then the listeners, who
 * find the widgets already moved. Slider and ScrollBar feed it from follow(), which a press calls
 * with true and a drag with false.
 */
#include "engine/ui/slider.h"

#include "engine/ui/pointer.h"
#include "engine/ui/sprite.h"

namespace engine {

REGISTER_CLASS(ProgressBar)
REGISTER_CLASS(Slider)
REGISTER_CLASS(ScrollBar)

// --- ProgressBar

// Before a value changes the foreground for the first time. Copies get the track with the other fields.
void ProgressBar::measure() {
  const Widget* drawn = foreground ? foreground.get() : get<Widget>();
  // Once the foreground has been resized, its bounds no longer tell the track, so a known one is
  // kept.
  if (track.width > 0 || !drawn) return;
  const Bounds box = widgetBounds(*drawn->object(), *object(), true, false);
  track = {box.min.x, box.min.y, box.size().x, box.size().y};
}

void ProgressBar::set(float value, bool notify) {
  value = clamp01(value);
  // With 5 steps 0.3 becomes round(1.2) / 4 = 0.25.
  if (steps > 1) value = std::round(value * static_cast<float>(steps - 1)) / static_cast<float>(steps - 1);
  if (value == value_) return;
  value_ = value;
  refresh();
  if (notify) changed();
}

void ProgressBar::refresh() {
  auto* image = dynamic_cast<ImageWidget*>(foreground.get());
  if (image && image->mode() == ImageMode::Filled)
    image->setFill(value_);
  else
    cover(inverted ? 1 - value_ : 0, inverted ? 1 : value_);
  moveThumb(inverted ? 1 - value_ : value_);
}

void ProgressBar::cover(float from, float to) {
  if (!foreground || foreground->object() == object() || !foreground->object()->parent()) return;
  const auto place = [=](float start, float length, float& low, float& size) {
    size = std::round(length * (to - from));
    // A piece that reaches the end is laid from there, so that rounding opens no gap: 0.5 to 1 of
    // 101 units is 51 long and begins at 50.
    low = to >= 1 ? start + length - size : start + length * from;
  };
  measure();
  Rect part = track;
  if (vertical)
    place(track.y, track.height, part.y, part.height);
  else
    place(track.x, track.width, part.x, part.width);

  SceneObject& shown = *foreground->object();
  foreground->setSize(roundHalfEven(part.width), roundHalfEven(part.height));
  // Measured after the resize, so that the move fits wherever the widget now lies around its
  // object.
  const Rect own = foreground->rect();
  const Affine toBar = betweenSpaces(shown, *object());
  const Vec3 way = Vec3{part.x, part.y} - toBar * Vec3{own.x, own.y};
  shown.setPosition(shown.position() + betweenSpaces(*object(), *shown.parent()).direction({way.x, way.y}));
}

void ProgressBar::moveThumb(float part) {
  if (!thumb || !thumb->parent()) return;
  measure();
  const Vec2 middle = track.center();
  const Vec3 point =
      betweenSpaces(*object(), *thumb->parent()) * (vertical ? Vec3{middle.x, track.y + track.height * part}
                                                             : Vec3{track.x + track.width * part, middle.y});
  const Vec3& now = thumb->position();
  thumb->setPosition(vertical ? Vec3{now.x, point.y, now.z} : Vec3{point.x, now.y, now.z});
}

// --- Slider

void Slider::onCreated() {
  object()->getOrAdd<TouchArea>();
  Super::onCreated();
}

void Slider::onPress(bool pressed) {
  // onHidden() calls this for a slider nobody holds as well. Only a change gets through, so one
  // hold gives one dragFinished.
  if (std::exchange(isHeld_, pressed) == pressed) return;
  if (pressed)
    follow(true);
  else
    dragFinished();
}

void Slider::onHidden() { onPress(false); }
void Slider::onDrag(Vec2) { follow(false); }
void Slider::follow(bool) { set(partUnderPointer()); }

float Slider::partUnderPointer() const {
  const Vec2 point = pointer::pointOn(*object(), pointer::current().position);
  const float part = vertical ? (point.y - track.y) / track.height : (point.x - track.x) / track.width;
  return clamp01(inverted ? 1 - part : part);
}

// --- ScrollBar

static constexpr float kSmallestThumb = 0.08f;  // of the bar; a finger must find it

void ScrollBar::setSize(float size) {
  size = clamp(size, kSmallestThumb, 1);
  if (size == size_) return;
  size_ = size;
  refresh();
}

void ScrollBar::refresh() {
  const float start = value_ * (1 - size_);
  if (vertical != inverted)
    cover(1 - start - size_, 1 - start);
  else
    cover(start, start + size_);
}

void ScrollBar::follow(bool begins) {
  const float part = vertical ? 1 - partUnderPointer() : partUnderPointer();
  const float start = value_ * (1 - size_);
  // A press on the thumb keeps the spot it hit; one beside it takes the thumb by its middle.
  if (begins) grip_ = part >= start && part <= start + size_ ? part - start : size_ * 0.5f;
  // The inverse of start in refresh(): with size 0.2, grip 0.1 and the pointer at 0.5, 0.4 / 0.8
  // gives 0.5. A thumb that fills the bar would divide by 0.
  if (size_ < 1) set((part - grip_) / (1 - size_));
}

}  // namespace engine

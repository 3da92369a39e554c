/*
 * Turns pointer events into a button's state, its look and its hooks. The events set isHovered_,
 * isPressed_ and isInside_; update() derives the state from them and setState() dresses the
 * target. own_ is the look without any state and shown_ the one last put on, so a difference
 * between widget and shown_ is a change made by others.
 */
#include "engine/ui/button.h"

#include "engine/ui/pointer.h"

namespace engine {

REGISTER_CLASS(Button)

void Button::onCreated() {
  object()->getOrAdd<TouchArea>();
  if (!target) target = get<Widget>();
  // Both start alike, so that the first keepChanges() finds no change by others.
  if (!own_.known) own_ = shown_ = currentLook();
  setState(enabled() ? State::Normal : State::Disabled);
}

void Button::onEnabled(bool) { update(); }

void Button::onHidden() {
  cancelLater(&Button::completeHold);
  // Cleared before the hooks run, so that a press or hover ends once: a later onPress(false) or
  // onHover(false) finds nothing to end.
  const bool wasPressed = std::exchange(isPressed_, false), wasHovered = std::exchange(isHovered_, false);
  update();
  if (wasPressed) released();
  if (wasHovered) left();
}

// --- The pointer

void Button::onHover(bool over) {
  if (isHovered_ == over) return;
  isHovered_ = over;
  update();
  (over ? hovered : left)();
}

void Button::onPress(bool down) {
  if (!down && !isPressed_) return;  // its end came when it was hidden or locked
  isPressed_ = isInside_ = down;
  cancelLater(&Button::completeHold);
  if (down && !held.empty()) callLaterUnscaled(&Button::completeHold, holdTime);
  update();
  (down ? pressed : released)();
}

// It looks pressed again, but a hold cancelled by leaving starts anew only with the next press.
void Button::onDragOver() {
  isInside_ = isPressed_;
  update();
}

void Button::onDragOut() {
  isInside_ = false;
  cancelLater(&Button::completeHold);
  update();
}

void Button::onClick() { clicked(); }

void Button::completeHold() {
  pointer::useUpClick(object());
  held();
}

// --- Looks

void Button::update() {
  // The order decides: disabled goes before pressed, and pressed before hover. A press dragged
  // outside falls back to the latter two looks.
  const State state = !enabled()                ? State::Disabled
                      : isPressed_ && isInside_ ? State::Pressed
                      : isHovered_              ? State::Hover
                                                : State::Normal;
  if (state != state_) setState(state);
}

void Button::setNormalSprite(std::string name) {
  keepChanges();
  own_.sprite = std::move(name);
  setState(state_);
}

Button::Look Button::currentLook() const {
  const auto* sprite = dynamic_cast<const Sprite*>(target.get());
  return {true, target ? target->color() : Color{}, sprite ? sprite->spriteName() : std::string(),
          object()->scale()};
}

// What others changed since is part of the widget itself.
void Button::keepChanges() {
  const Look now = currentLook();
  // Each part is compared by itself: if others fade alpha from 1 to 0.5 during a hover, own_ takes
  // the new alpha but not the hover's tint in red, green and blue.
  const auto keep = [](const auto& now, const auto& shown, auto& own) {
    if (now != shown) own = now;
  };
  keep(now.color.r, shown_.color.r, own_.color.r);
  keep(now.color.g, shown_.color.g, own_.color.g);
  keep(now.color.b, shown_.color.b, own_.color.b);
  keep(now.color.a, shown_.color.a, own_.color.a);
  keep(now.sprite, shown_.sprite, own_.sprite);
  keep(now.scale, shown_.scale, own_.scale);
}

void Button::setState(State state) {
  keepChanges();
  state_ = state;
  // Starts from own_ each time, so tints don't pile up: 0.8 under a hover of 0.5 shows 0.4, and
  // Normal brings back 0.8. keepChanges() has to run before, while shown_ is still what was last
  // put on.
  shown_ = own_;
  const auto wear = [this](const Color& color, const std::string& sprite) {
    shown_.color = own_.color * color;
    if (!sprite.empty()) shown_.sprite = sprite;
  };
  if (state == State::Hover) wear(hoverColor, hoverSprite_);
  if (state == State::Disabled) wear(disabledColor, disabledSprite_);
  if (state == State::Pressed) {
    wear(pressedColor, pressedSprite_);
    shown_.scale = {own_.scale.x * pressedScale, own_.scale.y * pressedScale, own_.scale.z};
  }
  if (target) target->setColor(shown_.color);
  if (auto* sprite = dynamic_cast<Sprite*>(target.get())) sprite->setSpriteName(shown_.sprite);
  object()->setScale(shown_.scale);
}

}  // namespace engine

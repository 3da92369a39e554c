#pragma once
// Button: calls its operations when it is clicked, and looks hovered, pressed or locked.
//
// Locked means disabled: setEnabled(false). A locked button keeps its place and takes the touch, but nothing
// is called. Press and hold: `pressed` at the start, `held` once after holdTime, `released` at the end in any
// case; a completed hold is no click any more.
//
// The looks lie over what the widget has by itself: whoever changes its colour or picture meanwhile changes
// what comes back.

#include "engine/object/component.h"
#include "engine/ui/sprite.h"

namespace engine {

class Button : public Component {
  CLASS(Button, Component)

  enum class State { Normal, Hover, Pressed, Disabled };

  Event<> clicked;
  Event<> hovered;
  Event<> left;  // the pointer went away
  Event<> pressed;
  Event<> released;  // also when the pointer left before it went up, and when a list took the drag
  Event<> held;

  float holdTime = 0.5f;  // seconds of unscaled time; only counts where something is to be called

  Ref<Widget> target;  // gets the colours and pictures; none: the widget on this object
  Color hoverColor{1, 1, 1, 1};
  Color pressedColor{0.8f, 0.8f, 0.8f, 1};
  Color disabledColor{0.5f, 0.5f, 0.5f, 1};
  float pressedScale = 1;

  void setNormalSprite(std::string name);
  State state() const { return state_; }
  bool isHeld() const { return state_ == State::Pressed; }

  void onCreated() override;
  void onHidden() override;
  void onEnabled(bool enabled) override;
  void onHover(bool over) override;
  void onPress(bool pressed) override;
  void onClick() override;
  void onDragOver() override;
  void onDragOut() override;

 protected:
  virtual void setState(State state);

  std::string hoverSprite_;  // empty: as normal
  std::string pressedSprite_;
  std::string disabledSprite_;
  State state_ = State::Normal;

 private:
  struct Look {
    bool known = false;
    Color color;
    std::string sprite;
    Vec3 scale;
    FIELDS(known, color, sprite, scale)
  };
  Look currentLook() const;
  void keepChanges();
  void update();
  void completeHold();

  bool isPressed_ = false;
  bool isInside_ = false;  // the pointer that pressed it is still on it
  bool isHovered_ = false;
  Look own_;    // without any state
  Look shown_;  // as this button set it last

 public:
  // The last two are for copies of a living button; content leaves them out.
  FIELDS(clicked, hovered, left, pressed, released, held, holdTime, target, hoverColor, pressedColor,
         disabledColor, pressedScale, (hoverSprite_, "hoverSprite"), (pressedSprite_, "pressedSprite"),
         (disabledSprite_, "disabledSprite"), (own_, "ownLook"), (shown_, "shownLook"))
};

}  // namespace engine

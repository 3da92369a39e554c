#pragma once
// Button: calls its operations when it is clicked, and looks hovered, pressed or locked.
//
// Locked means disabled: setEnabled(false). A locked button keeps its place and takes the touch, but nothing
// is called. Holding longer than holdTime calls `held` once; that touch is no click any more.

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
  Event<> released;  // also when the pointer left before it went up
  Event<> held;

  float holdTime = 0.5f;  // seconds of unscaled time; only counts where something is to be called

  Ref<Widget> target;  // gets the colours and pictures; none: the widget on this object
  Color hoverColor{1, 1, 1, 1};
  Color pressedColor{0.8f, 0.8f, 0.8f, 1};
  Color disabledColor{0.5f, 0.5f, 0.5f, 1};
  float pressedScale = 1;

  const std::string& normalSprite() const { return normalSprite_; }
  void setNormalSprite(std::string name);
  State state() const { return state_; }
  bool isHeld() const { return state_ == State::Pressed; }

  void onCreated() override;
  void onShown() override;
  void onHidden() override;
  void onFrame() override;
  void onHover(bool over) override;
  void onPress(bool pressed) override;
  void onClick() override;
  void onDragOver() override;
  void onDragOut() override;

 protected:
  virtual void setState(State state);

  std::string normalSprite_;
  std::string hoverSprite_;  // empty: as normal
  std::string pressedSprite_;
  std::string disabledSprite_;
  State state_ = State::Normal;

 private:
  Color normalColor_;
  bool normalKnown_ = false;
  double pressedAt_ = 0;
  bool holdPending_ = false;

 public:
  FIELDS(clicked, hovered, left, pressed, released, held, holdTime, target, hoverColor, pressedColor,
         disabledColor, pressedScale, (normalSprite_, "normalSprite"), (hoverSprite_, "hoverSprite"),
         (pressedSprite_, "pressedSprite"), (disabledSprite_, "disabledSprite"))
};

}  // namespace engine

#pragma once
// EnterKey: beside a button that answers a question or leads on. Enter and Space press it whenever a finger
// could. In a fight Space is the dash, so only a press counts that begins when the screen has opened.

#include "core/prelude.h"

class EnterKey : public Component {
  CLASS(EnterKey, Component)

  bool WithEscape = false;  // there is no other way than on
  FIELDS(WithEscape)

  void onShown() override { isNew_ = true; }
  void onFrame() override;

 private:
  bool isOpening() const;
  bool isWithinReach() const;  // nothing lies over it

  bool isNew_ = true;  // what was pressed in this frame was meant for something else
};

#pragma once
// PlayDevice: keyboard, game pad or touch screen in a beginner's hands. It feeds the program the events that
// the device would send.

#include <memory>

#include "core/input/BaseCustomInput.h"
#include "engine/play/hands.h"

class PlayDevice {
 public:
  using eKeyKind = BaseCustomInput::eKeyKind;
  static std::unique_ptr<PlayDevice> Make(engine::PlayedWith which);

  virtual ~PlayDevice() = default;
  virtual void Walk(engine::Vec2 way) = 0;  // to the right and ahead, 1 long; none stands still
  virtual void Hold(eKeyKind key, bool down) = 0;
};

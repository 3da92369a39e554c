#pragma once
// Whoever plays the game in place of a script, where keys pressed at fixed times wouldn't do. The game
// provides them, since only it knows how it is played.

#include "engine/text/enum_names.h"

namespace engine {

class Hands {
 public:
  virtual ~Hands() = default;  // lets all keys go
  virtual void play() = 0;     // once a frame
};

// What a script, and whoever helps it, plays with.
ENUM(PlayedWith, int32_t, Keys, Pad, Fingers)  // keys: and the mouse

}  // namespace engine

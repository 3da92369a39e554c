#pragma once
// Plays frames as the engine does, but for drawing.

#include <functional>

namespace engine {

// `arrivals` brings what a frame begins with, such as input.
void playFrame(float seconds = 1.0f / 60, const std::function<void()>& arrivals = {});

}  // namespace engine

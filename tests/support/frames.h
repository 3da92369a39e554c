#pragma once
// Plays frames as the engine does, but for input and drawing.

namespace engine {

void playFrame(float seconds = 1.0f / 60);

}  // namespace engine

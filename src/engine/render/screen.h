#pragma once
// The window or device screen: its size, its mode, and pictures of it. Everything works without a display
// too.

#include <cstdint>
#include <optional>
#include <string>

#include "engine/math/math.h"
#include "engine/render/image.h"

namespace engine {
class RenderTexture;
}

namespace engine::screen {

// Borderless and FullScreen both cover the display without changing its own mode: a smaller picture is scaled
// up.
enum class Mode { Windowed, Borderless, FullScreen };

int32_t width();  // of the picture, in pixels
int32_t height();
Vec2 displaySize();  // of the whole display that the window lies on, in pixels; without a window the
                     // picture's

// Takes effect at once: every onScreenResized hook runs inside the call.
void setResolution(int32_t width, int32_t height, Mode mode);
Mode mode();

void setTargetFrameRate(int32_t framesPerSecond);
int32_t targetFrameRate();
void setQualityLevel(int32_t level);  // 0 to 2
int32_t qualityLevel();
void keepAwake(bool awake);

// What the screen shows, drawn for this call when nothing drew it yet. Empty where nothing can draw.
std::optional<Image> capture();

// --- For the drawing code
RenderTexture& picture();                    // what cameras without a target of their own draw into
void draw();                                 // lets every shown camera draw
void follow(int32_t width, int32_t height);  // the player gave the window another size

}  // namespace engine::screen

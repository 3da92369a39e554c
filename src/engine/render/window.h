#pragma once
// The program's window.
//
// Cameras draw the screen's picture, whose size screen.h tells, and swap() puts it into the window, scaled
// where the two differ. Without a window the same picture is drawn off screen, from the first time on that
// something asks for one; until then no graphics driver is touched.

#include <cstdint>
#include <string>

#include "engine/math/math.h"
#include "engine/render/screen.h"

namespace engine::window {

// Size of the screen's picture, in pixels. False, with a line in the log, where there is no display.
bool open(const std::string& title, int32_t width, int32_t height);
bool isOpen();
// After open() has failed: tells the player in a box of the system's when the graphics driver is to blame.
bool explain(const std::string& title);
void close();  // with everything that lies on the graphics card

// Once a frame: draw() follows the size that the player gave the window, then lets every camera draw; swap()
// shows it, after the routines that wait for the end of the frame. Without a window both do nothing.
void draw();
void swap();

// Events come in the window's own units, from its upper left corner. These are not pixels on every device.
Vec2 size();
Vec2 displaySize();         // in pixels
Vec2 toScreen(Vec2 point);  // in pixels of the screen, from its lower left corner

// What screen::setResolution does to the window.
void show(int32_t width, int32_t height, screen::Mode mode);

}  // namespace engine::window

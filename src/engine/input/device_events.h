#pragma once
// The devices behind the input of a frame: keyboard, mouse, touch screen and game pad, as the system reports
// them. Of several game pads the one that was used last plays; when it goes another takes its place.
//
// pump() comes once a frame, before inputSource::beginFrame(). Without a window nothing ever arrives.

#include <cstdint>
#include <optional>
#include <string>

namespace engine::inputDevices {

// What concerns the program and not the player's figure.
struct News {
  bool quit = false;            // the window was closed, or the system ends the program
  bool resized = false;         // the window has another size
  std::optional<bool> focused;  // the program came to the front or lost it
  std::optional<bool> paused;   // a phone took the program off the screen or brought it back
};

bool hasWindow();
void open();  // once the window stands
// While a script plays, the devices are listened to but not passed on.
News pump(bool passOn = true);
void close();

// What the player's keyboard writes with the key of that code; none where it is no letter that the game
// shows.
std::string printedOn(int32_t code);

}  // namespace engine::inputDevices

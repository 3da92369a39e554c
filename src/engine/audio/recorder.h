#pragma once
// The recorder: in place of a device it writes what would be heard into a sound file, by the clock of the
// game, so also of a program that runs as fast as it can. The file ".txt" beside it tells at which second
// what began. A file that is there already goes on, as a restarted program does.

#include <string>
#include <string_view>

namespace engine::recorder {

void askFor(const std::string& file);  // before the engine's start
bool start();                          // false when nobody asked; else the loudspeaker is open, in memory
void step();                           // once a frame
void note(std::string_view what);      // beside the sounds; nothing while none is recorded
bool isOn();
void stop();

}  // namespace engine::recorder

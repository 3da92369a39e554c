#pragma once
// What becomes of the settings' file, for those who answer to the player: it can be damaged, in use, or on a
// full disk.
//
// Each checkpoint brings "<name>.copy" up to date. When the file is found damaged, it is renamed to
// "<name>.damaged" with the next free number, and the copy takes its place.

#include <functional>

namespace engine::settings {

// Writes the running batch now. False when the disk doesn't take it: then its changes are undone, so that all
// values are those of its begin. Inside another batch it writes nothing and gives true.
bool storeBatch();

// `tell` is called for each batch that was undone, and when other changes can't be written; for these only
// once until writing works again. While it gives false, because nobody can be told, it is called every frame.
void setFailureHandler(std::function<bool()> tell);

enum class Found {
  Sound,
  Repaired,  // it was damaged, and is again as it was at the last checkpoint
  Lost,      // it was damaged and had no sound copy: everything starts anew
  InUse,     // the program runs already
  Unusable,  // its folder can't be written
};
Found found();    // by the last open(); Sound once the player was told
bool isUsable();  // not when it is in use or unusable: then nothing will be stored
void playerWasTold();

}  // namespace engine::settings

#pragma once
// Plays notes into a sound file, so that simple sounds and tunes are content that people can read and change.
// content/README.md tells how they are written.

#include <string>

#include "engine/text/json.h"
#include "problems.h"

namespace pack {

// The bytes of a FLAC file; empty, with the problems told, when something in `json` can't be played.
std::string makeTune(const engine::Json& json, const std::string& file, Problems& problems);

}  // namespace pack

#pragma once
// The folder "patch" beside the bundles: laid out as a patch server is, so that the game on a developer's
// machine starts as a player's does, with file:// addresses. Copied to a web server it is one.
//
//   version.json  live/server.json  live/aos/patch.json  live/aos/ui ...
//
// A package's version follows from its bytes, so it changes when and only when they do.

#include <string>
#include <vector>

#include "library.h"

namespace pack {

// The bundles lie in `output`; `clientVersion` is that of the build that the server lets in. False when
// something can't be written.
bool writePatchFolder(const std::string& output, const std::vector<std::string>& bundles,
                      const std::string& clientVersion);

// Pictures that game servers announce lie there, too, under the names by which the program fetches them.
bool writeAnnouncedPictures(const std::string& output, const std::vector<std::unique_ptr<Item>>& pictures);

}  // namespace pack

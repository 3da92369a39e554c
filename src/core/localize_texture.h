#pragma once
// Pictures that hold text lie in a bundle once per language: "Title-ENG.png" beside "Title.png". Builds for
// Japan have the plain ones.

#include <string>
#include <string_view>

#include "engine/ui/sprite.h"

namespace GameSupport {

std::string LocalizeTexturePath(std::string path, bool blocalize);
void LoadLocalizeTexture(engine::Picture* texture, std::string_view bundleName, std::string path,
                         bool blocalize);

}  // namespace GameSupport

#pragma once
// A real font, for tests that measure or draw texts.

#include "engine/ui/font.h"

namespace engine {

Font* testFont();  // the same one each time: Noto Sans CJK, regular and bold
std::unique_ptr<Asset> openTestFont(std::string_view json);  // files are named by their path

}  // namespace engine

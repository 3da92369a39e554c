#pragma once
// A shell takes much of what people call their folders for something else.

#include <string>

#include "engine/text/text.h"

namespace engine {

inline std::string shellWord(const std::string& text) { return "'" + replaceAll(text, "'", R"('\'')") + "'"; }

}  // namespace engine

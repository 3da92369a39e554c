#pragma once
// Makes motions of short texts: where hips, hands, feet and the weapon are at some moments. What lies between
// them, and how arms and legs bend to get there, is worked out here. content/README.md tells how they are
// written.

#include <functional>
#include <string>
#include <vector>

#include "problems.h"

namespace pack {

struct MadeMotion {
  std::string name;
  int32_t line;
  std::string bytes;  // as engine/model/motion.h reads them
};

// `readText` gives the text of a figure, whose bones are moved, by its name; empty when there is none.
std::vector<MadeMotion> makeMotions(const std::string& text, const std::string& file,
                                    const std::function<std::string(const std::string&)>& readText,
                                    Problems& problems);

}  // namespace pack

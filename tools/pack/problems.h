#pragma once
// What is wrong with the content, as a person needs to read it: "content/ui/Popup.template.json:12: what".

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/text/format.h"

namespace pack {

struct Problem {
  std::string file;
  int32_t line = 0;  // 0: the whole file
  std::string what;
  auto operator<=>(const Problem&) const = default;

  std::string text() const {
    return line > 0 ? fillIn("{0}:{1}: {2}", file, line, what) : fillIn("{0}: {1}", file, what);
  }
};

using Problems = std::vector<Problem>;

}  // namespace pack

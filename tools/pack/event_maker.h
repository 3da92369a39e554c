#pragma once
// Makes the event files of units: of "Velsa_G.events.json" and the controller "Velsa_G" come "Velsa_G.bytes"
// and "Velsa_G_snd.bytes". content/README.md tells how the text is written.

#include <deque>
#include <functional>
#include <string>

#include "library.h"

namespace pack {

struct EventText {
  std::string bundle;
  std::string name;  // the unit's
  std::string file;  // as people call it
  engine::Json json;
};

// When the library has everything that events may name. `hasEffect` tells whether hits can have that number.
void makeEvents(const std::deque<EventText>& texts, const std::function<bool(int32_t)>& hasEffect,
                Library& library, Problems& problems);

}  // namespace pack

#pragma once
// Makes the short calls of fights out of how people greet: the same voice with other notes, so that a new
// hero who greets can also shout. content/README.md tells how calls are written.

#include <string>
#include <vector>

#include "engine/text/json.h"
#include "problems.h"

namespace pack {

struct NamedTune {
  std::string name;
  engine::Json tune;
};

// Those of all who have a tune called like `kGreeting` ends, in their order.
constexpr std::string_view kGreeting = "_Greetings_1";
std::vector<NamedTune> makeCalls(const engine::Json& calls, const std::vector<NamedTune>& greetings,
                                 const std::string& file, Problems& problems);

}  // namespace pack

/*
 * Hands each object a slot and a generation number, by which Refs can tell whether it still lives.
 */
#include "engine/object/ref.h"

#include <vector>

namespace engine {

namespace {

struct LiveTable {
  std::vector<uint32_t> generations{0, 0};
  std::vector<uint32_t> free{1};
};

// Never destroyed: statics of other files still read Refs while the process ends.
LiveTable& table() {
  static LiveTable& table = *new LiveTable;
  return table;
}

}  // namespace

namespace detail {
static const uint32_t noGenerations[1] = {0};
const uint32_t* liveGenerations = noGenerations;
}  // namespace detail

Object::Object() {
  LiveTable& t = table();
  if (t.free.empty()) {
    t.free.push_back(static_cast<uint32_t>(t.generations.size()));
    t.generations.push_back(0);
  }
  liveId_.slot = t.free.back();
  t.free.pop_back();
  // Odd means alive, even dead: slot 1 goes to 1 for its first object, to 2 when that retires and
  // to 3 for the next, so old Refs still read as none.
  liveId_.generation = ++t.generations[liveId_.slot];
  // Growing may have moved the array.
  detail::liveGenerations = t.generations.data();
}

Object::~Object() { retire(); }

void Object::retire() {
  if (!isAlive()) return;
  LiveTable& t = table();
  ++t.generations[liveId_.slot];
  t.free.push_back(liveId_.slot);
}

}  // namespace engine

/*
 * Bones live in one flat list where an index is the handle and a parent is an index into the same
 * list. Reading a line looks the parent up by name, then moves a bone of that name or appends a
 * new one, and does the same for a missing twin. Indexes stay valid because bones are never
 * removed or reordered here.
 */
#include "skeleton.h"

using namespace engine;

namespace pack {

constexpr std::string_view kPrefix = "Bip001 ";

std::string otherSide(std::string name) {
  const size_t at = name.starts_with(kPrefix) ? kPrefix.size() : 0;
  // The space belongs to the test, so a name like "Leg" is not taken for a left side. For "Bip001
  // L Hand", at is 7 and only that letter changes.
  if (const std::string_view side = std::string_view(name).substr(at, 2); side == "L " || side == "R ")
    name[at] = side == "L " ? 'R' : 'L';
  return name;
}

int32_t Skeleton::find(std::string_view name) const {
  for (size_t i = 0; i < bones.size(); ++i)
    if (const std::string_view own = bones[i].name;
        own == name || (own.starts_with(kPrefix) && own.substr(kPrefix.size()) == name))
      return static_cast<int32_t>(i);
  return -1;
}

Vec3 Skeleton::placeInParent(size_t bone) const {
  const int32_t parent = bones[bone].parent;
  return parent < 0 ? bones[bone].place : bones[bone].place - bones[static_cast<size_t>(parent)].place;
}

int32_t Skeleton::add(std::string name, const Vec3& place, int32_t parent) {
  if (const int32_t known = find(name); known >= 0) {
    // A known bone keeps its index and its parent; the parent given here is ignored.
    bones[static_cast<size_t>(known)].place = place;
    return known;
  }
  bones.push_back({std::move(name), parent, place});
  return static_cast<int32_t>(bones.size()) - 1;
}

int32_t Skeleton::read(TextLines& line) {
  const std::string name = line.name();
  const Vec3 place = line.vec3();
  std::string on;
  // The parent's name may have several words, so they are joined again with single spaces up to
  // "swing" or the end.
  if (line.take("on"))
    while (!line.atEnd() && line.peek() != "swing") on += (on.empty() ? "" : " ") + std::string(line.word());
  const int32_t parent = on.empty() ? -1 : find(on);
  if (!on.empty() && parent < 0) {
    line.fail(fillIn("there is no bone \"{0}\" yet", on));
    return -1;
  }
  const int32_t index = add(name, place, parent);
  // A twin that exists already keeps its place. A new one at x -.13 gets x .13, and hangs on the
  // other side's parent, or on the same one if that has no side.
  if (const std::string twin = otherSide(name); twin != name && find(twin) < 0)
    add(twin, {-place.x, place.y, place.z}, on.empty() ? -1 : find(otherSide(on)));
  return index;
}

}  // namespace pack

#pragma once
// Skeleton: the bones of figures at rest, where no bone is turned and all places are the figure's. Figures
// give them shapes, motions turn them.
//
//   bone Bip001 L UpperArm -.13 1.03 0 on Bip001 Spine1
// A bone "Bip001 L ..." also makes its twin "Bip001 R ..." on the other side. Parents come first. Texts may
// leave out "Bip001 ": "L Hand", "Head".

#include <string>
#include <string_view>
#include <vector>

#include "text_lines.h"

namespace pack {

struct Skeleton {
  struct Bone {
    std::string name;
    int32_t parent = -1;
    engine::Vec3 place;
  };
  std::vector<Bone> bones;

  int32_t find(std::string_view name) const;  // -1 for none
  engine::Vec3 placeInParent(size_t bone) const;
  // The rest of a line behind "bone"; gives the index of the bone, that of the left one for twins, or -1 with
  // the problem told. One of the same name is moved.
  int32_t read(TextLines& line);
  int32_t add(std::string name, const engine::Vec3& place, int32_t parent);
};

// "L Hand" for "R Hand" and the other way round, with or without "Bip001 "; others as they are.
std::string otherSide(std::string name);

}  // namespace pack

#pragma once
// What a mesh's bytes hold, for the packer that writes them and the Mesh that reads them; see mesh.h for
// their units.

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"

namespace engine {

struct MeshData {
  struct Corner {
    Vec3 position;
    std::array<int8_t, 4> normal{};    // x, y, z of 127; the last one is free
    std::array<uint8_t, 4> color{};    // red, green, blue, and what the look makes of the last one
    std::array<uint8_t, 4> bones{};    // of the list below
    std::array<uint8_t, 4> weights{};  // together 255; all 0 for a mesh without bones
    std::array<uint8_t, 4> marks{};  // Mark bits, dye region (0 none, 1 to 3), width of the outline, Surface
    std::array<uint16_t, 2> uv{};    // of 65535, rows from the top
  };
  // Face: the drawing of the face is laid over the colour, and uv is the place in one of its expressions.
  // Picture: the texture is the colour, as in models from files.
  enum Mark : uint8_t { Shine = 1, Face = 2, Glow = 4, Metal = 8, Picture = 16 };
  // What a stage is made of. Patterns follow uv, which gives metres along the surface: 0 to 65535 are -128 to
  // 128 m. The fourth part of a stage's colour is the light of the lamps around, 255 for 1.5 times full
  // light.
  enum Surface : uint8_t { Plain, Paving, Water, Lit, Planks, Tiles, Bricks };

  struct Range {
    uint32_t first = 0;  // index
    uint32_t count = 0;
  };
  struct Slot {
    std::string material;  // its name in the model's template
    Range near;
    Range battle;
  };
  struct Bone {
    std::string name;
    Affine fromRest;  // from the model's space at rest into the bone's
  };

  std::vector<Corner> corners;
  std::vector<uint32_t> indices;
  std::vector<Slot> slots;
  std::vector<Bone> bones;  // parents first; at most 128
  Bounds bounds;            // at rest

  std::string bytes() const;
  static bool read(std::string_view bytes, MeshData& into);  // false for anything but what bytes() gave
};

}  // namespace engine

/*
 * Checks that mesh data comes through its bytes unchanged and that reading refuses damaged,
 * shortened, lengthened or inconsistent files.
 */
#include <gtest/gtest.h>

#include <limits>

#include "support/test_meshes.h"

namespace engine {
namespace {

MeshData box() { return boxes({{"Hip", {0, 1, 0}}, {"Head", {0, 2, 0}}}); }

TEST(MeshData, ComesBackAsItWas) {
  const MeshData data = box();
  MeshData read;
  ASSERT_TRUE(MeshData::read(data.bytes(), read));
  EXPECT_EQ(read.bytes(), data.bytes());
  EXPECT_EQ(read.bones.at(1).name, "Head");
  EXPECT_EQ(read.corners.back().position, data.corners.back().position);
  EXPECT_EQ(read.bounds.max, data.bounds.max);
}

TEST(MeshData, AnyDamagedByteIsNoticed) {
  const std::string whole = box().bytes();
  MeshData read;
  for (size_t i = 0; i < whole.size(); ++i) {
    std::string damaged = whole;
    // Flips bit i % 8 of byte i, so the bits take turns.
    damaged[i] = static_cast<char>(damaged[i] ^ (1 << i % 8));
    ASSERT_FALSE(MeshData::read(damaged, read)) << i;
    ASSERT_FALSE(MeshData::read(std::string_view(whole).substr(0, i), read)) << i;
  }
  EXPECT_FALSE(MeshData::read(whole + '\0', read));
}

// Files whose checksum is right and whose numbers aren't.
TEST(MeshData, ForgedNumbersAreRefused) {
  void (*const forgeries[])(MeshData&) = {
      [](MeshData& d) { d.indices[5] = static_cast<uint32_t>(d.corners.size()); },
      [](MeshData& d) { d.slots[0].near.count += 3; },
      [](MeshData& d) { d.slots[0].near.count -= 1; },
      [](MeshData& d) {
        // ~0u + 3 wraps round to 2 in 32 bits, so a check that just adds start and count would
        // take this range for a valid one.
        d.slots[0].battle = {~0u, 3};
      },
      [](MeshData& d) {
        // Here the start is small and the count is huge: 3 + (2^32 - 3) wraps to 0.
        d.slots[0].battle = {3, ~0u - 2};
      },
      [](MeshData& d) { d.corners[3].bones[2] = 2; },
      [](MeshData& d) { d.corners[3].position.y = std::numeric_limits<float>::quiet_NaN(); },
      [](MeshData& d) { d.bones[1].fromRest.shift.x = std::numeric_limits<float>::infinity(); },
      [](MeshData& d) { d.bones.resize(129); },
  };
  for (size_t i = 0; i < std::size(forgeries); ++i) {
    // A fresh box for each forgery, written out by bytes() after the change, so that the checksum
    // matches and the numbers themselves must give it away.
    MeshData data = box(), read;
    forgeries[i](data);
    EXPECT_FALSE(MeshData::read(data.bytes(), read)) << i;
  }
}

}  // namespace
}  // namespace engine

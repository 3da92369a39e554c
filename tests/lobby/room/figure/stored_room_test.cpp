// Poses and lights as the server keeps them: they stay what they were, whoever wrote them.

#include <gtest/gtest.h>

#include "lobby/room/figure/byte_stream.h"
#include "lobby/room/figure/figure_pose.h"
#include "lobby/room/figure/light_pose.h"

using namespace engine;

namespace {

using Bytes = std::vector<uint8_t>;

// Values picked to show rounding: 359.99 lies just below a full turn, and each of the 35 bones has
// other angles. Bone 34 has x = 34 * 9.7 = 329.8.
sSaveData pose() {
  sSaveData pose;
  pose.Pos = {1.5f, 0, -2};
  pose.Rot = {0, 123.4f, 359.99f};
  for (int32_t i = 0; i < 35; ++i) pose.ListBoneSaveData.push_back({{i * 9.7f, i * 3.1f, 350.0f - i}});
  pose.UseDye = true;
  pose.PartsColors = {Color{1, 0.5f, 0}, Color{0, 0, 1}, Color{}};
  return pose;
}

// As earlier versions wrote it: angles in full, or without dye.
Bytes bytesOf(const sSaveData& pose, int32_t version) {
  ByteWriter to;
  to.put(version);
  to.put(pose.Pos);
  if (version < 20) to.put(pose.Rot);
  if (version >= 20) to.putTenths(pose.Rot);
  to.put(static_cast<int32_t>(pose.ListBoneSaveData.size()));
  for (const sBoneSaveData& bone : pose.ListBoneSaveData) {
    // The 16 is the size in bytes of what follows for a bone: three floats of rotation and one of
    // scale.
    if (version < 20) to.put(int32_t{16}), to.put(bone.Rot), to.put(bone.Scale);
    if (version >= 20) to.putTenths(bone.Rot), to.putTenths(bone.Scale);
  }
  // As many bytes as the dye takes in version 22, so a reader that went by length instead of
  // version would find a dye here.
  if (version == 21) to.bytes.insert(to.bytes.end(), 10, 1);  // which nobody reads
  // Moved by hand, since a member of a local object would otherwise be copied.
  return std::move(to.bytes);
}

float between(const Quat& a, const Quat& b) {
  const Quat way = a.inverse() * b;
  return 2 * std::atan2(length(Vec3(way.x, way.y, way.z)), std::abs(way.w)) * 180 / kPi;
}

TEST(StoredPoses, KeepATenthOfADegreeAndTheDye) {
  const Bytes bytes = pose().ToBytes();
  // Version 4, place 12, angles 6 and bone count 4 make 26 bytes. Each bone adds 8, the dye 10: 26
  // + 35 * 8 + 10 = 316, and 36 without bones.
  EXPECT_EQ(bytes.size(), 316u);
  EXPECT_EQ(sSaveData().ToBytes().size(), 36u);
  // One byte says that there is a dye, then come three colours of three bytes. Half of 255 is cut
  // to 127, which is read back as 0.498.
  EXPECT_EQ(Bytes(bytes.end() - 10, bytes.end()), (Bytes{1, 255, 127, 0, 0, 0, 255, 255, 255, 255}));

  const auto read = sSaveData::FromBytes(bytes);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Pos, pose().Pos);
  // 359.99 comes back as 359.9 and not as 360.
  EXPECT_EQ(read->Rot, Vec3(0, 123.4f, 359.9f));
  EXPECT_EQ(read->ListBoneSaveData.size(), 35u);
  EXPECT_EQ(read->ListBoneSaveData[3].Rot, Vec3(29.1f, 9.3f, 347));
  EXPECT_EQ(read->ListBoneSaveData[3].Scale, 1);
  EXPECT_NEAR(read->PartsColors[0].g, 0.498f, 0.001f);
}

// Each save reads the angles off a rotation that was made of the last one's.
TEST(StoredPoses, StandStillHoweverOftenTheyAreSaved) {
  float worst = 0;
  for (int32_t i = 0; i < 4000; ++i) {
    // Angles in tenths of a degree: for i = 4 and step 997 it is 3988 % 3600 = 388, or 38.8
    // degrees. No step shares a factor with 3600, so each axis runs through all tenths.
    const auto angle = [i](int32_t step) { return static_cast<float>(i * step % 3600) / 10; };
    const Quat first = Quat::euler({angle(997), angle(1409), angle(2081)});
    Quat now = first;
    for (int32_t save = 0; save < 20; ++save) {
      sSaveData saved;
      saved.ListBoneSaveData = {{now.toEuler()}};
      now = Quat::euler(sSaveData::FromBytes(saved.ToBytes())->ListBoneSaveData[0].Rot);
    }
    // Compares the twentieth save with the start, not with the one before, so a slow drift counts
    // in full.
    worst = std::max(worst, between(first, now));
  }
  EXPECT_LE(worst, 0.5f);
}

TEST(StoredPoses, AreReadInEachVersion) {
  for (const int32_t version : {19, 20, 21}) {
    const auto read = sSaveData::FromBytes(bytesOf(pose(), version));
    ASSERT_TRUE(read) << version;
    EXPECT_EQ(read->Version, version);
    EXPECT_EQ(read->ListBoneSaveData.size(), 35u);
    EXPECT_NEAR(read->ListBoneSaveData[34].Rot.x, 329.8f, 0.1f);
    EXPECT_FALSE(read->UseDye);
    EXPECT_EQ(read->PartsColors[0], Color());
  }
}

TEST(StoredPoses, AreNoneWhenTheyArentWhole) {
  // Version 21 is missing because its last ten bytes aren't read, so a cut there would leave a
  // whole pose.
  for (const int32_t version : {19, 20, 22}) {
    const Bytes whole = version == 22 ? pose().ToBytes() : bytesOf(pose(), version);
    for (size_t size = 0; size < whole.size(); ++size)
      EXPECT_FALSE(sSaveData::FromBytes(Bytes(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(size))))
          << version << " cut at " << size;
  }
  // Overwrites four bytes of a good pose. At 22, after version, place and angles, lies the bone
  // count; at 4 lies the first float of the place, and 0x7fc00000 is a NaN.
  const auto with = [](size_t at, uint32_t number) {
    Bytes bytes = pose().ToBytes();
    std::memcpy(bytes.data() + at, &number, sizeof number);
    return sSaveData::FromBytes(bytes).has_value();
  };
  EXPECT_FALSE(with(22, 0x7fffffff)) << "more bones than bytes";
  EXPECT_FALSE(with(4, 0x7fc00000)) << "a place that isn't a number";
}

TEST(StoredLights, AreSixteenAtTheMostAndWhole) {
  const LightPose light{{1, 2, 3}, {40, 200, 0}, {1, 0.5f, 0.25f}, 0.8f};
  const Bytes one = LightPose::ToBytes({light});
  ASSERT_EQ(one.size(), 48u);
  const std::vector<LightPose> read = LightPose::FromBytes(one);
  ASSERT_EQ(read.size(), 1u);
  EXPECT_EQ(read[0].Rot, light.Rot);
  EXPECT_EQ(read[0].LightColor, light.LightColor);
  EXPECT_EQ(read[0].Intensity, 0.8f);

  // Every shorter length is tried, from nothing at all up to one byte too few.
  for (size_t size = 0; size < one.size(); ++size)
    EXPECT_TRUE(LightPose::FromBytes(Bytes(one.begin(), one.begin() + static_cast<ptrdiff_t>(size))).empty());
  EXPECT_EQ(LightPose::FromBytes(LightPose::ToBytes(std::vector<LightPose>(16))).size(), 16u);
  // One too many gives no lights at all, not the first sixteen.
  EXPECT_TRUE(LightPose::FromBytes(LightPose::ToBytes(std::vector<LightPose>(17))).empty());
  EXPECT_TRUE(LightPose::FromBytes({0, 0, 0, 0, 1, 0, 0, 0}).empty()) << "never lit";
}

}  // namespace

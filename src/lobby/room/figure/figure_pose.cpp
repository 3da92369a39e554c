#include "lobby/room/figure/figure_pose.h"

#include "lobby/room/figure/byte_stream.h"

using namespace engine;

static constexpr int32_t kInTenths = 20;  // the first version with angles in tenths

std::vector<uint8_t> sSaveData::ToBytes() const {
  ByteWriter to;
  to.put(VERSION);
  to.put(Pos);
  to.putTenths(Rot);
  to.put(static_cast<int32_t>(ListBoneSaveData.size()));
  for (const sBoneSaveData& bone : ListBoneSaveData) {
    to.putTenths(bone.Rot);
    to.putTenths(bone.Scale);
  }
  to.put(UseDye);
  for (const Color& color : PartsColors)
    for (const float part : {color.r, color.g, color.b}) to.put(static_cast<uint8_t>(toInt(part * 255)));
  return std::move(to.bytes);
}

// Before there were tenths, each bone lay behind its length.
static sBoneSaveData oldBone(ByteReader& from) {
  constexpr int32_t kLength = 16;
  if (from.get<int32_t>() != kLength) from.fail();
  const Vec3 rotation = from.getVec3();
  return {rotation, from.get<float>()};
}
static sBoneSaveData bone(ByteReader& from) {
  const Vec3 rotation = from.getVec3Tenths();
  return {rotation, from.getTenths()};
}

std::optional<sSaveData> sSaveData::FromBytes(const std::vector<uint8_t>& bytes) {
  ByteReader from(bytes);
  sSaveData pose;
  pose.Version = from.get<int32_t>();
  const bool isOld = pose.Version < kInTenths;
  pose.Pos = from.getVec3();
  pose.Rot = isOld ? from.getVec3() : from.getVec3Tenths();
  pose.ListBoneSaveData.resize(from.getCount(isOld ? 20 : 8));
  for (sBoneSaveData& next : pose.ListBoneSaveData) next = isOld ? oldBone(from) : bone(from);
  if (pose.Version >= VERSION) {
    pose.UseDye = from.get<uint8_t>() != 0;
    for (Color& color : pose.PartsColors) {
      const auto part = [&] { return static_cast<float>(from.get<uint8_t>()) / 255; };
      color.r = part(), color.g = part(), color.b = part();
    }
  }
  if (!from.isSound()) return {};
  return pose;
}

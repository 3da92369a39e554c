/*
 * Writes poses as bytes and reads them back, in two forms. The server's is short: it begins with a
 * version, keeps angles and scales in tenths, and ends with the dye. The file's has full floats
 * but neither version nor dye. Readers run through to the end and ask only then whether the bytes
 * were sound.
 */
#include "lobby/room/figure/figure_pose.h"

#include "lobby/room/figure/byte_stream.h"

using namespace engine;

// --- In tenths, as the server keeps poses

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

static void readTenths(ByteReader& from, sSaveData& pose) {
  // Three angles and a scale of two bytes each. getCount holds the count against the bytes that
  // are left, so a wrong one fails before the list grows.
  constexpr size_t kBone = 8;
  pose.Pos = from.getVec3();
  pose.Rot = from.getVec3Tenths();
  pose.ListBoneSaveData.resize(from.getCount(kBone));
  for (sBoneSaveData& bone : pose.ListBoneSaveData) {
    bone.Rot = from.getVec3Tenths();
    bone.Scale = from.getTenths();
  }
}

static void readDye(ByteReader& from, sSaveData& pose) {
  pose.UseDye = from.get<uint8_t>() != 0;
  for (Color& color : pose.PartsColors)
    for (float* part : {&color.r, &color.g, &color.b}) *part = static_cast<float>(from.get<uint8_t>()) / 255;
}

// --- With all digits, as files keep them. Each bone lies behind its length.

static constexpr int32_t kBoneLength = 16;

std::string sSaveData::ToFile() const {
  ByteWriter to;
  to.put(Pos);
  to.put(Rot);
  to.put(static_cast<int32_t>(ListBoneSaveData.size()));
  for (const sBoneSaveData& bone : ListBoneSaveData) {
    to.put(kBoneLength);
    to.put(bone.Rot);
    to.put(bone.Scale);
  }
  return {to.bytes.begin(), to.bytes.end()};
}

static void readFull(ByteReader& from, sSaveData& pose) {
  pose.Pos = from.getVec3();
  pose.Rot = from.getVec3();
  pose.ListBoneSaveData.resize(from.getCount(sizeof kBoneLength + kBoneLength));
  for (sBoneSaveData& bone : pose.ListBoneSaveData) {
    // Another length would put all later bones out of step, so the whole pose is refused.
    if (from.get<int32_t>() != kBoneLength) return from.fail();
    bone.Rot = from.getVec3();
    bone.Scale = from.get<float>();
  }
}

// --- Reading

std::optional<sSaveData> sSaveData::FromBytes(const std::vector<uint8_t>& bytes) {
  constexpr int32_t kInTenths = 20;  // the first version of that form
  ByteReader from(bytes);
  sSaveData pose;
  pose.Version = from.get<int32_t>();
  // Versions below 20 have the same body as a file, behind their version number.
  pose.Version < kInTenths ? readFull(from, pose) : readTenths(from, pose);
  // Versions from 20 up to this one end after the bones, and reading on would make them unsound.
  if (pose.Version >= VERSION) readDye(from, pose);
  if (!from.isSound()) return {};
  return pose;
}

std::optional<sSaveData> sSaveData::FromFile(std::string_view bytes) {
  ByteReader from(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
  sSaveData pose;
  readFull(from, pose);
  if (!from.isSound()) return {};
  return pose;
}

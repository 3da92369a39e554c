/*
 * Packs a room's lights into bytes and reads them back, with a version and a count ahead of the
 * lights and the same order of fields on both sides.
 */
#include "lobby/room/figure/light_pose.h"

#include "lobby/room/figure/byte_stream.h"

using namespace engine;

static constexpr int32_t kVersion = 1;
// Three vectors of three floats and one more float: 3 * 12 + 4 = 40 bytes. It must change along
// with the fields.
static constexpr size_t kLightLength = 40;  // of a light
static constexpr size_t kMostLights = 16;   // nobody places more, but bytes can say anything

std::vector<uint8_t> LightPose::ToBytes(const std::vector<LightPose>& lights) {
  ByteWriter to;
  to.put(kVersion);
  to.put(static_cast<int32_t>(lights.size()));
  for (const LightPose& light : lights) {
    to.put(light.Pos);
    to.put(light.Rot);
    to.put(Vec3(light.LightColor.r, light.LightColor.g, light.LightColor.b));
    to.put(light.Intensity);
  }
  return std::move(to.bytes);
}

std::vector<LightPose> LightPose::FromBytes(const std::vector<uint8_t>& bytes) {
  if (bytes.empty() || bytes.front() == 0) return {};  // a room that was never lit
  ByteReader from(bytes);
  from.get<int32_t>();
  std::vector<LightPose> lights(from.getCount(kLightLength));
  if (lights.size() > kMostLights) return {};
  for (LightPose& light : lights) {
    light.Pos = from.getVec3();
    light.Rot = from.getVec3();
    const Vec3 color = from.getVec3();
    light.LightColor = {color.x, color.y, color.z};
    light.Intensity = from.get<float>();
  }
  // All or nothing: bytes that turn out unsound give no lights, even if the first ones were read
  // well.
  return from.isSound() ? lights : std::vector<LightPose>();
}

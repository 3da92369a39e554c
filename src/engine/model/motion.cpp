#include "engine/model/motion.h"

#include <algorithm>
#include <cstring>

#include "engine/asset/asset_reader.h"
#include "engine/math/space.h"
#include "engine/text/format.h"

namespace engine {

REGISTER_ASSET(Motion, &Motion::open)
REGISTER_ASSET(Controller, &Controller::open)

// --- The stored form: a head, then the tracks one after the other, each list behind its length. Rotations
// are four numbers of 16 bits.

namespace {

constexpr std::string_view kHead = "motion1\n";
constexpr float kTurnSteps = 32767;
constexpr uint32_t kMostFrames = 100'000;

class MotionWriter {
 public:
  template <class T>
  void put(const T& value) {
    text.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void put(const std::string& value) {
    put(static_cast<uint32_t>(value.size()));
    text += value;
  }
  template <class T>
  void put(const std::vector<T>& list) {
    put(static_cast<uint32_t>(list.size()));
    for (const T& value : list) put(value);
  }
  void put(const Quat& q) {
    for (const float part : {q.x, q.y, q.z, q.w}) put(static_cast<int16_t>(std::lround(part * kTurnSteps)));
  }
  std::string text;
};

// Whatever lies beyond the end reads as 0 and makes the whole unsound.
class MotionReader {
 public:
  explicit MotionReader(std::string_view bytes) : left_(bytes) {}
  bool sound() const { return sound_; }
  bool atEnd() const { return left_.empty(); }

  template <class T>
  T get() {
    T value{};
    if (left_.size() < sizeof value) return fail(), value;
    std::memcpy(&value, left_.data(), sizeof value);
    left_.remove_prefix(sizeof value);
    return value;
  }
  void get(std::string& into) {
    const auto size = get<uint32_t>();
    if (size > left_.size()) return fail();
    into = left_.substr(0, size);
    left_.remove_prefix(size);
  }
  void get(float& into) {
    into = get<float>();
    if (!std::isfinite(into)) fail();
  }
  void get(Vec3& into) { get(into.x), get(into.y), get(into.z); }
  void get(Quat& into) {
    float parts[4];
    for (float& part : parts) part = get<int16_t>() / kTurnSteps;
    into = normalized(Quat{parts[0], parts[1], parts[2], parts[3]});
  }
  template <class T>
  void get(std::vector<T>& into) {
    const auto size = get<uint32_t>();
    if (size > kMostFrames || size > left_.size()) return fail();  // nothing takes less than a byte
    into.resize(size);
    for (T& value : into) get(value);
  }
  void get(Motion::Track& t) { get(t.bone), get(t.positions), get(t.rotations), get(t.scales); }
  void get(Motion::ValueTrack& t) { get(t.object), get(t.value), get(t.numbers); }

 private:
  void fail() { sound_ = false, left_ = {}; }
  std::string_view left_;
  bool sound_ = true;
};

// Where a moment lies between the values of a track.
struct Between {
  size_t from = 0, to = 0;
  float part = 0;
};
Between between(size_t count, float share) {
  if (count < 2) return {};
  const float at = clamp01(share) * static_cast<float>(count - 1);
  const auto from = std::min(static_cast<size_t>(at), count - 2);
  return {from, from + 1, at - static_cast<float>(from)};
}

}  // namespace

std::string Motion::bytes() const {
  MotionWriter writer;
  writer.text = kHead;
  writer.put(length);
  writer.put(frameRate);
  writer.put(loop);
  writer.put(static_cast<uint32_t>(tracks.size()));
  for (const Track& t : tracks)
    writer.put(t.bone), writer.put(t.positions), writer.put(t.rotations), writer.put(t.scales);
  writer.put(static_cast<uint32_t>(values.size()));
  for (const ValueTrack& t : values) writer.put(t.object), writer.put(t.value), writer.put(t.numbers);
  return std::move(writer.text);
}

std::unique_ptr<Asset> Motion::open(const AssetData& data) {
  if (!data.bytes.starts_with(kHead)) return nullptr;
  MotionReader reader(data.bytes.substr(kHead.size()));
  auto motion = std::make_unique<Motion>();
  reader.get(motion->length);
  reader.get(motion->frameRate);
  motion->loop = reader.get<uint8_t>() != 0;
  reader.get(motion->tracks);
  reader.get(motion->values);
  if (!reader.sound() || !reader.atEnd() || motion->length < 0 || motion->frameRate <= 0) return nullptr;
  return motion;
}

Motion* Motion::make() {
  auto* motion = new Motion;
  motion->owned_ = true;
  return motion;
}

int32_t Motion::trackOf(std::string_view bone) const {
  for (size_t i = 0; i < tracks.size(); ++i)
    if (tracks[i].bone == bone) return static_cast<int32_t>(i);
  return -1;
}

void Motion::placeAt(const Track& track, float seconds, BonePlace& place) const {
  const float share = length > 0 ? seconds / length : 1;
  if (const auto& list = track.positions; !list.empty()) {
    const Between at = between(list.size(), share);
    place.position = lerp(list[at.from], list[at.to], at.part);
  }
  if (const auto& list = track.rotations; !list.empty()) {
    const Between at = between(list.size(), share);
    place.rotation = lerpTurn(list[at.from], list[at.to], at.part);
  }
  if (const auto& list = track.scales; !list.empty()) {
    const Between at = between(list.size(), share);
    place.scale = lerp(list[at.from], list[at.to], at.part);
  }
}

float Motion::numberAt(const ValueTrack& track, float seconds) const {
  if (track.numbers.empty()) return 0;
  const Between at = between(track.numbers.size(), length > 0 ? seconds / length : 1);
  return track.numbers[at.part > 0.999f ? at.to : at.from];
}

// --- Controller

std::unique_ptr<Asset> Controller::open(const AssetData& data) {
  auto controller = std::make_unique<Controller>();
  AssetReader reader(data);
  reader.read(*controller);
  if (const Controller* other = controller->like.get())
    for (const State& s : other->states)
      if (!controller->state(s.name)) controller->states.push_back(s);
  for (const State& s : controller->states)
    if (!s.next.empty() && !controller->state(s.next))
      reader.fail(reader.json()["states"], fillIn("there is no state \"{0}\" to follow {1}", s.next, s.name));
  return controller;
}

const Controller::State* Controller::state(std::string_view wanted) const {
  for (const State& s : states)
    if (s.name == wanted) return &s;
  return nullptr;
}

}  // namespace engine

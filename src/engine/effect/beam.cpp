/*
 * Builds the band from ribs across the line between its ends, each at right angles to that line
 * and to the direction of the eye, and hands them to the canvas. One of three ways is taken:
 * jagged goes first and leaves tile and flow without effect, then comes a single picture over the
 * whole length, then a row of moving pictures.
 */
#include "engine/effect/beam.h"

#include "engine/effect/effect_canvas.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(Beam)

void Beam::reachTo(const Vec3& place) {
  target = nullptr;
  // Kept in the object's space, so the end moves along with the object afterwards.
  end = object()->toWorld().inverse() * place;
}

void Beam::draw(EffectCanvas& canvas) const {
  const Vec3 from = object()->worldPosition(),
             to = target ? target->worldPosition() : object()->toWorld() * end;
  const float whole = length(to - from);
  if (whole <= 0) return;
  static std::vector<EffectCanvas::Rib> ribs;
  ribs.clear();
  const auto add = [&](float part, float along, const Vec3& aside = {}) {
    const Vec3 middle = lerp(from, to, part) + aside;
    const Vec3 side = normalized(cross(to - from, canvas.towardEye(middle))) * (valueAt(widths, part) * 0.5f);
    ribs.push_back({middle - side, middle + side, along, valueAt(colors, part)});
  };

  if (jagged > 0) {  // other corners many times a second
    constexpr float kStep = 0.35f, kTimes = 18;
    const int32_t steps = std::clamp(toInt(whole / kStep), 3, 30);
    // The corners are hashed from this number, so a shape holds for 1/18 of a second; the slot
    // lets beams differ.
    const auto moment = static_cast<uint32_t>(time::now() * kTimes);
    const auto chance = [&](int32_t i, uint32_t axis) {
      uint32_t mixed =
          (moment * 0x9E3779B9u ^ (static_cast<uint32_t>(i) * 3 + axis) * 0x85EBCA6Bu) + liveId().slot;
      mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
      return static_cast<float>((mixed ^ mixed >> 12) & 0xFFFF) / 0x8000 - 1;
    };
    for (int32_t i = 0; i <= steps; ++i) {
      const float part = static_cast<float>(i) / static_cast<float>(steps);
      const bool isEnd = i == 0 || i == steps;
      add(part, part, isEnd ? Vec3{} : Vec3{chance(i, 0), chance(i, 1), chance(i, 2)} * jagged);
    }
    return canvas.band(ribs);
  }
  if (tile <= 0) {
    const auto steps = static_cast<int32_t>(std::max({widths.size(), colors.size(), size_t{2}})) * 2;
    for (int32_t i = 0; i <= steps; ++i) {
      const float part = static_cast<float>(i) / static_cast<float>(steps);
      add(part, part);
    }
    return canvas.band(ribs);
  }

  // Picture after picture, the first and the last one cut.
  constexpr float kMost = 500;
  // A beam 1000 long with a tile of 1 gets pictures of length 2.
  const float length = std::max(tile, whole / kMost);
  const double run = time::now() * flow / length;
  // With length 1, whole 2.5 and run 0.25, at starts at -0.75: the first band covers 0 to 0.25 and
  // shows the picture from 0.75 to 1, the last covers 2.25 to 2.5 and shows it from 0 to 0.25.
  for (auto at = static_cast<float>(run - std::floor(run)) - 1; at * length < whole; ++at) {
    const float first = std::max(at * length, 0.0f), last = std::min((at + 1) * length, whole);
    if (last <= first) continue;
    ribs.clear();
    add(first / whole, first / length - at);
    add(last / whole, last / length - at);
    canvas.band(ribs);
  }
}

}  // namespace engine

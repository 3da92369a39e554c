/*
 * Records the two edges of a moving object in late frames and draws a smooth band through them.
 * onLateFrame() moves the trail's own clock at the effect's speed, adds a point and drops those
 * too old; draw() has smooth() refine the points into a line from head to tail, then makes a rib
 * of each place on it.
 */
#include "engine/effect/trail.h"

#include "engine/effect/effect_canvas.h"
#include "engine/effect/particle_system.h"
#include "engine/math/space.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(Trail)

void Trail::onShown() {
  EffectPart::onShown();
  clear();
}

void Trail::onHidden() {
  EffectPart::onHidden();
  clear();
}

void Trail::onLateFrame() {
  time_ += time::delta() * ParticleSystem::speedAt(*object());
  if (draws) {
    const Affine& place = object()->toWorld();
    add({place * low, place * high, time_});
  }
  if (lifetime <= 0) return;
  // One that is too old stays: the band ends between it and the next.
  while (points_.size() > 1 && points_[1].time < time_ - lifetime) points_.erase(points_.begin());
  if (points_.size() == 1 && points_[0].time < time_ - lifetime) clear();
}

// A long straight way takes two points, and an endless one never takes more than it can hold.
void Trail::add(const Point& point) {
  // The new point replaces the old one, so two neighbours don't share a time.
  if (!points_.empty() && points_.back().time == point.time) points_.pop_back();  // time stands still
  constexpr float kStraight = 0.005f;                                             // metres
  constexpr size_t kMost = 1000;
  const size_t count = points_.size();
  // Only endless trails are thinned; with a lifetime, the times of the points decide colour and
  // tail. The last point goes if the detour over it is below 5 mm at both edges.
  if (count > 1 && lifetime <= 0) {
    const Point &before = points_[count - 2], &last = points_[count - 1];
    const auto isBetween = [](const Vec3& a, const Vec3& b, const Vec3& c) {
      return length(b - a) + length(c - b) - length(c - a) < kStraight;
    };
    if (isBetween(before.low, last.low, point.low) && isBetween(before.high, last.high, point.high))
      points_.pop_back();
  }
  points_.push_back(point);
  if (points_.size() > kMost) points_.erase(points_.begin());
}

// On a smooth line through all four. Only the way counts: a quick start after a rest makes no loop.
Trail::Point Trail::between(const Point& before, const Point& from, const Point& to, const Point& after,
                            float t) {
  const auto smooth = [t](const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d) {
    const Vec3 step = c - b;
    // Takes the direction from the neighbours but the length from this step.
    const auto speedAt = [&step](const Vec3& way) { return normalized(way) * length(step); };
    Vec3 atB = speedAt(c - a), atC = speedAt(d - b);
    // A repeated point marks an end of the line. With both ends repeated, both speeds become
    // `step` and the line is straight. atC has to be settled first, because atB may be made from
    // it.
    if (c == d) atC = a == b ? step : step * 2 - atB;  // the ends bend on as the line does before them
    if (a == b) atB = step * 2 - atC;
    const float t2 = t * t, t3 = t2 * t;
    return b * (2 * t3 - 3 * t2 + 1) + c * (3 * t2 - 2 * t3) + atB * (t3 - 2 * t2 + t) + atC * (t3 - t2);
  };
  return {smooth(before.low, from.low, to.low, after.low),
          smooth(before.high, from.high, to.high, after.high), from.time + (to.time - from.time) * t};
}

// From the head to the tail, which ends between two points.
void Trail::smooth(std::vector<Point>& line) const {
  // Needs at least two points, which draw() makes sure of.
  const double oldest = lifetime > 0 ? time_ - lifetime : points_[0].time;
  line.clear();
  const size_t last = points_.size() - 1;
  for (size_t i = last; i > 0; --i) {
    const Point &to = points_[i], &from = points_[i - 1];
    const Point &after = points_[std::min(i + 1, last)], &before = points_[i > 1 ? i - 2 : 0];
    constexpr float kBend = 7;  // degrees from one part to the next
    const Vec3 way = to.high - from.high;
    const float bend =
        std::max(angleBetween(way, from.high - before.high), angleBetween(after.high - to.high, way));
    // A bend of 35 degrees gives 5 steps; a straight part gives 1.
    const int32_t steps = std::clamp(toInt(bend / kBend), 1, 12);
    for (int32_t step = 0; step < steps; ++step) {
      // Runs from 1 down and stops short of 0, because that place is the next part's 1. The tail
      // is added after the loop.
      const float t = 1 - static_cast<float>(step) / static_cast<float>(steps);
      const Point point = between(before, from, to, after, t);
      if (point.time >= oldest) line.push_back(point);
    }
  }
  const Point &first = points_[0], &second = points_[1];
  // With points at 2 and 3 seconds and the oldest moment at 2.25, the band ends a quarter of the
  // way along. If nothing is too old yet, the clamp puts the end on the first point.
  const double cut = (oldest - first.time) / std::max(second.time - first.time, 1e-6);
  line.push_back(between(first, first, second, second, clamp01(static_cast<float>(cut))));
}

void Trail::draw(EffectCanvas& canvas) const {
  if (points_.size() < 2) return;
  // Both keep their memory between calls, so two threads must not draw trails at once.
  static std::vector<Point> line;
  static std::vector<EffectCanvas::Rib> ribs;
  smooth(line);
  float whole = 0;
  for (size_t i = 1; i < line.size(); ++i) whole += length(line[i].high - line[i - 1].high);
  // A trail at rest has no length to divide by.
  if (whole <= 0) return;

  const bool spans = length(high - low) > 0;
  ribs.clear();
  float gone = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    const Point& point = line[i];
    if (i > 0) gone += length(point.high - line[i - 1].high);
    const float along = gone / whole, width = valueAt(widths, along);
    const float age = lifetime > 0 ? static_cast<float>(time_ - point.time) / lifetime : along;
    EffectCanvas::Rib rib{.along = along, .color = valueAt(colors, age)};
    // With two separate edges, the width pulls the lower one toward the upper: 0.5 leaves half the
    // band. Otherwise the band is `width` wide and turned to the eye.
    if (spans) {
      rib.high = point.high;
      rib.low = point.high + (point.low - point.high) * width;
    } else {
      // From the neighbour before to the one after; at either end the point itself takes the place
      // of the missing one.
      const Vec3 way = line[i > 0 ? i - 1 : 0].high - line[std::min(i + 1, line.size() - 1)].high;
      const Vec3 side = normalized(cross(way, canvas.towardEye(point.high))) * (width * 0.5f);
      rib.high = point.high + side;
      rib.low = point.high - side;
    }
    ribs.push_back(rib);
  }
  canvas.band(ribs);
}

}  // namespace engine

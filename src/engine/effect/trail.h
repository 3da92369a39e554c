#pragma once
// Trail: a band along the way that its object has gone, as behind a blade or something that flies.
//
// It spans the ways of two points of its object, such as the two ends of a blade. Where both are the same, it
// turns to the camera. It narrows along its way, from head to tail, and its colours change with its age.
//
// It begins anew when its object is shown. Whoever puts the object elsewhere clears it, or the band runs from
// the old place to the new one.

#include <vector>

#include "engine/effect/effect_part.h"

namespace engine {

class Trail : public EffectPart {
  CLASS(Trail, EffectPart)

  Vec3 low, high;                   // in the space of its object
  float lifetime = 0.3f;            // seconds; 0: it stays until it is cleared
  std::vector<float> widths{1, 0};  // between two points, parts of their distance, from the high one down
  std::vector<Color> colors{{}, {1, 1, 1, 0}};
  bool draws = true;  // off: nothing is added, and what there is fades
  FIELDS(low, high, lifetime, widths, colors, draws)

  void clear() { points_.clear(); }

  void draw(EffectCanvas& canvas) const override;
  void onShown() override;
  void onHidden() override;
  void onLateFrame() override;

 private:
  struct Point {
    Vec3 low, high;
    double time;  // of its own clock
  };
  static Point between(const Point& before, const Point& from, const Point& to, const Point& after, float t);
  void add(const Point& point);
  void smooth(std::vector<Point>& line) const;

  double time_ = 0;
  std::vector<Point> points_;  // the oldest first
};

}  // namespace engine

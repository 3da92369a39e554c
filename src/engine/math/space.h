#pragma once
// Angles, turns and smooth following in three dimensions. Angles are degrees.
//
// Nothing here gives not-a-number: zero and parallel vectors mean no angle and no turn.

#include "engine/math/math.h"

namespace engine {

float angleBetween(const Vec3& a, const Vec3& b);                       // 0 to 180
float angleBetween(const Quat& a, const Quat& b);                       // 0 to 180
float signedAngle(const Vec3& from, const Vec3& to, const Vec3& axis);  // above 0 as angleAxis turns
float lerpAngle(float from, float to, float t);                         // the short way round
Quat lerpTurn(const Quat& from, const Quat& to, float t);               // the short way, normalised
Quat turnToward(const Quat& from, const Quat& to, float mostDegrees);   // no further than that
Vec3 moveToward(const Vec3& from, const Vec3& to, float most);          // no further than that
Quat turnFromTo(const Vec3& from, const Vec3& to);                      // the shortest one

// A part of the way on the arc between two places as seen from the origin; straight where there is no arc.
Vec3 lerpOnArc(const Vec3& from, const Vec3& to, float t);

// Follows something that moves and comes to rest on it without overshooting, about `time` seconds behind.
// Keep one for each thing that follows: it remembers the speed, also while the goal changes. At time 0 it is
// there at once; a step of 0 seconds changes nothing.
class Follower {
 public:
  float next(float at, float goal, float time, float seconds) {
    return step(at, goal, speed_.x, time, seconds);
  }
  Vec3 next(const Vec3& at, const Vec3& goal, float time, float seconds);
  void rest() { speed_ = {}; }

 private:
  static float step(float at, float goal, float& speed, float time, float seconds);
  Vec3 speed_;
};

Vec3 randomInSphere();  // evenly, within 1 of the origin

// Smooth noise, 0 to 1, with 0.5 at whole numbers.
float perlinNoise(float x, float y);

}  // namespace engine

#pragma once
// Shape: a ball, a box, a cloth ... as a distance from its surface, below 0 inside. Field: shapes that melt
// together, are cut out of each other or keep only what lies in them, in their order.
//
// Distances are in metres. They are exact near a surface and rough far from it, but never grow more than
// kSteepest times as fast as one moves.

#include <memory>
#include <string>
#include <vector>

#include "outline.h"

namespace pack {

constexpr float kSteepest = 1.35f;

class Field;

struct Shape {
  enum class Kind : uint8_t { Ball, Box, Tube, Lathe, Bell, Plate, Over };
  enum class Way : uint8_t { Join, Cut, Keep };
  Kind kind = Kind::Ball;
  Way way = Way::Join;
  float melt = 0.02f;   // how far around the meeting line
  bool onBoth = false;  // its mirror image belongs to it

  // --- Where it is: all but tubes and coverings have a space of their own
  engine::Vec3 center;
  engine::Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};  // its axes in the figure

  // --- What it looks like
  engine::Vec3 half;                  // of a ball or box; of a plate only z counts
  float round = 0;                    // radius of a box's edges; what a bell or a plate is grown by
  float bevel = 0;                    // how fast a plate gets thinner toward its edge
  engine::Vec2 squash{1, 1};          // of lathes and bells, in x and z
  float folds = 0;                    // of lathes and bells, all around; they grow from the top to the foot
  float foldDepth = 0, foldTips = 0;  // how far they stand out and hang down there
  Outline outline;                    // of a lathe or bell radius and height, of a plate x and y
  std::vector<engine::Vec4> knots;    // of a tube: places with the radius there
  float flat = 1;                     // a tube is so thick toward `pressedTo`, a part of its radius
  engine::Vec3 pressedTo;
  float thinnest = 0;                    // of a flat tube
  std::shared_ptr<const Field> covered;  // that an Over lies on,
  float thickness = 0;                   // and how far it stands out

  // --- What moves it; see weights.h
  int32_t bone = -1;
  std::vector<int32_t> chain;  // swinging bones, from its top to its tip, or all around a bell

  // `along` gets how far along a tube, or down a lathe or bell, the place is: 0 to 1.
  float distance(const engine::Vec3& place, float* along = nullptr) const;
  engine::Bounds bounds() const;
  Shape mirrored() const;  // without what moves it

 private:
  float oneSided(const engine::Vec3& place, float* along) const;
  float fromTube(const engine::Vec3& place, float* along) const;
  float fromPlate(const engine::Vec3& inside) const;
  float fromLathe(const engine::Vec3& inside, float* along) const;
};

class Field {
 public:
  std::vector<Shape> shapes;

  float distance(const engine::Vec3& place) const;
  engine::Bounds bounds() const;

  // The same field for places near a point, from only those shapes that matter there. It must not outlive the
  // field.
  class Part {
   public:
    explicit Part(const Field& whole);
    Part near(const engine::Vec3& center, float radius) const;
    float atCenter() const { return atCenter_; }  // the distance there
    float distance(const engine::Vec3& place) const;
    engine::Vec3 slope(const engine::Vec3& place, float step) const;  // points outward

   private:
    Part() = default;
    struct Member {
      const Shape* shape;
      std::shared_ptr<const Part> covered;  // of an Over
      float distance(const engine::Vec3& place) const;
    };
    std::vector<Member> members_;
    float atCenter_ = 0;
  };
};

}  // namespace pack

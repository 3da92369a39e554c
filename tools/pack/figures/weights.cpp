/*
 * Works out which bones move a place by letting the shapes of a field pull at it and adding up the
 * pull on each bone. How near a shape is decides its strength; it then hands its pull to its bone,
 * to links of its chain, or to the field it covers, which goes through the same steps again.
 * Picking the strongest bones uses up the sums, so that comes last.
 */
#include "weights.h"

#include <utility>

using namespace engine;

namespace pack {

namespace {

constexpr float kReach = 0.05f;  // a shape that is so much farther away than the nearest one doesn't pull

class Pulls {
 public:
  explicit Pulls(const Skeleton& skeleton) : skeleton_(skeleton), pulls_(skeleton.bones.size()) {}

  void add(const Vec3& place, const Field& field, float strength) {
    struct Near {
      const Shape* shape;
      float distance, along;
    };
    std::vector<Near> all;
    const Near* nearest = nullptr;
    // Room for all shapes is taken beforehand because nearest points into this list, and a
    // push_back that moved it would leave that pointer dangling.
    all.reserve(field.shapes.size());
    for (const Shape& shape : field.shapes) {
      if (shape.way != Shape::Way::Join) continue;
      Near near{&shape, 0, 0};
      near.distance = shape.distance(place, &near.along);
      all.push_back(near);
      if (!nearest || near.distance < nearest->distance) nearest = &all.back();
    }
    for (const Near& near : all) {
      // Measured from the nearest shape, which so gets 1 however far away it is. One that is 0.025
      // farther gets 0.5, squared 0.25.
      const float pull = std::max(1 - (near.distance - nearest->distance) / kReach, 0.0f);
      if (pull == 0 || !areKin(near.shape->bone, nearest->shape->bone)) continue;
      pullAlong(place, *near.shape, near.along, strength * pull * pull);
    }
  }

  Weights strongest() {
    Weights result;
    std::array<float, 4> shares{};
    float total = 0;
    for (size_t i = 0; i < shares.size(); ++i) {
      const auto most = std::max_element(pulls_.begin(), pulls_.end());
      if (most == pulls_.end() || *most <= 0) break;
      result.bones[i] = static_cast<int32_t>(most - pulls_.begin());
      total += shares[i] = std::exchange(*most, 0.0f);
    }
    if (total <= 0) return result;
    // The first share takes what rounding leaves, so that the sum is 255: two equal pulls give 128
    // to the second and 127 to the first.
    int32_t left = 255;
    for (size_t i = shares.size() - 1; i > 0; --i) {
      result.shares[i] = static_cast<uint8_t>(shares[i] / total * 255 + 0.5f);
      left -= result.shares[i];
    }
    result.shares[0] = static_cast<uint8_t>(left);
    return result;
  }

 private:
  // Shapes of bones that don't hang together don't pull at each other, as two boots side by side.
  bool areKin(int32_t a, int32_t b) const { return a == b || parentOf(a) == b || parentOf(b) == a; }
  int32_t parentOf(int32_t bone) const {
    return bone < 0 ? -2 : skeleton_.bones[static_cast<size_t>(bone)].parent;
  }
  void pull(int32_t bone, float strength) {
    if (bone >= 0) pulls_[static_cast<size_t>(bone)] += strength;
  }

  void pullAlong(const Vec3& place, const Shape& shape, float along, float strength) {
    if (shape.covered) return add(place, *shape.covered, strength);
    if (shape.chain.empty()) return pull(shape.bone, strength);
    const auto count = static_cast<float>(shape.chain.size());
    const auto at = [&shape](float i) { return shape.chain[static_cast<size_t>(i)]; };
    if (shape.kind == Shape::Kind::Bell) {  // between two strips; the upper quarter stays with the body
      const Vec3 away = place - shape.center;
      float turn = std::atan2(away.x / shape.squash.x, away.z / shape.squash.y) / (2 * kPi) * count;
      if (turn < 0) turn += count;
      // Adding count to a tiny negative turn can round to count itself. The last strip then passes
      // a share of 1 on to the next, which wraps round to strip 0.
      const float strip = std::min(std::floor(turn), count - 1), share = turn - strip;
      const float hangs = smoothStep(0, 1, along / 0.25f);
      pull(shape.bone, strength * (1 - hangs));
      pull(at(strip), strength * hangs * (1 - share));
      pull(at(strip + 1 < count ? strip + 1 : 0), strength * hangs * share);
    } else {
      // With four links this runs from 0.25 to 3.5. Halfway along it is 1.875, past the blend
      // between 0.2 and 0.8 of a link, so the third link takes the whole pull.
      const float link = along * (count - 0.75f) + 0.25f, upper = std::min(std::floor(link), count - 1);
      const float share = smoothStep(0, 1, (link - upper - 0.2f) / 0.6f);
      pull(at(upper), strength * (1 - share));
      pull(at(std::min(upper + 1, count - 1)), strength * share);
    }
  }

  const Skeleton& skeleton_;
  std::vector<float> pulls_;  // of each bone
};

}  // namespace

Weights weightsAt(const Vec3& place, const Field& field, const Skeleton& skeleton) {
  Pulls pulls(skeleton);
  pulls.add(place, field, 1);
  return pulls.strongest();
}

}  // namespace pack

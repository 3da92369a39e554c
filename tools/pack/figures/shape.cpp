/*
 * Turns shapes into distances in metres that are below 0 inside, and folds many of them into one.
 * A shape moves the place into its own axes, unless it is a tube or a covering, and hands it to
 * the formula for its kind; a covering asks the field that it lies on. A Field goes through its
 * shapes in order, so a cut or a keep acts only on what came before. Field::Part does the same
 * with fewer shapes near one point, which relies on distances growing no faster than kSteepest.
 */
#include "shape.h"

using namespace engine;

namespace pack {

namespace {

// The distance of an empty field, where each walk over the shapes starts. Cutting from it or
// keeping a part of it leaves it empty.
constexpr float kFar = 1e3f;

// The smaller one, with a soft way over from one to the other.
float melted(float a, float b, float width) {
  if (width <= 0) return std::min(a, b);
  // The bulge is greatest where both are equal, a quarter of the width: 0.005 for a width of 0.02.
  // Once they differ by the width, the plain smaller one is left.
  const float share = std::max(width - std::abs(a - b), 0.0f) / width;
  return std::min(a, b) - share * share * width * 0.25f;
}

// Cutting is the larger of `whole` and -`shape`, keeping the larger of both. Turning the signs
// around lets `melted`, which finds a smaller one, do that too.
float combined(float whole, float shape, Shape::Way way, float width) {
  switch (way) {
    case Shape::Way::Cut: return -melted(-whole, shape, width);
    case Shape::Way::Keep: return -melted(-whole, -shape, width);
    default: return melted(whole, shape, width);
  }
}

// From an ellipsoid, by how much the place would have to shrink to lie on it. Inside, a flat one is nowhere
// deeper than the way out through its flat side.
float fromEllipsoid(const Vec3& place, const Vec3& half) {
  const Vec3 a{place.x / half.x, place.y / half.y, place.z / half.z};
  const Vec3 b{a.x / half.x, a.y / half.y, a.z / half.z};
  const float shrink = length(a), per = length(b), thin = std::min({half.x, half.y, half.z});
  // In the centre the formula below would divide 0 by 0.
  if (per < 1e-5f) return -thin;
  const float away = shrink * (shrink - 1) / per;
  if (shrink >= 1) return away;
  const float across = thin == half.x ? a.x : thin == half.y ? a.y : a.z;
  // The way out along the thinnest axis, in units of its half. For halves 0.1, 0.1, 0.01 and a
  // place 0.05 along x, `away` is -0.05, but the flat side is only 0.01 * 0.866 away, so -0.0087
  // comes out.
  const float face = std::sqrt(1 - shrink * shrink + across * across);
  return std::max(away, -thin * (face - std::abs(across)));
}

float fromBox(const Vec3& place, const Vec3& half, float round) {
  // The box is shrunk by `round` and the result grown by it again, so the edges get round while
  // the faces stay at `half`.
  const Vec3 out{std::abs(place.x) - half.x + round, std::abs(place.y) - half.y + round,
                 std::abs(place.z) - half.z + round};
  const Vec3 outside{std::max(out.x, 0.0f), std::max(out.y, 0.0f), std::max(out.z, 0.0f)};
  return length(outside) + std::min(std::max({out.x, out.y, out.z}), 0.0f) - round;
}

Vec3 flipped(const Vec3& v) { return {-v.x, v.y, v.z}; }

}  // namespace

// --- One shape

float Shape::distance(const Vec3& place, float* along) const {
  // `along` is filled from the shape itself, not from its mirror image, even where the image is
  // nearer.
  const float own = oneSided(place, along);
  return onBoth ? std::min(own, oneSided(flipped(place), nullptr)) : own;
}

float Shape::oneSided(const Vec3& place, float* along) const {
  if (kind == Kind::Tube) return fromTube(place, along);
  if (kind == Kind::Over) return covered->distance(place) - thickness;
  // The axes have to be of length 1 and at right angles, or the results would not be metres.
  const Vec3 away = place - center, inside{dot(away, x), dot(away, y), dot(away, z)};
  if (kind == Kind::Ball) return fromEllipsoid(inside, half);
  if (kind == Kind::Box) return fromBox(inside, half, round);
  if (kind == Kind::Plate) return fromPlate(inside);

  return fromLathe(inside, along);
}

float Shape::fromLathe(const Vec3& inside, float* along) const {
  const float top = outline.points().front().y, foot = outline.points().back().y;
  const float down = clamp01((top - inside.y) / (top - foot + 1e-6f));
  if (along) *along = down;
  // Undoes the squash, so that the outline can be asked with a plain radius. `scale` leads back to
  // metres: a squash of 0.5 gives min(0.75, 0.65) = 0.65, so going along the thin axis changes the
  // distance by at most 1.3 per metre, below kSteepest.
  const float x = inside.x / squash.x, z = inside.z / squash.y;
  const float thin = std::min(squash.x, squash.y);
  float radius = length(Vec2{x, z}), height = inside.y, scale = std::min((1 + thin) / 2, thin * 1.3f);
  if (folds > 0) {
    // Folds fade out within 0.05 of the axis, where the angle jumps about. The place's radius is
    // made smaller and its height larger, which makes the surface stand out and hang down there.
    const float turn = std::atan2(x, z) * folds, share = down * std::min(radius * 20, 1.0f);
    radius -= foldDepth * share * std::cos(turn);
    if (foldTips > 0) {  // points: 1 at a fold's middle, -1 between two
      const float point = 1 - 2 * std::abs(std::remainder(turn, 2 * kPi)) / kPi;
      height += foldTips * share * point;
    }
    // How steeply the folds rise around the axis. With 12 folds 0.02 deep, no tips and a radius of
    // 0.3 it is 0.8 at the foot, and the distance is divided by 1.28 so that it doesn't grow too
    // fast.
    const float steep =
        folds * (foldDepth + foldTips * 2 / kPi) * share / std::max(length(Vec2{x, z}), 0.01f);
    scale /= std::sqrt(1 + steep * steep);
  }
  // An open outline has no inside, so `round` alone gives it a body.
  return (outline.distance(radius, height) - round) * scale;
}

float Shape::fromPlate(const Vec3& inside) const {
  const float side = outline.distance(inside.x, inside.y), face = std::abs(inside.z) - half.z;
  // The outline holds in the middle plane, and the flat face is smaller by half.z * bevel all
  // around: 0.02 for 0.01 and 2.
  if (bevel > 0)
    return std::max(face, (side + std::abs(inside.z) * bevel) / std::sqrt(1 + bevel * bevel)) - round;
  return std::min(std::max(side, face), 0.0f) + length(Vec2{std::max(side, 0.0f), std::max(face, 0.0f)}) -
         round;
}

float Shape::fromTube(const Vec3& place, float* along) const {
  float nearest = kFar, there = 0, radius = 0;
  Vec3 way, from;  // of the nearest piece; from its middle line to the place
  for (size_t i = 1; i < knots.size(); ++i) {
    const Vec4 &a = knots[i - 1], &b = knots[i];
    const Vec3 start{a.x, a.y, a.z}, piece = Vec3{b.x, b.y, b.z} - start, to = place - start;
    const float t = clamp01(dot(to, piece) / (dot(piece, piece) + 1e-12f));
    const Vec3 out = to - piece * t;
    // Compares squares to spare a root for pieces that aren't nearer. `most` has to be checked
    // first, as squaring would lose its sign: at 0 or below, the place is already deeper than this
    // piece can make it.
    const float thick = a.w + (b.w - a.w) * t, square = dot(out, out), most = nearest + thick;
    if (most <= 0 || square >= most * most) continue;  // not nearer
    nearest = std::sqrt(square) - thick, there = static_cast<float>(i - 1) + t, radius = thick, way = piece,
    from = out;
  }
  // Counts pieces, not metres: with five knots, the middle of the second piece is 1.5 / 4 = 0.375.
  // A tube needs two knots at least.
  if (along) *along = there / static_cast<float>(knots.size() - 1);
  if (flat == 1) return nearest;

  const Vec3 middle = place - from;
  // Up to the height of `pressedTo` this points level away from the upright line through it, above
  // that away from the point itself. The part along the tube is then taken out, and if nothing is
  // left the z axis serves.
  const Vec3 pressed = middle - Vec3{pressedTo.x, std::min(middle.y, pressedTo.y), pressedTo.z};
  Vec3 thin = normalized(pressed - way * (dot(pressed, way) / (dot(way, way) + 1e-12f)));
  if (thin == Vec3()) thin = {0, 0, 1};
  const float up = dot(from, thin), across = length(from - thin * up);
  // `thinnest` wins over `flat`: a radius of 0.03 with 0.3 gives 0.009, but 0.012 if that is the
  // thinnest. The width is never less than this.
  const float half = std::max(radius * flat, thinnest), wide = std::max(radius, half);
  return fromEllipsoid({across, up, 0}, {wide, half, 1});
}

Bounds Shape::bounds() const {
  Bounds box;
  const auto add = [&](const Vec3& place, float around) {
    const Vec3 reach{around, around, around};
    for (const Vec3& corner : {place - reach, place + reach}) {
      box.add(corner);
      if (onBoth) box.add(flipped(corner));
    }
  };
  const auto inFigure = [&](const Vec3& p) { return center + x * p.x + y * p.y + z * p.z; };
  switch (kind) {
    // The axes may be turned, so the largest half is taken in each direction.
    case Kind::Ball: add(center, std::max({half.x, half.y, half.z})); break;
    case Kind::Box:
      for (int32_t i = 0; i < 8; ++i)
        add(inFigure({i & 1 ? half.x : -half.x, i & 2 ? half.y : -half.y, i & 4 ? half.z : -half.z}), 0);
      break;
    case Kind::Tube:
      for (const Vec4& knot : knots) add({knot.x, knot.y, knot.z}, knot.w);
      break;
    case Kind::Lathe:
    case Kind::Bell:
      for (const Vec2& p : outline.points())
        for (int32_t i = 0; i < 4; ++i)
          add(inFigure({(i & 1 ? p.x : -p.x) * squash.x, p.y, (i & 2 ? p.x : -p.x) * squash.y}),
              round + std::max(foldDepth, foldTips));
      break;
    case Kind::Plate:
      for (const Vec2& p : outline.points())
        for (const float side : {-half.z, half.z}) add(inFigure({p.x, p.y, side}), round);
      break;
    case Kind::Over: {
      const Bounds inner = covered->bounds();
      // Growing an empty box by its corners would make a box out of nothing.
      if (inner.empty()) break;
      add(inner.min, thickness);
      add(inner.max, thickness);
    }
  }
  return box;
}

Shape Shape::mirrored() const {
  Shape other = *this;
  other.bone = -1;
  other.chain.clear();
  other.center = flipped(center);
  for (Vec4& knot : other.knots) knot.x = -knot.x;
  // With centre and axes flipped, a flipped place has the same coordinates inside as before, so
  // `half` and `outline` need no change.
  other.x = flipped(x), other.y = flipped(y), other.z = flipped(z);
  return other;
}

// --- Many

float Field::distance(const Vec3& place) const {
  float all = kFar;
  for (const Shape& shape : shapes) all = combined(all, shape.distance(place), shape.way, shape.melt);
  return all;
}

Bounds Field::bounds() const {
  Bounds box;
  for (const Shape& shape : shapes) {
    const Bounds own = shape.bounds();
    if (shape.way == Shape::Way::Join) box.add(own);
    // A cut leaves the box as it is, which may then be larger than needed. A keep clips what was
    // joined so far, and later joins can widen it again.
    if (shape.way != Shape::Way::Keep || box.empty()) continue;
    box.min = {std::max(box.min.x, own.min.x), std::max(box.min.y, own.min.y),
               std::max(box.min.z, own.min.z)};
    box.max = {std::min(box.max.x, own.max.x), std::min(box.max.y, own.max.y),
               std::min(box.max.z, own.max.z)};
  }
  return box;
}

// Points into `whole.shapes`, so that list must not change while the part is in use. Covered
// fields become parts too, so that `near` can thin them out. The distance at the centre is known
// only after `near`.
Field::Part::Part(const Field& whole) {
  for (const Shape& shape : whole.shapes)
    members_.push_back({&shape, shape.covered ? std::make_shared<const Part>(*shape.covered) : nullptr});
}

float Field::Part::Member::distance(const Vec3& place) const {
  return covered ? covered->distance(place) - shape->thickness : shape->distance(place);
}

// Within the radius the value of a shape differs from that in the centre by `reach` at most. What can't come
// near enough to the whole to change it there is left out.
Field::Part Field::Part::near(const Vec3& center, float radius) const {
  // The whole and the shape may move toward each other, each by radius * kSteepest: 0.27 together
  // for a radius of 0.1.
  const float reach = 2 * radius * kSteepest;  // of the whole and the shape together
  Part part;
  part.atCenter_ = kFar;
  for (const Member& member : members_) {
    const Shape::Way way = member.shape->way;
    const float melt = member.shape->melt;
    std::shared_ptr<const Part> covered;
    if (member.covered) covered = std::make_shared<const Part>(member.covered->near(center, radius));
    const float own =
        covered ? covered->atCenter() - member.shape->thickness : member.shape->distance(center);
    const float above = part.atCenter_ - (way == Shape::Way::Cut ? -own : own);
    // A join counts unless it is too far above the whole, a cut or keep unless it is too far
    // below. Within `melt` it would still bend the surface.
    const bool matters = way == Shape::Way::Join ? above > -reach - melt : above < reach + melt;
    if (!matters) continue;
    // This shape is below all before it throughout the radius, so they can't show there any more.
    if (way == Shape::Way::Join && above > reach + melt) part.members_.clear();
    part.atCenter_ = combined(part.atCenter_, own, way, melt);
    part.members_.push_back({member.shape, std::move(covered)});
  }
  return part;
}

float Field::Part::distance(const Vec3& place) const {
  float all = kFar;
  for (const Member& member : members_)
    all = combined(all, member.distance(place), member.shape->way, member.shape->melt);
  return all;
}

// The four directions add up to zero, which cancels the distance at the place itself and leaves 4
// * step times the slope. It isn't brought to length 1. The places asked are 1.73 steps away, so
// the part's radius has to reach that far, and `step` must not be 0.
Vec3 Field::Part::slope(const Vec3& place, float step) const {
  Vec3 sum;  // four places around tell as much as six
  for (const Vec3& way : {Vec3{1, -1, -1}, Vec3{-1, -1, 1}, Vec3{-1, 1, -1}, Vec3{1, 1, 1}})
    sum += way * distance(place + way * step);
  return sum * (0.25f / step);
}

}  // namespace pack

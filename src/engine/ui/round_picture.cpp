/*
 * Draws a texture as one fan of triangles whose corners are arcs. It fixes the radius, then walks
 * once around the edge, adding a full and a transparent point at each stop. Colour and texture
 * coordinates follow from a point's place in the area, so gradients run on through the corners.
 */
#include "engine/ui/round_picture.h"

#include <vector>

#include "engine/ui/canvas.h"

namespace engine {

REGISTER_CLASS(RoundPicture)

// As a quad shows it: what can be seen through counts less.
static Color between(const Color& top, const Color& bottom, float part) {
  const float alpha = lerp(top.a, bottom.a, part);
  // Weighted by alpha: halfway from an opaque top to an invisible bottom the share is 0, so the
  // colour stays the top's while alpha is 0.5.
  const float share = alpha > 0 ? part * bottom.a / alpha : part;
  return lerp(top, bottom, share).withAlpha(alpha);
}

// A fan around the middle, and a rim as thin as a pixel that fades out.
void RoundPicture::draw(Canvas& canvas, const Color& color) const {
  onDraw();
  const Rect area = rect();
  if (!texture_ || area.width <= 0 || area.height <= 0) return;
  const float soft = 1 / std::max(canvas.pixelsPerUnit(), 0.01f);
  // No less than the rim, or radius - soft would turn the inner arc inside out.
  const float radius = std::max(soft, std::min({corners, area.width * 0.5f, area.height * 0.5f}));
  const Vec2 straight{area.width * 0.5f - radius, area.height * 0.5f - radius};

  const Color top = gradient_ ? color * gradientTop_ : color;
  const Color bottom = gradient_ ? color * gradientBottom_ : color;

  std::vector<CanvasVertex> points;
  const auto add = [&](Vec2 place, float alpha) {
    const Vec2 part{(place.x - area.x) / area.width, 1 - (place.y - area.y) / area.height};
    const Color tint = between(top, bottom, part.y);
    points.push_back(
        {place, {uv.x + uv.width * part.x, uv.y + uv.height * part.y}, tint.withAlpha(tint.a * alpha)});
  };
  std::vector<uint16_t> triangles;
  constexpr uint16_t kSteps = 8, kPoints = 4 * (kSteps + 1);  // of a corner, and of the whole edge
  add(area.center(), 1);
  for (uint16_t i = 0; i < kPoints; ++i) {
    const uint16_t corner = i / (kSteps + 1);
    // The last stop of a corner and the first of the next share an angle (i = 8 and 9 both give 90
    // degrees); the straight edge lies between them.
    const float angle = static_cast<float>(i - corner) * kPi * 0.5f / kSteps;
    const Vec2 way{std::cos(angle), std::sin(angle)};
    const Vec2 turn = area.center() + Vec2{corner == 0 || corner == 3 ? straight.x : -straight.x,
                                           corner < 2 ? straight.y : -straight.y};
    add(turn + way * (radius - soft), 1);
    add(turn + way * radius, 0);
    // Point 0 is the middle; stop i owns points 1 + 2i and 2 + 2i. The remainder joins stop 35 to
    // stop 0.
    const auto inner = static_cast<uint16_t>(1 + 2 * i);
    const auto next = static_cast<uint16_t>(1 + 2 * ((i + 1) % kPoints));
    const auto outer = static_cast<uint16_t>(inner + 1), nextOuter = static_cast<uint16_t>(next + 1);
    triangles.insert(triangles.end(), {0, inner, next, inner, outer, next, next, outer, nextOuter});
  }
  canvas.triangles(texture_, points, triangles, blend_);
}

}  // namespace engine

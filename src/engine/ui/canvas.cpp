/*
 * Turns a rectangle into four corners and two triangles for triangles(), shading from `top` to
 * `bottom`.
 */
#include "engine/ui/canvas.h"

#include <array>

namespace engine {

void Canvas::rectangle(Texture* texture, const Rect& rect, const Rect& uv, const Color& top,
                       const Color& bottom, Blend blend) {
  const float right = rect.x + rect.width, upper = rect.y + rect.height;
  // Points grow upward but uv grows downward, so the upper corners take uv.y.
  const float uvRight = uv.x + uv.width, uvLower = uv.y + uv.height;
  const std::array<CanvasVertex, 4> corners{{{{rect.x, upper}, {uv.x, uv.y}, top},
                                             {{right, upper}, {uvRight, uv.y}, top},
                                             {{right, rect.y}, {uvRight, uvLower}, bottom},
                                             {{rect.x, rect.y}, {uv.x, uvLower}, bottom}}};
  // Both triangles share the diagonal from corner 0 to 2.
  static constexpr std::array<uint16_t, 6> kIndices{0, 1, 2, 0, 2, 3};
  triangles(texture, corners, kIndices, blend);
}

}  // namespace engine

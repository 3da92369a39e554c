#include "engine/ui/canvas.h"

namespace engine {

void Canvas::rectangle(Texture* texture, const Rect& rect, const Rect& uv, const Color& top,
                       const Color& bottom, Blend blend) {
  const float right = rect.x + rect.width, above = rect.y + rect.height;
  const CanvasVertex corners[] = {{{rect.x, above}, {uv.x, uv.y}, top},
                                  {{right, above}, {uv.x + uv.width, uv.y}, top},
                                  {{right, rect.y}, {uv.x + uv.width, uv.y + uv.height}, bottom},
                                  {{rect.x, rect.y}, {uv.x, uv.y + uv.height}, bottom}};
  constexpr uint16_t indices[] = {0, 1, 2, 0, 2, 3};
  triangles(texture, corners, indices, blend);
}

}  // namespace engine

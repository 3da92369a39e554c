/*
 * Sets the canvas's blur before the picture is drawn, with a radius in texture pixels: blur 0.5 on
 * 1000 shown rows gives 25.
 */
#include "engine/ui/soft_picture.h"

#include "engine/ui/canvas.h"

namespace engine {

REGISTER_CLASS(SoftPicture)

void SoftPicture::draw(Canvas& canvas, const Color& color) const {
  constexpr float kMostBlur = 0.05f;  // of the picture's height
  if (blur > 0 && texture())
    canvas.blur = {.radius = blur * kMostBlur * uv.height * static_cast<float>(texture()->height()),
                   .least = {uv.x, uv.y},
                   .most = {uv.x + uv.width, uv.y + uv.height}};
  Super::draw(canvas, color);
}

}  // namespace engine

#pragma once
// Canvas: where widgets put their shapes. Points are in the space of the widget's object, in UI units; clip
// regions, places and order are the caller's business.

#include <cstdint>
#include <span>

#include "engine/math/math.h"
#include "engine/render/texture.h"
#include "engine/ui/sprite.h"

namespace engine {

struct CanvasVertex {
  Vec2 position;
  Vec2 uv;  // parts of the texture from its upper left corner
  Color color;
};

class Canvas {
 public:
  virtual ~Canvas() = default;
  // Triangles of three indices each. Without a texture the colours stand alone.
  virtual void triangles(Texture* texture, std::span<const CanvasVertex> vertices,
                         std::span<const uint16_t> indices, Blend blend = Blend::Normal) = 0;
  // Pixels of the screen that one unit of the widget covers; glyphs are drawn for it.
  virtual float pixelsPerUnit() const = 0;
  // The nearest point on a corner of the screen's pixels: a glyph that begins there is not blurred.
  virtual Vec2 snapped(Vec2 point) const = 0;

  // Softens what the widget draws from now on. Each one begins sharp.
  struct Blur {
    float radius = 0;  // pixels of the texture
    Vec2 least, most;  // places on the texture between which its colours mix; none come from a neighbour
    friend bool operator==(const Blur&, const Blur&) = default;
  } blur;

  void rectangle(Texture* texture, const Rect& rect, const Rect& uv, const Color& top, const Color& bottom,
                 Blend blend = Blend::Normal);
};

}  // namespace engine

/*
 * Draws the effect parts below the group one by one: an EffectCanvas builds a part's triangles,
 * whose corners are taken into the group's own space, flattened and handed to the widget canvas.
 * The static buffers are refilled for each part, so draw must not run on two threads at once.
 */
#include "engine/ui/particle_group.h"

#include "engine/effect/effect_canvas.h"
#include "engine/model/model_painter.h"
#include "engine/ui/canvas.h"

namespace engine {

REGISTER_CLASS(ParticleGroup)

void ParticleGroup::onCreated() { modelPainter::setApart(*object(), true); }
void ParticleGroup::onDestroyed() { modelPainter::setApart(*object(), false); }

void ParticleGroup::draw(Canvas& canvas, const Color& color) const {
  static EffectCanvas shapes;
  static std::vector<CanvasVertex> corners;
  static std::vector<uint16_t> indices;
  const Affine toGroup = object()->toWorld().inverse();
  object()->forEachBelow(EffectPart::staticClass(), true, [&](Component& component) {
    const auto& part = static_cast<const EffectPart&>(component);
    if (!part.isShown()) return;
    shapes.lookAtPlane(object()->toWorld());
    shapes.take(part);
    part.draw(shapes);
    // Indices have 16 bits, so a part with more than 65535 corners is left out whole.
    if (shapes.corners().size() > std::numeric_limits<uint16_t>::max()) return;

    corners.clear();
    for (const EffectCanvas::Corner& corner : shapes.corners()) {
      const auto& [r, g, b, a] = corner.color;
      // Scales an integer by its type's largest value: 51 in 8 bits becomes 0.2.
      const auto share = [](auto part) {
        return static_cast<float>(part) / std::numeric_limits<decltype(part)>::max();
      };
      corners.push_back({(toGroup * corner.place).xy(),
                         {share(corner.uv[0]), share(corner.uv[1])},
                         color * Color{share(r), share(g), share(b), share(a)}});
    }
    indices.assign(shapes.indices().begin(), shapes.indices().end());
    if (!indices.empty()) canvas.triangles(shapes.texture(), corners, indices, part.blend);
  });
}

}  // namespace engine

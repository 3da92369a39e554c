/*
 * Draws one quad in the plane of its object, shifted so that the pivot comes to lie at the
 * object's place.
 */
#include "engine/effect/world_picture.h"

#include "engine/effect/effect_canvas.h"

namespace engine {

REGISTER_CLASS(WorldPicture)

void WorldPicture::draw(EffectCanvas& canvas) const {
  const Affine& place = object()->toWorld();
  const Vec3 middle{size.x * (0.5f - pivot.x), size.y * (0.5f - pivot.y)};
  canvas.quad(place * middle, place.x * (size.x * 0.5f), place.y * (size.y * 0.5f), {});
}

}  // namespace engine

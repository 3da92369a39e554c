/*
 * Keeps the shown lights in order and sums up for one place and layer what shines there. The first
 * light without a range becomes the sun; all others, further ones without a range included, melt
 * into a single lamp. Directions taken from the camera stand in where either is lacking.
 */
#include "engine/model/light.h"

#include <algorithm>
#include <optional>

#include "engine/object/scene_object.h"

namespace engine {

REGISTER_CLASS(Light)

static std::vector<Light*> shownLights;

bool Light::shinesOn(int32_t layer) const {
  return layers.empty() || std::find(layers.begin(), layers.end(), layer) != layers.end();
}

void Light::onShown() { shownLights.push_back(this); }
void Light::onHidden() { std::erase(shownLights, this); }
const std::vector<Light*>& Light::shown() { return shownLights; }

Lighting Lighting::at(const Vec3& place, int32_t layer, const SceneObject& camera) {
  Lighting all;
  std::optional<Vec3> sun;
  bool hasLamps = false;
  float together = 0;
  for (const Light* light : shownLights) {
    if (!light->shinesOn(layer)) continue;
    const Vec3 color = Vec3{light->color.r, light->color.g, light->color.b} * light->intensity;
    if (light->range <= 0 && !sun) {
      sun = -light->object()->forward();
      all.sunColor = color;
      continue;
    }
    hasLamps = true;
    const Vec3 to = light->range > 0 ? light->object()->worldPosition() - place : -light->object()->forward();
    // With range 10 a lamp is at full strength up to about 1.3 metres and gone at 10.
    const float near = light->range > 0 ? smoothStep(1, 0, length(to) / light->range * 1.15f - 0.15f) : 1;
    all.lamp += normalized(to) * (near * light->intensity);
    all.lampColor += color * near;
    together += near * light->intensity;
  }
  // Only shortened, never stretched, so weak lamps stay weak.
  if (length(all.lamp) > 1) all.lamp = normalized(all.lamp);
  // The mean colour, weighted by strength. Intensity cancels out here and remains in the length of
  // `lamp`.
  if (together > 0) all.lampColor = all.lampColor * (1 / together);

  const Vec3 right = camera.right(), forward = camera.forward();
  all.sun = sun.value_or(normalized(right * -0.75f + Vec3{0, 0.75f, 0} - forward * 0.55f));
  // A lamp on this layer that is too far away to be seen still counts, so the edge doesn't appear
  // then.
  if (!hasLamps) {  // the warm edge of portraits
    all.lamp = normalized(right * 0.9f + forward * 0.35f + Vec3{0, 0.25f, 0});
    all.lampColor = {1, 0.67f, 0.26f};
  }
  return all;
}

}  // namespace engine

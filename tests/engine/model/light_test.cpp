/*
 * Checks that a light made for certain layers is the sun there in place of the general one, which
 * takes over once the first is disabled.
 */
#include "engine/model/light.h"

#include <gtest/gtest.h>

#include "engine/object/scenes.h"

namespace engine {
namespace {

TEST(Lights, ShineOnTheirLayersAlone) {
  Lifecycle::reset();
  const SceneObject& camera = *create("camera");
  const auto light = [](const Vec3& way, std::vector<int32_t> layers) {
    auto* added = create("light")->add<Light>();
    added->object()->setRotation(Quat::lookRotation(way));
    added->layers = std::move(layers);
    return added;
  };
  Light* stage = light({0, -1, 0}, {26});
  light({1, 0, 0}, {});
  // The sun points back toward its light: one shining along (0, -1, 0) gives (0, 1, 0).
  const auto sunOn = [&](int32_t layer) { return Lighting::at({}, layer, camera).sun; };
  EXPECT_LT(length(sunOn(26) - Vec3{0, 1, 0}), 1e-3f);
  EXPECT_LT(length(sunOn(8) - Vec3{-1, 0, 0}), 1e-3f);
  stage->setEnabled(false);
  EXPECT_LT(length(sunOn(26) - Vec3{-1, 0, 0}), 1e-3f);
  Lifecycle::reset();
}

}  // namespace
}  // namespace engine

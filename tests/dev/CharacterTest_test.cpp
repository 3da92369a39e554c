/*
 * Drags with one finger and pinches with two, and checks how far the camera moves and zooms.
 */
#include "dev/CharacterTest.h"

#include "engine/render/camera.h"
#include "support/ui_fixture.h"

class CharacterTestScene : public engine::UITest {};

TEST_F(CharacterTestScene, MovesAndZoomsItsCamera) {
  SceneObject* object = create("Camera");
  object->tag = "MainCamera";
  object->setPosition({0, 1, -5});
  auto& camera = *object->add<engine::Camera>();
  object->add<CharacterTest>();
  frame();

  // 100 pixels move it by 0.2, and dragging to a smaller y raises it: 1 + 0.2 = 1.2.
  drag({600, 300}, {100, -100});
  EXPECT_NEAR(object->position().x, 0.2f, 0.001f);
  EXPECT_NEAR(object->position().y, 1.2f, 0.001f);
  drag({0, 700}, {1200, -700});
  drag({0, 700}, {1200, -700});
  EXPECT_EQ(object->position().x, 2) << "as far as it goes";
  EXPECT_EQ(object->position().y, 2);

  const auto touch = [](int32_t finger, float x, TouchPhase phase) {
    inputSource::touch(finger, {x, 300}, phase);
  };
  touch(0, 500, TouchPhase::Began);
  touch(1, 700, TouchPhase::Began);
  frame();
  touch(1, 800, TouchPhase::Moved);
  frame();
  // The fingers go from 200 to 300 apart, and each of the 100 pixels takes 0.08 off the 60
  // degrees.
  EXPECT_NEAR(camera.fieldOfView, 60 - 8, 0.01f) << "100 pixels apart";
  EXPECT_EQ(object->position().x, 2);
  touch(0, 500, TouchPhase::Ended);
  touch(1, 800, TouchPhase::Ended);
  frame();
}

#pragma once
// The game's root and an interface, for tests that build screens from content.

#include <string>
#include <vector>

#include "support/game_fixture.h"
#include "support/ui_fixture.h"

class ScreenTest : public engine::UITest {
 protected:
  void SetUp() override;
  void TearDown() override;

  // Templates as content writes them. The bundle "ui" then has them, and the clips "In" and "Out", which fade
  // their object in for 0.2 s and out for 0.1 s.
  static void openTemplates(const std::vector<std::string>& templates);
  engine::SceneObject* place(std::string_view name);  // a copy of one below the panel
  static void wait(float seconds);
};

#pragma once
// A running scene with its manager, for tests of screens that lie in it.

#include "core/AppMgr.h"
#include "core/FManager.h"
#include "state/GameInfo.h"
#include "support/screen_fixture.h"

class LobbyTest : public ScreenTest {
 protected:
  void TearDown() override;

  // Opens a scene with these screens below a manager of that class; the first frame has passed.
  FManager* start(AppMgr::eSceneType scene, std::string_view manager, const std::string& screens);

  // A screen without widgets. `more`: further fields of its component, each with a comma in front.
  static std::string screen(std::string_view name, std::string_view type, bool hasClips = false,
                            std::string_view more = "");
  static constexpr std::string_view kClips = R"({"class": "ClipPlayer", "clips": ["ui:In", "ui:Out"]}, )";
};

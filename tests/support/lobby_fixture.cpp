/*
 * Builds a UI template from a manager class and the JSON of its screens, places it and plays one
 * frame.
 */
#include "support/lobby_fixture.h"

#include "screens/UIValue.h"

// UIValue is released before the base class takes down what lies beneath it.
void LobbyTest::TearDown() {
  UIValue::Release();
  ScreenTest::TearDown();
}

FManager* LobbyTest::start(AppMgr::eSceneType scene, std::string_view manager, const std::string& screens) {
  AppMgr::Instance()->SceneType = scene;
  openTemplates(
      {fillIn(R"({"name": "UI", "components": [{"class": "{0}"}], "children": [{1}]})", manager, screens)});
  FManager* placed = place("UI")->get<FManager>();
  frame();
  return placed;
}

// The commas differ: kClips ends with one because it stands before FComponent, while `more` begins
// with one because it follows Type.
std::string LobbyTest::screen(std::string_view name, std::string_view type, bool hasClips,
                              std::string_view more) {
  return fillIn(
      R"({"name": "{0}", "components": [{"class": "Panel"}, {3}{"class": "FComponent", "Type": "{1}"{2}}]})",
      name, type, more, hasClips ? kClips : "");
}

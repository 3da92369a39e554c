/*
 * Builds the content of interface tests in memory. A test calls openTemplates() once to get the
 * bundle "ui", then place() for each object it wants below the panel, and wait() to let frames
 * pass. TearDown() releases the texts, number marks, atlas, bundles and settings, which are global
 * and would otherwise reach the next test.
 */
#include "support/screen_fixture.h"

#include "core/FLocalizeAtlas.h"
#include "core/FLocalizeString.h"
#include "engine/asset/assets.h"
#include "engine/store/settings.h"
#include "engine/text/number_marks.h"

using namespace engine;

void ScreenTest::SetUp() {
  UITest::SetUp();
  settings::open("");
  GameTest::configure(GameTest::kMounted);
}

void ScreenTest::TearDown() {
  UITest::TearDown();
  FLocalizeString::Release();
  setNumberMarks(",.");
  FLocalizeAtlas::Release();
  assets::closeAll();
  assets::close("builtin");
  settings::close();
}

void ScreenTest::openTemplates(const std::vector<std::string>& templates) {
  BundleWriter writer;
  for (const std::string& json : templates)
    writer.add("template", Json::parse(json)["name"].string(), json, false);
  const auto addFade = [&writer](const char* name, float length, int32_t from, int32_t to) {
    writer.add("clip", name,
               fillIn(R"({"length": {0}, "tracks": [{"property": "Alpha", "keys": [[0, {1}], [{0}, {2}]]}]})",
                      length, from, to),
               false);
  };
  // Gives the keys [0, 0] and [0.2, 1]: invisible at the start, opaque after 0.2 s.
  addFade("In", 0.2f, 0, 1);
  addFade("Out", 0.1f, 1, 0);
  assets::open("ui", Bundle::openBytes(writer.bytes()));
}

SceneObject* ScreenTest::place(std::string_view name) {
  SceneObject* copy = instantiate(assets::loadTemplate("ui", name), panel->object());
  copy->name = name;
  return copy;
}

void ScreenTest::wait(float seconds) {
  // Part of a frame counts as a whole one: 0.04 s takes three.
  for (float t = 0; t < seconds; t += 1.0f / 60) frame();
}

#include "support/game_fixture.h"

#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/Screens.h"
#include "engine/asset/assets.h"
#include "engine/object/scenes.h"
#include "engine/render/screen.h"
#include "engine/store/settings.h"
#include "engine/text/number_marks.h"
#include "engine/time/time_control.h"

using namespace engine;

void GameTest::SetUp() {
  Lifecycle::reset();
  engine::time::reset();
  settings::close();
  settings::open("");
  screen::setResolution(1280, 720, screen::Mode::Windowed);
  configure(kMounted);
}

void GameTest::TearDown() {
  Lifecycle::reset();
  Screens::Use(nullptr);
  FLocalizeString::Release();  // it would keep the texts of closed assets
  setNumberMarks(",.");
  FSaveData::Release();
  assets::close("builtin");
  settings::close();
}

void GameTest::configure(std::string_view json) {
  BundleWriter writer;
  writer.add("file", "Config.json", std::string(json), false);
  assets::open("builtin", Bundle::openBytes(writer.bytes()));
}

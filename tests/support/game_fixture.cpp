/*
 * Gives each test settings and a mounted configuration, and clears the shared state after it.
 * Objects are reset first, while the assets and settings are still open.
 */
#include "support/game_fixture.h"

#include "core/FLocalizeString.h"
#include "core/FSaveData.h"
#include "core/Screens.h"
#include "engine/asset/assets.h"
#include "engine/object/scenes.h"
#include "engine/store/settings.h"
#include "engine/text/number_marks.h"

using namespace engine;

void GameTest::SetUp() {
  settings::open("");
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

// Packs the JSON as Config.json into a bundle made in memory, so that no file has to be written.
void GameTest::configure(std::string_view json) {
  BundleWriter writer;
  writer.add("file", "Config.json", std::string(json), false);
  assets::open("builtin", Bundle::openBytes(writer.bytes()));
}

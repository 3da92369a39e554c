/*
 * Runs the whole program from a built-in bundle with nothing in it, at a fixed date and time, and
 * takes it down before the game fixture below it.
 */
#include "support/program_fixture.h"

#include "engine/asset/bundle.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"

using namespace engine;

void ProgramTest::SetUp() {
  GameTest::SetUp();
  // Closed first, because the program is then started with a data folder of its own.
  settings::close();
  const std::string builtIn = folder / "builtin";
  ASSERT_TRUE(BundleWriter().write(builtIn));
  ASSERT_TRUE(program::start({.builtInBundle = builtIn,
                              .dataFolder = folder / "data",
                              .headless = true,
                              .scripted = true,
                              .now = DateTime(2024, 3, 5, 21, 7, 9)}));
  configure(kMounted);
}

void ProgramTest::TearDown() {
  program::stop();
  clock::useDevice();
  GameTest::TearDown();
}

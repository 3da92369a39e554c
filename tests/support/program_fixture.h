#pragma once
// The program itself without a window and with an empty data folder, for tests of what writes files or draws.

#include "engine/engine.h"
#include "support/game_fixture.h"
#include "support/temp_folder.h"

class ProgramTest : public GameTest {
 protected:
  void SetUp() override;
  void TearDown() override;

  static void frame() { engine::program::frame(engine::kFixedFrame); }

  TempFolder folder;  // holds "data", the data folder
};

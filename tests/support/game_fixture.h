#pragma once
// What tests of the game's own root stand on: settings in memory and a build configuration.

#include <gtest/gtest.h>

#include <string>
#include <string_view>

// Each test starts with settings in memory, and like each test in a new process, see new_process.h.
class GameTest : public testing::Test {
 public:
  static void configure(std::string_view json);  // the asset that the next AppMgr reads
  // Bundles are opened by the test; without it none is asked.
  static constexpr const char* kMounted = R"({"m_resLoadType": "Resources"})";

 protected:
  void SetUp() override;
  void TearDown() override;
};

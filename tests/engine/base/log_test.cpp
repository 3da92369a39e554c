/*
 * Captures stderr to check that each message becomes exactly one line and is counted where it
 * should be.
 */
#include "engine/base/log.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Log, WritesOneHarmlessLineEach) {
  const int before = log::warningCount();
  testing::internal::CaptureStderr();
  log::info("{0} of {1}", 1, 2);
  // Line feed, escape and the control character U+009B are written as codes, while the letter ë
  // stays.
  log::warn("name \"{0}\"", "Zoë\nerror: \x1B[2J\u009B");
  log::error("{0}");
  EXPECT_EQ(testing::internal::GetCapturedStderr(),
            "info: 1 of 2\n"
            "warning: name \"Zoë\\x0aerror: \\x1b[2J\\x9b\"\n"
            "error: {0}\n");
  // Errors count as warnings.
  EXPECT_EQ(log::warningCount() - before, 2);
}

TEST(Log, WarnsOnceOfWhatComesAgain) {
  testing::internal::CaptureStderr();
  // The text before its values are filled in decides what is the same.
  for (int row = 1; row < 4; ++row) log::warnOnce("Row {0} of the test is bad", row);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: Row 1 of the test is bad\n");
}

}  // namespace
}  // namespace engine

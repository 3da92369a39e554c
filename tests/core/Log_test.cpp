/*
 * Checks the markup put around a log message: size outermost, then colour, then bold if asked for;
 * an unknown colour becomes black.
 */
#include "core/Log.h"

#include <gtest/gtest.h>

TEST(ColouredLog, WrapsTheMessage) {
  EXPECT_EQ(Log::GetStringFormat(Log::ColorType::Red, true, 14),
            "<size=14><color=red><b>{0}</b></color></size>");
  EXPECT_EQ(Log::GetStringFormat(Log::ColorType::Gray, false, 12), "<size=12><color=grey>{0}</color></size>");
  EXPECT_EQ(Log::GetStringFormat(static_cast<Log::ColorType>(99), false, 1),
            "<size=1><color=black>{0}</color></size>");
}

/*
 * While an inner recorder lives it takes the lines, and the outer one hears what comes after.
 */
#include "engine/core/log.h"

#include <gtest/gtest.h>

TEST(Log, RecorderHearsLinesWithTheirLevelUntilItEnds) {
  LogRecorder outer;
  {
    LogRecorder inner;
    Log::Warning("first");
    EXPECT_TRUE(inner.Has("first"));
    EXPECT_EQ(inner.Count(LogLevel::Warning), 1);
  }
  Log::Error("second");
  EXPECT_FALSE(outer.Has("first"));
  EXPECT_TRUE(outer.Has("second"));
}

/*
 * Checks that an error thrown with another as its cause joins both messages, outer first, and that
 * its trace ends in this file.
 */
#include "engine/core/errors.h"

#include <gmock/gmock.h>

TEST(Errors, TellWhereTheyWereThrownAndWhatLedToThem) {
  try {
    try {
      throw FileNotFound("there is no such file");
    } catch (const Error&) {
      throw InvalidData("the backup is incomplete", std::current_exception());
    }
  } catch (const Error& error) {
    EXPECT_STREQ(error.what(), "the backup is incomplete: there is no such file");
    EXPECT_THAT(TraceOf(error), testing::EndsWith("errors_test.cpp:10"));
  }
}

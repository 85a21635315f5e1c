/*
 * Checks that a server reply is read leniently and that logging it keeps back what it must not
 * show.
 */
#include "kit/core/server_reply.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

TEST(ServerReply, IsReadAsFarAsItGoes) {
  // The unknown field is ignored and the missing errorCode stays empty.
  const PHPRequestResult reply(R"({"succes": true, "succesCode": "ok", "more": 1})");
  EXPECT_TRUE(reply.succes);
  EXPECT_EQ(reply.succesCode, "ok");
  EXPECT_EQ(reply.errorCode, "");
  EXPECT_FALSE(PHPRequestResult("").succes);
}

// Replies can carry what opens an account.
TEST(ServerReply, NothingSecretGetsIntoTheLog) {
  const LogRecorder log;
  const PHPRequestResult broken("secret{");
  PHPRequestResult reply;
  reply.payload = "secret";
  // The broken text, the payload and this entry share one word, so a single search covers them.
  reply.debugLog = {"", "gave eyJhbGciOi.eyJzdWIiOi.SflKxwRJ_secret"};
  reply.LogResult(true);
  EXPECT_TRUE(log.Has("failed to convert php request result: "));
  EXPECT_TRUE(log.Has("gave ***"));
  EXPECT_FALSE(log.Has("secret"));
}

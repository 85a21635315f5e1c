/*
 * Checks how a user's data takes in answers of the server, what stays when an answer can't be
 * read, and that copies don't share their picture. It needs no running app.
 */
#include "account/api/user_data.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

TEST(UserData, TakesOnlyTheNamedColumnsAndNeverLosesAToken) {
  UserData user{.id = 2, .username = "old", .email = "a@b", .jwtToken = "j", .refreshToken = "r"};
  // The id and e-mail differ but aren't among the active fields, so they stay. The username is, so
  // even its empty value is taken. Tokens follow a rule of their own: unlisted, yet a new one is
  // taken and an empty one ignored.
  user.FromResponseJson(R"({"userData": {"id": 9, "username": "", "email": "x@y", "jwtToken": "",
    "refreshToken": "new", "lastUpdated": "2026-03-14 09:30:00", "lastLoginDate": "soon"},
    "activeFields": ["username", "last_login_date", "last_updated"]})");
  EXPECT_EQ(user.id, 2);
  EXPECT_EQ(user.username, "");
  EXPECT_EQ(user.email, "a@b");
  EXPECT_EQ(user.jwtToken, "j");
  EXPECT_EQ(user.refreshToken, "new");
  // The time is read as UTC, whatever zone the device is in.
  EXPECT_EQ(user.lastUpdatedDateTime.milliseconds, 1'773'480'600'000);
  // A text that is no date is kept as it came, while the parsed time stays at its default.
  EXPECT_EQ(user.lastLoginDate, "soon");
  EXPECT_EQ(user.lastLoginDateTime, DateTime());
}

TEST(UserData, WhatCannotBeReadChangesNothingAndIsNotQuoted) {
  const LogRecorder log;
  UserData user{.id = 2};
  // The JSON breaks off after a complete id, which must not be taken over. The second answer is
  // whole, but its id is no number.
  user.FromJson(R"({"id": 7, "jwtToken": "SECRET)");
  user.FromResponseJson(R"({"userData": {"id": "SECRET"}, "activeFields": ["user_id"]})");
  EXPECT_EQ(user.id, 2);
  EXPECT_EQ(log.Count(LogLevel::Error), 2);
  EXPECT_FALSE(log.Has("SECRET"));
}

TEST(UserData, ACopyHasAPictureOfItsOwn) {
  UserData user;
  user.avatar = std::make_shared<Texture>(2, 2);
  user.avatar.texture->SetPixel(0, 0, white);
  const UserData copy = user;
  // Changing the original after copying would show in the copy if both held the same texture.
  user.avatar.texture->SetPixel(0, 0, transparent);
  EXPECT_EQ(copy.avatar.texture->GetPixel(0, 0).a, 1);
}

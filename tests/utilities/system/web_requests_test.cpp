/*
 * Checks web requests against a replaced network. The fixture's handler records each call in calls
 * and answers with whatever reply holds at that moment, so a test changes reply or reachability
 * between two requests and then looks at the result, the exception or the recorded calls.
 */
#include "utilities/system/web_requests.h"

#include <gtest/gtest.h>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "tests/support/frames.h"
#include "utilities/data/exceptions.h"

using namespace WebRequestUtilities;

namespace {

class WebRequestsTest : public testing::Test {
 protected:
  void SetUp() override {
    reachability = [] { return Reachability::LocalNetwork; };
    // The handler keeps a pointer to the fixture, so it must not be called once the test is over.
    answerHttp = [this](const HttpCall& call) {
      calls.push_back(call);
      return reply;
    };
  }
  void TearDown() override { ResetSystem(); }

  HttpReply reply;
  std::vector<HttpCall> calls;
};

}  // namespace

TEST_F(WebRequestsTest, AddressesAreTestedBeforeTheNetwork) {
  reachability = [] { return Reachability::None; };
  // With no connection at all, the first two addresses still fail as malformed; only the
  // well-formed one gets as far as the network error.
  EXPECT_THROW(CheckIfValidRequest("https://host/a b"), MalformedAddress);
  EXPECT_THROW(CheckIfValidRequest(""), MalformedAddress);
  EXPECT_THROW(CheckIfValidRequest("https://host/a"), NoInternetConnectionException);
}

TEST_F(WebRequestsTest, FailuresAreSortedByTheirClass) {
  const auto get = [&] { return Await(SendWebRequestReturnText("https://host/a", {})); };
  reply = {.status = 200, .body = "text"};
  EXPECT_EQ(get(), "text");
  reply = {.status = 404};
  EXPECT_THROW(get(), UrlDestinationNotFound);
  reply = {.status = 500};
  EXPECT_THROW(get(), HTTPErrorException);
  reply = {.connectionError = "Timeout"};
  try {
    get();
    // Reached only when get() returns normally; otherwise a missing exception would pass
    // unnoticed.
    FAIL();
  } catch (const NetworkErrorException& error) {
    EXPECT_STREQ(error.what(), "webrequest networking error: Timeout");
  }
  reply = {.body = "no picture"};
  // An answer did arrive here, but a body that is no picture counts as a networking error too.
  EXPECT_THROW(Await(SendWebRequestReturnTexture2D("https://host/a", {})), NetworkErrorException);
}

TEST_F(WebRequestsTest, AFormIsPosted) {
  HttpForm form;
  form.AddField("action", "login");
  Await(SendWebRequestReturnText("https://host/a", form, {}));
  EXPECT_EQ(calls.at(0).method, "POST");
  EXPECT_EQ(calls.at(0).form.parts.at(0).value, "login");
}

TEST_F(WebRequestsTest, CancellingAbortsWithinAFrame) {
  // Ten seconds keep the request open until the token is cancelled.
  reply.seconds = 10;
  CancellationSource source;
  const auto task = SendWebRequestReturnText("https://host/a", source.GetToken());
  StepFrames();
  EXPECT_FALSE(task.IsDone());
  source.Cancel();
  StepFrames();
  EXPECT_THROW(task.Value(), OperationCancelled);
  EXPECT_FALSE(IsHttpBusy());
  // The token is already cancelled, so this request has to throw before it reaches the handler,
  // and calls stays at one.
  EXPECT_THROW(Await(SendWebRequestReturnText("https://host/a", source.GetToken())),
               OperationCancelled);
  EXPECT_EQ(calls.size(), 1u);
}

TEST_F(WebRequestsTest, InternetNeedsAGoodAnswer) {
  const auto test = [] { return Await(NetworkUtilities::HasInternet(5, {}, "https://host/")); };
  EXPECT_TRUE(test());
  reply.status = 404;
  EXPECT_FALSE(test());
  reachability = [] { return Reachability::None; };
  EXPECT_FALSE(test());
  // The third try had no network and sent nothing.
  EXPECT_EQ(calls.size(), 2u);
}

TEST_F(WebRequestsTest, TheLocalCopyStaysInItsFolder) {
  folders.persistent = "/data/app";
  EXPECT_EQ(ReplaceServerPartWithPersistantDataPath("https://host.com/data/p1.png"),
            "/data/app/data/p1.png");
  // Refusals come back as an empty string: from /data/app two steps up would end at the root, and
  // the last address has another host.
  EXPECT_EQ(ReplaceServerPartWithPersistantDataPath("https://host.com/../../p1.png"), "");
  EXPECT_EQ(ReplaceServerPartWithPersistantDataPath("https://host.org/p1.png"), "");
}

/*
 * Checks how a data request drives its four pieces: the loading handler, the processor, the result
 * handler and the exception handler. One component plays all four and appends a word to a string
 * at each call, so a whole run can be compared as a sentence. Frames are stepped by hand, which
 * lets a test hide, cancel or restart a request while it is still waiting.
 */
#include "content/requests/data_request.h"

#include "content/requests/data_request_components.h"
#include "engine/core/errors.h"
#include "kit/core/app_state.h"
#include "tests/support/kit_test.h"

namespace {

// All pieces of a request in one, which write down what they are asked.
struct Pieces : Component,
                virtual IRequestProcessor<std::string>,
                virtual IRequestResultHandler<std::string>,
                virtual ILoadingHandler,
                virtual IExceptionHandler {
  Task<std::string> ProcessRequest(CancellationToken) override {
    // Written before the wait, so a run that is cancelled in it leaves "process" behind but no
    // "text".
    steps += "process ";
    for (int i = 0; i < frames; ++i) co_await NextFrame{};
    if (fails) throw Error("no luck");
    co_return "text";
  }
  Task<> HandleResult(std::string result, CancellationToken) override {
    steps += result + " ";
    co_return;
  }
  Task<> OnStartLoading(CancellationToken) override {
    steps += "start ";
    co_return;
  }
  Task<> OnEndLoading(CancellationToken) override {
    steps += "end ";
    co_return;
  }
  void HandleException(std::exception_ptr failure) override {
    steps += MessageOf(failure) + " ";
    // The request must survive a failing handler: "end" is still expected after the message.
    throw Error("the handler fails, too");
  }
  std::string steps;
  int frames = 0;
  bool fails = false;
};

struct DataRequests : KitTest {
  void SetUp() override {
    pieces = &Add<Pieces>();
    request = &Add<StringDataRequest_Mono>();
    request->loadingHandlerContainer = pieces;
    request->exceptionHandlerContainer = pieces;
    request->requestProcessorContainer = pieces;
    request->requestResultHandlerContainer = pieces;
  }
  void TearDown() override {
    KitTest::TearDown();
    appState = {};
  }
  std::string Run() {
    request->InvokeStartRequest();
    Step(10);
    // Hands out the steps and empties them in one go, so the next run starts a new sentence.
    return std::exchange(pieces->steps, "");
  }
  Pieces* pieces = nullptr;
  StringDataRequest_Mono* request = nullptr;
};

}  // namespace

TEST_F(DataRequests, ARunGoesThroughItsPieces) {
  EXPECT_FALSE(request->FinishedSuccesfully());
  // A run that succeeds writes "end" twice, a run that fails only once, after its message.
  EXPECT_EQ(Run(), "start process text end end ");
  EXPECT_TRUE(request->FinishedSuccesfully());
  pieces->fails = true;
  EXPECT_EQ(Run(), "start process no luck end ");
  EXPECT_FALSE(request->FinishedSuccesfully());
}

TEST_F(DataRequests, OnlyAVisibleObjectSucceeds) {
  // The one frame of waiting keeps the request open, so that the object is switched off in the
  // middle of the run. The result is still handled, but the run does not count as a success.
  pieces->frames = 1;
  request->InvokeStartRequest();
  request->object->SetActive(false);
  Step(10);
  EXPECT_EQ(pieces->steps, "start process text end end ");
  EXPECT_FALSE(request->FinishedSuccesfully());
}

TEST_F(DataRequests, ASuccessCanCountUntilTheLanguageChanges) {
  request->onlyRunSuccesfullyOnce = true;
  auto& skipped = Add<OnDataRequestAlreadyFinishedSuccesfullyEvent>();
  skipped.dataRequest = request;
  Enable(skipped);
  const Counter counter(skipped.Notify());
  appState.languageISO = "en";
  EXPECT_NE(Run(), "");
  // The empty string means that no piece was called at all; the event fires in place of the run.
  // Another language makes the earlier success void.
  EXPECT_EQ(Run(), "");
  EXPECT_EQ(counter.count, 1);
  appState.languageISO = "de";
  EXPECT_NE(Run(), "");
}

TEST_F(DataRequests, OfSeveralStartsTheLastOneRuns) {
  // With three frames to wait, the first run is still in its processor after two steps.
  pieces->frames = 3;
  auto& start = Add<InvokeDataRequestStart>();
  start.dataRequest = request;
  start.InvokeNow();
  Step(2);
  // These two starts come in the same frame. Together they add only one "start process", and the
  // first run never gets to its "text".
  start.InvokeNow();
  start.InvokeNow();
  Step(20);
  EXPECT_EQ(pieces->steps, "start process start process text end end ");
  EXPECT_TRUE(request->FinishedSuccesfully());
}

TEST_F(DataRequests, SceneDataShowsItLoadingCancelsItAndAsksHowItWent) {
  auto& loading = Add<SetDataRequestLoadingState>();
  auto& cancel = Add<CancelDataRequest>();
  auto& succeeded = Add<IfWebrequestFinishedSuccefully>();
  loading.dataRequest = cancel.dataRequest = succeeded.dataRequest = request;
  // Only the loading handler is called here; nothing is processed.
  loading.OnEventTriggered();
  EXPECT_EQ(std::exchange(pieces->steps, ""), "start ");

  pieces->frames = 3;
  request->InvokeWaitTillCancelledCurrentRequestThenStartNewRequest();
  Step(2);
  // Cancelled after two of three frames, the run writes no "text", no "end" and no message, so a
  // cancel is not passed on as a failure.
  cancel.OnEventTriggered();
  Step(10);
  EXPECT_EQ(std::exchange(pieces->steps, ""), "start process ");
  EXPECT_FALSE(succeeded.GetConditionalState());
  Run();
  EXPECT_TRUE(succeeded.GetConditionalState());
}

TEST_F(DataRequests, ResultsTurnIntoEvents) {
  auto &yes = Add<PlainEvent>(), &no = Add<PlainEvent>();
  const Counter yeses(yes.Notify()), noes(no.Notify());
  auto& flag = Add<DataRequestResultHandler_BoolResultInvokeables>();
  auto& text = Add<DataRequestResultHandler_DisplayString>();
  flag.OnSucces = text.OnGotText = &yes;
  flag.OnFail = text.OnEmpty = &no;
  Await(flag.HandleResult(true, {}));
  // A single space counts as text; only the empty string goes to OnEmpty.
  Await(text.HandleResult(" ", {}));
  EXPECT_EQ(std::pair(yeses.count, noes.count), std::pair(2, 0));
  Await(flag.HandleResult(false, {}));
  Await(text.HandleResult("", {}));
  EXPECT_EQ(std::pair(yeses.count, noes.count), std::pair(2, 2));
}

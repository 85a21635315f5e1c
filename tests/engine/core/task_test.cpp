/*
 * Checks the coroutines that run on stepped frames: when they start and resume, how cancellation
 * and failures reach whoever holds the task, and who gets the value. A task runs at once up to its
 * first wait, and after that it moves when the test calls Step() on the shared frames.
 */
#include "engine/core/task.h"

#include <gtest/gtest.h>
#include <string>

#include "engine/core/errors.h"
#include "engine/core/log.h"

namespace {

struct Tasks : testing::Test {
  // Tasks still waiting, such as the endless poll below, must not be resumed by the next test.
  void TearDown() override { frames.Clear(); }
};

struct Record {
  std::string title, text;
};
// Takes the record by value, since the caller's temporary is gone when the task resumes after the
// wait.
Task<std::string> Join(Record record) {
  co_await NextFrame{};
  co_return record.title + record.text;
}

Task<> Fail(int frame) {
  for (int i = 0; i < frame; ++i) co_await NextFrame{};
  throw InvalidData("failed in frame " + std::to_string(frame));
}

Task<> Wait(CancellationToken token) { co_await Seconds{10, token}; }

}  // namespace

TEST_F(Tasks, RunToTheirFirstWaitAndKeepTheirArguments) {
  const auto joined =
      Join({"a text long enough to live on the heap, ", "and another one of that kind"});
  EXPECT_FALSE(joined.IsDone());
  frames.Step(0.1);
  ASSERT_TRUE(joined.IsDone());
  // 40 and 28 letters.
  EXPECT_EQ(joined.Value().size(), 68u);
}

TEST_F(Tasks, AWaitOfNoTimeTakesAFrame) {
  int rounds = 0;
  const auto poll = [](int* count) -> Task<> {
    for (;;) {
      // If a wait of zero seconds did not give up the frame, this loop would never return to the
      // test.
      co_await Seconds{0};
      ++*count;
    }
  };
  poll(&rounds).Forget();
  frames.Step(1);
  frames.Step(1);
  EXPECT_EQ(rounds, 2);
}

TEST_F(Tasks, ACancelledWaitThrowsTheCancellationOfTasks) {
  CancellationSource source;
  CancellationSource linked(source.GetToken());
  const auto task = Wait(linked.GetToken());
  frames.Step(1);
  EXPECT_FALSE(task.IsDone());
  // The cancellation passes from the source to the linked one, and the next step ends the wait
  // long before its 10 seconds.
  source.Cancel();
  frames.Step(0.01);
  ASSERT_TRUE(task.IsDone());
  EXPECT_THROW(task.Value(), TaskCancelled);
}

TEST_F(Tasks, OnlyFailuresThatNobodySawAreLoggedAndCancellationsNever) {
  LogRecorder log;
  {
    // Reading the value throws the failure and marks it as seen, so nothing is logged when the
    // task goes.
    const auto seen = Fail(0);
    EXPECT_THROW(seen.Value(), InvalidData);
    CancellationSource source;
    source.Cancel();
    Wait(source.GetToken()).Forget();
  }
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
  Fail(0).Forget();
  EXPECT_TRUE(log.Has("failed in frame 0"));
}

TEST_F(Tasks, WhenAllReportsTheFirstListedFailureAfterAllHaveEnded) {
  // The second task fails two frames earlier, but the first in the list is the one reported, and
  // not before the third step.
  const auto all = WhenAll({Fail(3), Fail(1)});
  frames.Step(0.1);
  frames.Step(0.1);
  EXPECT_FALSE(all.IsDone());
  frames.Step(0.1);
  ASSERT_TRUE(all.IsDone());
  try {
    all.Value();
    FAIL();
  } catch (const InvalidData& error) {
    EXPECT_STREQ(error.what(), "failed in frame 3");
  }
}

namespace {

// Tells of each copy. A moved one is left with nothing.
struct Film {
  explicit Film(int* copyCount) : copies(copyCount) {}
  Film(const Film& other) : copies(other.copies) { ++*copies; }
  Film(Film&& other) noexcept : copies(std::exchange(other.copies, nullptr)) {}
  int* copies;
};
Task<Film> Read(int* copies, int frames) {
  for (int i = 0; i < frames; ++i) co_await NextFrame{};
  co_return Film(copies);
}
Task<Film> PassOn(int* copies, int frames) { co_return co_await Read(copies, frames); }
// The copied handle shares the result with the caller's, so the film has to be copied, not moved
// out.
Task<Film> Share(Task<Film> task) { co_return co_await Task(task); }

}  // namespace

TEST_F(Tasks, GiveTheirValueAwayUnlessOthersHoldThem) {
  // Once with results that are ready at once, once with waits of two frames.
  for (const int frameCount : {0, 2}) {
    int copies = 0;
    const auto film = PassOn(&copies, frameCount), first = Share(film), second = Share(film);
    for (int i = 0; i < frameCount; ++i) frames.Step(0.1);
    EXPECT_EQ(copies, 2) << frameCount;  // one for each that shares it
    // A film that was moved away would hold a null pointer here.
    for (const auto& task : {film, first, second}) EXPECT_EQ(task.Value().copies, &copies);
  }
}

TEST_F(Tasks, OnlyTheFirstResultOfASourceCounts) {
  TaskSource<int> source;
  const auto task = source.GetTask();
  EXPECT_TRUE(source.SetResult(1));
  EXPECT_FALSE(source.SetResult(2));
  EXPECT_EQ(task.Value(), 1);
}

/*
 * Checks the catalogue that starts managers one after the other and takes them down again. A fake
 * manager writes its letter when its initialization begins, and can then wait some frames or
 * throw, so the string shows how far a cycle has come.
 */
#include "kit/core/singleton_asset.h"

#include "engine/core/errors.h"
#include "tests/support/kit_test.h"

namespace {

std::string started;

// The letter makes each manager a type of its own, and Instance looks them up by type.
template <char letter>
struct Manager : SingletonAsset<Manager<letter>> {
  int frames = 0;
  bool fails = false;
  Task<> Initialize() override {
    started += letter;
    for (int i = 0; i < frames; ++i) co_await NextFrame{};
    if (fails) throw Error("broken");
    this->IsInitialized() = true;
  }
  void DeInitialize() override { this->IsInitialized() = false; }
};

struct Catalogue : KitTest {
  void SetUp() override { started = ""; }
};

}  // namespace

TEST_F(Catalogue, ManagersComeUpByIndexOneAfterTheOtherAndOnce) {
  AddManager<Manager<'A'>>().initializeIndex = 5;
  auto& slow = AddManager<Manager<'B'>>();
  slow.initializeIndex = -1;
  slow.frames = 2;
  AddManager<Manager<'C'>>().initializeIndex = 5;
  auto& elsewhere = AddManager<Manager<'D'>>();
  elsewhere.initializeInEveryScene = false;
  elsewhere.initializeOnSceneName = "elsewhere";

  bool wasInitialized = true;
  catalogue->OnInitialized().Connect(catalogue.get(),
                                     [&] { wasInitialized = catalogue->IsInitialized(); });
  const auto cycle = catalogue->Initialize();
  EXPECT_EQ(started, "B");
  Step(2);
  // B has the lowest index and holds up the rest for two frames. A and C share an index and keep
  // the order in which they were added, and D is bound to another scene.
  EXPECT_EQ(started, "BAC");
  EXPECT_TRUE(cycle.IsDone() && catalogue->IsInitialized());
  // The listener runs before the catalogue counts as initialized.
  EXPECT_FALSE(wasInitialized);

  elsewhere.initializeOnSceneName = "";
  catalogue->Initialize().Forget();
  // The second cycle starts only D, as the others are already up.
  EXPECT_EQ(started, "BACD");
}

TEST_F(Catalogue, AFailingManagerEndsTheCycle) {
  AddManager<Manager<'A'>>().fails = true;
  AddManager<Manager<'B'>>();
  const auto cycle = catalogue->Initialize();
  EXPECT_EQ(started, "A");
  // The error is kept in the task and comes out when its value is asked for; B never starts.
  EXPECT_THROW(cycle.Value(), Error);
  EXPECT_FALSE(catalogue->IsInitialized());
}

TEST_F(Catalogue, TakingItDownEndsACycleThatStillWaits) {
  AddManager<Manager<'A'>>().frames = 1;
  AddManager<Manager<'B'>>();
  const auto cycle = catalogue->Initialize();
  // A is still waiting for its frame; once that has passed, the cycle ends without going on to B.
  catalogue->DeInitialize();
  Step();
  EXPECT_TRUE(cycle.IsDone());
  EXPECT_EQ(started, "A");
  EXPECT_FALSE(catalogue->IsInitialized());
}

TEST_F(Catalogue, InstanceIsTheLiveManagerOrAWarning) {
  auto& manager = AddManager<Manager<'A'>>();
  EXPECT_EQ(Manager<'A'>::Instance(), &manager);
  const LogRecorder log;
  EXPECT_EQ(Manager<'B'>::Instance(), nullptr);
  EXPECT_TRUE(log.Has("could not find instance of singleton asset: "));
}

/*
 * Checks how pages load, show and drop their data, and how they move in, out and between parents.
 * A fake page hands out a load that stays open until the test ends it, so answers can come late,
 * in the wrong order or not at all. Ending a load runs the rest of the page's work at once, so
 * most checks need no frame in between. Frames are run where a tween has to move or where real
 * files are read. The visible state objects and the recorded statuses tell what the page made of
 * each answer.
 */
#include <chrono>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/pages/page_loaders.h"
#include "interface/pages/page_switching.h"
#include "kit/tweens/property_tweens.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

namespace {

using enum PageDataRequestStatus;
using Response = PageDataResponse<std::string>;

// Its data come when the test says so.
struct Page : DataPageDisplayer<std::string> {
  bool IsAlreadyGottenSuccesfully() override { return isGotten; }
  // Each call adds a source, so the size of loads is the number of requests and the last one
  // belongs to the newest.
  Task<Response> LoadData(CancellationToken) override {
    loads.emplace_back();
    return loads.back().GetTask();
  }
  Task<PageDataRequestStatus> DiplayData(std::string data, CancellationToken) override {
    shown = data;
    co_return Success;
  }
  void PageDataRequestStatusChanges(PageDataRequestStatus status) override {
    statuses.push_back(status);
  }
  void OnDestroy() override {  // what waits for a load keeps the page's memory
    DataPageDisplayer::OnDestroy();
    // Cancelling lets the coroutines that still await a load come to their end. A test may leave
    // loads unanswered and rely on this.
    for (auto& load : loads) load.SetCancelled();
  }

  bool isGotten = false;
  std::vector<TaskSource<Response>> loads;
  std::string shown;
  std::vector<PageDataRequestStatus> statuses;
};

struct Pages : KitTest {
  void SetUp() override { page = &AddPage<Page>(); }
  // The content starts hidden, so a page that is seen has been activated by the code under test.
  // The four state objects lie below it and must exist, as Seen reads each of them.
  template <class T>
  static T& AddPage() {
    auto& made = Add<T>();
    made.displayPage = &SceneObject::CreateRect("Content");
    made.displayPage->SetActive(false);
    for (auto* state :
         {&made.showOnLoading, &made.showOnSucces, &made.showOnError, &made.showOnEmptyOrNull}) {
      *state = &SceneObject::CreateRect("State", made.displayPage.Get());
    }
    return made;
  }
  // Which states can be seen, by their first letters.
  static std::string Seen(const PageDisplayer& page) {
    // One string holds all four states, so two that are visible together give two letters and fail
    // the comparison.
    std::string seen;
    if (page.showOnLoading->IsActive()) seen += "l";
    if (page.showOnSucces->IsActive()) seen += "s";
    if (page.showOnError->IsActive()) seen += "e";
    if (page.showOnEmptyOrNull->IsActive()) seen += "n";
    return seen;
  }
  // With this tween the page needs several frames to move in, which gives a test time to act in
  // between.
  TweenableBase& AddTween() const {
    auto& tween = Add<TweenInOutRectTransformScale>();
    tween.speed = 5;
    page->tweeners = {&tween};
    return tween;
  }
  Page* page = nullptr;
};

}  // namespace

TEST_F(Pages, ShowHowTheirLoadEnded) {
  const struct {
    std::function<void(TaskSource<Response>&)> end;
    std::string seen;
    // What is told differs from what is seen. An empty answer is told as Cancelled, a thrown error
    // shows the error state but tells nothing, and a cancelled load tells nothing and leaves the
    // loading state on.
    std::vector<PageDataRequestStatus> told;
  } cases[] = {
      {[](auto& load) { load.SetResult(Success, "text"); }, "s", {Success}},
      {[](auto& load) { load.SetResult(Empty); }, "n", {Cancelled}},
      {[](auto& load) { load.SetResult(PageDataRequestStatus::Error); },
       "e",
       {PageDataRequestStatus::Error}},
      {[](auto& load) { load.SetFailure(std::make_exception_ptr(TimedOut("late"))); }, "e", {}},
      {[](auto& load) { load.SetCancelled(); }, "l", {}},
  };
  for (const auto& each : cases) {
    page->statuses.clear();
    page->Refresh();
    EXPECT_EQ(Seen(*page), "l");
    each.end(page->loads.back());
    EXPECT_EQ(Seen(*page), each.seen);
    EXPECT_EQ(page->statuses, each.told);
  }
}

// The texts of one point must never stand below the name of another.
TEST_F(Pages, ALateLoadChangesNothing) {
  page->Display();
  page->Display();
  ASSERT_EQ(page->loads.size(), 2u);
  // The newer request is answered here; the older one stays open until the page is destroyed.
  page->loads[1].SetResult(Success, "new");
  for (const auto status : {Success, Empty, PageDataRequestStatus::Error}) {
    page->Refresh();
    page->Refresh();
    page->loads.back().SetResult(Success, "new");
    page->statuses.clear();
    // The last but one is the older of the two requests. Its answer comes after the newer one's
    // and must change neither text, state nor statuses, whatever its own status is.
    page->loads[page->loads.size() - 2].SetResult(status, "old");
    EXPECT_EQ(page->shown + Seen(*page), "news");
    EXPECT_TRUE(page->statuses.empty());
  }
}

TEST_F(Pages, LoadWhenTheyHaveMovedIn) {
  auto& tween = AddTween();
  page->TweenAndDisplay();
  Step();
  EXPECT_TRUE(page->loads.empty());
  EXPECT_EQ(Seen(*page), "l");
  Step(4);
  EXPECT_EQ(page->loads.size(), 1u);
  // Sets the tween back out, so that the second display has a way to move again.
  tween.HardSetTweenOut();
  page->loadPageDuringTweening = PageTweeningLoadingState::onlyIfNotYetGotten;
  page->isGotten = true;
  page->TweenAndDisplay();
  Step();
  // With onlyIfNotYetGotten and data already there, the success state is on while the page still
  // moves, and no second load is made.
  EXPECT_EQ(Seen(*page), "s");
  EXPECT_EQ(page->loads.size(), 1u);
}

TEST_F(Pages, ThatWereLeftDoNotComeBack) {
  AddTween();
  page->TweenAndDisplay();
  Step();
  page->DeActivatePage();  // while it waits for its move
  // One frame more than the four after which the page loads in the test above, so a load that was
  // merely late would be noticed.
  Step(5);
  EXPECT_TRUE(page->loads.empty() && !page->displayPage->IsActive());
  page->Display();
  Step();
  page->DeActivatePage();  // while it loads
  page->loads.back().SetResult(Success, "late");
  // The answer never reaches DiplayData, because the page was left before it came.
  EXPECT_EQ(page->shown, "");
  EXPECT_FALSE(page->displayPage->IsActive());
}

TEST_F(Pages, SwitchLikeTabs) {
  auto& group = Add<PageSwitchManager>();
  const auto addItem = [&](bool isActive) -> PageSwitchItem& {
    auto& item = Add<PageSwitchItem>();
    item.switchEvent = &Add<PlainEvent>();
    item.page = &SceneObject::CreateRect("Page");
    item.pageDisplayer = &AddPage<Page>();
    item.state = isActive;
    group.pageSwitchers.emplace_back(&item);
    return item;
  };
  PageSwitchItem &first = addItem(false), &second = addItem(true), &third = addItem(false);
  auto& tween = Add<TweenInOutRectTransformScale>();
  // Only the second item has a tweener, so only its page lingers on the way out; the others switch
  // at once.
  second.tweener = &tween;
  // Called by hand because the list of switchers is filled only after the group was added.
  group.OnCreate();
  Enable(group);
  const auto seen = [&] {
    return std::array{first.page->IsActive(), second.page->IsActive(), third.page->IsActive()};
  };
  EXPECT_EQ(seen(), (std::array{false, true, false}));
  third.switchEvent->NotifyNow();
  EXPECT_EQ(seen(), (std::array{false, true, true}));  // one moves out, one comes
  Step(12);
  EXPECT_EQ(seen(), (std::array{false, false, true}));
  const auto& shown = dynamic_cast<Page&>(*third.pageDisplayer);
  EXPECT_EQ(shown.loads.size(), 1u);
  third.switchEvent->NotifyNow();
  // Choosing the tab that is already shown must not load its page again.
  EXPECT_EQ(shown.loads.size(), 1u);
}

// The file that stands on the page, not the one that is asked for now, counts as gotten.
TEST_F(Pages, RememberWhichFileTheyShow) {
  struct FilePage : TextFileRequestPageDisplayer {
    std::string GetServerPath() override { return ""; }
    std::string GetLocalPath() override { return path; }
    std::string GetStreamingPath() override { return ""; }
    Task<PageDataRequestStatus> DiplayData(std::string text, CancellationToken) override {
      ++displays;
      shown = text;
      co_return Success;
    }
    std::string path, shown;
    int displays = 0;
  };
  const ScratchFolder folder;
  folders = Folders::Below(folder.path);
  Files::Write(folder / "ST_36.txt", "ST 36");
  Files::Write(folder / "SP_6.txt", "SP 6");
  auto& file = AddPage<FilePage>();
  const auto display = [&](const std::string& name) {
    file.path = folder / name;
    file.Display();
  };
  now.isReal = true;  // files are read beside the frames
  const auto waitForDisplay = [&](int count) {
    // Gives up after 5000 rounds of at least a millisecond each, so a display that never comes
    // fails the checks instead of hanging the run.
    for (int i = 0; i < 5000 && file.displays < count; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      Step();
    }
    // A few frames more, in which a display too many would still be counted.
    Step(5);
  };
  display("ST_36.txt");
  file.path = folder / "SP_6.txt";  // another point is selected while it loads
  waitForDisplay(1);
  EXPECT_EQ(file.shown, "ST 36\n");
  // If the page had noted the path at the end of the load, it would take SP_6 for shown, skip this
  // load and keep the text of ST_36.
  display("SP_6.txt");
  waitForDisplay(2);
  EXPECT_EQ(file.shown, "SP 6\n");
  display("SP_6.txt");
  Step(5);
  // The same file again: the count stays at 2, so nothing was displayed anew.
  EXPECT_EQ(file.displays, 2);
  // The folders are global and must not point into the scratch folder once it is gone.
  folders = {};
}

TEST_F(Pages, MoveTheirContentWhileTheyAreActive) {
  auto& option = page->object->Add<Reparent_pageDisplayerOption>();
  option.activatedParent = &SceneObject::CreateRect("Stage");
  option.activatedParent->GetRect()->SetSizeDelta({300, 200});
  option.deactivatedParent = &SceneObject::CreateRect("Store");
  page->OnCreate();
  page->Display();
  EXPECT_EQ(page->displayPage->Parent(), option.activatedParent.Get());
  // The content takes the full size of its new parent, not just a place below it.
  EXPECT_EQ(page->displayPage->GetRect()->Size(), Vec2(300, 200));
  page->DeActivatePage();
  EXPECT_EQ(page->displayPage->Parent(), option.deactivatedParent.Get());
}

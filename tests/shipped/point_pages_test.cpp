// Every page of every point and meridian, in the app as it ships.
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

#include "body/selection/selection_manager.h"
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "kit/values/path_manager.h"
#include "points/point_groups.h"
#include "points/point_table.h"
#include "points/quick_search.h"
#include "shell/information_tweening_manager.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"
#include "tests/support/running_app.h"
#include "utilities/system/text_blocks.h"

namespace {

// Runs the shipped app and reads the pages of its information panel as a user would see them.
// SetUp() selects a point and opens the panel; from there a test picks a tab by its toggle, and
// Read() selects a name, steps frames until the page has left its Loading state and joins the
// page's labels into one text. The tests compare that text with the shipped files, with a slow
// server's answers and with what the user adds. Tabs must be switched before a page is read, and
// the singletons that the tests change are shared by the whole app.
struct PointPages : RunningApp {
  void SetUp() override {
    Start();
    SelectNow("LU_1");
    // The selection comes first, so that the panel has something to show; the 60 frames give the
    // tween time to end before a test reads a page.
    InformationTweeningManager::Instance()->TweenFirstLevel(true);
    StepFrames(60);
  }

  // A selection that fails is noted here, but the test goes on with whatever was selected before.
  static void SelectNow(const std::string& name) {
    EXPECT_TRUE(SelectionManager::Get().SearchSelect(name, true));
  }
  static SceneObject& InPanel(const std::string& path) {
    return *Ref(world.Find("Interface/Panel/" + path));
  }
  // The states of a page are children of it, such as "Loading" and "Page", and are told apart by
  // which one is active.
  static bool IsShown(SceneObject& page, const std::string& state) {
    return page.Child(state).IsActive();
  }

  // A caption that comes up waits for the end of its frame, and StepFrames would paint the body for
  // it: that takes longer than all else together.
  static void StepUnpainted() {
    // The end of the frame comes last, so that captions which wait for it find the layout of this
    // frame done.
    Engine::Step(frameSeconds);
    Engine::Layout();
    world.StepEndOfFrame();
  }

  // All that can be read on a page, after it has loaded.
  static std::string Read(SceneObject& page, const std::string& name) {
    SelectNow(name);
    // At least two frames pass before Loading is looked at, since right after a selection the page
    // may still stand there with its former text. After 100 frames it gives up, and the next line
    // reports the name.
    for (int i = 0; i < 100 && (i < 2 || IsShown(page, "Loading")); ++i) StepUnpainted();
    EXPECT_TRUE(IsShown(page, "Page")) << name << " on " << page.name;
    return ReadNow(page);
  }
  // Each label ends with a line break, so a heading and the label after it can be searched for as
  // "My groups\nNone". It doesn't wait, which lets a test look at the page in the very frame it is
  // in.
  static std::string ReadNow(SceneObject& page) {
    std::string text;
    for (const auto* label : page.Child("Page").GetAllBelow<AnyLabel>(false)) {
      text += OnScreen::TextOf(*label) + "\n";
    }
    return text;
  }

  static std::vector<std::string> Names(const std::string& tag) {
    std::vector<std::string> names;
    // A name can have several parts; the tag of the first one decides for all of them.
    for (const auto& [name, parts] :
         SelectionManager::Get().allSelectionObjectsDictionaryCompleteCleanName) {
      if (parts.front()->visibilityTag == tag) names.push_back(name);
    }
    return names;
  }
  static std::string MainText(const std::string& name) {
    // A point's folder is named by what stands before the underscore: "ST_36" gives
    // "ST_points/ST_36", while "ST", without one, gives "ST_line/ST". A file that can't be opened
    // gives an empty text.
    const size_t end = name.find('_');
    const std::string folder =
        end == std::string::npos ? name + "_line/" : name.substr(0, end) + "_points/";
    std::ifstream file(DataFolder() + "/content/data/selectionData/v1/en/" + folder + name +
                       "/_files/main.txt");
    return {std::istreambuf_iterator<char>(file), {}};
  }
};

struct PageCase {
  std::string kind, page;
  std::string block;  // of the main text, whose beginning must stand on the page
};
// GoogleTest finds this by its name and shows the parameter with it, as "PointOverview", rather
// than as raw bytes.
void PrintTo(const PageCase& each, std::ostream* out) { *out << each.kind << each.page; }
struct EachPage : PointPages, testing::WithParamInterface<PageCase> {};

}  // namespace

TEST_P(EachPage, ShowsWhatIsKnownOfEachPointOrMeridian) {
  // Finds what should have been turned into formatted text: tags, raw names ("ST_36" matches with
  // "T_3"), double dashes or equals signs, and bullets at the start of the text or of a line.
  const std::regex markup("<|>|[A-Z]_\\d|--|==|^[•*-]|\n[•*-]");
  const auto& [kind, page, block] = GetParam();
  const auto names = Names(kind == "Point" ? "acupoint" : "meridian");
  // The exact number also guards the loop below, which would pass without a single check if no
  // name had the tag.
  ASSERT_EQ(names.size(), kind == "Point" ? 361u : 14u);
  // SetUp() left a point selected, so a meridian has to be selected before a tab among
  // MeridianTabs is switched on.
  SelectNow(names.front());
  InPanel(kind + "Tabs/Content/" + page).Get<Toggle>()->SetOn(true);
  for (const auto& name : names) {
    const std::string text = Read(InPanel(kind + "Pages/" + page), name);
    EXPECT_FALSE(std::regex_search(text, markup)) << name << ":\n" << text;
    EXPECT_GT(text.size(), 40u) << name;
    // Functions, Indications and Groups name no block, so they are only held to the checks on
    // markup and length.
    if (block.empty()) continue;
    const std::string own = TextBlockUtilities::ExtractSubcategory(MainText(name), block);
    // Only the text before the first tag or line break is compared, since the page shows the rest
    // formatted. If neither occurs, both searches give npos and the whole block is taken.
    const std::string begin = own.substr(0, std::min(own.find('<'), own.find('\n')));
    EXPECT_NE(text.find(begin), std::string::npos) << name << ":\n" << text;
  }
}
INSTANTIATE_TEST_SUITE_P(PointPages, EachPage,
                         testing::ValuesIn(std::vector<PageCase>{
                             {"Point", "Overview", "introduction"},
                             {"Point", "Location", "location"},
                             {"Point", "Technique", "Warning"},
                             {"Point", "Functions", ""},
                             {"Point", "Indications", ""},
                             {"Point", "Groups", ""},
                             {"Meridian", "Overview", "introduction"},
                             {"Meridian", "Course", "flow"}}));

// The texts come from a server that takes its time for one of two points.
TEST_F(PointPages, NeverShowWhatBelongsToAnotherPoint) {
  mayLogErrors = true;  // of the shipped files, which are missing
  // With no shipped text to fall back on, each text has to come through answerHttp.
  folders.shipped = scratch / "nothing";
  PathManager::Get().appServerPath = "https://content.example";
  reachability = [] { return Reachability::LocalNetwork; };
  answerHttp = [](const HttpCall& call) {
    std::ifstream file(DataFolder() + "/content" + call.address.substr(23));
    return HttpReply{.body = {std::istreambuf_iterator<char>(file), {}},
                     .seconds = call.address.find("ST_35") == std::string::npos ? 0.1 : 0.5};
  };
  // Each piece has to be found only in what belongs to ST_36; one that ST_35 shared would hide a
  // mix-up.
  const std::map<std::string, std::string> pages = {
      {"Overview", "ST 36 Zúsānlǐ"},       {"Location", "3 cun distal to"},
      {"Technique", "deep fibular nerve"}, {"Functions", "Strengthens the defensive qi"},
      {"Indications", "Tiredness"},        {"Groups", "Command points"}};
  for (const auto& [page, own] : pages) {
    SceneObject& object = InPanel("PointPages/" + page);
    InPanel("PointTabs/Content/" + page).Get<Toggle>()->SetOn(true);
    // ST_35 takes 0.5 seconds and ST_36 only 0.1, so after a short gap the answer for the point
    // already left comes last. The longer gaps let the first load get further before it is
    // replaced.
    for (const int framesBetween : {0, 1, 2, 3, 10, 40}) {
      Files::Delete(scratch / "persistent/data/selectionData");  // no text is there already
      SelectNow("ST_35");
      StepFrames(framesBetween);
      SelectNow("ST_36");
      // The loop goes on after the right text has come up, because a late answer could still
      // replace it.
      for (int i = 0; i < 100; ++i) {
        StepFrames();
        if (!IsShown(object, "Page")) continue;
        ASSERT_NE(ReadNow(object).find(own), std::string::npos)
            << page << " after " << framesBetween << " frames, in frame " << i;
      }
      // Frames without a shown page are skipped above, so a page that never loads is caught only
      // here.
      EXPECT_TRUE(IsShown(object, "Page")) << page;
    }
  }
}

TEST_F(PointPages, OpenThePictureOfAMeridiansCourse) {
  Select("ST");
  Tap("Interface/Panel/MeridianTabs/Content/Course");
  Tap("Interface/Panel/MeridianPages/Course/Page/Content/Media/Picture");
  ASSERT_TRUE(IsVisible("Interface/PictureViewer"));
  // The viewer can be visible while its picture is still lacking, so one of its images must have a
  // texture.
  const auto pictures = Find("Interface/PictureViewer").GetAllBelow<RawImage>(false);
  EXPECT_TRUE(std::ranges::any_of(pictures, &RawImage::GetTexture));
}

TEST_F(PointPages, FollowWhatTheUserAdds) {
  auto& groups = SelectionObjectGroupManager::Get();
  const auto group = std::make_shared<SelectionGroupData>(
      "Tired legs", SelectionGroupData::Names{"ST_36", "SP_6"}, "");
  const struct {
    std::string page, heading;
    std::function<void()> add;
    std::string shown;
  } cases[] = {
      {"Functions", "My functions",
       [] { PointFunctionsManager::Get().AddCustom("ST_36", "Wakes up", "-"); }, "Wakes up"},
      {"Indications", "My indications",
       [] { PointIndicationsManager::Get().AddCustom("ST_36", "Yawning", "-"); }, "Yawning"},
      {"Groups", "My groups", [&] { groups.AddSelectionGroup(group, ""); }, "Tired legs"}};
  for (const auto& [page, heading, add, shown] : cases) {
    InPanel("PointTabs/Content/" + page).Get<Toggle>()->SetOn(true);
    SceneObject& object = InPanel("PointPages/" + page);
    EXPECT_NE(Read(object, "ST_36").find(heading + "\nNone"), std::string::npos);
    add();
    // ST_36 stays selected and isn't selected again, so the page has to take up the addition by
    // itself.
    StepFrames();
    EXPECT_NE(ReadNow(object).find(heading + "\n" + shown), std::string::npos) << ReadNow(object);
    // ST_35 was given nothing and isn't in the group, so the addition must not appear there.
    EXPECT_EQ(Read(object, "ST_35").find(shown), std::string::npos);
  }
}

TEST_F(PointPages, WarnOfPregnancyAtEachCombinationWithAnAvoidedPoint) {
  std::ifstream table(DataFolder() + "/assets/tables/groups/Points avoided in pregnancy.csv");
  std::set<std::string> avoided;
  // The first column is kept with its asterisk: a row "*SP_6;..." goes in as "*SP_6", which is why
  // the lookup below puts "*" before the point's name.
  for (std::string row; std::getline(table, row);) avoided.insert(row.substr(0, row.find(';')));
  int warnings = 0;
  const auto combinations = PointCombinationManager::Get().GetAllPointCombinationData();
  for (const auto& combination : combinations) {
    const bool warns = std::ranges::any_of(
        combination->selection, [&](const auto& point) { return avoided.contains("*" + point); });
    warnings += warns;
    for (const std::string& shown : {combination->GetTitle(), combination->GetDisplayTitle(),
                                     combination->GetBulletPointString()}) {
      // Works both ways: the warning must stand in all three texts of a combination with an
      // avoided point, and in none of another.
      EXPECT_EQ(shown.find("Not in pregnancy") != std::string::npos, warns) << shown;
    }
  }
  // Both bounds are needed: without the table nothing would warn and the comparisons could agree
  // on that, and a warning on every combination would tell nothing.
  EXPECT_GT(warnings, 30);
  EXPECT_LT(warnings, std::ssize(combinations));

  // A function lists points of which any one serves.
  const auto functions = PointFunctionsManager::Get().GetPredifinedForPoint("SP_6");
  ASSERT_FALSE(functions.empty());
  EXPECT_EQ(functions.front()->GetTitle(), functions.front()->title);
}

// A group opens its points, and a point ends the search.
TEST_F(PointPages, FindThePointsOfAGroup) {
  const auto group = std::make_shared<SelectionGroupData>(
      "Tired legs", SelectionGroupData::Names{"ST_36", "SP_6"}, "");
  SelectionObjectGroupManager::Get().AddSelectionGroup(group, "");
  SceneObject& card = *Ref(world.Find("Interface/QuickSearch"));
  SceneObject& list = *Ref(world.Find("Interface/QuickSearch/Area/Card/List"));
  auto& search = *list.Get<QuickSearchPageDisplayer_acupuncture>();
  card.SetActive(true);
  StepFrames(5);
  search.groupToggle->SetOn(true);
  StepFrames(5);
  ASSERT_EQ(search.groupsListView->Count(), 1);
  auto* shown =
      search.groupsListView->ShownRow(0)->object->Get<DisplayListElement<SelectionGroup>>();
  // A swipe is no click: the list of groups must stay until the "default" action opens the group.
  shown->OnClickedElement(group, "swipedLeft", nullptr);
  EXPECT_TRUE(search.groupsListView->object->IsActive());
  shown->OnClickedElement(group, "default", nullptr);
  StepFrames(5);
  EXPECT_FALSE(search.groupsListView->object->IsActive());
  ASSERT_EQ(search.groupPointsListView->Count(), 2);
  // Row 1 is the second point of the group, SP_6, which the last line expects to be selected.
  auto* point = search.groupPointsListView->ShownRow(1)
                    ->object->Get<DisplayListElement<std::shared_ptr<SelectionObjectReference>>>();
  point->OnClickedElement(point->GetItemData(), "default", nullptr);
  StepFrames(60);
  EXPECT_FALSE(card.IsActive());
  EXPECT_EQ(SelectionManager::Get().GetSingleSelection()->completeCleanName, "SP_6");
}

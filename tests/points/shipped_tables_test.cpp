/*
 * Feeds small tables to the managers for point functions, indications, meeting points, groups,
 * combinations and meridians, and checks what they make of padded, short, blank and repeated rows.
 * A test sets a manager's text fields, then loads them, then queries the result, in that order.
 * The fixture sends the folders to a scratch place, so that files a manager writes can be read
 * back or damaged. The last test does without it and cuts plain strings into sections.
 */
#include <gmock/gmock.h>

#include "collections/groups/selection_groups.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "kit/core/app_state.h"
#include "localization/classes.h"
#include "points/meeting_points.h"
#include "points/point_groups.h"
#include "points/point_table.h"
#include "points/text_pages.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct ShippedTables : KitTest {
  void SetUp() override {
    AddLocalizationClasses();
    folders = Folders::Below(scratch.path);
    AddManager<PathManager>();
    AddManager<LocalizationManager>();
  }
  // The shared pointer has to go into assets because the caller gets only a Ref made from the raw
  // pointer; without that entry nothing here would own the asset after the return.
  Ref<TextAsset> Text(const std::string& text, const std::string& name = "table") {
    const auto asset = std::make_shared<TextAsset>();
    asset->text = text;
    asset->name = name;
    assets.push_back(asset);
    return asset.get();
  }
  LocalizeableTextAssetValue InEachLanguage(const std::string& text) {
    const auto localizer = std::make_shared<TextAssetLocalizer>();
    localizer->localizedItems = {Text(text)};
    localizer->languages = {""};
    assets.push_back(localizer);
    return {localizer.get()};
  }
  static std::vector<std::string> Titles(const std::vector<SelectionGroup>& groups) {
    std::vector<std::string> titles;
    for (const auto& group : groups) titles.push_back(group->title);
    return titles;
  }

  std::vector<std::shared_ptr<Asset>> assets;
  ScratchFolder scratch;
};

struct OwnFunctions : ShippedTables {
  void SetUp() override {
    ShippedTables::SetUp();
    manager = &AddManager<PointFunctionsManager>();
    manager->predifinedFile = Text("header");
    manager->myCategoryText = TextOfKey("Mine");
    manager->Initialize().Forget();
    path = scratch / "persistent/data/pointfunctions/v1/customfunctions.json";
  }
  PointFunctionsManager* manager = nullptr;
  std::string path;
};

}  // namespace

TEST_F(ShippedTables, FunctionsAreReadByCategory) {
  auto& manager = AddManager<PointFunctionsManager>();
  manager.myCategoryText = TextOfKey("Mine");
  manager.predifinedFile = Text(
      "category;function;points\r\n"
      " Qi ; Lifts qi ;ST_36, , SP_6 ;ignored\r\n"
      "\r\n"
      "Qi;too short\r\n"
      "Qi;no points; , ,\r\n"
      ";Calms;HT_7\r\n"
      "Blood;Moves blood;SP_6\r\n"
      "Qi;Sends qi down (gently);SP_6");
  LogRecorder log;
  manager.Initialize().Forget();
  EXPECT_TRUE(log.Has("Line 3 doesn't have 3 columns: Qi;too short"));
  // Just the two-column row is reported. The blank row, the surplus fourth cell and the row whose
  // points are all blank pass without a warning.
  EXPECT_EQ(log.Count(LogLevel::Warning), 1);

  const auto ofPoint = manager.GetPredifinedFunctionsForPoint("SP_6");
  // Categories come in the order of their first row and gather later ones, so the last Qi row
  // stands before the Blood row above it. The title drops the remark in brackets, while the
  // bullets below keep it.
  EXPECT_THAT(Titles(ofPoint), ElementsAre("Lifts qi", "Sends qi down", "Moves blood"));
  EXPECT_THAT(PointTable::GetCategorizedBulletPoints(ofPoint),
              ElementsAre("Lifts qi, Sends qi down (gently)", "Moves blood"));
  EXPECT_THAT(manager.GetPredifinedFunctionsForPoint("sp_6"), IsEmpty());
  EXPECT_THAT(manager.GetPointsForPredefinedFunction("LIFTS QI"), ElementsAre("ST_36", "SP_6"));
  // The manager's own category leads even while it is empty, and "-" stands for the row with a
  // blank category cell.
  EXPECT_THAT(manager.GetCustomAndPredifined()->GetAllCategories(),
              ElementsAre("Mine", "Qi", "-", "Blood"));
}

TEST_F(ShippedTables, AuthorsTurnPointsIntoEntries) {
  auto& manager = AddManager<PointIndicationsManager>();
  manager.convertedDataFilePath = scratch / "new/table.csv";
  manager.rawData = Text("point;indications\nST_36;Nausea, Knee pain\nSP_6; ,nausea");
  manager.ConvertIndicationData();
  // Replaces the first result by a table with a category filled in. Converting again takes
  // Digestion from it but not LU_1, since the points come from the raw data: nausea is listed at
  // ST_36 and SP_6. Knee pain, which this table lacks, gets an empty category.
  Files::Write(manager.convertedDataFilePath, "header\nDigestion;Nausea;LU_1");
  manager.ConvertIndicationData();
  EXPECT_EQ(Files::ReadText(manager.convertedDataFilePath),
            "category;indication;points\n;knee pain;ST_36\nDigestion;nausea;ST_36, SP_6\n");
}

TEST_F(OwnFunctions, AreKeptByTitle) {
  Counter changes(manager->OnCustomFunctionChanges);
  manager->AddCustomFunction("ST_36", "Wakes up", "-");
  manager->AddCustomFunction("SP_6", "WAKES UP", "other");
  manager->AddCustomFunction("SP_6", "Wakes up", "-");
  // Each call announces a change, yet the titles differ only in case and so end up as one
  // function.
  EXPECT_EQ(changes.count, 3);
  EXPECT_THAT(manager->GetAllCustomFunctions(), ElementsAre("Wakes up"));
  const std::string id = manager->GetCustomFunction("wakes UP")->id;

  // Changes the function for SP_6 alone: that point moves to Calms, while ST_36 stays with Wakes
  // up, which keeps the id.
  manager->EditCustomFunction(id, "SP_6", "Calms", "-");
  EXPECT_THAT(Titles(manager->GetCustomFunctionsForPoint("SP_6")), ElementsAre("Calms"));
  EXPECT_THAT(Titles(manager->GetCustomFunctionsForPoint("ST_36")), ElementsAre("Wakes up"));
  manager->Initialize().Forget();  // from its file
  EXPECT_THAT(manager->GetAllCustomFunctions(), ElementsAre("Wakes up", "Calms"));

  // The id was read before the reload, so it has to come back from the file unchanged. Taking away
  // a function's last point removes the function, and an emptied category goes as well.
  manager->RemoveCustomFunction(id, "ST_36");
  manager->RemoveCustomFunction(manager->GetCustomFunction("Calms")->id, "SP_6");
  EXPECT_EQ(manager->customPointFunctions->GetCategoryCount(), 0);
}

TEST_F(OwnFunctions, SurviveADamagedFileAndFollowTheCloud) {
  Files::Write(path, "{broken");
  LogRecorder log;
  manager->LoadCustomFunctions();
  EXPECT_TRUE(log.Has("Error loading custom functions: "));
  // Adding a function saves the list, and the text that could not be read has to survive that.
  manager->AddCustomFunction("ST_36", "New", "-");
  const auto files = Files::ListFiles(scratch / "persistent/data/pointfunctions/v1");
  ASSERT_EQ(files.size(), 2u);  // the damaged one is still there
  EXPECT_TRUE(std::ranges::any_of(
      files, [](const auto& file) { return Files::ReadText(file) == "{broken"; }));

  // The null entry is skipped, and an item with nothing but a title is accepted. The event reloads
  // the file, so New is gone from memory.
  Files::Write(path, R"({"items": [{"category": "-", "item": [null, {"title": "Restored"}]}]})");
  appEvents.onRestoredDataFromCloud();
  EXPECT_THAT(manager->GetAllCustomFunctions(), ElementsAre("Restored"));
}

TEST_F(ShippedTables, MeridiansMeetInAGrid) {
  auto& manager = AddManager<MeetingPointManager>();
  manager.meetingPointsOverviewPointsTableTitle = TextOfKey("own");
  manager.meetingPointsOverviewMeridiansTableTitle = TextOfKey("others");
  manager.meetingPointsCsvFile = InEachLanguage("point;text\nLU_1; They meet. \nLU_1;twice\nGB_24");
  manager.meetingPointsTableCsvFile = InEachLanguage(
      "point;LU;LI;;SP\nLU_1;x;;;X \nGB_24; x ;;;x;beyond\nGB_20;;\nnone;x;x\n_5;x;x");
  LogRecorder log;
  manager.Initialize().Forget();
  EXPECT_TRUE(log.Has("Duplicate point name found: LU_1"));
  EXPECT_EQ(manager.GetMeetingTextForPoint(" LU_1 "), "They meet.");
  EXPECT_FALSE(manager.HasMeetingInfo("GB_24"));

  // The table holds the rows of the point's own meridian, here GB_24 and GB_20. The cell past the
  // last header is dropped and the short row is filled up with blanks, so the SP column reads "x"
  // and " ".
  const auto own = manager.GetTableDataForPoint("GB_1");
  EXPECT_EQ(own->title, "own");
  EXPECT_THAT(own->headers, ElementsAre("Point", "LU", "LI", " ", "SP"));
  EXPECT_THAT(own->columns.at(0), ElementsAre("*GB_24", "*GB_20"));
  EXPECT_THAT(own->columns.at(4), ElementsAre("x", " "));
  EXPECT_EQ(own->columns.size(), 5u);

  // Without those of the meridian itself.
  const auto others = manager.GetTableDataForPointsMeetingWithMeridian("LU_7");
  EXPECT_THAT(others->columns.at(0), ElementsAre("*GB_24"));
  EXPECT_EQ(manager.GetTableDataForPointsMeetingWithMeridian("lu_7"), nullptr);
  // The only marks under LI are in the rows none and _5, which don't count as points, so there is
  // nothing to build a table from.
  EXPECT_EQ(manager.GetTableDataForPointsMeetingWithMeridian("LI_1"), nullptr);
  EXPECT_EQ(manager.GetTableDataForPoint("LI_1"), nullptr);
}

TEST_F(ShippedTables, GroupsKnowTheirPoints) {
  auto& manager = AddManager<PointGroupManager>();
  manager.pointGroupRawData = {
      {Text("Point;;Use\r\n*ST_36 ; a;b;c\r\n*SP_6", "Command"), Text("About them")},
      {Ref<TextAsset>(), {}},
      {Text("*ST_36;*ST_36\nfree text", "Plain"), {}}};
  manager.Initialize().Forget();
  const auto groups = manager.GetPointGroupsForPoint(" ST_36 ");
  ASSERT_EQ(groups.size(), 3u);  // the second one names it twice
  EXPECT_EQ(groups[0]->description, "About them");
  EXPECT_THAT(groups[0]->headers, ElementsAre("Point", " ", "Use"));
  EXPECT_THAT(groups[0]->columns, ElementsAre(ElementsAre("*ST_36", "*SP_6"), ElementsAre("a", " "),
                                              ElementsAre("b", " ")));
  // The first row of this table already names points, so it is kept as data and there are no
  // headers.
  EXPECT_THAT(groups[1]->headers, IsEmpty());
  EXPECT_THAT(groups[1]->columns.at(1), ElementsAre("*ST_36", " "));
  EXPECT_THAT(manager.GetPointGroupsForPoint(""), IsEmpty());
  EXPECT_THAT(manager.GetCategorizedListData()->GetAllCategories(),
              ElementsAre("Command", "Plain"));
}

TEST_F(ShippedTables, CombinationsAndMeridiansListPoints) {
  auto& combinations = AddManager<PointCombinationManager>();
  combinations.myPointCombinationsCategoryText = TextOfKey("Mine");
  // The row with four cells instead of five is dropped. The last row has no category: it is found
  // by its point but is missing from the lists below.
  combinations.pointCombinationCSVFile = Text(
      "header\r\nHead;Pain;Headache (emergency if sudden);GB_5 | "
      "GB_4;Ode\r\nHead;Pain;short;GB_5\r\n;x;Lost;GB_5;\r\n");
  combinations.Initialize().Forget();
  const auto ofPoint = combinations.GetPointCombinationsForPoint("GB_5");
  EXPECT_THAT(Titles(ofPoint), ElementsAre("Headache", "Lost"));
  EXPECT_EQ(ofPoint[0]->source, "Ode");
  EXPECT_THAT(ofPoint[0]->GetTitle(), HasSubstr("Emergency if sudden"));
  EXPECT_FALSE(ofPoint[0]->IsMatch({"emergency", ""}));  // searches are for the complaint
  EXPECT_THAT(Titles(combinations.GetAllPointCombinationData()), ElementsAre("Headache"));
  EXPECT_THAT(combinations.GetPointCombitionsAndCustomPointCombinations()->GetAllCategories(),
              ElementsAre("Mine", "Head"));

  auto& meridians = AddManager<PointMeridianGroupManager>();
  meridians.csvFile =
      InEachLanguage("header\nLung;LU_1|LU_2| \nLung;LU_3\nLiver;LIV_1;more\n;ST_1\nHeart;HT_1");
  meridians.Initialize().Forget();
  EXPECT_THAT(meridians.GetCategorizedDataForTreeview()->GetAllCategories(),
              ElementsAre("Lung", "Heart"));
  // Two Lung rows and one Heart row remain, for the Liver row has a third cell and the ST_1 row no
  // category.
  EXPECT_EQ(meridians.GetCategorizedDataForList().size(), 3u);
}

TEST(PointTexts, AreCutIntoTheirSections) {
  const std::string needling =
      "-- location --\nHere\n\n=== needling ===\n-- techniques --\n- Straight\n -tight\n\n"
      "-- Warning --\nNot deep\n";
  const PointTechniqueData alone(needling);
  // The list marker is a dash followed by a blank, so "- Straight" loses it while " -tight" is
  // only trimmed.
  EXPECT_THAT(alone.needlingTechniques, ElementsAre("Straight", "-tight"));
  EXPECT_EQ(alone.needlingWarning, "Not deep");
  EXPECT_EQ(alone.moxibustionWarning, "");  // a warning about needles says nothing about moxa

  const PointTechniqueData both(needling + "=== moxibustion ===\n-- Warning --\nNot hot\n");
  EXPECT_EQ(both.moxibustionWarning, "Not hot");
  EXPECT_EQ(PointTechniqueData("-- Warning --\nUndivided").needlingWarning, "Undivided");
}

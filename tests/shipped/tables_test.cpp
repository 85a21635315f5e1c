// Lists and tables with the shipped texts, on a phone and in a wide panel. With PICTURES set to a
// folder the pictures are kept there.
#include "interface/tables/tables.h"

#include "app/start.h"
#include "body/selection/selection_reference.h"
#include "content/transfer/shipped_files.h"
#include "engine/engine.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "interface/lists/list_displayers.h"
#include "interface/popups/notifications.h"
#include "interface/screen/color_themes.h"
#include "interface/texts/bullet_lists.h"
#include "interface/texts/point_links.h"
#include "localization/localization_manager.h"
#include "tests/support/frames.h"
#include "tests/support/picture_test.h"
#include "tests/support/places.h"
#include "utilities/text/text.h"

namespace {

// Serves its data by columns and leaves the rows empty, so it suits displayers that ask for
// columns. The fields are filled by the two functions below or by the test itself.
struct Table : ITableData<> {
  std::string title, description, source;
  Texts headers;
  std::vector<Texts> columns;

  std::vector<Texts> GetColumns() override { return columns; }
  std::vector<Texts> GetRows() override { return {}; }
  Texts GetHeaders() override { return headers; }
  std::string GetTitle() override { return title; }
  std::string GetDescription() override { return description; }
  std::string GetSource() override { return source; }
};

// Takes the headers from the first line and at most the given number of rows after it. The mark
// goes before the line and so ends up in the first cell alone: with "*", a line "ST_36;x" gives
// "*ST_36" and "x".
std::shared_ptr<Table> ReadTable(const std::string& name, size_t rows,
                                 const std::string& mark = "") {
  const auto table = std::make_shared<Table>();
  std::ifstream file(DataFolder() + "/assets/tables/" + name + ".csv");
  std::string line;
  std::getline(file, line);
  table->headers = Split(line, {";"});
  table->columns.resize(table->headers.size());
  while (std::getline(file, line) && table->columns[0].size() < rows) {
    const auto cells = Split(mark + line, {";"});
    // A row must have no more cells than the header line, which set the number of columns; with
    // fewer, the later columns fall behind.
    for (size_t i = 0; i < cells.size(); ++i) table->columns[i].push_back(cells[i]);
  }
  return table;
}

// Makes one column without a header, each cell a link whose target and text are both the code,
// such as ST_36. The tests find it shown with a space, as ST 36.
std::shared_ptr<Table> PointTable(const std::string& title,
                                  const std::vector<std::string>& points) {
  const auto table = std::make_shared<Table>();
  table->title = title;
  table->columns.emplace_back();
  for (const auto& point : points)
    table->columns[0].push_back("<link=" + point + ">" + point + "</link>");
  return table;
}

}  // namespace

class ListsAndTables : public PictureTest {
 protected:
  void SetUp() override {
    // The shipped folder is set before the managers start, and each of them is awaited, so
    // localization begins once the file manager is done.
    folders.shipped = DataFolder() + "/content";
    AddAppClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    Await(StreamingAssetFilesManager::Get().Initialize());
    Await(LocalizationManager::Get().Initialize());
  }
  static void SetTheme(const std::string& theme) {
    ApplyTheme(theme);
    UIColorManager::OnThemeChange();
  }
  // Runs fill four times, for each theme on a narrow page of 400 by 800 and a wide one of 680 by
  // 760, with names like "dark-680" that keep the pictures apart. The world is cleared after each
  // round, so fill mustn't keep references to what it made.
  void ForEachPanel(const std::function<void(SceneObject& page, const std::string& name)>& fill) {
    for (const std::string theme : {"light", "dark"}) {
      for (const int width : {400, 680}) {
        SetTheme(theme);
        SceneObject& page = Use("scroll-page", Start(width, width == 400 ? 800 : 760), {0, 0});
        PlaceFromTopLeft(page, {0, 0, static_cast<float>(width), width == 400 ? 800.f : 760.f});
        fill(page.Child("Content"), theme + "-" + std::to_string(width));
        world.Clear();
      }
    }
  }
};

TEST_F(ListsAndTables, TablesFitThePanel) {
  ForEachPanel([&](SceneObject& page, const std::string& name) {
    auto& bullets = *Use("bullet-list", page, {0, 0}).Get<BulletPointList>();
    bullets.Setup({"The three yin meridians of the leg meet here."});
    bullets.Display();
    // The grid's file has bare codes, while the group files mark their points with a star
    // themselves; adding it here gives both tables the same form.
    const auto grid = ReadTable("meeting grid", 6, "*");
    grid->headers[0] = "Point";
    grid->title = "Meeting points of this meridian";
    const auto group = ReadTable("groups/Group connecting points", 4);
    group->title = "Group connecting points";
    group->description =
        "Four points that are linked with all three yin or all three yang meridians of the arm or "
        "the leg, and are used when several of them are affected at once.";
    for (const auto& [source, data] : {std::pair("meeting-table", grid), {"group-table", group}}) {
      auto& tables = *Use("table-list", page, {0, 0}).Get<DisplayTableDatas>();
      tables.tableDisplayer =
          Assets::Find<SceneObject>("template:" + std::string(source))->Get<TableDisplayerBase>();
      tables.Setup({data});
      tables.Display();
    }
    Draw("tables-" + name);
    ExpectTextsToFit(page);
  });
}

TEST_F(ListsAndTables, PointsStandInRows) {
  ForEachPanel([&](SceneObject& page, const std::string& name) {
    auto& tags = *Use("tag-list", page, {0, 0}).Get<BulletPointList>();
    tags.Setup({"Strengthens the defensive qi",
                "Strengthens the spleen, Harmonises the stomach, Sends stomach qi downward, "
                "Regulates the intestines",
                "Frees the knee, Frees the lower leg"});
    tags.Display();
    auto& tables = *Use("table-list", page, {0, 0}).Get<DisplayTableDatas>();
    tables.tableDisplayer =
        Assets::Find<SceneObject>("template:point-table")->Get<TableDisplayerBase>();
    const auto knee = PointTable("Frees the knee", {"BL_38", "BL_39", "BL_40", "GB_33", "GB_34",
                                                    "KID_10", "LIV_7", "LIV_8", "SP_9", "ST_36"});
    const auto periods = PointTable("Painful periods", {"REN_3", "SP_8", "SP_6"});
    periods->source = "common practice";
    tables.Setup({knee, periods});
    tables.Display();
    Draw("points-" + name);
    ExpectTextsToFit(page);
    // Looks at the end of the text, so that anything before the code doesn't matter, and throws
    // when no label matches, since an empty rectangle could let a comparison pass by chance.
    const auto placeOf = [&](const std::string& code) {
      for (const auto* label : page.GetAllBelow<AnyLabel>(false)) {
        if (OnScreen::TextOf(*label).ends_with(code)) return OnScreen::ScreenRect(*label->object);
      }
      throw std::runtime_error(code + " isn't shown");
    };
    // The first and the fourth point share a row even in the narrow panel, while the tenth has
    // moved to a lower one; y grows upward, so lower means smaller.
    EXPECT_EQ(placeOf("BL 38").y, placeOf("GB 33").y);
    EXPECT_LT(placeOf("BL 38").x, placeOf("BL 39").x);
    EXPECT_LT(placeOf("ST 36").y, placeOf("BL 38").y);
  });
}

TEST_F(ListsAndTables, ALinkAsksBeforeItLeads) {
  SceneObject& canvas = Start(400, 800);
  auto& notices = SceneObject::Create("Notices", &canvas).Add<NotificationManager>();
  notices.defaultStringNotification =
      Assets::Find<SceneObject>("template:question")->Get<StringNotificationPopup>();
  auto& table = *Use("point-table", canvas, {0, 0}).Get<TableDisplayerBase>();
  table.Setup(PointTable("Frees the knee", {"ST_36"}));
  table.Display();

  std::string selected;
  // These take the place of the app's selection. Since select appends, a call made twice would
  // show as ST_36ST_36, and one made after No would show as well.
  pointAccess.isKnown = [](const std::string&) { return true; };
  pointAccess.select = [&](const std::string& name) { selected += name; };
  // No comes first, while selected is still empty; after Yes it would hold ST_36 already.
  for (const std::string answer : {"No", "Yes"}) {
    table.object->GetBelow<PointCell>()->button->OnClick();
    // Time has to pass for the question to come up before its labels are read, and again below for
    // the answer to take effect.
    StepFor(1);
    const auto texts = notices.object->GetAllBelow<Label>(false);
    EXPECT_TRUE(std::ranges::any_of(
        texts, [](auto* text) { return text->Text().ends_with("ST 36 Zúsānlǐ"); }));
    for (auto* button : notices.object->GetAllBelow<PopupUIButton>(false)) {
      if (button->object->GetBelow<Label>()->Text() == answer) button->button->Click();
    }
    StepFor(1);
    EXPECT_EQ(selected, answer == "Yes" ? "ST_36" : "");
  }
}

TEST_F(ListsAndTables, TextsHaveCaptionsBulletsAndWarnings) {
  ForEachPanel([&](SceneObject& page, const std::string& name) {
    // Returns the part, so that a caller can go on to set its caption or look whether it is
    // active.
    const auto show = [&](const std::string& source, const std::string& text) {
      SceneObject& part = Use(source, page, {0, 0});
      part.GetBelow<LabelSegmentDisplayer>()->Setup(text);
      part.GetBelow<LabelSegmentDisplayer>()->Display();
      return &part;
    };
    show("text-part",
         "Three miles recalls the place three cun below the knee. The word leg sets it apart from "
         "<link=LI_10>LI 10</link> on the arm.")
        ->Child("Caption")
        .Get<Label>()
        ->SetText("About the name");
    // Without a text the whole part goes, so no caption is left standing over nothing.
    EXPECT_FALSE(show("text-part", "")->IsActive());
    auto& bullets = *Use("bullet-list", page, {0, 0}).Get<BulletPointList>();
    bullets.Setup(
        {"Bend the knee a little and find <link=ST_35>ST 35</link>, the hollow below the "
         "kneecap on the outer side of the tendon.",
         "Perpendicular, 0.5 to 1 cun"});
    bullets.Display();
    show("caution",
         "Do not go deeper. The anterior tibial artery and the deep fibular nerve lie behind the "
         "muscle. If an electric feeling shoots into the foot, draw the needle back.");
    // Apart from the empty part nothing is compared here; the rest is for the picture.
    Draw("texts-" + name);
  });
}

TEST_F(ListsAndTables, SearchMarksItsMatches) {
  using Point = std::shared_ptr<SelectionObjectReference>;
  for (const std::string theme : {"light", "dark"}) {
    SetTheme(theme);
    SceneObject& list = Use("list-view", Start(400, 800), {0, 0});
    PlaceFromTopLeft(list, {0, 0, 400, 800});
    auto& view = *list.Get<ListView>();
    for (const char* row : {"tree-header", "point-row"}) {
      view.rowTemplates.emplace_back(Assets::Find<SceneObject>("template:" + std::string(row)));
    }
    const auto points = std::make_shared<SelectionObjectList>();
    for (const auto& [category, codes] :
         {std::pair("Large intestine", std::vector{"LI_3", "LI_4", "LI_10"}),
          {"Stomach", {"ST_35", "ST_36"}},
          {"Spleen", {"SP_6"}}}) {
      std::vector<Point> references;
      for (const char* code : codes) {
        references.push_back(std::make_shared<SelectionObjectReference>(std::string(code)));
      }
      points->AddCategory(category, references, true);
    }
    TreeViewDataDisplayer<Point> tree(&view);
    tree.Setup(points);
    tree.Display();
    // Three headers and the points under them, 3 + 2 + 1.
    EXPECT_EQ(view.Count(), 9);
    // The pinyin names match, not the codes: LI 3, LI 10, ST 36 and SP 6 have "san" in theirs,
    // which leaves four points under three headers. The view follows the filter without another
    // Display.
    points->FilterByKeyword("san", false, false);
    EXPECT_EQ(view.Count(), 7);  // without LI 4 and ST 35
    // Clicked after the count, so what it changes shows in the picture alone.
    tree.OnExpandClicked(1);
    Draw("search-" + theme);
  }
}

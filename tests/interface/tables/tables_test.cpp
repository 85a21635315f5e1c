/*
 * Builds small tables, stacks of tables, bullet lists and linked texts on a canvas and checks what
 * they show after layout. Hidden templates for a cell and a column come from the fixture; a table
 * is given data by Setup, makes its columns from those templates and is laid out by Display,
 * Layout::Run or a frame. Most checks read the result as a string of cell texts or compare widths
 * and heights. Objects are reused between calls, so several tests run Setup again with less data
 * to see what remains.
 */
#include "interface/tables/tables.h"

#include "engine/text/fonts.h"
#include "engine/ui/classes.h"
#include "interface/texts/bullet_lists.h"
#include "interface/texts/point_links.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/places.h"

namespace {

// Table data that a test fills by hand. Rows stay empty because the displayers tested here are fed
// by columns and headers.
struct Data : ITableData<> {
  std::vector<Texts> columns;
  Texts headers;
  std::vector<Texts> GetColumns() override { return columns; }
  std::vector<Texts> GetRows() override { return {}; }
  Texts GetHeaders() override { return headers; }
  std::string GetTitle() override { return ""; }
  std::string GetDescription() override { return ""; }
  std::string GetSource() override { return ""; }
};

struct TablesTest : InterfaceTest {
  void SetUp() override {
    AddInterfaceElementClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    InterfaceTest::SetUp();
    SceneObject& cell = Template("Cell", 20);
    // The displayer's references point into the cell template itself. Changing the template
    // through column->columnCellDisplayer therefore affects the cells that are made from it later.
    label = &Add("Label", {0, 0, 10, 20}, &cell).Add<Label>();
    auto& displayer = cell.Add<TableCellDisplayer>();
    displayer.cellRectTransform = cell.GetRect();
    displayer.label = label;
    displayer.bgImg = &cell.Add<Image>();
    displayer.highlightColor = Color(1, 0, 0);
    // These settings hold for the cells of every test unless it changes them on the template
    // first.
    displayer.highlightCurrentSelection = false;
    displayer.onlyCodes = true;
    SceneObject& columnObject = Template("Column", 0);
    column = &columnObject.Add<TableColumnDisplayer>();
    column->rectTransform = columnObject.GetRect();
    column->columnCellDisplayer = &displayer;
  }
  // The source is switched off so that it is not seen on the canvas itself; whoever copies it has
  // to switch the copy on.
  SceneObject& Template(const std::string& name, float height) {
    SceneObject& source = Add(name, {0, 0, 100, height});
    source.SetActive(false);
    return source;
  }
  // Returns the component of an active copy, not of the template. The tests go on to read
  // displayRectTransform and cellsArea from that copy, so both must lie inside the source object
  // before it is copied. The column template stays outside and is shared.
  template <class T>
  T& AddTable(float width) {
    SceneObject& source = Template("Table", 0);
    source.GetRect()->SetWidth(width);
    auto& table = source.Add<T>();
    table.displayRectTransform = source.GetRect();
    table.cellsArea = Add("Cells", {0, 0, 10, 0}, &source).GetRect();
    table.columnDisplayer = column;
    SceneObject& copy = SceneObject::Copy(source, canvas);
    copy.SetActive(true);
    return *copy.Get<T>();
  }
  StackedTableDisplayer& AddStackedTable(float width, float targetWidth) {
    // This changes the shared cell template. Without it the cell texts would carry bold tags and
    // the strings from Shown would not match.
    column->columnCellDisplayer->boldText = false;
    // The fields of the stacked table are set on the finished copy, so they must be in place
    // before the caller runs Setup.
    auto& table = AddTable<StackedTableDisplayer>(width);
    table.firstColumnDisplayer = column;
    table.firstColumnWidth = 50;
    table.columnTargetWidth = targetWidth;
    return table;
  }
  // Each column by its cells, from the left, and lower ones after a line feed.
  static std::string Shown(const TableDisplayer& table) {
    std::string all;
    float top = 0;
    for (const auto* each : table.object->GetAllBelow<TableColumnDisplayer>(false)) {
      const float place = each->rectTransform->AnchoredPosition().y;
      // The exchange hands back the former height while storing the new one, so a line feed is
      // added only where a column starts at another height than the one before it. Columns that
      // begin at zero follow each other without a break: "Pp|A1|B2|" and then, lower down,
      // "Pp|C3|".
      if (std::exchange(top, place) != place) all += "\n";
      for (const auto* text : each->object->GetAllBelow<Label>(false)) all += text->Text();
      all += "|";
    }
    return all;
  }
  static std::shared_ptr<Data> MakeData(const std::vector<std::vector<std::string>>& columns,
                                        const std::vector<std::string>& headers = {}) {
    auto data = std::make_shared<Data>();
    data->columns = columns;
    data->headers = headers;
    return data;
  }

  Label* label = nullptr;
  TableColumnDisplayer* column = nullptr;
};

}  // namespace

TEST_F(TablesTest, ColumnsUseTheWidth) {
  struct Case {
    float width;
    std::shared_ptr<Data> data;
    std::string shown;
  };
  column->columnCellDisplayer->boldText = false;
  // A single column is dealt out in turn when there is room for two, so a to e become "ace" and
  // "bd" and still read from left to right. Several columns belong together and are repeated as a
  // group with their headers: at 700 the first two rows stand in one group and the third in the
  // next, while at 300 there is one group only.
  for (const auto& [width, data, shown] : std::vector<Case>{
           {300, MakeData({{"a", "b", "c", "d", "e"}}), "ace|bd|"},
           {100, MakeData({{"a", "b", "c"}}), "abc|"},
           {700, MakeData({{"1", "2", "3"}, {"a", "b", "c"}}, {"N", "L"}), "N12|Lab|N3|Lc|"},
           {300, MakeData({{"1", "2"}, {"a", "b"}}, {"N", "L"}), "N12|Lab|"}}) {
    auto& table = AddTable<TableDisplayer>(width);
    table.Setup(data);
    table.Display();
    Layout::Run();
    EXPECT_EQ(Shown(table), shown) << width;
    const auto& cell = *table.object->GetBelow<TableCellDisplayer>();
    // Every cell holds one letter here, so the place of the first bar is the number of cells in
    // the first column, header included. For "N12|" that is 3, and the table must be three cells
    // high. This works only while the first column is the longest.
    const auto rows = static_cast<float>(shown.find('|'));
    EXPECT_FLOAT_EQ(table.displayRectTransform->Height(), rows * cell.GetPrefferedHeight());
    table.object->DestroyNow();
  }
}

TEST_F(TablesTest, AHighlightWaitsForItsCells) {
  auto& table = AddTable<TableDisplayer>(100);
  // The title displayer is there just for the call to Display without data, and is taken away
  // before the real table is set up.
  table.tableTitleDisplayer = &Add("Title", {0, 0, 10, 10}).Add<TableTitleDisplayer>();
  table.Display();  // there is nothing yet
  table.tableTitleDisplayer = nullptr;
  table.Setup(MakeData({{"oak", "elm"}}));
  table.Display();
  // The highlight is asked for before the layout has run and in other letter case than the cell's
  // "elm"; both must still lead to the second cell.
  table.HighlightCell("ELM");
  Layout::Run();
  const auto cells = table.object->GetAllBelow<TableCellDisplayer>(false);
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_TRUE(!cells[0]->IsHighlighted() && cells[1]->IsHighlighted());
  // The cell keeps the red of highlightColor but is given an alpha of 0.06, so that its text stays
  // readable.
  EXPECT_EQ(cells[1]->bgImg->GetColor().Get(), Color(1, 0, 0, 0.06f));
}

TEST_F(TablesTest, WhatDoesNotFitGoesOnBelow) {
  // The first column takes 50 of 200. The 150 that are left hold two columns of 70, so C goes to a
  // second block, which repeats the first column. At a width of 400 there are 350 left, enough for
  // all three.
  auto& table = AddStackedTable(200, 70);
  table.Setup(MakeData({{"p"}, {"1"}, {"2"}, {"3"}}, {"P", "A", "B", "C"}));
  table.Display();
  Layout::Run();
  EXPECT_EQ(Shown(table), "Pp|A1|B2|\nPp|C3|");
  // A new width must be followed by the next layout alone, without another Setup or Display.
  table.displayRectTransform->SetWidth(400);
  Layout::Run();
  EXPECT_EQ(Shown(table), "Pp|A1|B2|C3|");
}

TEST_F(TablesTest, AColumnHasRoomForItsLongestWord) {
  auto& table = AddStackedTable(300, 50);
  // Each column could do with 50, but "Gallbladder" needs more. The text may break between its
  // words, so the longest word sets the least width and not the whole text.
  table.Setup(MakeData({{"p"}, {"a"}, {"of the Gallbladder"}, {"b"}}, {"P", "A", "B", "C"}));
  Layout::Run();
  const auto shown = table.object->GetAllBelow<TableColumnDisplayer>(false);
  ASSERT_EQ(shown.size(), 4u);
  const float wide = Fonts::WidestWord("Gallbladder", label->Style());
  EXPECT_GE(shown[2]->rectTransform->Width(), wide - label->GetRect().SizeDelta().x);
  EXPECT_GT(shown[2]->rectTransform->Width(), shown[1]->rectTransform->Width());
  // Corner 2 is the upper right one. The last column has to end exactly at the right edge of the
  // area, so the extra width of the third column is taken from the others and not added to the
  // table.
  EXPECT_FLOAT_EQ(shown[3]->rectTransform->WorldCorners()[2].x,
                  table.cellsArea->WorldCorners()[2].x);
}

TEST_F(TablesTest, TheFirstColumnStaysWhileTheOthersScroll) {
  // The scroll parts are added to the finished copy, and all of them have to be there before
  // Setup.
  auto& table = AddTable<ScrollableTableDisplayer>(400);
  SceneObject& window = Add("Window", {0, 0, 100, 10}, &*table.cellsArea->object);
  table.scrollRect = &window.Add<ScrollView>();
  table.scrollRect->content = Add("Content", {0, 0, 10, 10}, &window).GetRect();
  table.bottom.bottomArea = Add("Bottom", {0, 0, 10, 10}, &*table.object).GetRect();
  table.showIfScrollable = &Add("Hint", {0, 0, 10, 10}, &*table.bottom.bottomArea->object);
  const auto columns = [](size_t count) {
    return std::vector(count, std::vector<std::string>{"a", "b"});
  };
  table.Setup(MakeData(columns(6), {"1", "2", "3", "4", "5", "6"}));
  Layout::Run();
  // Six columns were given, and the first one is kept out of the scrolled content.
  EXPECT_EQ(table.scrollRect->content->object->Children().size(), 5u);
  // Each column is 131.67 wide. The window starts after the first and takes the rest, 400 - 131.67
  // = 268.33, while its content needs 5 * 131.67 = 658.33. The content is wider than the window,
  // so the hint is shown.
  EXPECT_NEAR(window.GetRect()->AnchoredPosition().x, 131.67f, 0.01f);
  EXPECT_NEAR(window.GetRect()->Width(), 268.33f, 0.01f);
  EXPECT_NEAR(table.scrollRect->content->Width(), 658.33f, 0.01f);
  EXPECT_TRUE(table.showIfScrollable->IsActive());

  // Two columns fit without scrolling: the window and the bottom area are hidden and the columns
  // share the width, 400 / 2 = 200.
  table.Setup(MakeData(columns(2), {"1", "2"}));
  Layout::Run();
  EXPECT_FALSE(window.IsActive() || table.bottom.bottomArea->object->IsActive());
  const auto shown = table.object->GetAllBelow<TableColumnDisplayer>(false);
  ASSERT_EQ(shown.size(), 2u);
  EXPECT_FLOAT_EQ(shown[1]->rectTransform->Width(), 200);
}

// A cell that is used again keeps nothing of the other table.
TEST_F(TablesTest, AMissingValueClearsItsCell) {
  auto& cells = *SceneObject::Copy(*column->object, canvas).Get<TableColumnDisplayer>();
  SceneObject& button = *column->columnCellDisplayer->object;
  // The button goes onto the cell template before SetColumn makes the first cells, so each of them
  // has one of its own.
  column->columnCellDisplayer->selectIfGotAssociatedSelectionObject = &button.Add<QuillaryButton>();
  // The header takes the first cell, which makes four of three values and puts the first value at
  // index 1. Its star is not shown but turns the button on.
  cells.SetColumn({"*ST_36", "b", "c"}, "Head", false);
  EXPECT_EQ(cells.GetCellCount(), 4);
  // These pointers are used again after the second SetColumn, which is possible because it fills
  // the same cells anew.
  const auto shown = cells.object->GetAllBelow<TableCellDisplayer>();
  EXPECT_EQ(shown[1]->label->Text(), "ST_36");
  EXPECT_TRUE(shown[1]->selectIfGotAssociatedSelectionObject->IsEnabled());
  // An empty header gets no cell, so the values move up by one. The empty value falls on the cell
  // that showed ST_36 and has to clear both its text and its button.
  cells.SetColumn({"a", ""}, "", false);
  EXPECT_EQ(cells.GetCellCount(), 2);
  EXPECT_EQ(shown[0]->label->Text(), "<b>a</b>");
  EXPECT_EQ(shown[1]->label->Text(), "<b></b>");
  EXPECT_FALSE(shown[1]->selectIfGotAssociatedSelectionObject->IsEnabled());
}

TEST_F(TablesTest, AStackKeepsSomeTablesForLater) {
  SceneObject& area = Template("Area", 0);
  auto& source = area.Add<DisplayTableDatas>();
  source.tablesArea = area.GetRect();
  source.tableDisplayer = &AddTable<TableDisplayer>(300);
  // AddTable returns an active copy; here it serves as a template and has to be hidden like one.
  source.tableDisplayer->object->SetActive(false);
  SceneObject& copy = SceneObject::Copy(area, canvas);
  copy.SetActive(true);
  auto& tables = *copy.Get<DisplayTableDatas>();
  // Gives the number of table objects below the stack after a frame, hidden spare ones included.
  const auto show = [&](size_t count) {
    tables.Setup(TableDatas(count, MakeData({{"a"}})));
    tables.Display();
    Step();
    return copy.GetInChildren<TableDisplayer>().size();
  };
  tables.Setup({MakeData({{"a"}})});
  tables.Display();
  // SetSize must give the height at once, before any frame has passed.
  tables.SetSize();
  const float heightOfOne = tables.GetSize().y;  // without waiting for a frame
  EXPECT_EQ(show(6), 6u);
  // Going from six tables to two leaves four objects: two in use and two hidden for later. The
  // others are destroyed.
  EXPECT_EQ(show(2), 4u);
  const auto pool = copy.GetInChildren<TableDisplayer>();
  const float height = pool[0]->displayRectTransform->Height();
  EXPECT_GT(height, 0);
  EXPECT_FLOAT_EQ(heightOfOne, 12 + height);
  EXPECT_FALSE(pool[2]->object->IsActive());
  // Each shown table takes its own height and 12 more; the hidden ones take nothing.
  EXPECT_FLOAT_EQ(copy.GetRect()->Height(), 12 + height + 12 + height);
  tables.CleanUp();
  // The objects are gone only after a frame.
  Step();
  EXPECT_TRUE(copy.Children().empty());
}

TEST_F(TablesTest, BulletsStandBelowEachOther) {
  SceneObject& source = Template("Bullets", 0);
  auto& list = source.Add<SimpleBulletPointListDisplayer>();
  SceneObject& points = Add("Points", {0, 0, 100, 0}, &source);
  list.bulletpointsParent = points.GetRect();
  SceneObject& bullet = Template("Bullet", 20);
  auto& text = bullet.Add<SimpleBulletPointDisplayer>();
  text.label = &bullet.Add<Label>();
  list.bulletPointDisplayer = &text;
  SceneObject& copy = SceneObject::Copy(source, canvas);
  copy.SetActive(true);
  auto& bullets = *copy.Get<SimpleBulletPointListDisplayer>();
  // The copy's first child is its own copy of Points, which is where the bullets are created.
  const SceneObject& shown = *copy.Children()[0];
  const auto show = [&](std::vector<std::string> texts) {
    bullets.Setup(std::move(texts));
    bullets.Display();
    Step();
    return shown.Children().size();
  };
  // An empty text still gets an object, so there are three, though only two count for the height.
  EXPECT_EQ(show({"a", "", "c"}), 3u);
  const float height = shown.Children()[0]->GetRect()->Height();
  EXPECT_FLOAT_EQ(copy.GetRect()->Height(), 2 * height);  // the empty one takes no place
  EXPECT_EQ(show(std::vector<std::string>(15, "x")), 15u);
  // Going from fifteen bullets to two keeps ten objects, of which eight are spare.
  EXPECT_EQ(show({"a", "b"}), 10u);
  show({});
  EXPECT_EQ(copy.GetRect()->Height(), 0);
}

TEST_F(TablesTest, ALinkTellsWhereItLeads) {
  SceneObject& object = Add("Text", {0, 0, 200, 20});
  auto& text = object.Add<Label>();
  auto& links = object.Add<RichTextLinkClickHandler>();
  links.label = &text;
  links.SetText("<link=\"LI_10\">LI 10</link> and far away <link=ST_36>ST 36</link>");
  std::string told;
  links.OnLinkClicked.Connect(&world,
                              [&](const std::string& id, const std::string& seen, int index) {
                                told += id + "=" + seen + std::to_string(index) + " ";
                              });
  // The three taps hit the first link, the plain words in the middle and the last link. The middle
  // one must tell nothing.
  Tap({10, 10});
  Tap({text.PreferredWidth() / 2, 10});
  Tap({text.PreferredWidth() - 10, 10});
  // The last digit of each entry is the index of the link: "LI 100" is the text "LI 10" with index
  // 0, and "ST 361" is "ST 36" with index 1. Ids are read with and without quotes.
  EXPECT_EQ(told, "LI_10=LI 100 ST_36=ST 361 ");
}

TEST_F(TablesTest, ASegmentStandsBehindItsCaption) {
  SceneObject& object = Add("Segment", {0, 0, 200, 20});
  auto& segment = object.Add<LabelSegmentDisplayer>();
  segment.label = &object.Add<Label>();
  segment.showIfNoTextElseHide = &Add("None", {0, 0, 10, 10});
  // A text of blanks alone counts as no text, so the replacement object is shown.
  segment.Setup("  ");
  segment.Display();
  EXPECT_TRUE(segment.showIfNoTextElseHide->IsActive());
  segment.Setup("see <link=ST_36>ST 36</link>");
  segment.Display();
  EXPECT_FALSE(segment.showIfNoTextElseHide->IsActive());
  // The link is colored and kept from breaking across lines, and the words around it stay as they
  // are.
  EXPECT_EQ(segment.label->Text(), "see <color=link><nobr><link=ST_36>ST 36</link></nobr></color>");
}

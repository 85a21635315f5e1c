/*
 * Scrolls and refills a list of up to 100000 rows and checks that few row objects are made and
 * that rows stand where their heights put them. The filler given by Start counts its calls in
 * filled and new objects in made, which tells filling again from making anew. PlaceOf needs a row
 * that is shown just then. The last test counts positions in a tree, without a window.
 */
#include "engine/ui/list_view.h"

#include "engine/ui/tree_counter.h"
#include "tests/support/interface_fixture.h"

struct ListViewTest : InterfaceTest {
  void SetUp() override {
    InterfaceTest::SetUp();
    SceneObject& window = Add("List", {0, 100, 400, 500});
    SceneObject& content = Add("Content", {0, 0, 400, 500}, &window);
    window.Add<ScrollView>().content = content.GetRect();
    list = &window.Add<ListView>();
    source = &Add("row", {0, 0, 400, 50});
    source->SetActive(false);
    list->rowTemplates = {source};
  }
  void Start(int count) {
    list->Start(count, [this](ListView& view, int index) {
      ++filled;
      // The cast gives both returns of the lambda one type; null means no row.
      if (!hasRows) return static_cast<ListRow*>(nullptr);
      ListRow* row = view.NewRow("row");
      row->object->SetActive(true);
      // A row used again comes with wired already set, so made counts objects and not fillings.
      if (!row->wired) ++made;
      row->wired = true;
      // Set each time, as a row used again may bring the height of another index.
      row->object->GetRect()->SetHeight(HeightOf(index));
      return row;
    });
  }
  static float HeightOf(int index) { return index % 3 == 0 ? 80 : 50; }
  // How far a row's upper edge stands below that of the list.
  float PlaceOf(int index) const {
    // The list's upper edge is 100 from the top, so 700 from below.
    return 700 - list->ShownRow(index)->object->GetRect()->WorldCorners()[1].y;
  }

  ListView* list = nullptr;
  SceneObject* source = nullptr;
  int filled = 0, made = 0;
  bool hasRows = true;
};

TEST_F(ListViewTest, MakesOnlyVisibleRowsAndUsesThemAgain) {
  Start(100000);
  EXPECT_LT(filled, 12);
  EXPECT_EQ(PlaceOf(4), 80 + 50 + 50 + 80);
  for (int i = 0; i < 20; ++i) Drag({200, 550}, {200, 150});
  for (int i = 0; i < 100; ++i) Step();
  EXPECT_LT(made, 16);
  list->MoveTo(77777, 20);
  EXPECT_NEAR(PlaceOf(77777), 20, 0.1);
  EXPECT_NEAR(PlaceOf(77778) - PlaceOf(77777), HeightOf(77777), 0.1);
  list->MoveTo(99999);
  // Nothing follows the last row, so it can't rise above 500 - 80 = 420.
  EXPECT_NEAR(PlaceOf(99999), 500 - HeightOf(99999), 0.1);
  EXPECT_LT(made, 16);
}

// Rows above the window are measured only when they come into sight: what can be seen must not jump
// then.
TEST_F(ListViewTest, ScrollingUpIntoUnknownRowsDoesNotJump) {
  Start(1000);
  list->MoveTo(500);
  for (int i = 0; i < 30; ++i) {
    const int index = 500 - i;
    const float before = PlaceOf(index);
    list->scrollView->MoveBy({0, -40});
    Step();
    ASSERT_NEAR(PlaceOf(index), before + 40, 0.1) << index;
    // Brings the next row to the upper edge, so that the following move uncovers one above it.
    list->MoveTo(index - 1);
  }
}

TEST_F(ListViewTest, ACountCanChangeWithAndWithoutMoving) {
  Start(1000);
  list->MoveTo(200, 10);
  filled = 0;
  list->SetCount(900, false);
  EXPECT_NEAR(PlaceOf(200), 10, 0.1);
  EXPECT_GT(filled, 5) << "every shown row is filled again";
  list->ShownRow(201)->object->GetRect()->SetHeight(300);
  list->RowSizeChanged(201);
  EXPECT_NEAR(PlaceOf(202) - PlaceOf(201), 300, 0.1);
  list->SetCount(3, false);
  // Three rows take 180 of the 500, so the list has to return to its top.
  EXPECT_EQ(PlaceOf(0), 0);
  list->SetCount(0, true);
  EXPECT_FALSE(list->ShownRow(0));
}

// Texts break elsewhere then.
TEST_F(ListViewTest, ANewWidthFillsTheShownRowsAnew) {
  Start(10);
  const int before = filled;
  list->object->GetRect()->SetHeight(450);
  Step();
  EXPECT_EQ(filled, before);
  list->object->GetRect()->SetWidth(300);
  Step();
  // Nine rows reach into a height of 500, the ninth ending at 540, but eight into 450, hence one
  // less than double.
  EXPECT_GE(filled, 2 * before - 1);
}

// As a search does that finds nothing, while the device is turned, and then something.
TEST_F(ListViewTest, BeginsWithItsFirstRowAfterAllHadGone) {
  Start(20);
  hasRows = false;
  list->Reset(false);
  hasRows = true;
  list->SetCount(30, true);
  Step();
  ASSERT_TRUE(list->ShownRow(0));
  EXPECT_EQ(PlaceOf(0), 0);
}

TEST(TreeCounterTest, PositionsFollowTheExpandedCategories) {
  TreeCounter counter;
  counter.Add(2, true);
  counter.Add(0, true);
  counter.Add(3, false);
  EXPECT_EQ(counter.Total(), 5);
  // The first category takes 0 to 2 with its two children, the empty one 3 and the closed one 4. A
  // child of -1 is the category itself. Opening the last one adds 5 to 7.
  EXPECT_EQ(counter.Find(2)->child, 1);
  EXPECT_EQ(counter.Find(3)->category, 1);
  EXPECT_EQ(counter.Find(4)->child, -1);
  EXPECT_FALSE(counter.Find(5));
  counter.ToggleExpanded(2);
  EXPECT_EQ(counter.Find(7)->child, 2);
}

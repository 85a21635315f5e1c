/*
 * Checks the way from searchable items to rows on the screen. The data filters itself by a
 * keyword, puts marks into the matching texts and announces the change. A displayer that has been
 * set up and told to display follows these changes, adjusts the rows of its list view and brings
 * up a notice when nothing is left. Several displayers can share one view. The rows of the view
 * are 40 high, so a tap at 20 hits the first one.
 */
#include "engine/ui/button.h"
#include "interface/lists/searchable_items.h"
#include "kit/events/input_events.h"
#include "tests/support/interface_fixture.h"
#include "utilities/text/text.h"

namespace {

using Item = std::shared_ptr<SearchableString>;

std::vector<Item> Items(const std::vector<std::string>& texts) {  // "#" begins a heading
  std::vector<Item> items;
  for (const std::string& text : texts) {
    const bool isHeading = text.starts_with('#');
    items.push_back(std::make_shared<SearchableString>(isHeading ? text.substr(1) : text));
    items.back()->isSubCategoryItem() = isHeading;
  }
  return items;
}

// What is shown, with the marks as brackets.
std::string TextsOf(const ListData<Item>& data) {
  std::string all;
  for (int i = 0; i < data.GetListCount(); ++i) {
    const std::string text = data.GetListItem(i)->Text();
    all += ReplaceAll(ReplaceAll(text, "<b><color=red>", "["), "</color></b>", "]") + " ";
  }
  return all;
}

struct Row : DisplayListElement<Item> {
  void SetItemData(const Item& item) override {
    DisplayListElement::SetItemData(item);
    ++filled;
  }
  inline static int filled = 0;
};

struct Header : TreeViewParentUIElement {
  void Setup(const std::string& category) override { name = category; }
  std::string name;
};

struct ListsTest : InterfaceTest {
  void SetUp() override {
    InterfaceTest::SetUp();
    SceneObject& area = Add("List", {0, 0, 400, 400});
    auto& scroll = area.Add<ScrollView>();
    scroll.content = Add("Content", {0, 0, 400, 0}, &area).GetRect();
    view = &area.Add<ListView>();
    view->scrollView = &scroll;
    nothing = &Add("Nothing", {0, 0, 400, 40});
    AddTemplate<Header>("header").Add<Button>();
    SceneObject& row = AddTemplate<Row>("row");
    row.Add<Button>();
    row.Get<Row>()->defaultClickEvent = &row.Add<OnButtonPressedEvent>();
    row.Get<OnButtonPressedEvent>()->button = row.Get<Button>();
    row.Get<Header>();
  }
  template <class T>
  SceneObject& AddTemplate(const std::string& name) {
    SceneObject& source = Add(name, {0, 0, 400, 40});
    source.Add<T>();
    source.SetActive(false);
    view->rowTemplates.emplace_back(&source);
    return source;
  }
  // The type must be the one that row holds, since the component found is dereferenced without a
  // check.
  template <class T>
  T& RowAt(int index) const {
    return *view->ShownRow(index)->object->Get<T>();
  }

  ListView* view = nullptr;
  SceneObject* nothing = nullptr;
};

}  // namespace

TEST(ListDataTest, AKeywordKeepsWhatItFindsWithItsHeadings) {
  struct Case {
    bool headingsMatch;
    std::string keyword, shown;
  };
  // Take "e" with matching headings: air has no e and nothing below it, so it goes. The heading
  // tree matches and brings oak along unmarked. The heading fish does not match but stays because
  // of eel. Each e gets marks of its own.
  for (const auto& [headingsMatch, keyword, shown] :
       std::vector<Case>{{false, "eel", "fish [eel] "},
                         {false, "TREE", ""},                // a heading alone
                         {true, "tree", "[tree] oak elm "},  // with all that it stands for
                         {true, "e", "Appl[e] tr[e][e] oak [e]lm fish [e][e]l "},
                         {false, "pp", "A[pp]le "},  // before the first heading
                         {false, "", "Apple air tree oak elm fish eel "}}) {
    SearchableListData<Item> data(Items({"Apple", "#air", "#tree", "oak", "elm", "#fish", "eel"}),
                                  headingsMatch);
    data.FilterByKeyword("l");  // leaves no marks behind
    data.FilterByKeyword(keyword);
    EXPECT_EQ(TextsOf(data), shown) << keyword;
  }
}

TEST(ListDataTest, PicturesAndCategoriesAreFoundAndMarkedOnce) {
  const auto picture = std::make_shared<SearchableImage>();
  const auto model = std::make_shared<SearchableModel>();
  const auto category =
      std::make_shared<SearchableCategorizedItem<int>>(CategorizedItem<int>{"Knees", 1});
  picture->imgTitle = {"Knee"};
  model->modelDescription = {"The ankle"};
  SearchableListData<std::shared_ptr<ISearchable>> data({picture, model, category});
  data.FilterByKeyword("k");
  EXPECT_EQ(data.GetListCount(), 3);
  // Knee and Knees contain it. The ankle does not, and must also lose the marks that "k" gave it.
  // Upper and lower case count as equal, and the text keeps its own.
  data.FilterByKeyword("kn");
  EXPECT_EQ(data.GetListCount(), 2);
  EXPECT_EQ(picture->imgTitle.Shown(), "<b><color=red>Kn</color></b>ee");
  EXPECT_EQ(model->modelDescription.Shown(), "The ankle");
  EXPECT_EQ(category->data.category, "<b><color=red>Kn</color></b>ees");
  data.FilterByKeyword("");
  EXPECT_EQ(picture->imgTitle.Shown() + category->data.category, "KneeKnees");
}

TEST(ListDataTest, AnEmptyListTellsNoChange) {
  SearchableListData<Item> data(std::vector<Item>{});
  // The list is empty before and after, so listeners are not called, and the keyword isn't kept
  // either.
  data.OnDataChanged.Connect(&world, [] { FAIL(); });
  data.FilterByKeyword("a");
  EXPECT_EQ(data.GetListCount(), 0);
  EXPECT_TRUE(data.keyword.empty());
}

TEST_F(ListsTest, AFlatListFollowsItsData) {
  ListDataDisplayer<Item> list(view);
  const auto data = std::make_shared<SearchableListData<Item>>(Items({"oak", "elm", "eel"}));
  list.Setup(data, nothing);
  list.Display();
  Step();
  EXPECT_EQ(view->Count(), 3);
  EXPECT_FALSE(nothing->IsActive());

  // Only eel contains it, so it moves from the third row to the first, where the tap below finds
  // it with its marks.
  data->FilterByKeyword("ee");
  Step();
  std::vector<std::string> clicks;
  list.OnClickedItem.Connect(&world,
                             [&](const Item& item, const std::string& action, SceneObject*) {
                               clicks.push_back(action + " " + item->Text());
                             });
  Tap({200, 20});  // the row has shown another item before
  EXPECT_EQ(clicks, (std::vector<std::string>{"default <b><color=red>ee</color></b>l"}));

  data->FilterByKeyword("ash");
  EXPECT_TRUE(nothing->IsActive());
  EXPECT_FALSE(view->object->IsActive());
  data->FilterByKeyword("");
  EXPECT_EQ(view->Count(), 3);

  LogRecorder log;
  // An empty plain list counts as no data: it is logged and refused, and the displayer keeps what
  // it had.
  list.Setup(std::vector<Item>{});
  EXPECT_TRUE(log.Has("data is null!!"));
  list.Display();
  EXPECT_EQ(view->Count(), 3);  // the former data
}

TEST_F(ListsTest, APlainListBringsItsNoticeOnlyIfItIsTaken) {
  ListDataDisplayer<Item> list(view);
  const LogRecorder log;
  list.Setup(Items({"oak", "elm"}), nothing);
  SceneObject& refused = Add("Refused", {0, 0, 400, 40});
  // This notice is refused together with its empty list and stays as it was. Had it been taken, it
  // would be hidden while two items are shown.
  list.Setup(Items({}), &refused);
  list.Display();
  EXPECT_EQ(view->Count(), 2);
  EXPECT_FALSE(nothing->IsActive());
  EXPECT_TRUE(refused.IsActive());
}

TEST_F(ListsTest, DisplayersTakeTurnsOnOneView) {
  ListDataDisplayer<Item> trees(view), fish(view);
  // It lies where the first row is, and no displayer here takes it as its notice and hides it.
  nothing->SetActive(false);
  trees.Setup(Items({"oak", "elm"}));
  fish.Setup(Items({"eel"}));
  std::string clicks;
  for (auto* list : {&trees, &fish}) {
    list->OnClickedItem.Connect(
        &world, [&, list](const Item& item, const std::string&, SceneObject*) {
          clicks += (list == &trees ? "tree " : "fish ") + item->Text() + ",";
        });
  }
  for (auto* list : {&trees, &fish, &trees}) {
    list->Display();
    Step(0.4);  // else it would be the second tap of the one before
    Tap({200, 20});
  }
  // A tap reaches only the displayer that was displayed last, though both share the view.
  EXPECT_EQ(clicks, "tree oak,fish eel,tree oak,");
}

TEST_F(ListsTest, ATreeOpensAndClosesItsCategories) {
  TreeViewDataDisplayer<Item> tree(view);
  const auto data = std::make_shared<CategorizedList<Item>>();
  data->AddCategory("trees", Items({"oak", "elm"}), true);
  data->AddCategory("fish", Items({"eel", "cod", "ray"}), true);
  tree.Setup(data, nothing);
  tree.Display();
  Step();
  // Two headings and five items: trees, oak, elm, fish, eel, cod, ray. So fish is row 3 and cod
  // row 5.
  EXPECT_EQ(tree.GetTotalItemCount(), 7);
  EXPECT_EQ(RowAt<Header>(3).name, "fish");
  EXPECT_EQ(RowAt<Row>(5).GetItemData()->Text(), "cod");

  // Closing trees takes out oak and elm, 7 - 2 = 5, and cod moves up from row 5 to row 3.
  RowAt<Header>(0).OnExpandClicked(0);
  EXPECT_EQ(view->Count(), 5);
  EXPECT_EQ(RowAt<Row>(3).GetItemData()->Text(), "cod");
  tree.CollapseAll();
  EXPECT_EQ(view->Count(), 2);
  data->AddCategory("birds", Items({"owl"}), true);  // shows all again
  // Three headings and six items make 9, as the categories closed before are open again.
  EXPECT_EQ(view->Count(), 9);
  data->Clear();
  EXPECT_TRUE(nothing->IsActive());
}

TEST_F(ListsTest, ARowShowsAndKeepsTheStateOfItsItem) {
  struct Toggled : SearchableString, virtual IToggleable {
    using SearchableString::SearchableString;
    void SetToggleState(bool state) override { isOn = state; }
    bool GetCurrentToggleState() override { return isOn; }
    bool isOn = true;
  };
  SceneObject& object = Add("Row", {0, 0, 100, 40});
  object.SetActive(false);
  auto& toggle = object.Add<Toggle>();
  auto& row = object.Add<Row>();
  row.toggle = &toggle;
  row.padding = 8;
  row.minHeight = 60;
  SceneObject& copy = SceneObject::Copy(object, canvas);
  auto& shown = *copy.Get<Row>();
  int told = 0;
  shown.OnToggledElement.Connect(&world, [&](const Item&, bool) { ++told; });
  const auto on = std::make_shared<Toggled>("on"), off = std::make_shared<Toggled>("off");
  off->isOn = false;
  shown.SetItemData(on);
  EXPECT_TRUE(copy.Get<Toggle>()->IsOn());
  // Taking over the state of an item is not reported as a toggle. The switch below is reported
  // once and written into the item.
  EXPECT_EQ(told, 0);
  copy.Get<Toggle>()->SetOn(false);
  EXPECT_FALSE(on->isOn);
  EXPECT_EQ(told, 1);

  shown.SetElementHeight(40);
  // The padding is added before the minimum applies: 40 + 8 = 48 is raised to 60, while 70 + 8 =
  // 78 stays. The other order would give 68 here.
  EXPECT_EQ(copy.GetRect()->Height(), 60);
  shown.SetElementHeight(70);
  EXPECT_EQ(copy.GetRect()->Height(), 78);
}

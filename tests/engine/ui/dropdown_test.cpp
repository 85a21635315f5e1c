/*
 * Drives a dropdown copied from the interface template by taps and keys, and compares the index it
 * reports with the one expected. Each change ends up in `told`, so the tests see both which option
 * was taken and whether listeners were called at all.
 */
#include "engine/ui/dropdown.h"

#include "engine/ui/classes.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/places.h"

struct DropdownTest : InterfaceTest {
  void SetUp() override {
    AddInterfaceElementClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    InterfaceTest::SetUp();
    SceneObject& place = Add("Place", {20, 600, 200, 44});
    SceneObject& copy = SceneObject::Copy(*Assets::Find<SceneObject>("template:drop-down"), &place);
    dropdown = copy.Get<Dropdown>();
    dropdown->SetOptions({"one", "two", "three", "four", "five", "six"});
    // Connected after the first SetOptions, so `told` holds only what happens within a test.
    dropdown->OnValueChanged.Connect(dropdown, [this](int index) { told.push_back(index); });
  }
  Dropdown* dropdown = nullptr;
  std::vector<int> told;
};

TEST_F(DropdownTest, OpensWhereThereIsRoomAndTakesTheTappedOption) {
  Tap({100, 620});
  Step();
  ASSERT_TRUE(dropdown->IsSelected());
  // The list is 6 * 44 = 264 high and ends at 590, so it starts at 326. The second row covers 370
  // to 414.
  Tap({100, 390});  // six rows of 44 end 10 above the dropdown: this is the second
  EXPECT_EQ(told, std::vector<int>{1});
  EXPECT_EQ(dropdown->SelectedText(), "two");
  EXPECT_FALSE(dropdown->IsSelected());
  Tap({100, 620});
  Tap({380, 20});
  EXPECT_FALSE(dropdown->IsSelected()) << "a tap beside it closes it";
  EXPECT_EQ(told.size(), 1);
}

TEST_F(DropdownTest, WorksByKeys) {
  // Tab gives it the focus, Return opens it at index 0, two steps down reach 2 and Return takes
  // that.
  for (const Key key : {Key::Tab, Key::Return, Key::Down, Key::Down, Key::Return}) Press(key);
  EXPECT_EQ(told, std::vector<int>{2});
  EXPECT_TRUE(dropdown->HasFocus());
  Press(Key::Return);
  Press(Key::Escape);
  EXPECT_FALSE(dropdown->IsSelected());

  Tap({100, 620});
  // The list opens at the current index 2, so one step down is 3.
  for (const Key key : {Key::Down, Key::Return}) Press(key);
  EXPECT_EQ(told, (std::vector<int>{2, 3})) << "the keys go on where a finger has begun";

  dropdown->SetIndex(5);
  // Tab inside the open list goes on like Down, and from 5 it wraps round to 0.
  for (const Key key : {Key::Return, Key::Tab, Key::Return}) Press(key);
  EXPECT_EQ(told.back(), 0) << "the first option follows the last";
}

TEST_F(DropdownTest, NewOptionsKeepTheIndexAndTellNobody) {
  dropdown->SetIndex(5);
  // SetIndex reports its change too, so that entry is removed before the silent SetOptions.
  told.clear();
  dropdown->SetOptions({"a", "b"});
  // Index 5 is beyond the two new options, so the last one is shown; below, -3 ends up at the
  // first.
  EXPECT_EQ(dropdown->SelectedText(), "b");
  dropdown->SetIndex(-3);
  EXPECT_EQ(dropdown->SelectedText(), "a");
  EXPECT_EQ(told, std::vector<int>{0});
}

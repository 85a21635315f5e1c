/*
 * Checks the parts that drive and show the command history: undo and redo buttons with counters,
 * queries for the counts, a component that clears a context, and indicators that follow a list.
 * The commands do nothing, since only the lengths of the undo and redo lists matter. After a
 * change to the history the tests read the labels, panels or query results that should follow it.
 */
#include "kit/commands/undo_redo.h"

#include "engine/ui/label.h"
#include "kit/tweens/property_tweens.h"
#include "tests/support/kit_test.h"

namespace {

struct Change : ICommand {
  void Do() override {}
  void Undo() override {}
};

struct UndoRedoTest : KitTest {
  static TweenableBase& AddPanel() { return Add<TweenInOutRectTransformScale>(); }
  // A panel counts as shown as soon as it starts to tween in, so the tests needn't wait for the
  // tween to end.
  static bool IsShown(const Ref<TweenableBase>& panel) {
    return panel->IsCurrentlyTweeningIn() || panel->IsTweenedIn();
  }
  void AddCommands(int count, const std::string& context) {
    for (int i = 0; i < count; ++i) manager.AddCommand(std::make_shared<Change>(), context);
  }
  CommandManager& manager = AddManager<CommandManager>();
};

}  // namespace

TEST_F(UndoRedoTest, ButtonsUndoAndRedoAndShowWhatIsLeft) {
  auto& canvas = SceneObject::CreateRect("Canvas");
  // The object stays inactive until its fields are filled, so it first comes up with its events,
  // labels and panels in place.
  canvas.SetActive(false);
  auto& buttons = Add<UndoRedoManager>(&canvas);
  buttons.undoEvent = &Add<PlainEvent>();
  buttons.redoEvent = &Add<PlainEvent>();
  Label &undoLabel = Add<Label>(), &redoLabel = Add<Label>();
  buttons.undoNrLabel = undoLabel.object;
  buttons.redoNrLabel = redoLabel.object;
  buttons.undoNrTweener = &AddPanel();
  buttons.redoNrTweener = &AddPanel();
  buttons.undoStateTweener = &AddPanel();
  buttons.redoStateTweener = &AddPanel();
  buttons.OnCreate();
  canvas.SetActive(true);
  const auto expectShown = [&](const std::string& which, bool undo, bool redo) {
    EXPECT_EQ(IsShown(buttons.undoStateTweener), undo) << which;
    EXPECT_EQ(IsShown(buttons.redoStateTweener), redo) << which;
  };
  expectShown("empty", false, false);

  buttons.AddCommand(std::make_shared<Change>());
  buttons.AddCommand(std::make_shared<Change>());
  expectShown("two commands", true, false);
  buttons.undoEvent->NotifyNow();
  EXPECT_EQ(undoLabel.Text(), "1");
  expectShown("one undone", true, true);
  buttons.undoEvent->NotifyNow();
  EXPECT_EQ(undoLabel.Text(), "0");
  expectShown("all undone", false, true);
  buttons.redoEvent->NotifyNow();
  // Both commands had been undone, so one redo leaves one more.
  EXPECT_EQ(redoLabel.Text(), "1");
  expectShown("one redone", true, true);
  // A new command empties the redo list, and the redo panel has to go with it.
  buttons.AddCommand(std::make_shared<Change>());
  expectShown("nothing to redo any more", true, false);

  // Taken out of the component beforehand, because its field can't be read once the component is
  // destroyed.
  const Ref<MonoEvent> undoEvent = buttons.undoEvent;
  buttons.object->DestroyNow();
  undoEvent->NotifyNow();
  // One redone command and one new one are left; had the destroyed buttons still heard the event,
  // there would be one fewer.
  EXPECT_EQ(manager.GetNrOfCommands("drawing"), 2);
}

TEST_F(UndoRedoTest, CountsCanBeAskedFor) {
  auto& isTwo = Add<Conditional_GotNrOfUndoCommands>();
  isTwo.nr = 2;
  auto &text = Add<GetableStringValue_NrUndoCommands>(),
       &plain = Add<GetableStringValue_NrUndoCommands>();
  plain.startAtZero = true;
  auto& any = Add<Conditional_GotUndoCommands>();
  // A row holds the results expected for its number of commands. By default the text is one above
  // the count except at zero, so 1 command gives "2" and none gives "0"; with startAtZero it is
  // the count itself. The comparison with nr is exact, so 3 commands are not two.
  const struct {
    int count;
    bool any, isTwo;
    const char *text, *plain;
  } cases[] = {{0, false, false, "0", "0"},
               {1, true, false, "2", "1"},
               {2, true, true, "3", "2"},
               {3, true, false, "4", "3"}};
  for (const auto& expected : cases) {
    EXPECT_EQ(any.GetConditionalState(), expected.any) << expected.count;
    EXPECT_EQ(isTwo.GetConditionalState(), expected.isTwo) << expected.count;
    EXPECT_EQ(text.GetValue(), expected.text);
    EXPECT_EQ(plain.GetValue(), expected.plain);
    // Added after the checks, so the next row finds one command more.
    AddCommands(1, "");
  }
  EXPECT_FALSE(Add<Conditional_GotRedoCommands>().GetConditionalState());
}

TEST_F(UndoRedoTest, AContextIsClearedOnlyByItsName) {
  AddCommands(2, "");
  auto& clear = Add<ClearCommands>();
  // Without a name nothing is cleared, although the manager itself takes the empty context for the
  // global one.
  clear.Set();
  EXPECT_EQ(manager.GetNrOfCommands(""), 2);
  clear.context = "global";
  clear.Set();
  EXPECT_EQ(manager.GetNrOfCommands(""), 0);
}

TEST_F(UndoRedoTest, AnIndicatorFollowsItsListWhileItIsEnabled) {
  // Recorded before the indicators are enabled, so enabling alone has to bring up the undo panel,
  // without an event to prompt it.
  AddCommands(1, "");
  auto& undo = Add<UndoCommandTweenableManager>();
  auto& redo = Add<RedoCommandTweenableManager>();
  auto& label = Add<Label>();
  undo.activeTweener = &AddPanel();
  redo.activeTweener = &AddPanel();
  undo.nrLabel = label.object;
  Enable(undo);
  Enable(redo);
  EXPECT_TRUE(IsShown(undo.activeTweener));
  manager.UndoLastCommand("");
  EXPECT_EQ(label.Text(), "0");
  EXPECT_FALSE(IsShown(undo.activeTweener));
  EXPECT_TRUE(IsShown(redo.activeTweener));
  // From here on the undo panel stays as it is: the redo gives it a command to show, but only the
  // enabled indicator reacts.
  undo.SetEnabled(false);
  manager.RedoLastUndoCommand("");
  EXPECT_FALSE(IsShown(undo.activeTweener));
  EXPECT_FALSE(IsShown(redo.activeTweener));
}

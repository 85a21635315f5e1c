/*
 * Checks commands that move through steps, change properties, create copies, set targets or show
 * and hide objects. They are done and undone against live objects, and the result is compared with
 * the values that the command was given or found. Some tests destroy a target or shorten a shared
 * list in between, because a command can outlive what it works on.
 */
#include "kit/commands/commands.h"

#include "kit/commands/show_hide.h"
#include "kit/events/conditionals.h"
#include "tests/support/kit_test.h"

namespace {

struct Steps : Component, virtual ISteppable {
  bool GotNextStep() override { return true; }
  bool GotPrevStep() override { return step > 0; }
  Task<> NextStep() override { return SetToStep(step + 1, true); }
  Task<> PreviousStep() override { return SetToStep(step - 1, true); }
  // Runs to its end without waiting, so the step has changed by the time a command's Do returns.
  Task<> SetToStep(int to, bool run) override {
    if (run) step = to;
    co_return;
  }
  int GetTotalNrOfSteps() override { return 9; }
  int GetCurrentStepNr() override { return step; }
  int step = 0;
};

struct CommandFamiliesTest : KitTest {
  static SceneObject& AddObject(SceneObject* parent = nullptr) {
    return SceneObject::CreateRect("Object", parent);
  }
  // The list is shared, so a test can still alter it after a command has taken it.
  static auto List(std::vector<Ref<SceneObject>> objects) {
    return std::make_shared<std::vector<Ref<SceneObject>>>(std::move(objects));
  }
};

}  // namespace

TEST_F(CommandFamiliesTest, StepsGoBothWays) {
  auto& steps = Add<Steps>();
  auto& reference = Add<PreviousStepStepableCommandReference>();
  reference.steppable = &steps;
  // At step 0 there is no previous step, so the reference gives an empty command.
  EXPECT_FALSE(reference.GetValue());
  SetToStepStepableCommand jump(&steps, 2, 5);
  jump.Do();
  EXPECT_EQ(steps.step, 5);
  const Command back = reference.GetValue();
  back->Do();
  EXPECT_EQ(steps.step, 4);
  back->Undo();
  EXPECT_EQ(steps.step, 5);
  // Goes to the 2 that the command was given, although the steps began at 0.
  jump.Undo();
  EXPECT_EQ(steps.step, 2);
}

TEST_F(CommandFamiliesTest, APropertyTakesOneValueOrTheOtherWhileItsElementLives) {
  auto& label = Add<Label>();
  RichTextFontStylesCommand styles(TextBold, TextItalic, &label);
  // The underline is neither combined with the new style nor remembered: Do writes italic and Undo
  // writes bold, the two values given.
  label.SetStyleBits(TextUnderline);
  styles.Do();
  EXPECT_EQ(label.StyleBits(), TextItalic);
  styles.Undo();
  EXPECT_EQ(label.StyleBits(), TextBold);

  auto& rect = *AddObject().GetRect();
  AnchoredPositionCommand move({1, 2}, {3, 4}, &rect);
  move.Do();
  EXPECT_EQ(rect.AnchoredPosition(), Vec2(3, 4));
  rect.object->DestroyNow();
  // The rectangle is gone, and the undo has to pass over it.
  move.Undo();
}

TEST_F(CommandFamiliesTest, ACommandKeepsOneCopyOfItsTemplate) {
  SceneObject &row = AddObject(), &parent = AddObject();
  InstantiateRectTransformCommand command(row.GetRect(), &parent, {10, 20, 0}, false);
  command.Do();
  command.Do();
  ASSERT_EQ(parent.Children().size(), 1u);
  EXPECT_EQ(parent.Children()[0]->GetTransform().LocalPosition(), Vec3(10, 20, 0));
  command.Undo();
  command.Do();
  // Lets a frame pass, so that a copy whose destruction was delayed is no longer counted.
  Step();
  EXPECT_EQ(parent.Children().size(), 1u);
}

TEST_F(CommandFamiliesTest, ASetterIsSetOrResetSoThatItCanBeTakenBack) {
  auto& manager = AddManager<CommandManager>();
  auto& target = Add<ConditionalBoolean>();
  auto& setter = Add<SetSetableResetableWithCommand>();
  setter.Set();
  // Without a target no command is recorded.
  EXPECT_EQ(manager.GetNrOfCommands(""), 0);
  setter.setableResetable = &target;
  setter.Set();
  EXPECT_TRUE(target.condition);
  setter.reversed = true;
  // Reversed, Set resets the target, and undoing that command sets it again.
  setter.Set();
  EXPECT_FALSE(target.condition);
  manager.UndoLastCommand("");
  EXPECT_TRUE(target.condition);
}

TEST_F(CommandFamiliesTest, ShownAndHiddenObjectsGetTheirFirstStateBack) {
  SceneObject &a = AddObject(), &b = AddObject(), &gone = AddObject(), &both = AddObject();
  a.SetActive(false);
  const auto shown = List({&a, &gone, &both, &b});
  const auto showHide = std::make_shared<ShowHideSceneObjects>(shown, List({&both}));
  ShowHideSceneObjectsCommand command(showHide);
  gone.DestroyNow();
  command.Do();
  EXPECT_TRUE(a.IsActiveSelf());
  // An object in both lists ends up hidden by Do, and shown by Reverse.
  EXPECT_FALSE(both.IsActiveSelf());
  showHide->Reverse();
  EXPECT_FALSE(b.IsActiveSelf());
  EXPECT_TRUE(both.IsActiveSelf());
  // With b off the shared list, the undo no longer reaches it and it stays hidden as Reverse left
  // it. The other two return to their states from before the first Do, whatever Reverse and Set
  // did since.
  shown->pop_back();
  showHide->Set();
  command.Undo();
  EXPECT_FALSE(a.IsActiveSelf());
  EXPECT_TRUE(both.IsActiveSelf());
  EXPECT_FALSE(b.IsActiveSelf());

  // Either list may be null; here only the objects to hide are given, and Reverse shows them.
  ShowHideSceneObjects(nullptr, List({&a})).Reverse();
  EXPECT_TRUE(a.IsActiveSelf());
}

TEST_F(CommandFamiliesTest, OnlyTheLastCopyIsDestroyed) {
  SceneObject &original = AddObject(), &parent = AddObject();
  InstantiateDestroySceneObjectCommand command(
      std::make_shared<InstantiateDestroySceneObject>(&original, &parent));
  const LogRecorder log;
  command.Do();
  command.Do();
  command.Undo();
  EXPECT_FALSE(log.Has("no instance yet found"));
  // The first undo took the second copy, and the earlier one is no longer known, so this finds
  // nothing and one child remains.
  command.Undo();
  EXPECT_TRUE(log.Has("no instance yet found"));
  Step();
  EXPECT_EQ(parent.Children().size(), 1u);
}

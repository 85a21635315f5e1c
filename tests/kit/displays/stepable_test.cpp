/*
 * Steps through lists with a recording sequence whose item hooks and step events all append to one
 * string. The tests read and clear that string after their calls, so the order of leaving, showing
 * and telling is checked as well as the result. The recorder's own tasks never wait, which is why
 * its notes can be read right after a call; tests with a tweener let frames pass first. Later
 * tests put events, paths and panels in place of the direct calls.
 */
#include "kit/displays/sequences.h"
#include "kit/events/state_events.h"
#include "kit/tweens/property_tweens.h"
#include "kit/values/path_manager.h"
#include "tests/support/kit_test.h"

namespace {

// Writes down what happens to its items: "+a" shown, "(+a)" only prepared, "-a" left.
struct Steps : StepableBase<std::string> {
  // Reading empties the notes too, so an expectation covers just what happened since the last
  // reading.
  std::string TakeNotes() { return std::exchange(notes, ""); }
  void Write(const std::string& note) { notes += (notes.empty() ? "" : " ") + note; }

  Steps() {
    OnSetToStepChanges().Add<&Steps::WriteChange>(this);
    OnNextStep().Add<&Steps::WriteNext>(this);
    OnPreviousStep().Add<&Steps::WritePrevious>(this);
  }
  void WriteChange(int step) { Write(std::to_string(step)); }
  void WriteNext() { Write("next"); }
  void WritePrevious() { Write("previous"); }

  // The note comes before the throw, so a failing item still leaves its trace. As this is a
  // coroutine, the exception ends up in the task and not in the call itself.
  Task<> SetStepItem(std::string item, bool run) override {
    Write(run ? "+" + item : "(+" + item + ")");
    if (item == "bad") throw std::runtime_error("bad item");
    co_return;
  }
  Task<> UnsetStepItem(std::string item, bool /*run*/) override {
    Write("-" + item);
    co_return;
  }
  std::string notes;
};

}  // namespace

TEST_F(KitTest, StepsUnsetTheItemThatTheyLeaveAndGoAround) {
  auto& steps = Add<Steps>();
  // Setup chooses step 1 but shows nothing yet. Running it then gives "+b 1": there is no item to
  // leave, and no direction, as the number stays the same.
  steps.Setup({"a", "b", "c"}, 1);
  EXPECT_EQ(steps.TakeNotes(), "");
  steps.RunCurrentStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "+b 1");
  steps.NextStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "-b +c 2 next");
  // With three items, 2 is followed by 0. As 0 is less than 2, "previous" is told although the
  // call was NextStep.
  steps.NextStepVoid();  // the direction is that of the numbers
  EXPECT_EQ(steps.TakeNotes(), "-c +a 0 previous");
  steps.PreviousStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "-a +c 2 next");

  // Without looping, a step past either end does nothing at all: here at 2, and below at 0.
  steps.loopSteps = false;
  steps.NextStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "");
  // With run false the new item is merely prepared, yet the old one is left and the change is told
  // as usual.
  steps.SetToStep("a", false).Forget();
  EXPECT_EQ(steps.TakeNotes(), "-c (+a) 0 previous");
  steps.PreviousStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "");

  const LogRecorder log;
  steps.SetToStep("unknown", true).Forget();
  EXPECT_EQ(steps.TakeNotes(), "");
  EXPECT_TRUE(log.Has("inex not found for steppable list"));

  // A number beyond the list is accepted: "a" is left and 7 becomes the current step, but there is
  // no item to show. From there a looping step goes to 0, with no "-" because nothing was shown at
  // 7.
  steps.SetToStep(7, true).Forget();
  EXPECT_EQ(steps.TakeNotes(), "-a 7 next");
  EXPECT_FALSE(steps.GotNextStep());
  steps.loopSteps = true;
  steps.NextStepVoid();
  EXPECT_EQ(steps.TakeNotes(), "+a 0 previous");
}

TEST_F(KitTest, ANewListUnsetsTheItemOfTheOldOneThatIsStillShown) {
  auto& steps = Add<Steps>();
  auto& onSetup = Add<OnSetupStepable>();
  onSetup.stepable = &steps;
  Enable(onSetup);
  const Counter setups(onSetup.Notify());
  steps.Setup({"a", "b"});
  steps.SetToStep(1, true).Forget();
  // The new list has no item 1, so "-b" below can't come from looking up the old number in it: the
  // shown item itself has to be remembered.
  steps.Setup({"x"});
  EXPECT_EQ(setups.count, 2);
  steps.TakeNotes();
  steps.SetToStep(0, true).Forget();
  EXPECT_EQ(steps.TakeNotes(), "-b +x 0 previous");
}

TEST_F(KitTest, AFailingStepTellsWhoAwaitsItAndIsNotTakenForShown) {
  auto& steps = Add<Steps>();
  steps.Setup({"a", "bad"});
  steps.SetToStep(0, true).Forget();
  // The number moves to 1 before the item is shown and stays there after the throw. The change and
  // its direction are told after the item, so both are missing from the notes.
  EXPECT_THROW(steps.NextStep().Value(), std::runtime_error);
  EXPECT_EQ(steps.TakeNotes(), "+a 0 -a +bad");
  EXPECT_EQ(steps.GetCurrentStepNr(), 1);
}

TEST_F(KitTest, EventsDriveASequenceAndItsViewer) {
  auto& steps = Add<Steps>();
  steps.RunAndSetToNextStepEvent = &Add<PlainEvent>();
  steps.ExitEvent = &Add<PlainEvent>();
  auto& tweener = Add<TweenInOutRectTransformScale>();
  steps.tweener = &tweener;
  steps.showOnLoading = &SceneObject::Create("Loading");
  steps.showOnLoaded = &SceneObject::Create("Loaded");
  steps.OnCreate();  // now that its events are known

  steps.Setup({"a", "b"});
  // Display doesn't show the item at once. Until it does, the loading object is on and the loaded
  // one off; within the 15 frames they swap.
  steps.Display();
  EXPECT_EQ(steps.TakeNotes(), "");
  EXPECT_TRUE(steps.showOnLoading->IsActive());
  EXPECT_FALSE(steps.showOnLoaded->IsActive());
  Step(15);
  EXPECT_EQ(steps.TakeNotes(), "+a 0");
  EXPECT_FALSE(steps.showOnLoading->IsActive());
  EXPECT_TRUE(steps.showOnLoaded->IsActive());
  steps.RunAndSetToNextStepEvent->NotifyNow();
  EXPECT_EQ(steps.TakeNotes(), "-a +b 1 next");
  steps.ExitEvent->NotifyNow();
  EXPECT_TRUE(tweener.IsCurrentlyTweeningOut());
}

TEST_F(KitTest, AListOfPathsGoesToItsSequenceStepByStep) {
  auto& paths = Add<StepablePaths>();
  auto& path = Add<SetGetPath>();
  paths.setPathContainer = &path;
  paths.OnSetPath = &Add<PlainEvent>();
  const Counter shown(paths.OnSetPath->Notify());
  auto& setup = Add<SetupStepablePaths>();
  setup.stepable = &paths;
  setup.Setup({"one", "two"});
  EXPECT_EQ(path.path, "one");
  // The path is handed over even with run false. Setup and this step together tell OnSetPath once.
  paths.SetToStep(1, false).Forget();
  EXPECT_EQ(path.path, "two");
  EXPECT_EQ(shown.count, 1);
}

TEST_F(KitTest, OneOfSeveralPanelsIsOpenAndTheFirstWhenTheListIsEnabled) {
  auto& object = SceneObject::CreateRect("Panels");
  auto &first = Add<TweenInOutRectTransformScale>(), &second = Add<TweenInOutRectTransformScale>();
  auto& panels = object.Add<StepableTweenableList>();
  panels.Setup({&first, &second});
  panels.NextStepVoid();
  Step(15);
  EXPECT_TRUE(second.IsTweenedIn());
  // Enabling takes the list back to its first panel, whichever was open. The 30 frames leave time
  // for one panel to go out and the other to come in.
  Enable(panels);
  Step(30);
  EXPECT_TRUE(second.IsTweenedOut());
  EXPECT_TRUE(first.IsTweenedIn());
}

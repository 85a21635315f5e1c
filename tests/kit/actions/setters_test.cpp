/*
 * Checks setters that move through steps, reset a target, set a list of targets, start an
 * initialization or repeat a toggle's event. The step tests share one path of five steps and the
 * global command list, so a move can be checked at once and again after its undo. The other tests
 * wire up their own components and watch flags, counters or recorded text.
 */
#include "kit/actions/setters.h"

#include "kit/commands/command_manager.h"
#include "kit/displays/sequences.h"
#include "kit/events/conditionals.h"
#include "tests/support/kit_test.h"

namespace {

struct StepSetters : KitTest {
  StepSetters() {
    // Without looping the path has real ends: there is no step before 0 and none after 4.
    steps.loopSteps = false;
    steps.Setup({"a", "b", "c", "d", "e"});
  }
  template <class T>
  T& AddSetter(bool addAsCommand) {
    auto& setter = Add<T>();
    setter.steppable = &steps;
    setter.addAsCommand = addAsCommand;
    return setter;
  }
  // Both members are initialized before the constructor's body runs, so steps can be set up there
  // although it is declared below.
  CommandManager& commands = AddManager<CommandManager>();
  StepablePaths& steps = Add<StepablePaths>();
};

struct Service : Component, virtual IInitializeable {
  Task<> Initialize() override {
    // The flag is true before the task ends, so whoever has to wait must wait for the task.
    IsInitialized() = true;
    return ready.GetTask();
  }
  TaskSource<> ready;
};

}  // namespace

TEST_F(StepSetters, GoWhereThereIsAStepAndRecordItOnRequest) {
  AddSetter<SetToNextStep>(true).Set();
  EXPECT_EQ(steps.currentStep, 1);
  AddSetter<SetToLastStep>(true).Set();
  AddSetter<SetToLastStep>(true).Set();
  AddSetter<SetToNextStep>(true).Set();
  EXPECT_EQ(steps.currentStep, 4);
  // Only the moves 0 to 1 and 1 to 4 are recorded; the second jump to the last step and the step
  // beyond it change nothing.
  EXPECT_EQ(commands.GetNrOfCommands("global"), 2);
  AddSetter<SetToPreviousStep>(false).Set();
  EXPECT_EQ(steps.currentStep, 3);
  // The move from 4 to 3 wasn't recorded, so this takes back the jump and returns to 1, where that
  // jump began.
  commands.UndoLastCommand("global");
  EXPECT_EQ(steps.currentStep, 1);
  commands.UndoLastCommand("global");
  EXPECT_EQ(steps.currentStep, 0);
  AddSetter<SetToPreviousStep>(true).Set();
  EXPECT_EQ(commands.GetNrOfCommands("global"), 0);
}

TEST_F(StepSetters, TheFirstStepResetsWhatIsSetWithIt) {
  auto& condition = Add<ConditionalBoolean>();
  condition.condition = true;
  condition.IsSet() = true;
  auto& first = AddSetter<SetToFirstStep>(true);
  first.resetCommand = &condition;
  // The path is already at step 0, so nothing happens and the condition isn't reset either.
  first.Set();
  EXPECT_TRUE(condition.condition);

  steps.currentStep = 4;
  first.Set();
  EXPECT_EQ(steps.currentStep, 0);
  EXPECT_FALSE(condition.condition);
  // The step and the reset make up one command, so a single undo brings back both.
  EXPECT_EQ(commands.GetNrOfCommands("global"), 1);
  commands.UndoLastCommand("global");
  EXPECT_EQ(steps.currentStep, 4);
  EXPECT_TRUE(condition.condition);
  first.addAsCommand = false;
  first.Set();
  EXPECT_EQ(steps.currentStep, 0);
  // Without a command the step still changes, but resetCommand is left alone.
  EXPECT_TRUE(condition.condition);
}

TEST_F(KitTest, AListSetsTheTargetsThatItHadAtFirst) {
  auto& list = Add<SetableList>();
  auto &first = Add<ConditionalBoolean>(), &late = Add<ConditionalBoolean>();
  list.list = {{{}, &first}};
  list.triggerEvent = &Add<PlainEvent>();
  Enable(list);
  list.triggerEvent->NotifyNow();
  EXPECT_TRUE(first.condition);
  // The targets were kept at the first notification, so late is not set.
  list.list = {{&first, &late}};
  list.Set();
  EXPECT_FALSE(late.condition);
}

TEST_F(KitTest, WhatComesAfterAnInitializationWaitsForIt) {
  auto& setter = Add<SetInitializeable>();
  auto& service = Add<Service>();
  setter.initializer = &service;
  setter.OnBeforeInitialization = &Add<PlainEvent>();
  setter.OnAfterInitialization = &Add<PlainEvent>();
  const Counter before(setter.OnBeforeInitialization->Notify()),
      after(setter.OnAfterInitialization->Notify());
  setter.Set();
  EXPECT_EQ(before.count, 1);
  EXPECT_EQ(after.count, 0);
  // Only the end of the task releases the notification that follows the initialization.
  service.ready.SetResult();
  EXPECT_EQ(after.count, 1);

  auto& missing = Add<SetInitializeable>();
  missing.OnAfterInitialization = setter.OnAfterInitialization;
  const LogRecorder log;
  // Without an initializer one error is logged and the event afterwards isn't told.
  missing.Set();
  EXPECT_EQ(after.count, 1);
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
}

TEST_F(KitTest, TogglesTellAgainThatTheyAreOn) {
  auto& group = SceneObject::CreateRect("Group").Add<ToggleGroup>();
  auto &first = Add<Toggle>(&*group.object), &second = Add<Toggle>(&*group.object);
  // Turned on before the listeners connect, so told holds only what the setter causes.
  second.SetOn(true);
  std::string told;
  first.OnValueChanged.Connect(&first, [&](bool on) { told += on ? "first on" : "first off"; });
  second.OnValueChanged.Connect(&second, [&](bool on) { told += on ? "second on" : "second off"; });
  auto& setter = Add<SetTriggerToggleEvent_ToggleGroup>();
  setter.toggleGroup = &group;
  setter.Set();
  EXPECT_EQ(told, "second on");
}

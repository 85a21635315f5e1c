/*
 * Checks how CommandManager records, undoes and redoes commands by context, and how command lists
 * run. Commands and manager events write to one shared string, so a comparison shows what ran and
 * in which order. A capital letter is a Do and a small one an Undo, while + - > < stand for added,
 * removed, redone and undone. The empty context and "global" lead to the same list.
 */
#include "kit/commands/command_manager.h"

#include "engine/core/errors.h"
#include "tests/support/kit_test.h"

namespace {

std::string calls;

struct Letter : ICommand {
  explicit Letter(char c) : letter(c) {}
  void Do() override {
    if (fails) throw Error("broken");
    calls += letter;
  }
  void Undo() override { calls += static_cast<char>(std::tolower(letter)); }
  char letter;
  bool fails = false;
};
std::shared_ptr<Letter> Make(char letter) { return std::make_shared<Letter>(letter); }

struct CommandsTest : KitTest {
  void SetUp() override {
    calls = "";
    manager = &AddManager<CommandManager>();
    manager->OnCommandAdded.Connect(manager, [] { calls += '+'; });
    manager->OnCommandRemoved.Connect(manager, [] { calls += '-'; });
    manager->OnCommandRedo.Connect(manager, [] { calls += '>'; });
    manager->OnCommandUndo.Connect(manager, [](const Command&) { calls += '<'; });
  }
  // Empties the trace while returning it; a bare call drops what the preparation wrote.
  std::string Take() { return std::exchange(calls, ""); }
  CommandManager* manager = nullptr;
};

}  // namespace

TEST_F(CommandsTest, UndoAndRedoMoveCommandsAndTellAfterwards) {
  manager->AddAndInvokeCommand(Make('A'), "");
  manager->AddCommand(Make('B'), "global");
  // A is done and then added, whereas AddCommand records B without doing it.
  EXPECT_EQ(Take(), "A++");
  manager->UndoLastCommand("");
  // The command is undone first, then the undo is told and last the removal.
  EXPECT_EQ(Take(), "b<-");
  manager->RedoLastUndoCommand("");
  EXPECT_EQ(Take(), "B>");
  manager->UndoLastCommand("");
  // A new command empties the redo list, so B can't come back.
  manager->AddAndInvokeCommand(Make('C'), "");
  Take();
  manager->RedoLastUndoCommand("");
  EXPECT_EQ(Take(), "");
  manager->UndoAllCommands("");
  // Undoing everything tells of the removal once at the end, and leaves nothing to redo.
  EXPECT_EQ(Take(), "c<a<-");
  EXPECT_EQ(manager->GetNrOfCommands("") + manager->GetNrOfRedoCommands(""), 0);
  manager->UndoLastCommand("");
  EXPECT_EQ(Take(), "");
}

TEST_F(CommandsTest, UndoAndRemoveUndoesAgain) {
  const auto command = Make('A');
  manager->AddAndInvokeCommand(command, "drawing");
  manager->UndoAndRemoveCommand(command, "drawing");
  // The command has left the list by now, yet it is undone again and gets a second place among the
  // redos.
  manager->UndoAndRemoveCommand(command, "drawing");
  EXPECT_EQ(Take(), "A+a-<a-<");
  EXPECT_EQ(manager->GetNrOfRedoCommands("drawing"), 2);
}

TEST_F(CommandsTest, WithAddingOffACommandIsDoneAndNotRecorded) {
  manager->AddCommand(Make('A'), "");
  manager->UndoLastCommand("");
  Take();
  manager->addingCommandsEnabled = false;
  manager->AddAndInvokeCommand(Make('B'), "");
  // B is done, but no + follows and the redo list keeps A.
  EXPECT_EQ(Take(), "B");
  EXPECT_EQ(manager->GetNrOfRedoCommands(""), 1);
}

TEST_F(CommandsTest, PausesOverlapInAnyOrderAndLeaveWhatWasSetMeanwhile) {
  const HeldFlag& isAdding = manager->addingCommandsEnabled;
  std::optional<UndoPause> first(std::in_place), second(std::in_place);
  first.reset();
  // During a pause the new value is only remembered; it takes effect when the last pause has
  // ended.
  manager->addingCommandsEnabled = true;
  EXPECT_FALSE(isAdding);
  second.reset();
  EXPECT_TRUE(isAdding);

  first.emplace();
  manager->addingCommandsEnabled = false;
  first.reset();
  EXPECT_FALSE(isAdding);

  // A new start is free of those that haven't ended, and of their end.
  first.emplace();
  manager->DeInitialize();
  manager->Initialize().Forget();
  EXPECT_TRUE(isAdding);
  second.emplace();
  // This pause was begun before the restart, so its end must not lift the one that second holds.
  first.reset();
  EXPECT_FALSE(isAdding);
}

TEST_F(CommandsTest, AFailingCommandLeavesTheListsAsTheyWere) {
  const auto command = Make('A');
  manager->AddCommand(command, "");
  manager->UndoLastCommand("");
  command->fails = true;
  EXPECT_THROW(manager->RedoLastUndoCommand(""), Error);
  EXPECT_THROW(manager->AddAndInvokeCommand(command, ""), Error);
  // The failed redo stays available, and the failed addition neither records its command nor
  // empties the redo list.
  EXPECT_EQ(manager->GetNrOfRedoCommands(""), 1);
  EXPECT_EQ(manager->GetNrOfCommands(""), 0);
}

TEST_F(CommandsTest, AClearedContextEmptiesTheListsThatOthersHold) {
  manager->AddCommand(Make('A'), "");
  const auto held = manager->GetCommands("");
  Take();
  // An empty name clears nothing here, although it reaches the global list elsewhere; the overload
  // without a name does clear it.
  manager->ClearContext("", false);
  EXPECT_EQ(held->size(), 1u);
  manager->ClearContext(false);
  EXPECT_TRUE(held->empty());
  EXPECT_EQ(Take(), "-");
}

// A command that clears the history while it is undone must not break the lists.
TEST_F(CommandsTest, ACommandMayClearItsOwnContext) {
  struct Clearing : ICommand {
    void Do() override {}
    void Undo() override { CommandManager::Get().ClearContext(true); }
  };
  manager->AddCommand(std::make_shared<Clearing>(), "");
  manager->UndoLastCommand("");
  EXPECT_EQ(manager->GetNrOfCommands(""), 0);
}

TEST_F(CommandsTest, ListsRunForwardsBothWays) {
  CommandList list({Make('A'), Make('B')});
  list.AddCommand(nullptr);
  list.Do();
  list.Undo();
  CommandReversed(Make('C')).Do();
  // The null command is skipped, the list undoes a before b, and the reversed command's Do is an
  // Undo.
  EXPECT_EQ(Take(), "ABabc");
}

TEST_F(CommandsTest, ARemovedCommandIsNotUndone) {
  const auto a = Make('A'), b = Make('B');
  manager->AddCommand(a, "");
  manager->AddCommand(b, "");
  Take();
  manager->RemoveCommand(b, "");
  manager->UndoLastCommand("");
  EXPECT_EQ(Take(), "-a<-");

  CommandList list({a, b, a});
  // Only the first of the two equal entries goes, so b and then a remain.
  list.RemoveCommand(a);
  list.Do();
  EXPECT_EQ(Take(), "BA");
}

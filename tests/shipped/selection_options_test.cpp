/*
 * Searches depth-first through sequences of clicks, toggles and searches on the selection, and
 * checks the body after each step that counts. SetUp gathers the actions; Search runs one, and
 * where it added a command to the "global" history, it compares the parts with the options through
 * WrongPart, then undoes, redoes and goes deeper before it undoes the step for good. State packs
 * what matters into a string, so that before and after can be compared. The actions hold on to
 * live parts, toggles and buttons, so they are valid only while the started app keeps these.
 */
#include "body/selection/selection_manager.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "tests/support/running_app.h"

namespace {

// Tries every short sequence of what the user can do with the selection and its options.
struct SelectionOptions : RunningApp {
  struct Action {
    std::string name;
    std::function<void()> run;  // does nothing where the user couldn't do it
  };

  void SetUp() override {
    Start();
    Select("ST_36");  // brings the bars in; they stay, since no frame follows
    Find("Interface/SelectionBar/Title/Close").Get<Button>()->OnClick();
    for (const std::string name : {"ST_36_L_", "ST_36_R_", "LI_4_L_", "ST_L_"}) {
      SelectionObject& part = *Ref(Selection().GetSelectionObjectFromIdentifier(name));
      // part is itself a reference, so the lambda keeps the object it names, not the loop's
      // variable.
      actions.push_back({name, [&part] {
                           if (part.object->IsActive()) part.SingleTabbed();
                         }});
    }
    actions.push_back({"search", [] { Selection().SearchSelect("ST_36", true); }});
    for (const std::string name : {"Xray", "Isolate", "Hide", "Pin"}) {
      Toggle& toggle = *Find("Interface/SelectionOptions/Options/" + name).Get<Toggle>();
      actions.push_back({name, [&toggle] {
                           if (!Selection().GotSelection() || !toggle.IsInteractable()) return;
                           toggle.SetOn(!toggle.IsOn());
                         }});
      toggles.push_back(&toggle);
    }
    for (const std::string name : {"Title/Close", "Strip/Next"}) {
      Button& button = *Find("Interface/SelectionBar/" + name).Get<Button>();
      actions.push_back({name, [&button] { button.OnClick(); }});
    }
  }

  static SelectionManager& Selection() { return SelectionManager::Get(); }
  static int Steps() { return CommandManager::Get().GetNrOfCommands("global"); }

  // Each part gives a digit, 1 for selected, 2 for faded and 4 for active, so a selected, active,
  // unfaded one gives 5, followed by its own option. The toggles count only while something is
  // selected.
  std::string State() const {
    std::string state = Selection().persistantSelectionOption + ";";
    for (const auto& part : Selection().allSelectionObjects) {
      state += static_cast<char>('0' + part->isSelected + 2 * part->isFaded +
                                 4 * part->object->IsActive());
      state += part->currentActiveSelectionOption;
    }
    for (const Toggle* toggle : toggles) state += Selection().GotSelection() && toggle->IsOn();
    return state;
  }

  // The first part that doesn't look as the options say.
  static std::string WrongPart() {
    const SelectionObject* selected = Selection().GetSingleSelection();
    const std::string around = selected ? selected->currentActiveSelectionOption : "";
    const std::string key = selected ? selected->completeCleanName : "";
    for (const auto& part : Selection().allSelectionObjects) {
      const std::string &name = part->completeCleanName, &own = part->currentActiveSelectionOption;
      // With key ST, the point ST_36 belongs to the selection, but with key ST_3 it is another
      // one, as no underscore follows the key there. Without a selection each named part is
      // another one, yet around is empty then, so nothing has to fade or go.
      const bool isOther = name != key && !name.starts_with(key + "_");
      const bool isGone = own == "hide" || (isOther && around == "isolate");
      const bool isFaded = !isGone && isOther && around == "xray";
      const bool isLeftOver = name != key && !own.empty() && own != "hide";
      if (part->object->IsActive() == isGone || part->isFaded != isFaded || isLeftOver) {
        return part->uniqueID;
      }
    }
    return "";
  }

  void Search(const std::string& way, int depth) {
    const std::string before = State();
    // Read once, as each round of the loop ends with the count back here; an action that adds no
    // command is skipped.
    const int steps = Steps();
    for (const Action& action : actions) {
      action.run();
      if (Steps() == steps) continue;
      ++sequences;
      const std::string here = way + action.name + ", ", after = State();
      ASSERT_EQ(Steps(), steps + 1) << here;
      ASSERT_EQ(WrongPart(), "") << here;
      CommandManager::Get().UndoLastCommand("global");
      ASSERT_TRUE(State() == before) << here << "undo";
      CommandManager::Get().RedoLastUndoCommand("global");
      ASSERT_TRUE(State() == after) << here << "undo, redo";
      if (depth > 1) ASSERT_NO_FATAL_FAILURE(Search(here, depth - 1));
      CommandManager::Get().UndoLastCommand("global");
      ASSERT_TRUE(State() == before) << here << "and all that followed undone";
    }
  }
  void Do(const std::vector<std::string>& names) {
    for (const auto& name : names) std::ranges::find(actions, name, &Action::name)->run();
  }

  std::vector<Action> actions;
  std::vector<Toggle*> toggles;
  int sequences = 0;
};

}  // namespace

TEST_F(SelectionOptions, NoSequenceLosesAPartAndEachCanBeUndone) {
  Search("", 4);
  EXPECT_GT(sequences, 1200);
}

// The next point has an option of its own, in whose place the pinned one comes.
TEST_F(SelectionOptions, APinnedOneGivesAHiddenPointBackAsItWas) {
  // These six steps lie below the search, whose undos go back no further than here.
  Do({"ST_36_L_", "Strip/Next", "Hide", "ST_36_L_", "Isolate", "Pin"});
  Search("", 2);
}

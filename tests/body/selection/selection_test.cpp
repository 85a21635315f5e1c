/*
 * Drives selection, visibility, options and isolation through the managers of a small scene and
 * compares what parts, events and the command history show afterwards. The usual path is to build
 * parts, start the manager, act by tap, search or command, and then undo or redo to see that the
 * earlier state returns. Step counts matter as much as the visible result, because a change with
 * several effects must still be one step. Each test builds its own scene, so names such as "1" or
 * "points" can recur.
 */
#include <gmock/gmock.h>

#include "body/classes.h"
#include "body/selection/category_commands.h"
#include "body/wiring/selection_events.h"
#include "kit/core/app_state.h"
#include "tests/body/selection/selection_scene.h"
#include "utilities/data/json.h"

using testing::ElementsAre;

namespace {

// Writes down what the manager reports.
struct Reports : Object {
  // Connects one recorder to four events, so the lines show the order in which the manager fires
  // them and not just that they fired.
  explicit Reports(SelectionManager& manager) {
    const auto note = [&](Event<>& event, const char* text) {
      event.Connect(this, [this, text] { lines.emplace_back(text); });
    };
    note(manager.OnStartNewSelectionFromNoSelection, "first");
    note(manager.OnEachSelection, "selected");
    note(manager.OnEachDeselection, "deselected");
    note(manager.OnTotalDeselection, "none left");
  }
  // Hands over the lines and leaves the list empty, so the next call starts afresh.
  std::vector<std::string> Take() { return std::exchange(lines, {}); }
  std::vector<std::string> lines;
};

std::vector<std::string> Names(const SelectionObjects& parts) {
  std::vector<std::string> names;
  // A null entry becomes an empty name, so it shows up as a mismatch instead of crashing the test.
  for (const auto& part : parts) names.push_back(part ? part->object->name : "");
  return names;
}

}  // namespace

// Numbers within names compare by value, so 9 comes before 10, and for the same point R comes
// before L.
TEST_F(SelectionScene, OrdersPartsByTheirNumbersAndFindsThemByNameAndSide) {
  auto& category = AddCategory("ST_points");
  // Only names with a capital S get the category, so "skin" stays without one, just like "line".
  for (const auto* name : {"ST_10_R_", "ST_10_L_", "skin", "ST_9_R_", "ST_9_L_", "line"}) {
    AddPart(name, name[0] == 'S' ? &category : nullptr);
  }
  Start();
  EXPECT_THAT(Names(selection.allSelectionObjects),
              ElementsAre("ST_9_R_", "ST_9_L_", "ST_10_R_", "ST_10_L_", "line", "skin"));
  const auto find = [&](const std::string& name) {
    return selection.GetSelectionObjectFromCompleteCleanName(name, true)->object->name;
  };
  // With nothing selected, the bare name leads to the right side. Selecting ST_10_L_ then makes
  // the left side the preferred one for other names too.
  EXPECT_EQ(find("ST_9"), "ST_9_R_");
  selection.Select(selection.GetSelectionObjectFromIdentifier("ST_10_L_"));
  EXPECT_EQ(find("ST_9"), "ST_9_L_");
  selection.GetSelectionObjectFromIdentifier("ST_9_L_")->Activate(false);
  EXPECT_EQ(find("ST_9"), "ST_9_R_");  // being shown counts more than the side
}

TEST_F(SelectionScene, ExchangesTheSelectionAsOneStep) {
  auto &first = AddPart("first"), &second = AddPart("second"), &twin = AddPart("twin");
  // The twin shares the selection of the second part. It enters the selection list ahead of it,
  // yet the second remains the single selection.
  second.shareSelectionState = {&twin};
  Start();
  Reports reports(selection);

  first.SingleTabbed();
  EXPECT_THAT(reports.Take(), ElementsAre("first", "selected"));
  first.SingleTabbed();  // it is selected already
  // The repeated tap must add no command, or an undo would seem to do nothing.
  EXPECT_EQ(Steps(), 1);
  second.SingleTabbed();
  // An exchange reports the loss of the old part and then a new beginning, but not "none left",
  // since a selection follows at once.
  EXPECT_THAT(reports.Take(), ElementsAre("deselected", "first", "selected"));
  EXPECT_THAT(Names(selection.currentSelection), ElementsAre("twin", "second"));
  EXPECT_EQ(selection.GetSingleSelection(), &second);

  Undo();
  EXPECT_THAT(Names(selection.currentSelection), ElementsAre("first"));
  Redo();
  EXPECT_THAT(Names(selection.currentSelection), ElementsAre("twin", "second"));
  // Drops what undo and redo reported, so the next check sees only the explicit deselection.
  reports.Take();
  selection.DeselectCurrentSelection();
  EXPECT_THAT(reports.Take(), ElementsAre("none left", "deselected"));
  EXPECT_THAT(Names(selection.previousSelection), ElementsAre("twin", "second"));

  appState.quizIsRunning = true;
  // The tap during a quiz must select nothing. The flag is cleared before the next tap so that the
  // second obstacle is tried alone.
  first.SingleTabbed();
  appState.quizIsRunning = false;
  selection.disableSelectionChanges = true;
  // Counted just before the tap, so the comparison below shows that a refused selection leaves no
  // step.
  const int steps = Steps();
  first.SingleTabbed();
  EXPECT_FALSE(selection.GotSelection());
  EXPECT_EQ(Steps(), steps);
}

// Tag, region and option can each hide a part independently. Turning one back on must not show the
// part while another still hides it.
TEST_F(SelectionScene, ShowsAPartOnlyWhileNothingHidesIt) {
  auto& category = AddCategory("ST_points");
  auto &leg = AddAsset<BodypartCategory>("leg"), &arm = AddAsset<BodypartCategory>("arm");
  auto& part = AddPart("ST_36_L_", &category, &leg);
  AddPart("LU_1_L_", &category, &arm);
  Equip(part);
  Start();
  const auto isShown = [&] { return part.object->IsActive(); };
  const auto setTag = [&](bool on) { category.SetActiveStateTagBased("acupoint", on); };
  const auto setRegion = [&](bool on) { on ? leg.ActivateBodypart() : leg.DeactivateBodypart(); };
  const auto setOption = [&](bool on) { selection.SetSelectionOption(&part, on ? "" : "hide"); };
  // The loops below run through 3 x 3 = 9 ordered pairs, so two obstacles are also set and lifted
  // in either order. A switch paired with itself covers being set off twice.
  const std::vector<std::function<void(bool)>> switches{setTag, setRegion, setOption};
  EXPECT_TRUE(isShown());
  for (const auto& one : switches) {
    for (const auto& other : switches) {
      one(false);
      other(false);
      EXPECT_FALSE(isShown());
      // Compares addresses because two std::function objects can't be compared with each other.
      // For a pair of the same switch, turning it on would already show the part, so the middle
      // check is left out.
      if (&one != &other) {
        one(true);
        EXPECT_FALSE(isShown());  // the other still hides it
      }
      other(true);
      EXPECT_TRUE(isShown());
    }
  }
}

// The part has neither category nor region, so after a reset nothing could switch it on again
// except Activate itself.
TEST_F(SelectionScene, KeepsAPartOutsideOfAllRegionsVisibleAfterAReset) {
  auto& part = AddPart("ST_36_L_");
  Equip(part);
  Start();
  part.SetToDefaultState();
  part.Activate(true);
  EXPECT_TRUE(part.object->IsActive());

  selection.SetSelectionOption(&part, "hide");
  // A state with default values must also clear the command of the option in effect, or the part
  // would still hold "hide" after the restore.
  const SelectionObjectState plain;
  part.SetToState(&plain);
  EXPECT_EQ(part.currentActiveSelectionOptionCommand, nullptr);
}

TEST_F(SelectionScene, RecordsNoDeselectionThatACommandCauses) {
  auto& category = AddCategory("ST_points");
  auto& part = AddPart("ST_36_L_", &category);
  // The part now follows layers instead of tags. It starts visible at level 1, so that a later
  // layer change can take it out of view.
  part.activateType = ActivateType::levelBased;
  part.visibilityLevel = 1;
  part.Activate(true);
  Start();
  const auto goTo = [&](int level) {
    commands.AddAndInvokeCommand(std::make_shared<SetVisibilityLayerCommand>(&category, level), "");
  };
  part.SingleTabbed();
  goTo(2);
  goTo(3);  // no category shows it any more
  EXPECT_FALSE(part.isSelected);
  // The tap and the two layer changes make three steps. The deselection follows from the last
  // layer change and must not become a fourth, since undoing that layer already covers it.
  EXPECT_EQ(Steps(), 3);
  Undo();
  EXPECT_EQ(Steps(), 2);
  // One step is waiting to be redone. A command recorded in the course of the undo would upset
  // this count and the way back to layer 3.
  EXPECT_EQ(commands.GetNrOfRedoCommands("global"), 1);
  Redo();
  EXPECT_EQ(category.currentVisibilityLayerActive, 3);
}

// A lasting option moves along with the selection, and the selection and the option's move
// together form one step.
TEST_F(SelectionScene, TakesTheLastingOptionWithEachSelectionAndUndoesBoth) {
  // The declarators are evaluated one after the other, so the category made for the first part is
  // already at index 0 when the second part asks for it.
  auto &first = AddPart("1", &AddCategory("points")),
       &second = AddPart("2", categories.selectionCategories[0].Get());
  Equip(first), Equip(second);
  Start();
  auto& pin = Add<SetPersistantSelectionOption>();
  pin.selectionOptionToSet = "isolate";
  first.SingleTabbed();
  pin.Set();
  // The second part is hidden because the first one is now isolated, not because of an option of
  // its own.
  EXPECT_FALSE(second.object->IsActive());
  selection.SearchSelect(&first, false);  // it is selected: nothing
  second.Select(false);
  // Isolation has changed sides: the option now belongs to the second part and hides the first.
  EXPECT_TRUE(second.object->IsActive());
  EXPECT_FALSE(first.object->IsActive());
  EXPECT_EQ(second.currentActiveSelectionOption, "isolate");
  Undo();
  // A single undo returns the selection and the option to the first part, which hides the second
  // again.
  EXPECT_TRUE(first.isSelected && first.object->IsActive());
  EXPECT_EQ(second.currentActiveSelectionOption, "");
  EXPECT_FALSE(second.object->IsActive());

  auto& single = Add<SetSelectionOption>();
  single.selectionOptionToSet = "fade";
  single.Set();
  // Setting a plain option ends the lasting one, and with it the isolation, so the second part is
  // visible while the first is faded.
  EXPECT_EQ(selection.persistantSelectionOption, "");
  EXPECT_TRUE(first.isFaded && second.object->IsActive());
  Undo();
  // The undo has to restore both the lasting option and the option of the selected part.
  EXPECT_EQ(selection.persistantSelectionOption, "isolate");
  EXPECT_EQ(first.currentActiveSelectionOption, "isolate");
}

// Isolation affects the parts around its owner, so it must end when the owner loses the selection.
// An option that affects only its own part, such as "hide", outlives the change.
TEST_F(SelectionScene, EndsWhatAnOptionDoesAroundAPartWithItsSelection) {
  auto& category = AddCategory("points");
  auto &first = AddPart("1", &category), &second = AddPart("2", &category);
  Equip(first), Equip(second);
  Start();
  first.SingleTabbed();
  selection.SetSelectionOption(&first, "isolate");
  EXPECT_TRUE(selection.SearchSelect("2", true));
  // The first round checks the state after the search, the second the same state after a redo. The
  // last Redo leaves the second part selected for the lines below.
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(first.object->IsActive() && second.object->IsActive());
    EXPECT_EQ(first.currentActiveSelectionOption, "");
    Undo();
    EXPECT_TRUE(first.isSelected && first.object->IsActive());
    EXPECT_FALSE(second.object->IsActive());
    Redo();
  }
  selection.SetSelectionOption(&second, "hide");
  first.SingleTabbed();
  EXPECT_TRUE(second.isHidden);  // this one stays
}

TEST_F(SelectionScene, BringsASearchedPartIntoViewAsOneStep) {
  auto& category = AddCategory("ST_points");
  auto &leg = AddAsset<BodypartCategory>("leg"), &arm = AddAsset<BodypartCategory>("arm");
  auto& part = AddPart("ST_36_R_", &category, &leg);
  auto& other = AddPart("LU_1_R_", &AddCategory("LU_points"), &arm);
  Equip(part);
  Start();
  other.SingleTabbed();
  // Three obstacles are set up, namely option, region and tag, while another part holds the
  // selection. The search has to remove them together.
  selection.SetSelectionOption(&part, "hide");
  leg.DeactivateBodypart();
  category.SetActiveStateTagBased("acupoint", false);
  // Counted before the failed search as well, so the later "steps + 1" also shows that a name
  // without a match adds no step.
  const int steps = Steps();

  LogRecorder log;
  EXPECT_FALSE(selection.SearchSelect("ST_99", true));
  EXPECT_TRUE(log.Has("could not find: ST_99"));
  EXPECT_TRUE(selection.SearchSelect("ST_36", true));
  EXPECT_TRUE(part.object->IsActive() && part.isSelected && !other.isSelected);
  EXPECT_EQ(Steps(), steps + 1);
  Undo();
  // The one undo must put back each obstacle and the former selection. A restored option counts
  // both as the hidden flag and as the option's name.
  EXPECT_FALSE(part.object->IsActive() || part.isSelected);
  EXPECT_FALSE(leg.activated);
  EXPECT_TRUE(other.isSelected && part.isHidden);
  EXPECT_EQ(part.currentActiveSelectionOption, "hide");
}

// When a hidden part is found, its meridian's points and line appear as far as another meridian
// shows the same kind. Nothing else is switched on beyond what the part itself needs.
TEST_F(SelectionScene, AHiddenPartComesWithTheRestOfItsMeridianThatOthersShow) {
  std::map<std::string, SelectionCategory*> all;
  for (const std::string meridian : {"LU", "ST"}) {
    AddPart(meridian + "_1", all[meridian + "_points"] = &AddCategory(meridian + "_points"));
    all[meridian + "_line"] = &AddCategory(meridian + "_line", "meridian");
    // AddPart gives the tag "acupoint", so the line's tag is replaced here to match the one its
    // category starts with.
    AddPart(meridian, all[meridian + "_line"]).visibilityTag = "meridian";
  }
  Start();
  const auto shown = [&] {
    std::string names;
    for (const auto& part : selection.allSelectionObjects) {
      if (part->object->IsActive()) names += part->object->name + " ";
    }
    return names;
  };
  const auto hide = [&](const std::string& category) {
    // The category is switched off by the tag it started with. This call records no step, which
    // the count of 1 in the lambda below depends on.
    all[category]->SetActiveStateTagBased(all[category]->startWithTagsActive[0], false);
  };
  hide("LU_points"), hide("LU_line");
  // Finds a part, notes what is visible, and undoes it again. Each call therefore starts from the
  // same scene and from a history without steps, whichever way the part was reached.
  const auto find = [&](const std::string& name, bool bySearch) {
    SelectionObject& part = *selection.GetSelectionObjectFromIdentifier(name);
    const std::string before = shown();
    bySearch ? selection.SearchSelect(&part, true) : part.Select(true);
    const std::string after = shown();
    EXPECT_EQ(Steps(), 1);
    Undo();
    EXPECT_EQ(shown(), before);
    return after;
  };
  for (const bool bySearch : {true, false}) {
    // Only ST is visible beforehand, with its point and its line. Finding the LU point therefore
    // brings the LU line too, and the other way round.
    EXPECT_EQ(find("LU_1", bySearch), "LU_1 ST_1 LU ST ");
    EXPECT_EQ(find("LU", bySearch), "LU_1 ST_1 LU ST ");
  }
  hide("ST_line");
  // No line is visible any more, so the found point comes without its line.
  EXPECT_EQ(find("LU_1", true), "LU_1 ST_1 ");
  hide("ST_points");
  // Now points are hidden as well, so the found line appears alone.
  EXPECT_EQ(find("LU", true), "LU ");
}

TEST_F(SelectionScene, ResetsTheOptionsOfACategoryAndBringsThemBack) {
  auto &category = AddCategory("ST_points"), &second = AddCategory("favourites");
  auto &hidden = AddPart("1", &category), &kept = AddPart("2", &category);
  Equip(hidden), Equip(kept);
  hidden.visibilityLevel = kept.visibilityLevel = 2;
  // This part belongs to two categories at different layers, which decides below whether a reset
  // at one layer reaches it.
  kept.selectionCategories.emplace_back(&second);
  Start();
  second.currentVisibilityLayerActive = 3;
  Counter resetable(category.OnBecameResetable), unresetable(category.OnBecameUnResetable);
  selection.SetSelectionOption(&hidden, "hide");
  selection.SetSelectionOption(&kept, "fade");
  // Two options were set but the event fires once, because only the first makes the category go
  // from nothing to reset to something.
  EXPECT_EQ(resetable.count, 1);

  // The command is run by hand twice, so that Do must work again after Undo.
  ResetSelectionObjectStatesCommand reset(&category, 2);
  for (int i = 0; i < 2; ++i) {
    reset.Do();
    EXPECT_TRUE(hidden.object->IsActive());
    EXPECT_TRUE(kept.isFaded);  // the other category would reset it
    // The category no longer counts as resetable, although one of its parts keeps its fade for the
    // sake of the other category.
    EXPECT_FALSE(category.IsResetable());
    reset.Undo();
    EXPECT_FALSE(hidden.object->IsActive());
    EXPECT_EQ(hidden.currentActiveSelectionOption, "hide");
    // Undo must list both parts again, including the one whose option the reset had left alone, or
    // the next round would not start from the same point.
    EXPECT_EQ(category.resetableSelectionObjects.size(), 2u);
  }
  EXPECT_EQ(unresetable.count, 2);
  // With all levels given, the layer of the other category no longer protects the part.
  ResetSelectionObjectStatesCommand(&category, ResetSelectionObjectStatesCommand::allLevels).Do();
  EXPECT_FALSE(kept.isFaded);
}

// After a restore from text, the option must be more than a look: part and category have to know
// it, or taking it away would leave traces.
TEST_F(SelectionScene, RestoresAStoredOptionSoThatItCanBeTakenAway) {
  AddBodyClasses();
  auto& category = AddCategory("ST_points");
  auto& part = AddPart("ST_36_L_", &category);
  Equip(part);
  Start();
  for (const std::string option : {"hide", "fade"}) {
    selection.SetSelectionOption(&part, option);
    const auto stored = WriteJson(part.GetState(), JsonStyle::IndentedWithTypes);
    const auto storedCategory = category.GetState();
    // Part and category go back to their defaults first, so whatever is found below must come from
    // the stored states.
    part.SetToDefaultState();
    category.SetDefaultState();

    const auto state = ReadJson<SelectionObjectState>(stored);
    part.SetToState(&state);
    category.SetState(&storedCategory);
    EXPECT_EQ(part.isHidden, option == "hide");
    EXPECT_EQ(part.isFaded, option == "fade");
    // The shared material has to be the fade material for "fade" and the original one for "hide",
    // since hiding leaves the surface as it is.
    EXPECT_EQ(part.objRenderer->SharedMaterial(),
              (part.isFaded ? part.fadeMaterial : part.originalMaterial).Get());
    EXPECT_TRUE(category.IsResetable());
    selection.SetSelectionOption(&part, "");
    EXPECT_TRUE(part.object->IsActive() && !part.isFaded);
    EXPECT_FALSE(category.IsResetable());
  }
}

// Here the option belongs to a part in isolation mode. Undoing the tap deselects the part, but
// unlike an ordinary isolation the option stays and the other part remains hidden.
TEST_F(SelectionScene, KeepsTheOptionOfTheIsolatedPart) {
  auto& category = AddCategory("points");
  auto &first = AddPart("1", &category), &second = AddPart("2", &category);
  Equip(first), Equip(second);
  Start();
  selection.EnterIsolationMode(&first);
  selection.SetSelectionOption(&first, "isolate");
  first.SingleTabbed();
  Undo();
  EXPECT_EQ(first.currentActiveSelectionOption, "isolate");
  EXPECT_FALSE(second.object->IsActive());
}

TEST_F(SelectionScene, RestoresAPartWithItsOtherObjectAndWithoutAnOldHighlight) {
  auto& part = AddPart("1", &AddCategory("points"));
  Equip(part);
  part.objSceneObject = &SceneObject::Create("Other");
  auto& highlight = part.object->Add<SetMaterialHighlightColorTweenedSelectionEffect>();
  highlight.tweenIn = true;
  Start();
  // Taken before the highlight starts, so the state knows nothing of the tween that is running
  // when it is restored.
  const auto unselected = part.GetState();
  highlight.OnSelection();
  Step(15);
  part.SetToState(&unselected);
  part.Activate(false);
  // Compares addresses: the renderer must be back on the original material itself, not on a
  // coloured copy.
  EXPECT_EQ(part.objRenderer->GetMaterial(), part.originalMaterial.Get());
  part.SetToState(&unselected);
  // Activate(false) came before this second restore, so the state must bring the part's other
  // object back as well.
  EXPECT_TRUE(part.objSceneObject->IsActive());
}

// The two commands build on each other, so they are undone in reverse order. The category must end
// up as hidden as it was before the search.
TEST_F(SelectionScene, TakesBackTheResetOfASearch) {
  auto& category = AddCategory("points");
  auto &found = AddPart("1", &category), &other = AddPart("2", &category);
  Start();
  category.SetActiveStateTagBased("acupoint", false);
  SetSearchedSelectionCategoryTagCommand search(&category, "acupoint", &found);
  search.Do();
  ResetSelectionObjectStatesCommand reset(&category, ResetSelectionObjectStatesCommand::allLevels);
  reset.Do();
  EXPECT_TRUE(other.object->IsActive());
  reset.Undo();
  search.Undo();
  EXPECT_FALSE(other.IsVisible());
}

// Each state is one string: the words of the events in firing order, then one digit for each
// question in list order. A shifted or missing event shows as clearly as a wrong answer.
TEST_F(SelectionScene, TellsSceneDataOfSelectionsOptionsAndIsolation) {
  auto& category = AddCategory("points");
  auto &first = AddPart("1", &category), &second = AddPart("2", &category);
  Equip(first), Equip(second);
  Start();
  const auto hiding = [](auto& it) { it.selectionOption = "hide"; };
  Note("deselected", Add<OnEachDeselectionEvent>());
  Note("none", Add<OnTotalDeselectionEvent>());
  Note("hidden", Wire<OnSetSelectionOptionEvent>(hiding));
  Note("shown", Wire<OnUnsetSelectionOptionEvent>(hiding));
  Note("pin", Add<OnPersistantSelectionOptionChangeEvent>());
  Note("enter", Add<OnEnterIsolationMode>());
  Note("exit", Add<OnExitIsolationMode>());
  const auto checksHiding = [](auto& it) { it.selectionOptionToCheck = "hide"; };
  // The order fixes the meaning of the digits below. From the left, the third stands for the
  // hidden part, the seventh and eighth for the lasting option and the last for isolation mode.
  const std::vector<MonoConditional*> questions = {
      &Add<NotSameSelectionObject_Conditional>(),
      &Wire<IfSelectionOptionExists>([](auto& it) { it.selectionOptionCategory = "hide"; }),
      &Add<ConditionalIfSelectionObjectHidden>(),
      &Wire<IfSelectionOptionSet>([](auto& it) { it.category = "hide"; }),
      &Wire<ConditionalIfActiveSelectionOptionIs>(checksHiding),
      &Wire<IfSelectionObjectListHasActiveCommand_Conditional>([this](auto& it) {
        it.selectionObjectList = IGetableValueContainer<SelectionObjects>(&everything);
      }),
      &Wire<ConditionalIfActivePersistantSelectionOptionIs>(checksHiding),
      &Add<ConditionalIfAnyActivePersistantSelectionOption>(),
      &Add<ConditionalOnIsolationModeActive>()};
  const auto state = [&] { return Noted() + Answers(questions); };
  auto& select =
      Wire<SelectSelectionObjectWithEvent>([&](auto& it) { it.selectionObject = &first; });
  auto& exit = Wire<ExitSelectionOption>([](auto& it) { it.selectionOptionToExit = "fade"; });

  Add<DisableSelectionChanges>().OnEventTriggered();
  select.OnEventTriggered();
  // While changes are disabled the trigger selects nothing, so no word is noted and only the first
  // question holds.
  EXPECT_EQ(state(), "100000000");
  Add<EnableSelectionChanges>().OnEventTriggered();
  select.OnEventTriggered();
  EXPECT_EQ(state(), "110000000");
  Wire<SetPersistantSelectionOption>([](auto& it) { it.selectionOptionToSet = "hide"; }).Set();
  // The exit is set to "fade" while "hide" is in effect, so it must change nothing and no "shown"
  // appears.
  exit.Exit();
  EXPECT_EQ(state(), "hidden pin 011111110");

  // The options are those of the isolated part, whichever is selected.
  selection.EnterIsolationMode(&first);
  selection.Select(&second);
  EXPECT_EQ(state(), "enter none deselected 110111111");
  // With its name cleared, the exit is no longer tied to "fade" and ends the option in effect. The
  // seventh and eighth digits stay 1 afterwards, so the lasting option is not given up by this.
  exit.selectionOptionToExit.clear();
  exit.Exit();
  selection.ExitsolationMode();
  EXPECT_EQ(state(), "shown exit deselected 110000110");
}

// The option hides what is not listed, shows listed parts that were hidden, and lifts their fade.
// Taking it off must restore each of these differently.
TEST_F(SelectionScene, ShowsOnlyWhatBelongsToAPartAndPutsAllBack) {
  auto &points = AddCategory("points"), &nerves = AddCategory("nerves", "none");
  auto &part = AddPart("1", &points), &other = AddPart("2", &points);
  auto &faded = AddPart("3", &points), &nerve = AddPart("4", &nerves);
  auto& twin = AddPart("5", &nerves);
  Equip(part), Equip(faded);
  // The twin isn't listed itself; it is shown through the nerve whose option state it shares,
  // because shared parts are included below.
  nerve.shareSelectionOptionState = {&twin};
  auto& relevant = part.object->Add<RelevantIsolationSelectionObjectsCommandReference>();
  relevant.getableSelectionListTopParent = IGetableValueContainer<SelectionObjects>(&everything);
  relevant.selectionObjectsToShow = {&faded, &nerve};
  relevant.includShared_selectionObjectToShow = true;
  part.selectionOptions->AddCategory("relevant", &relevant, false);
  Start();
  selection.SetSelectionOption(&faded, "fade");
  const auto shown = [&] {
    std::string names;
    for (const auto* each : {&part, &other, &faded, &nerve, &twin}) {
      if (each->object->IsActive()) names += each->object->name + (each->isFaded ? "~" : "");
    }
    return names;
  };
  selection.SetSelectionOption(&part, "relevant");
  // Part 2 is gone, 3 has lost its fade mark "~", and 4 and 5 appear although their category's tag
  // kept them hidden.
  EXPECT_EQ(shown(), "1345");
  selection.SetSelectionOption(&part, "");
  EXPECT_EQ(shown(), "123~");
}

TEST_F(SelectionScene, OptionsPlaceAndSwitchOtherObjects) {
  auto& part = AddPart("1", &AddCategory("points"));
  Equip(part);
  SceneObject &needle = SceneObject::Create("Needle"), &skin = SceneObject::Create("Skin");
  needle.SetActive(false);
  auto& place = part.object->Add<InstantiateSelectionOption>();
  place.ObjToInstantiate = &needle;
  place.parent = part.object;
  auto& exchange = part.object->Add<ShowHideSelectionOption>();
  exchange.show = {&needle};
  exchange.hide = {&skin};
  part.selectionOptions->AddCategory("place", &place, false);
  part.selectionOptions->AddCategory("exchange", &exchange, false);
  Start();
  selection.SetSelectionOption(&part, "place");
  EXPECT_EQ(part.object->Children().size(), 1u);
  selection.SetSelectionOption(&part, "exchange");
  // A frame passes before the children are counted, so that a removal that waits for the end of
  // the frame has taken place.
  Step();
  EXPECT_TRUE(part.object->Children().empty() && needle.IsActive() && !skin.IsActive());
  selection.SetSelectionOption(&part, "");
  // Taking the option off reverses both lists: the needle is hidden again and the skin is back.
  EXPECT_TRUE(!needle.IsActive() && skin.IsActive());
}

TEST_F(SelectionScene, EffectsMarkAPartOnlyWhileItIsSelected) {
  auto& part = AddPart("1", &AddCategory("points"));
  Equip(part);
  SceneObject& object = *part.object;
  object.GetTransform().SetPosition({10, 0, 0});
  // A second collider beside the one from Equip, so two marks are expected. Its centre is relative
  // to the part: (10, 0, 0) + (0, 5, 0) gives the mark at (10, 5, 0).
  object.Add<SphereCollider>().center = Vec3(0, 5, 0);
  part.selectionMaterial = part.fadeMaterial;
  auto& marks = object.Add<InstantiateTemplateSelectionEffect>();
  marks.templateToUse = &SceneObject::Create("Mark");
  marks.instantiateOnAllSphereColliders = true;
  part.selectionEffects = &object.Add<CategorizedSelectionEffects>();
  part.selectionEffects->AddCategory("marks", &marks, false);
  part.selectionEffects->AddCategory("swap", &object.Add<SetSelectionMaterialSelectionEffect>(),
                                     false);
  Start();
  selection.Select(&part);
  // Stops the test if the count is wrong, because back() on an empty list would be undefined.
  ASSERT_EQ(object.Children().size(), 2u);
  EXPECT_EQ(object.Children().back()->GetTransform().Position(), Vec3(10, 5, 0));
  EXPECT_EQ(part.objRenderer->SharedMaterial(), part.selectionMaterial.Get());
  selection.Deselect(&part);
  Step();
  EXPECT_TRUE(object.Children().empty());
  EXPECT_EQ(part.objRenderer->SharedMaterial(), part.originalMaterial.Get());

  // The highlight can also be had without a selection.
  auto& highlight = object.Add<TweenSelectionObjectMaterialcolor>();
  highlight.colorPropertyName = "_Color";
  highlight.tweenIn = true;
  part.selectionColor = black;
  // The surface starts white and the selection colour is black, so red runs from 1 to 0 and tells
  // how far the tween has come.
  const auto red = [&] { return part.objRenderer->GetMaterial()->GetColor("_Color").r; };
  highlight.Set();
  Step(5);
  EXPECT_TRUE(red() > 0 && red() < 1);
  Step(10);
  EXPECT_EQ(red(), 0);
  // No frame is stepped after this, so the colour must be back at once and not by a tween.
  highlight.ResetNow();
  EXPECT_EQ(red(), 1);
}

TEST_F(SelectionScene, AReferenceFindsItsPartAndKnowsItsLikes) {
  auto &left = AddPart("ST_36_L_"), &right = AddPart("ST_36_R_");
  Start();
  SelectionObjectReference byName("ST_36"), ofLeft(left), ofRight(right);
  EXPECT_EQ(byName.GetAssociatedSelectionObject(), &right);
  EXPECT_EQ(ofLeft.GetAssociatedSelectionObject(), &left);
  // A name without a side matches both sides, while references to the left and the right part
  // don't match each other.
  EXPECT_TRUE(byName.Matches(ofLeft) && byName.Matches(ofRight) && !ofLeft.Matches(ofRight));
  EXPECT_LT(SelectionObjectReference("LI_4").CompareTo(&byName), 0);
}

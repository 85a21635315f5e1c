/*
 * Turns toggles into commands that show, hide or colour whole categories of parts, and turns the
 * state of the categories back into toggles, dots and a legend. A handler collects its commands in
 * one list, so that a tap is one step to undo. The categories hold the state, and their events
 * lead to ShowState, which also follows undo and a loaded state. Because listening ends when a
 * component is disabled, OnEnable both connects and shows the state afresh.
 */
#include "shell/shown_parts.h"

#include <algorithm>

#include "body/model/phases.h"
#include "body/selection/category_commands.h"
#include "engine/scene/scene_object.h"

namespace {

bool IsShown(const SelectionCategory& category) { return !category.currentTagsActive.empty(); }
// Needs at least one starting tag, or front() has nothing to refer to. AllCategories leaves out
// the categories without one.
const std::string& TagOf(const SelectionCategory& category) {
  return category.startWithTagsActive.front();
}

std::vector<SelectionCategory*> AllCategories() {
  std::vector<SelectionCategory*> all;
  for (const auto& category : SelectionCategoryManager::Get().selectionCategories) {
    if (category && !category->startWithTagsActive.empty()) all.push_back(category.Get());
  }
  return all;
}

void Run(std::shared_ptr<CommandList> commands) {
  // An empty list isn't run, or there would be a step to undo that changes nothing.
  if (!commands->GetCommands().empty()) RunCommand(std::move(commands), true);
}

}  // namespace

std::vector<SelectionCategory*> ShownParts::Categories() const {
  std::vector<SelectionCategory*> all = AllCategories();
  std::erase_if(all, [this](const SelectionCategory* category) {
    // Both conditions must hold, and an empty one fits everything: "acupoint" with "ST" leaves
    // only the points of that meridian.
    return (!tag.empty() && TagOf(*category) != tag) ||
           (!meridian.empty() && category->GetMeridian() != meridian);
  });
  return all;
}

void ShownParts::OnEnable() {
  // Without a toggle there is no state to show, but Show and Hide still work as operations.
  if (!toggle) return;
  ListenWhileEnabled<&ShownParts::OnToggled>(toggle->OnValueChanged);
  for (SelectionCategory* category : Categories()) {
    ListenWhileEnabled<&ShownParts::ShowState>(category->OnVisibilityChanges);
    ListenWhileEnabled<&ShownParts::ShowState>(category->OnColorizationActivated);
    ListenWhileEnabled<&ShownParts::ShowState>(category->OnColorizationDeactivated);
  }
  ListenWhileEnabled<&ShownParts::ShowState>(OnGameStateLoaded);
  ShowState();
}

void ShownParts::ShowState() {
  const auto categories = Categories();
  toggle->SetOnSilently(
      std::ranges::any_of(categories, [](const auto* category) { return IsShown(*category); }));
  if (!dot) return;
  // The toggle has its new state by now. For "ST" the dot takes the phase colour if a category is
  // colorized, else "value:ST"; while nothing is shown it takes "value:off", colorized or not.
  const bool byPhase =
      toggle->IsOn() && std::ranges::any_of(categories, &SelectionCategory::colorized);
  dot->SetColor(
      Tint(byPhase ? PhaseColorOfMeridian(meridian)
                   : Assets::Find<ColorAsset>("value:" + (toggle->IsOn() ? meridian : "off"))));
}

// What the user has hidden otherwise stays hidden: points come back for the meridians that are
// shown, and a meridian comes with points if there are any to be seen.
void ShownParts::Show() {
  // Taken from all categories, not just from those of this toggle: the points have to know which
  // meridians are shown.
  std::vector<SelectionCategory*> shown = AllCategories();
  std::erase_if(shown, [](const SelectionCategory* category) { return !IsShown(*category); });
  const bool isEverything = tag.empty() && meridian.empty();
  const auto commands = std::make_shared<CommandList>();
  for (SelectionCategory* category : Categories()) {
    if (isEverything && category->IsResetable()) {
      commands->AddCommand(std::make_shared<ResetSelectionObjectStatesCommand>(
          category, ResetSelectionObjectStatesCommand::allLevels));
    }
    // If nothing is shown, all are wanted. With only a tag, the meridian decides: if just the
    // course of "ST" is shown, "acupoint" brings the points of "ST" and no others. Otherwise the
    // tag decides: if only courses are shown, "ST" brings its course without its points.
    const bool isWanted =
        shown.empty() || std::ranges::any_of(shown, [&](const SelectionCategory* other) {
          return meridian.empty() && !tag.empty() ? other->GetMeridian() == category->GetMeridian()
                                                  : TagOf(*other) == TagOf(*category);
        });
    if (!isWanted || IsShown(*category)) continue;
    commands->AddCommand(std::make_shared<SetVisibilityTagCommand>(category, TagOf(*category)));
  }
  Run(commands);
}

void ShownParts::Hide() {
  const auto commands = std::make_shared<CommandList>();
  for (SelectionCategory* category : Categories()) {
    if (!IsShown(*category)) continue;
    // Hiding is the command for showing, reversed, with the same tag.
    commands->AddCommand(std::make_shared<CommandReversed>(
        std::make_shared<SetVisibilityTagCommand>(category, TagOf(*category))));
  }
  Run(commands);
}

void SignOfHiddenParts::OnLateFrame() {
  sign->SetActive(std::ranges::any_of(
      SelectionCategoryManager::Get().selectionCategories,
      [](const auto& category) { return category && category->IsResetable(); }));
}

void FivePhases::OnEnable() {
  ListenWhileEnabled<&FivePhases::OnToggled>(toggle->OnValueChanged);
  for (SelectionCategory* category : AllCategories()) {
    ListenWhileEnabled<&FivePhases::ShowState>(category->OnColorizationActivated);
    ListenWhileEnabled<&FivePhases::ShowState>(category->OnColorizationDeactivated);
  }
  ListenWhileEnabled<&FivePhases::ShowState>(OnGameStateLoaded);
  ShowState();
}

void FivePhases::OnToggled(bool on) {
  const auto commands = std::make_shared<CommandList>();
  for (SelectionCategory* category : AllCategories()) {
    // One colorized category is enough for the toggle to be on. If 3 are, switching off makes 3
    // commands and leaves the others alone.
    if (category->colorized == on) continue;
    commands->AddCommand(std::make_shared<SetSelectionCategoryColorizationCommand>(category, on));
  }
  Run(commands);
}

void FivePhases::ShowState() {
  toggle->SetOnSilently(std::ranges::any_of(AllCategories(), &SelectionCategory::colorized));
  legend->SetActive(toggle->IsOn());
}

void PhaseDot::OnCreate() { dot->SetColor(Tint(ColorOfPhase(phase))); }

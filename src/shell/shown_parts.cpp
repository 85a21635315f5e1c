#include "shell/shown_parts.h"

#include <algorithm>

#include "body/selection/category_commands.h"

namespace {

bool IsShown(const SelectionCategory& category) { return !category.currentTagsActive.empty(); }
const std::string& TagOf(const SelectionCategory& category) {
  return category.startWithTagsActive.front();
}
std::string MeridianOf(const SelectionCategory& category) {
  return category.uniqueID.substr(0, category.uniqueID.find('_'));
}

std::vector<SelectionCategory*> AllCategories() {
  std::vector<SelectionCategory*> all;
  for (const auto& category : SelectionCategoryManager::Get().selectionCategories) {
    if (category && !category->startWithTagsActive.empty()) all.push_back(category.Get());
  }
  return all;
}

void Run(std::shared_ptr<CommandList> commands) {
  if (!commands->GetCommands().empty()) RunCommand(std::move(commands), true);
}

}  // namespace

std::vector<SelectionCategory*> ShownParts::Categories() const {
  std::vector<SelectionCategory*> all = AllCategories();
  std::erase_if(all, [this](const SelectionCategory* category) {
    return (!tag.empty() && TagOf(*category) != tag) ||
           (!meridian.empty() && MeridianOf(*category) != meridian);
  });
  return all;
}

void ShownParts::OnCreate() {
  if (!toggle) return;
  ListenForLife<&ShownParts::OnToggled>(toggle->OnValueChanged);
  for (SelectionCategory* category : Categories()) {
    ListenForLife<&ShownParts::ShowState>(category->OnVisibilityChanges);
  }
  ListenForLife<&ShownParts::ShowState>(OnGameStateLoaded);
  ShowState();
}

void ShownParts::ShowState() {
  toggle->SetOnSilently(
      std::ranges::any_of(Categories(), [](const auto* category) { return IsShown(*category); }));
}

// What the user has hidden otherwise stays hidden: points come back for the meridians that are
// shown, and a meridian comes with points if there are any to be seen.
void ShownParts::Show() {
  std::vector<SelectionCategory*> shown = AllCategories();
  std::erase_if(shown, [](const SelectionCategory* category) { return !IsShown(*category); });
  const auto commands = std::make_shared<CommandList>();
  for (SelectionCategory* category : Categories()) {
    const bool isWanted =
        shown.empty() || std::ranges::any_of(shown, [&](const SelectionCategory* other) {
          return meridian.empty() && !tag.empty() ? MeridianOf(*other) == MeridianOf(*category)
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
    commands->AddCommand(std::make_shared<CommandReversed>(
        std::make_shared<SetVisibilityTagCommand>(category, TagOf(*category))));
  }
  Run(commands);
}

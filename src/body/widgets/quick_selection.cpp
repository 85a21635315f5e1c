/*
 * Moves the selection from one part to another by a menu of categories, a strip of neighbours or a
 * step forth and back. Strip and steps take the neighbours from the same lookup, which the menu
 * also uses to mark its current entry. Entries jump with one command list that selects and flies,
 * while a step calls SingleTabbed on the neighbour. The strip follows each selection: it refills
 * its buttons when category or side changes, and otherwise moves just the highlight.
 */
#include "body/widgets/quick_selection.h"

#include <algorithm>

#include "body/camera/flight.h"
#include "body/selection/selection_commands.h"
#include "body/selection/selection_manager.h"
#include "engine/core/log.h"
#include "engine/ui/layout.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"
#include "utilities/scene/interface_elements.h"

namespace {

constexpr float flightSeconds = 1;

// Null stands for a missing manager as well as for no single selection, so callers need one check.
SelectionObject* GetSingleSelection() {
  const SelectionManager* manager = SelectionManager::Instance();
  return manager ? manager->GetSingleSelection() : nullptr;
}

// The category of a part's neighbours: those of a meridian's course are its points.
SelectionCategory* CategoryOfNeighbours(const SelectionObject& part) {
  const auto* categories = SelectionCategoryManager::Instance();
  // A meridian with the clean name "x" looks for the category "x_points". If there is none, or the
  // part is no meridian, its main category is used.
  SelectionCategory* points =
      categories && part.visibilityTag == "meridian"
          ? categories->GetFromIdentifier(part.completeCleanName + "_points")
          : nullptr;
  return points ? points : part.GetMainSelectionCategory();
}

template <class Items>
void Hide(const Items& items) {
  for (const auto& item : items) {
    if (item) item->object->SetActive(false);
  }
}

// Selects a part, shows it and flies there, as one step. A selected one stays as it is shown.
void JumpTo(SelectionObject& part) {
  // A selected part whose object is inactive doesn't count here and takes the full way below,
  // which shows it again.
  if (part.isSelected && part.object->IsActive())
    return FlyTo(part.camNavigationData, flightSeconds);
  // This comes after the plain flight, so flying to the part already selected works even while
  // selection changes are disabled.
  if (SelectionManager::Get().disableSelectionChanges) return;
  const auto list = std::make_shared<CommandList>();
  list->AddCommand(CommandsToSelect(part));
  // The present view is read before the list runs, so the command knows where the flight starts as
  // well as where it ends.
  list->AddCommand(std::make_shared<SetToCamNavigationDataCommand>(
      AutoLocate_Manager::GetCamNavigationDataForCurrentState(), part.camNavigationData,
      flightSeconds, false));
  RunCommand(list, true);
}

}  // namespace

void QuickNavigationItemBase::OnClick() {
  // Listeners run first, so a menu that listens with CloseMenu is closed before the toggle and the
  // scrolling. The derived entries jump after all of this.
  OnClicked();
  SetToggleState(true);
  AutoScroll(false);
}

void QuickNavigationItemBase::AutoScroll(bool hardSet) {
  if (!centerOnChildItem) return;
  const RectTransform* place = object->GetRect();
  hardSet ? centerOnChildItem->HardSetCenterOnItem(place) : centerOnChildItem->CenterOnItem(place);
}

void QuickNavigationItemSelectionCategory::Setup(SelectionCategory* selectionCategory) {
  selectionCategory_ = selectionCategory;
  if (icon) UIImageUtilities::SetUIImage(*icon, selectionCategory->icon.Get());
}

void QuickNavigationItemSelectionCategory::OnClick() {
  QuickNavigationItemBase::OnClick();
  SetSelectionCategory();
}

void QuickNavigationItemSelectionCategory::SetSelectionCategory() {
  if (!selectionCategory_) return Log::Error("No selection category assigned!");
  const SelectionObjects& parts = selectionCategory_->associatedSelectionObjects;
  if (parts.empty()) return Log::Info("No associated sel object found!");
  const SelectionObject* selected = GetSingleSelection();
  // The first part on the selected side wins: with a left part selected and right, left, left in
  // the list, it is the second. Without a selection nothing matches, and the first part of the
  // list is taken.
  const auto sameSide = std::ranges::find_if(
      parts, [&](const auto& part) { return selected && part && part->side == selected->side; });
  JumpTo(**(sameSide == parts.end() ? parts.begin() : sameSide));
}

void QuickNavigationItemSelectionObject::Setup(SelectionObject* selectionObject) {
  selectionObject_ = selectionObject;
  LocalizationManager* localization = LocalizationManager::Instance();
  // The part is already stored at this point, so an entry without a label can still be clicked.
  if (!label || !localization) return;
  using Files = selectionObjectLocalizationFiles;
  // One file is asked for, so the point code is the front name.
  label->SetText(
      localization->LocalizeSelectionObject(selectionObject, {Files::acupoints_point_code})
          .front());
}

void QuickNavigationItemSelectionObject::OnClick() {
  QuickNavigationItemBase::OnClick();
  SelectSelectionObject();
}

void QuickNavigationItemSelectionObject::SelectSelectionObject() {
  if (!selectionObject_) return Log::Error("No selection object assigned!");
  JumpTo(*selectionObject_);
}

void QuickSelectionCategoryManager::OnCreate() {
  using Manager = QuickSelectionCategoryManager;
  Setup();
  if (setToRect_top) setToRect_top->Set();
  if (openMenuEvent) ListenForLife<&Manager::OpenMenu>(openMenuEvent->Notify());
  if (closeMenuEvent) ListenForLife<&Manager::CloseMenu>(closeMenuEvent->Notify());
}

void QuickSelectionCategoryManager::Setup() {
  // All are hidden first, so buttons without a category stay hidden: with five buttons and three
  // categories, the last two.
  Hide(selectionCategoryButton);
  for (size_t i = 0; i < selectionCategories.size(); ++i) {
    if (!selectionCategories[i]) continue;
    if (i >= selectionCategoryButton.size() || !selectionCategoryButton[i]) {
      Log::Error("need more buttons");
      continue;
    }
    QuickNavigationItemSelectionCategory& item = *selectionCategoryButton[i];
    item.Setup(selectionCategories[i].Get());
    item.object->SetActive(true);
    item.SetToggleState(false);
    // Setup can run again, and removing before adding keeps one subscription per button. Otherwise
    // CloseMenu would be called once for each run.
    item.OnClicked.Remove<&QuickSelectionCategoryManager::CloseMenu>(this);
    item.OnClicked.Add<&QuickSelectionCategoryManager::CloseMenu>(this);
  }
}

void QuickSelectionCategoryManager::OpenMenu() {
  if (menu->IsActiveSelf()) return CloseMenu();
  // Above level 1 the menu takes its bottom place with the shadow, and the order of its buttons is
  // reversed if turnsOver is set.
  const bool isLow = appState.informationLevel > 1;
  if (turnsOver) ReorderButtons(isLow);
  if (const auto& place = isLow ? setToRect_bottom : setToRect_top) place->Set();
  if (menuShadow) menuShadow->SetActive(isLow);
  menu->SetActive(true);
  HighlightCurrentCategory();
}

void QuickSelectionCategoryManager::ReorderButtons(bool reverse) {
  for (const auto& item : selectionCategoryButton) {
    // Moving A, B, C to the front one after the other gives C, B, A, and moving each to the end
    // gives A, B, C. The result doesn't depend on the order before, so opening the menu repeatedly
    // doesn't flip it back and forth.
    if (item) reverse ? item->object->MakeFirst() : item->object->MakeLast();
  }
}

void QuickSelectionCategoryManager::HighlightCurrentCategory() {
  const SelectionObject* selected = GetSingleSelection();
  const SelectionCategory* category = selected ? CategoryOfNeighbours(*selected) : nullptr;
  for (const auto& item : selectionCategoryButton) {
    // Without a matching entry no toggle is touched.
    if (!category || !item || item->GetSelectionCategory() != category) continue;
    item->SetToggleState(true);
    return item->AutoScroll(true);
  }
}

void QuickSelectionNavigationManager::OnCreate() {
  using Manager = QuickSelectionNavigationManager;
  if (auto* selection = SelectionManager::Instance())
    ListenForLife<&Manager::Setup>(selection->OnEachSelection);
  if (auto* localization = LocalizationManager::Instance())
    ListenForLife<&Manager::ShowInNewLanguage>(localization->OnNewLanguageLoaded);
  // The events tell of later changes, so a part that is already selected needs this call.
  Setup();
}

void QuickSelectionNavigationManager::ShowInNewLanguage() {
  // Both are forgotten so that Setup takes the same part for a new one and fills the strip again.
  // Otherwise it would return early and leave the labels in the old language.
  currentSetSelectionCategory_ = nullptr;
  currentSetSelectionObject_ = nullptr;
  Setup();
}

void QuickSelectionNavigationManager::Setup() {
  SelectionObject* selected = GetSingleSelection();
  // Without a single selection the strip keeps showing the parts it had.
  if (!selected || currentSetSelectionObject_.Get() == selected) return;
  SelectionCategory* category = CategoryOfNeighbours(*selected);
  if (!category) return;
  // Stored after the category is known, so a part without one leaves the remembered state as it
  // was.
  currentSetSelectionObject_ = selected;
  // Must be compared before the two fields below are overwritten. The side counts too, because
  // Rebuild leaves out the parts of the opposite side.
  const bool isSameStrip = currentSetSelectionCategory_.Get() == category &&
                           currentSelectionObjectSide_ == selected->side;
  currentSetSelectionCategory_ = category;
  currentSelectionObjectSide_ = selected->side;
  if (!isSameStrip) Rebuild();
  Highlight(!isSameStrip);
}

// The parts on the side of the selected one and those in the middle; beside one in the middle,
// those on the right.
void QuickSelectionNavigationManager::Rebuild() {
  using enum SelectionObjectSide;
  const SelectionObjectSide side =
      currentSelectionObjectSide_ == none ? right : currentSelectionObjectSide_;
  Hide(setSelectionObjectButtons);
  size_t next = 0;
  for (const auto& part : currentSetSelectionCategory_->associatedSelectionObjects) {
    if (!part || (part->side != none && part->side != side)) continue;
    // The first button is the pattern for all copies, so nothing can be shown without it.
    if (setSelectionObjectButtons.empty() || !setSelectionObjectButtons.front())
      return Log::Error("need more buttons");
    // The buttons are used up when next reaches their number: three buttons and five parts make
    // two copies. Copies stay in the list and are used again by later strips, so it grows and
    // doesn't shrink.
    if (next == setSelectionObjectButtons.size()) {
      SceneObject& first = *setSelectionObjectButtons.front()->object;
      setSelectionObjectButtons.emplace_back(
          SceneObject::Copy(first, first.Parent()).Get<QuickNavigationItemSelectionObject>());
    }
    QuickNavigationItemSelectionObject& item = *setSelectionObjectButtons[next++];
    item.Setup(part.Get());
    item.SetToggleState(false);
    item.object->SetActive(true);
  }
  // The layout runs before Highlight scrolls, so that the entries have their new places by then.
  if (content) Layout::Run(*content->object);
}

// Below a whole meridian stand its first points.
void QuickSelectionNavigationManager::Highlight(bool hardSet) {
  QuickNavigationItemSelectionObject* shown = nullptr;
  for (const auto& item : setSelectionObjectButtons) {
    if (!item) continue;
    const bool isSelected = item->GetSelectionObject() == currentSetSelectionObject_.Get();
    item->SetToggleState(isSelected);
    // The first entry stands in until the selected one is met, which then replaces it.
    if (isSelected || !shown) shown = item.Get();
  }
  if (shown) shown->AutoScroll(hardSet);
}

void SelectNextPreviousSelectionObject::OnEnable() {
  using Self = SelectNextPreviousSelectionObject;
  if (NextEvent) ListenWhileEnabled<&Self::SelectNext>(NextEvent->Notify());
  if (PreviousEvent) ListenWhileEnabled<&Self::SelectPrevious>(PreviousEvent->Notify());
}

// After the last part comes the first one, and the other way round.
void SelectNextPreviousSelectionObject::Select(int step) {
  const SelectionObject* selected = GetSingleSelection();
  if (!selected) return;
  const SelectionCategory* category = CategoryOfNeighbours(*selected);
  if (!category) return Log::Error("cannot next previous without a selection category");
  // This is a copy, since the erasing below would otherwise remove parts from the category itself.
  SelectionObjects parts = category->associatedSelectionObjects;
  std::erase_if(parts, [&](const auto& part) { return !part || part->side != selected->side; });
  const auto count = static_cast<int>(parts.size());
  const auto here = std::ranges::find(parts, selected, &Ref<SelectionObject>::Get);
  // A selected part that isn't among its neighbours, such as a whole meridian beside its points,
  // leads to the first one in either direction.
  const int next = here == parts.end() ? 0 : static_cast<int>(here - parts.begin()) + step;
  // The empty list has to be caught before the remainder below, which would divide by zero.
  if (count == 0 || appState.quizIsRunning) return;
  // Adding count keeps the left side from being negative, as % keeps its sign. With five parts, a
  // step on from index 4 gives 10 % 5 = 0, and a step back from 0 gives 4 % 5 = 4.
  parts[static_cast<size_t>((next + count) % count)]->SingleTabbed();
}

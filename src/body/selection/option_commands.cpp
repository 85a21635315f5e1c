/*
 * Fades or hides a group of parts, takes that back, and turns such a command into a state and back
 * again. The parts are held as references; a state names them by identifier, and SetState looks
 * them up through SelectionManager. Fading swaps the material and handles collider and shadows,
 * while hiding sets isHidden and calls ApplyVisibility, unless one of the two always flags is set.
 */
#include "body/selection/option_commands.h"

#include <algorithm>

#include "body/selection/selection_manager.h"

namespace {

template <class Record>
const Record* Read(const State* state) {
  // Null for a null state and for one of another kind; SetState then returns with the command
  // unchanged.
  const auto* record = dynamic_cast<const Record*>(state);
  if (!record) Log::Error("could not load null state");
  return record;
}

}  // namespace

FadeSelectionObjects::FadeSelectionObjects(SelectionObjects selectionObjects, bool keepSelectable)
    : selectionObjects_(std::move(selectionObjects)), keepSelectable_(keepSelectable) {
  // Noted before this command fades anything, since Fade turns the shadows off and UnFade must
  // turn on just those that were on.
  std::ranges::copy_if(
      selectionObjects_, std::back_inserter(selectionObjectsShadowOn_), [](const auto& part) {
        return part && part->objRenderer && part->objRenderer->shadowCasting == ShadowCasting::On;
      });
}

void FadeSelectionObjects::Fade() {
  for (const auto& part : selectionObjects_) {
    // A part already faded, or with no material for it, keeps its material and collider.
    if (!part || part->isFaded || !part->fadeMaterial) continue;
    part->isFaded = true;
    part->ShowMaterial(part->fadeMaterial.Get());
    if (!keepSelectable_ && part->objCollider) part->objCollider->SetEnabled(false);
  }
  CastShadows(ShadowCasting::Off);
}

void FadeSelectionObjects::UnFade() {
  for (const auto& part : selectionObjects_) {
    if (!part || !part->isFaded) continue;
    part->isFaded = false;
    part->ShowMaterial(part->GetBaseMaterial());
    if (!keepSelectable_ && part->objCollider) part->objCollider->SetEnabled(true);
  }
  CastShadows(ShadowCasting::On);
}

void FadeSelectionObjects::CastShadows(ShadowCasting mode) {
  for (const auto& part : selectionObjectsShadowOn_) {
    if (part && part->objRenderer) part->objRenderer->shadowCasting = mode;
  }
}

std::shared_ptr<State> FadeSelectionObjects::GetState() {
  auto state = std::make_shared<FadeSelectionObjectsCommandState>();
  state->selectionObjectIdentifiers =
      SelectionManager::GetSelectionObjectIdentifiers(selectionObjects_);
  // Stored by itself, because a state may be taken while the parts are faded and their shadows
  // off, when the list couldn't be worked out anew.
  state->selectionObjectIdentifiersShadowOn =
      SelectionManager::GetSelectionObjectIdentifiers(selectionObjectsShadowOn_);
  state->_keepSelectable = keepSelectable_;
  return state;
}
void FadeSelectionObjects::SetState(const State* state) {
  const auto* record = Read<FadeSelectionObjectsCommandState>(state);
  if (!record) return;
  const SelectionManager& parts = SelectionManager::Get();
  selectionObjects_ = parts.GetSelectionObjectsFromIdentifiers(record->selectionObjectIdentifiers);
  selectionObjectsShadowOn_ =
      parts.GetSelectionObjectsFromIdentifiers(record->selectionObjectIdentifiersShadowOn);
  keepSelectable_ = record->_keepSelectable;
}

void HideSelectionObjects::Hide() {
  for (const auto& part : selectionObjects_) {
    if (!part) continue;
    if (!alwaysUnhide_ && !alwaysHide_) part->isHidden = true;
    part->ApplyVisibility();
    // Comes after ApplyVisibility to have the last word; with either always flag set, isHidden
    // stays as it was.
    if (alwaysHide_) part->Show(false);
  }
}
void HideSelectionObjects::UnHide() {
  for (const auto& part : selectionObjects_) {
    if (!part) continue;
    if (!alwaysUnhide_ && !alwaysHide_) part->isHidden = false;
    part->ApplyVisibility();
    if (alwaysUnhide_) part->Show(true);
  }
}

std::shared_ptr<State> HideSelectionObjects::GetState() {
  auto state = std::make_shared<HideSelectionObjectsState>();
  state->selectionObjectIdentifiers =
      SelectionManager::GetSelectionObjectIdentifiers(selectionObjects_);
  return state;
}
void HideSelectionObjects::SetState(const State* state) {
  const auto* record = Read<HideSelectionObjectsState>(state);
  if (!record) return;
  selectionObjects_ = SelectionManager::Get().GetSelectionObjectsFromIdentifiers(
      record->selectionObjectIdentifiers);
  // The state doesn't hold these flags, so a restored command goes by isHidden.
  alwaysUnhide_ = alwaysHide_ = false;
}

void HideSelectionObjectsRegardless::Hide() {
  for (const auto& part : selectionObjects_) {
    if (part) part->SetToDefaultState();
  }
}
void HideSelectionObjectsRegardless::UnHide() {
  for (const auto& part : selectionObjects_) {
    if (part) part->Show(true);
  }
}

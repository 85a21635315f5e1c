/*
 * Passes each change of a user's own entry through one form: a component opens the popup, the
 * returned title goes to Accepts, and only a title that passes reaches the PointTable. The form
 * holds a function that fetches the table, so each use asks the manager anew. Adding reads the
 * selected point when the title comes back, while editing and deleting fix it when they start.
 */
#include "points/own_entries.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "interface/lists/text_forms.h"
#include "localization/localizeable_keys.h"

namespace {

std::string SelectedPoint() {
  const auto* part = SelectionManager::Get().GetSingleSelection();
  // An empty name stands for no single selection; Accepts and AskAndDelete both test for it.
  return part ? part->completeCleanName : "";
}

}  // namespace

void OwnEntryForm::VisitFields(FieldVisitor& visit, const char* alreadyThereField) {
  visit("toptitlePopupText", toptitlePopupText);
  visit("topTitlePopupIcon", topTitlePopupIcon);
  visit(alreadyThereField, alreadyThere);
  visit("error", error);
}

void OwnEntryForm::Open(const std::string& buttonText, const std::string& preset,
                        std::function<void(std::string)> onChosen) const {
  const auto form = StringInputWithPredefinedValuesPopup::Instance();
  form->Setup(buttonText, toptitlePopupText.Value(), topTitlePopupIcon.Get());
  form->Open(preset, Table().GetAllCustom(), std::move(onChosen));
}

bool OwnEntryForm::Accepts(const std::string& point, const std::string& title) const {
  const auto known = Table().GetCustom(title);
  // GetCustom ignores case but the point must match exactly, so "COUGH" is refused if the point
  // already has "Cough".
  const bool isThere = known && std::ranges::count(known->selection, point);
  if (!point.empty() && !isThere) return true;
  Tell((point.empty() ? error : alreadyThere).Value());
  return false;
}

void AddPointFunction::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("AddPointEvent", addEvent_);
  form_.VisitFields(visit, "functionIsAlreadyAssignedToPoint");
}

void AddPointIndication::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("addIndicationEvent", addEvent_);
  // The table's version of this message goes by another field name,
  // "indicationIsAlreadyAssignedToPoint".
  form_.VisitFields(visit, "indicationIsAlreadyAdded");
}

void AddOwnEntry::OnEnable() {
  if (addEvent_) ListenWhileEnabled<&AddOwnEntry::OpenPopup>(addEvent_->Notify());
}

void AddOwnEntry::OpenPopup() {
  form_.Open(LocalizeableKeys::buttons::addButton(), "",
             [self = Ref(this)](const std::string& title) { self->OnCreatedFunction(title); });
}

void AddOwnEntry::OnCreatedFunction(const std::string& title) {
  const std::string point = SelectedPoint();
  // "-" is the category, used only if the title is new; a known title keeps its own.
  if (form_.Accepts(point, title)) form_.Table().AddCustom(point, title, "-");
}

void OwnEntryTable::VisitFields(FieldVisitor& visit) {
  EditableTable::VisitFields(visit);
  form_.VisitFields(visit, alreadyThereField_);
  visit("sureWantToRemoveMssg", sureWantToRemoveMssg);
  visit("quickRemovedNotificationMssg", quickRemovedNotificationMssg);
  visit("SuccesfullEditQuickNotification", SuccesfullEditQuickNotification);
}

// By the time of the answer this table may be gone, and another point selected.
void OwnEntryTable::EditData(SelectionGroup entry) {
  // Copies everything it needs, so the callback never touches this table.
  const auto store = [form = form_, id = entry->id, point = SelectedPoint(),
                      saved = SuccesfullEditQuickNotification](const std::string& title) {
    if (!form.Accepts(point, title)) return;
    if (form.Table().EditCustom(id, point, title, "default")) Announce(saved.Value());
  };
  form_.Open(LocalizeableKeys::buttons::editButton(), entry->title, store);
}

Task<> OwnEntryTable::AskAndDelete(SelectionGroup entry) {
  // Read before the wait, so the answer applies to the point that was selected when the question
  // appeared.
  const std::string point = SelectedPoint();
  if (!co_await AskToDelete(sureWantToRemoveMssg.Value())) co_return;
  if (point.empty()) co_return Tell(form_.error.Value());
  // False for an unknown id or a failed write; neither is announced as a removal.
  if (!form_.Table().RemoveCustom(entry->id, point)) co_return;
  Announce(quickRemovedNotificationMssg.Value() + ": " + entry->GetTitle());
}

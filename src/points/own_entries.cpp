#include "points/own_entries.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "interface/lists/text_forms.h"
#include "localization/localizeable_keys.h"

namespace {

std::string SelectedPoint() {
  const auto* part = SelectionManager::Get().GetSingleSelection();
  return part ? part->completeCleanName : "";
}

}  // namespace

void OwnEntryForm::VisitFields(FieldVisitor& visit, const char* alreadyThereField) {
  visit("toptitlePopupText", toptitlePopupText);
  visit("topTitlePopupIcon", topTitlePopupIcon);
  visit(alreadyThereField, alreadyThere);
  visit("error", error);
}

// The point is the one that was selected when the user began.
void OwnEntryForm::Open(const std::string& buttonText, const std::string& preset,
                        Callback onChosen) const {
  const auto form = StringInputWithPredefinedValuesPopup::Instance();
  form->Setup(buttonText, toptitlePopupText.Value(), topTitlePopupIcon.Get());
  form->Open(preset, Table().GetAllCustom(),
             [self = *this, point = SelectedPoint(), onChosen](const std::string& title) {
               if (point.empty()) return Tell(self.error.Value());
               const auto known = self.Table().GetCustom(title);
               const bool isThere = known && std::ranges::count(known->selection, point);
               isThere ? Tell(self.alreadyThere.Value()) : onChosen(point, title);
             });
}

void AddPointFunction::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("AddPointEvent", addEvent_);
  form_.VisitFields(visit, "functionIsAlreadyAssignedToPoint");
}

void AddPointIndication::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("addIndicationEvent", addEvent_);
  form_.VisitFields(visit, "indicationIsAlreadyAdded");
}

void AddOwnEntry::OnEnable() {
  if (addEvent_) ListenWhileEnabled<&AddOwnEntry::OpenPopup>(addEvent_->Notify());
}

void AddOwnEntry::OpenPopup() {
  form_.Open(LocalizeableKeys::buttons::addButton(), "",
             [table = form_.Table](const std::string& point, const std::string& title) {
               table().AddCustom(point, title, "-");
             });
}

void OwnEntryTable::VisitFields(FieldVisitor& visit) {
  EditableTable::VisitFields(visit);
  form_.VisitFields(visit, alreadyThereField_);
  visit("sureWantToRemoveMssg", sureWantToRemoveMssg);
  visit("quickRemovedNotificationMssg", quickRemovedNotificationMssg);
  visit("SuccesfullEditQuickNotification", SuccesfullEditQuickNotification);
}

void OwnEntryTable::EditData(SelectionGroup entry) {
  form_.Open(LocalizeableKeys::buttons::editButton(), entry->title,
             [table = form_.Table, id = entry->id, saved = SuccesfullEditQuickNotification](
                 const std::string& point, const std::string& title) {
               if (table().EditCustom(id, point, title, "default")) Announce(saved.Value());
             });
}

Task<> OwnEntryTable::AskAndDelete(SelectionGroup entry) {
  const std::string point = SelectedPoint();
  if (!co_await AskToDelete(sureWantToRemoveMssg.Value())) co_return;
  if (point.empty()) co_return Tell(form_.error.Value());
  if (!form_.Table().RemoveCustom(entry->id, point)) co_return;
  Announce(quickRemovedNotificationMssg.Value() + ": " + entry->GetTitle());
}

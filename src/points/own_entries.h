#pragma once
#include <string>

#include "engine/ui/image.h"
#include "interface/tables/tables.h"
#include "points/point_table.h"

// Add, change and delete the user's own functions and indications of the selected point.

// The form for the title of one, with its words.
class OwnEntryForm {
 public:
  explicit OwnEntryForm(PointTable& (*table)()) : Table(table) {}
  void VisitFields(FieldVisitor& visit, const char* alreadyThereField);

  void Open(const std::string& buttonText, const std::string& preset,
            std::function<void(std::string title)> onChosen) const;
  // Whether there is a point and it lacks this title. If not, the user is told.
  bool Accepts(const std::string& point, const std::string& title) const;

  PointTable& (*Table)();
  LocalizeableStringValue toptitlePopupText, alreadyThere;
  LocalizeableStringValue error;  // no point is selected
  Ref<Sprite> topTitlePopupIcon;
};

template <class Manager>
PointTable& TableOf() {
  return Manager::Get();
}

class AddOwnEntry : public Component {
 public:
  OPERATIONS(Component, OpenPopup, OnCreatedFunction)
  void OpenPopup();
  void OnCreatedFunction(const std::string& title);  // gives it to the selected point
  void OnEnable() override;

 protected:
  explicit AddOwnEntry(PointTable& (*table)()) : form_(table) {}
  OwnEntryForm form_;
  Ref<MonoEvent> addEvent_;
};
class AddPointFunction : public AddOwnEntry {
 public:
  AddPointFunction() : AddOwnEntry(TableOf<PointFunctionsManager>) {}
  void VisitFields(FieldVisitor& visit) override;
};
class AddPointIndication : public AddOwnEntry {
 public:
  AddPointIndication() : AddOwnEntry(TableOf<PointIndicationsManager>) {}
  void VisitFields(FieldVisitor& visit) override;
};

// An entry with all its points. Changing or deleting it concerns the selected point alone.
class OwnEntryTable : public EditableSimpleTableDisplayer<SelectionGroupData> {
 public:
  void VisitFields(FieldVisitor& visit) override;
  LocalizeableStringValue sureWantToRemoveMssg, quickRemovedNotificationMssg;
  LocalizeableStringValue SuccesfullEditQuickNotification;

 protected:
  OwnEntryTable(PointTable& (*table)(), const char* alreadyThereField)
      : form_(table), alreadyThereField_(alreadyThereField) {}
  void DeleteData(SelectionGroup entry) override { AskAndDelete(std::move(entry)).Forget(); }
  void EditData(SelectionGroup entry) override;

 private:
  Task<> AskAndDelete(SelectionGroup entry);

  OwnEntryForm form_;
  const char* alreadyThereField_;
};
class EditablePointFunctionSimpleTableDisplayer : public OwnEntryTable {
 public:
  EditablePointFunctionSimpleTableDisplayer()
      : OwnEntryTable(TableOf<PointFunctionsManager>, "functionIsAlreadyAssignedToPoint") {}
};
class EditablePointIndicationSimpleTableDisplayer : public OwnEntryTable {
 public:
  EditablePointIndicationSimpleTableDisplayer()
      : OwnEntryTable(TableOf<PointIndicationsManager>, "indicationIsAlreadyAssignedToPoint") {}
};

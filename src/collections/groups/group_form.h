#pragma once
#include <string>

#include "body/widgets/point_clouds.h"
#include "collections/groups/selection_group.h"
#include "interface/popups/forms.h"

// The form for a group of points. What it hands back is always a new record with an id of its own.
class CreateSelectionObjectGroupPopup
    : public EditCreatePopup<SelectionGroup, CreateSelectionObjectGroupPopup> {
 public:
  FIELDS(FormPopup, addPointEvent, maxNrOfSelectionsAllowed, maxNumberReachedPopupMssg, title,
         description, buttonCloudSelectionNames, showIfNoSelectionAdded, showIfSelectionsAdded,
         selectionAlreadyAddedMssg, NoPointsAddedCannotCreateGroupMssg,
         noTitleAddedCannotCreateMssg)
  Ref<MonoEvent> addPointEvent;
  int maxNrOfSelectionsAllowed = 12;  // with so many, one more can still be added
  LocalizeableStringValue maxNumberReachedPopupMssg;
  Ref<InputField> title, description;
  Ref<ButtonCloudSelectionNames> buttonCloudSelectionNames;
  Ref<SceneObject> showIfNoSelectionAdded, showIfSelectionsAdded;
  LocalizeableStringValue selectionAlreadyAddedMssg;
  LocalizeableStringValue NoPointsAddedCannotCreateGroupMssg, noTitleAddedCannotCreateMssg;

  // What the group has to meet besides, until the form closes: gives what the user is told if it
  // doesn't.
  std::function<std::string(const SelectionGroup&)> furtherCheck;

  void AddPoint();  // through the picker
  void OnPointChosen(const SelectionObjectReference& point);
  void Close() override;
  void OnCreate() override;

 protected:
  void PopulateFields(const SelectionGroup& group) override;
  void ResetFields() override { PopulateFields(std::make_shared<SelectionGroupData>()); }
  std::string ValidateDataBeforeReturn(const SelectionGroup& group) override;
  SelectionGroup CreateDataFromInput() override;

 private:
  void ShowPoints(const SelectionGroupData::Names& names);
  void ShowWhetherEmpty();
};

// Opens the form for a new group, and stores that.
class CreateSelectionGroup : public Component {
 public:
  FIELDS(Component, createGroup, category, quickNotificationSuccesfullAdd, openWithCurrentSelection,
         toptitlePopupText, topIconPopup)
  OPERATIONS(Component, CreateGroup)
  Ref<MonoEvent> createGroup;
  std::string category;
  LocalizeableStringValue quickNotificationSuccesfullAdd;
  bool openWithCurrentSelection = false;
  LocalizeableStringValue toptitlePopupText;
  Ref<Sprite> topIconPopup;

  void CreateGroup();
  void OnCreate() override;
};

// How a row or a table changes and deletes the group that it shows, and its words for that. Either
// may show another group by the time the user has answered.
struct GroupActions {
  LocalizeableStringValue sureWantToRemoveMssg, quickRemovedNotificationMssg;
  LocalizeableStringValue SuccesfullEditQuickNotification, FailedToEditQuickNotification;
  RECORD_FIELDS(sureWantToRemoveMssg, quickRemovedNotificationMssg, SuccesfullEditQuickNotification,
                FailedToEditQuickNotification)

  void Edit(const SelectionGroup& group, const std::string& formTitle, Sprite* icon) const;
  void Delete(const SelectionGroup& group) const;
};

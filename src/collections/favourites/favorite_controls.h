#pragma once
#include <string>

#include "body/widgets/point_rows.h"
#include "collections/favourites/favorites_manager.h"
#include "collections/groups/point_picker.h"

// The ways to add and remove favourites. Their messages follow the point's code and name.

// Shows and sets whether the selected point is one.
class AddCurrentSelectionAsFavoriteToggle : public Component {
 public:
  FIELDS(Component, toggle, addedSuccesfullyMssg, quickRemovedNotificationMssg)
  OwnRef<Toggle> toggle;
  LocalizeableStringValue addedSuccesfullyMssg, quickRemovedNotificationMssg;
  void OnEnable() override;

 private:
  void Refresh();
  void OnToggled(bool on);
};

// Adds the point that the user chooses in the picker.
class AddFavorite : public Component {
 public:
  FIELDS(Component, addEvent, alreadyIncludedInFavsMssg, addedSuccesfullyMssg)
  Ref<MonoEvent> addEvent;
  LocalizeableStringValue alreadyIncludedInFavsMssg, addedSuccesfullyMssg;
  void OnCreate() override;

 private:
  void OpenPicker();
  void OnPointChosen(const PointListPage::Point& point) const;
};

// A page of points; a tap adds one.
class AddFavoritePopupManager : public PointListPage {
 public:
  FIELDS(PointListPage, searchField, quickAddedNotificationMssg)
  Ref<InputField> searchField;
  LocalizeableStringValue quickAddedNotificationMssg;
  void OnCreate() override;

 protected:
  void OnPointClicked(const Point& point) override;

 private:
  void ClearSearch() { searchField->SetText(""); }
};

class DeleteAllFavorites : public Component {
 public:
  FIELDS(Component, deleteAllEvent, button)
  Ref<MonoEvent> deleteAllEvent;
  Ref<Control> button;  // can be pressed only while there are any
  void OnEnable() override;

 private:
  void DeleteAll();
  void Refresh();
};

// A row that is removed by a swipe.
class FavoriteSelectionListElement : public DisplaySelectionObjectReferenceElement {
 public:
  FIELDS(DisplaySelectionObjectReferenceElement, sureWantToRemoveFavoriteMssg,
         quickRemovedNotificationMssg, dot)
  LocalizeableStringValue sureWantToRemoveFavoriteMssg, quickRemovedNotificationMssg;
  Ref<Graphic> dot;  // takes the colour of the point's meridian

  void SetItemData(const std::shared_ptr<SelectionObjectReference>& item) override;

 protected:
  void OnClickEvent(const std::string& id) override;
};

// The same beside any row of a point that reports the action "swipeableRight".
class RemoveFavorite : public Component {
 public:
  FIELDS(Component, sureWantToRemoveFavoriteMssg, quickRemovedNotificationMssg)
  LocalizeableStringValue sureWantToRemoveFavoriteMssg, quickRemovedNotificationMssg;
  void OnStart() override;

 private:
  void OnRowAction(const PointListPage::Point& point, const std::string& action, SceneObject*);
};

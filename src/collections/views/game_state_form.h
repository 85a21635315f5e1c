#pragma once
#include "collections/views/game_state_pointer.h"
#include "engine/render/camera.h"
#include "engine/ui/dropdown.h"
#include "interface/popups/forms.h"
#include "localization/type_localizers.h"

// The form for a view's title, description and category. It hands them over in a pointer of their
// own, so the list's entry stays as it is until the manager changes it.
class GameStatePopup : public EditCreatePopup<GameStatePointer, GameStatePopup> {
 public:
  FIELDS(FormPopup, addEditCategoryEvent, titleField, descriptionField, categoryDropdown,
         emptyFieldsError, defaultCategoryIfNoneExist, categoryPopupupTopIcon,
         categoryPopupTopTitle)
  Ref<MonoEvent> addEditCategoryEvent;
  Ref<AnyInputField> titleField, descriptionField;
  Ref<AnyDropdown> categoryDropdown;
  LocalizeableStringValue emptyFieldsError, defaultCategoryIfNoneExist;
  Ref<Sprite> categoryPopupupTopIcon;
  LocalizeableStringValue categoryPopupTopTitle;

  void AddEditCategory();
  void AddedCategory(const std::string& name);
  void Close() override;
  void OnCreate() override;

 protected:
  void PopulateFields(const GameStatePointer& preset) override;
  void ResetFields() override;
  GameStatePointer CreateDataFromInput() override;
  std::string ValidateDataBeforeReturn(const GameStatePointer& data) override;

 private:
  void ClearFields();
  Task<> ShowTexts(GameStatePointer preset);

  std::vector<std::string> categories_;  // the drop-down's options are markup
};

// These two open the form and store what it gives. If that fails, the form comes back as it was
// filled in.
class SaveCurrentGameState : public Component {
 public:
  FIELDS(Component, SaveEvent, screenshotCamera, loadingScreenMessage,
         succesSavedStateQuickNotification, errorSavingStateMessage, toptitlePopupText,
         popupTopIcon)
  OPERATIONS(Component, Open)
  Ref<MonoEvent> SaveEvent;
  Ref<Camera> screenshotCamera;
  LocalizeableStringValue loadingScreenMessage, succesSavedStateQuickNotification;
  LocalizeableStringValue errorSavingStateMessage, toptitlePopupText;
  Ref<Sprite> popupTopIcon;

  void Open() { OpenWith(nullptr); }
  void OnCreate() override;

 private:
  void OpenWith(const GameStatePointer& input);
  Task<> Callback(GameStatePointer input);
};

class EditGameState : public Component {
 public:
  FIELDS(Component, errorEditingStateMessage, succesEditingQuickNotification, popupTopTitle,
         popupTopIcon)
  LocalizeableStringValue errorEditingStateMessage, succesEditingQuickNotification, popupTopTitle;
  Ref<Sprite> popupTopIcon;

  void EditGamestate(const GameStatePointer& pointer);

 private:
  Task<> Callback(GameStatePointer input);
};

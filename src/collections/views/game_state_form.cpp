/*
 * Takes a view's title, description and category from the user and passes them to
 * GameStateManager. GameStatePopup fills its fields from a pointer, or empties them, and turns the
 * input into a pointer of its own. SaveCurrentGameState and EditGameState open this one popup with
 * a callback that calls the manager; when that returns false, they open it again with the same
 * pointer. The category is chosen by its place in the drop-down, so categories_ and the options
 * have to stay in the same order.
 */
#include "collections/views/game_state_form.h"

#include <algorithm>

#include "collections/views/game_state_manager.h"
#include "interface/lists/text_forms.h"
#include "interface/popups/loading_screens.h"
#include "localization/localizeable_keys.h"
#include "utilities/media/cameras.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

void GameStatePopup::OnCreate() {
  EditCreatePopup::OnCreate();
  if (addEditCategoryEvent) {
    ListenForLife<&GameStatePopup::AddEditCategory>(addEditCategoryEvent->Notify());
  }
}

void GameStatePopup::Close() {
  EditCreatePopup::Close();
  _presetdata = nullptr;
}

void GameStatePopup::ResetFields() {
  _presetdata = nullptr;
  ClearFields();
}

void GameStatePopup::ClearFields() {
  // Names that were added while the form was open before, but never stored, are dropped here.
  categories_ = GameStateManager::Get().categorizedGameStatePointers->GetAllCategoriesOriginal();
  AddedCategory(categories_.empty() ? defaultCategoryIfNoneExist.Value() : categories_.front());
  titleField->SetText("");
  descriptionField->SetText("");
}

void GameStatePopup::PopulateFields(const GameStatePointer& preset) {
  const GameStateManager& manager = GameStateManager::Get();
  ClearFields();
  // Input that could not be stored comes back with the category that was chosen.
  const bool isListed = manager.categorizedGameStatePointers->GetItemWithID(preset->ID) == preset;
  // Compared by pointer, not by ID alone: a clone that the form made isn't the list's entry even
  // under the same ID, so it keeps the category it carries.
  const std::string category = isListed ? manager.GetAssociatedGamestateCategory(preset.get())
                                        : preset->category.value_or("");
  if (!category.empty()) AddedCategory(category);
  ShowTexts(preset).Forget();
}

Task<> GameStatePopup::ShowTexts(GameStatePointer preset) {
  const auto metadata = co_await preset->LoadMetadata({});
  if (!metadata) co_return Log::Error("could net set associated metadata, is null");
  // While the metadata loads, the form can be closed or opened for another view; late texts must
  // not overwrite what it shows then.
  if (!IsAlive() || _presetdata != preset) co_return;
  titleField->SetText(metadata->title);
  descriptionField->SetText(metadata->fileDescriptionMetadata.description_long);
}

void GameStatePopup::AddEditCategory() {
  const auto form = StringInputPopup::Instance();
  form->Setup(LocalizeableKeys::buttons::createButton(), categoryPopupTopTitle.Value(),
              categoryPopupupTopIcon.Get());
  form->Open("", [self = Ref(this)](const std::string& name) { self->AddedCategory(name); });
}

void GameStatePopup::AddedCategory(const std::string& name) {
  // The plain names stand in the order of the options, so an index leads back to its name: with A
  // and B there, adding C gives index 2, and CreateDataFromInput stores C. A name that is there
  // already is only chosen.
  if (!std::ranges::count(categories_, name)) categories_.push_back(name);
  std::vector<std::string> options;
  for (const std::string& category : categories_) options.push_back(AsTyped(category));
  categoryDropdown->SetOptions(std::move(options));
  UIDropDownUtilities::SetToDropDownOption(*categoryDropdown, AsTyped(name));
}

GameStatePointer GameStatePopup::CreateDataFromInput() {
  auto data = _presetdata ? _presetdata->Clone() : std::make_shared<GameStateFilePointer>();
  // For a new view this only carries the texts: SaveCurrentGameState makes other metadata for the
  // folder that it chooses.
  if (!data->metadata) {
    data->metadata = GameStateManager::Get().NewMetadata(data->GetFolderName(), data->sortDate);
  }
  data->metadata->title = titleField->Text();
  data->metadata->fileDescriptionMetadata = {.description_long = descriptionField->Text()};
  data->category = categories_.at(static_cast<size_t>(categoryDropdown->Index()));
  return data;
}

std::string GameStatePopup::ValidateDataBeforeReturn(const GameStatePointer& data) {
  // Texts of nothing but blanks count as empty.
  const bool isComplete = !Trim(data->metadata->title).empty() && !data->category->empty() &&
                          !Trim(data->metadata->fileDescriptionMetadata.description_long).empty();
  return isComplete ? "" : emptyFieldsError.Value();
}

void SaveCurrentGameState::OnCreate() {
  if (SaveEvent) ListenForLife<&SaveCurrentGameState::Open>(SaveEvent->Notify());
}

void SaveCurrentGameState::OpenWith(const GameStatePointer& input) {
  const auto form = GameStatePopup::Instance();
  const auto done = [self = Ref(this)](GameStatePointer data) { self->Callback(data).Forget(); };
  form->Setup(LocalizeableKeys::buttons::editButton(), toptitlePopupText.Value(),
              popupTopIcon.Get());
  input ? form->Open(input, done) : form->Open(done);
}

Task<> SaveCurrentGameState::Callback(GameStatePointer input) {
  const auto screen = co_await LoadingScreenManager::Cover(loadingScreenMessage.Value());
  const auto picture = co_await Texture2DUtilities::TakeScreenshotAsync(screenshotCamera);
  if (!IsAlive()) co_return;
  if (picture && GameStateManager::Get().SaveCurrentGameState(*input, *picture)) {
    co_return Announce(succesSavedStateQuickNotification.Value());
  }
  // A picture that could not be taken ends here like a failed write, and the same input is shown
  // again.
  OpenWith(input);
  Tell(errorSavingStateMessage.Value());
}

void EditGameState::EditGamestate(const GameStatePointer& pointer) {
  const auto form = GameStatePopup::Instance();
  form->Setup(LocalizeableKeys::buttons::editButton(), popupTopTitle.Value(), popupTopIcon.Get());
  form->Open(pointer, [self = Ref(this)](GameStatePointer data) { self->Callback(data).Forget(); });
}

Task<> EditGameState::Callback(GameStatePointer input) {
  // The coroutine holds input by value, so the raw pointers into it stay valid during the call.
  if (GameStateManager::Get().EditGameState(input.get(), *input->category, &*input->metadata)) {
    co_return Announce(succesEditingQuickNotification.Value());
  }
  co_await NextFrame{};  // the form closes first
  if (!IsAlive()) co_return;
  EditGamestate(input);
  Tell(errorEditingStateMessage.Value());
}

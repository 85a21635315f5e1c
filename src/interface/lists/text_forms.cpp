#include "interface/lists/text_forms.h"

#include <limits>

#include "interface/widgets/input_fields.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

void StringInputWithPredefinedDropdownPopup::OnCreate() {
  StringForm::OnCreate();
  if (!dropdown) return;
  dropdown->tellsEachChoice = true;
  ListenForLife<&StringInputWithPredefinedDropdownPopup::DropdownValueChanged>(
      dropdown->OnValueChanged);
}

void StringInputWithPredefinedDropdownPopup::Open(std::string presetData,
                                                  const std::vector<std::string>& predefinedValues,
                                                  Callback onComplete) {
  Open(std::move(presetData), std::move(onComplete));
  SetPredefinedDropDownValues(predefinedValues);
}

void StringInputWithPredefinedDropdownPopup::SetPredefinedDropDownValues(
    std::vector<std::string> predefinedValues) {
  if (predefinedValues.empty()) predefinedValues = {"-"};
  if (dropdown) UIDropDownUtilities::SetDropDownOptions(*dropdown, predefinedValues);
}

void StringInputWithPredefinedDropdownPopup::DropdownValueChanged(int /*value*/) {
  inputField->SetText(UIDropDownUtilities::GetCurrentDropDownOption(*dropdown));
}

void StringInputWithPredefinedDropdownPopup::ResetFields() {
  StringForm::ResetFields();
  SetPredefinedDropDownValues({});
}

void StringInputWithPredefinedValuesPopup::OnCreate() {
  using Form = StringInputWithPredefinedValuesPopup;
  StringForm::OnCreate();
  predefinedValuesTweener->HardSetTweenOut();
  if (OpenPredefinedValuesEvent) {
    ListenForLife<&Form::SetPredefinedValues>(OpenPredefinedValuesEvent->Notify());
  }
  if (ClosePredefinedValuesEvent) {
    ListenForLife<&Form::ClosePredefinedValues>(ClosePredefinedValuesEvent->Notify());
  }
  if (searchPredefinedValuesInputField) {
    ListenForLife<&Form::OnSearchPredfinedValues>(searchPredefinedValuesInputField->OnValueChanged);
  }
}

void StringInputWithPredefinedValuesPopup::Open(std::string presetData,
                                                std::vector<std::string> predefinedValues,
                                                Callback onComplete) {
  predefinedValues_ = std::move(predefinedValues);
  Open(std::move(presetData), std::move(onComplete));
}

// A list that was left open would otherwise take the next request for one to close it.
void StringInputWithPredefinedValuesPopup::PopulateFields(const std::string& data) {
  predefinedValuesTweener->HardSetTweenOut();
  predefinedValueSelectionArea->SetActive(false);
  if (showIfGotPredefinedValues) showIfGotPredefinedValues->SetActive(!predefinedValues_.empty());
  StringForm::PopulateFields(data);
  searchPredefinedValuesInputField->SetText("");
}

void StringInputWithPredefinedValuesPopup::SetPredefinedValues() {
  searchPredefinedValuesInputField->SetText("");
  if (predefinedValuesTweener->IsTweenedIn()) return ClosePredefinedValues();
  if (predefinedValues_.empty()) {
    if (searchableStringData_) searchableStringData_->CleanList();
    return;
  }
  std::vector<Proposal> proposals;
  for (const auto& text : predefinedValues_) {
    proposals.push_back(std::make_shared<SearchableString>(text));
  }
  searchableStringData_ = std::make_shared<SearchableListData<Proposal>>(std::move(proposals));
  if (!listDisplayer_) {
    listDisplayer_ = std::make_unique<ListDataDisplayer<Proposal>>(recyclingListView.Get());
    listDisplayer_->OnClickedItem.Add<&StringInputWithPredefinedValuesPopup::ClickedItem>(this);
  }
  predefinedValuesTweener->TweenInVoid();
  listDisplayer_->Setup(searchableStringData_, showIfNothingFoundOnSearch.Get());
  listDisplayer_->Display();
}

void StringInputWithPredefinedValuesPopup::OnSearchPredfinedValues(const std::string& keyword) {
  if (searchableStringData_) searchableStringData_->FilterByKeyword(keyword);
}

void StringInputWithPredefinedValuesPopup::ClickedItem(const Proposal& proposal, const std::string&,
                                                       SceneObject*) {
  inputField->SetText(proposal->Original());
  ClosePredefinedValues();
}

void TextInputPopup::OnCreate() {
  TextForm::OnCreate();
  RemoveLimits();
  ListenForLife<&TextInputPopup::OnInputfieldValueChanged>(inputField->OnValueChanged);
}

void TextInputPopup::SetCharacterInputLimits(int minAmount, int maxAmount) {
  minAmountChars_ = minAmount;
  maxAmountChars_ = inputField->characterLimit = maxAmount;
  characterLimitFeedback->object->SetActive(true);
  characterLimitFeedback->SetText("");
  OnInputfieldValueChanged(inputField->Text());
}

void TextInputPopup::RemoveLimits() {
  minAmountChars_ = maxAmountChars_ = 0;
  inputField->characterLimit = std::numeric_limits<int>::max();
  characterLimitFeedback->object->SetActive(false);
}

void TextInputPopup::Close() {
  TextForm::Close();
  RemoveLimits();
}

void TextInputPopup::OnInputfieldValueChanged(const std::string& text) {
  if (maxAmountChars_ <= 0) return;
  characterLimitFeedback->SetText(
      CharacterCount(text, inputField->characterLimit, charactersUsed.Value()));
}

std::string TextInputPopup::ValidateDataBeforeReturn(const std::string& data) {
  const auto length = Trim(data).empty() ? 0 : static_cast<int>(Utf16Length(data));
  if (length >= minAmountChars_) return "";
  return MinimumAmountCharactersNotMetMssg.Value() + ": " + std::to_string(minAmountChars_);
}

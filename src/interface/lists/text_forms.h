#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/dropdown.h"
#include "interface/lists/searchable_items.h"
#include "interface/popups/forms.h"
#include "localization/type_localizers.h"
#include "utilities/text/text.h"

// Forms for one text: typed, or taken from a list of proposals.

template <class TPopup>
class TextForm : public EditCreatePopup<std::string, TPopup> {
 public:
  FIELDS(FormPopup, inputField)
  Ref<InputField> inputField;

  void OnCreate() override {
    EditCreatePopup<std::string, TPopup>::OnCreate();
    if (!inputField) return;
    inputField->OnEntered.Connect(this, [this](const std::string&) { this->OnDoneClicked(); });
  }

 protected:
  void PopulateFields(const std::string& data) override { inputField->SetText(data); }
  void ResetFields() override { inputField->SetText(""); }
  std::string CreateDataFromInput() override { return inputField->Text(); }
};

// Refuses a text of nothing but blanks.
template <class TPopup>
class StringForm : public TextForm<TPopup> {
 public:
  FIELDS(TextForm<TPopup>, stringNullEmptyError)
  LocalizeableStringValue stringNullEmptyError;

 protected:
  std::string ValidateDataBeforeReturn(const std::string& data) override {
    return Trim(data).empty() ? stringNullEmptyError.Value() : "";
  }
};

class StringInputPopup : public StringForm<StringInputPopup> {};

class StringInputWithPredefinedDropdownPopup
    : public StringForm<StringInputWithPredefinedDropdownPopup> {
 public:
  FIELDS(StringForm, dropdown)
  Ref<Dropdown> dropdown;

  using StringForm::Open;
  void Open(std::string presetData, const std::vector<std::string>& predefinedValues,
            Callback onComplete);
  void SetPredefinedDropDownValues(std::vector<std::string> predefinedValues);  // none: "-"
  void DropdownValueChanged(int value);
  void OnCreate() override;

 protected:
  void ResetFields() override;
};

// Its proposals open on request, in a list with a search.
class StringInputWithPredefinedValuesPopup
    : public StringForm<StringInputWithPredefinedValuesPopup> {
 public:
  FIELDS(StringForm, OpenPredefinedValuesEvent, ClosePredefinedValuesEvent, predefinedValuesTweener,
         searchPredefinedValuesInputField, predefinedValueSelectionArea, recyclingListView,
         showIfNothingFoundOnSearch, showIfGotPredefinedValues)
  Ref<MonoEvent> OpenPredefinedValuesEvent, ClosePredefinedValuesEvent;
  Ref<TweenableBase> predefinedValuesTweener;
  Ref<InputField> searchPredefinedValuesInputField;
  Ref<SceneObject> predefinedValueSelectionArea;
  Ref<ListView> recyclingListView;
  Ref<SceneObject> showIfNothingFoundOnSearch;
  Ref<SceneObject> showIfGotPredefinedValues;  // the button that opens the list

  using StringForm::Open;
  void Open(std::string presetData, std::vector<std::string> predefinedValues, Callback onComplete);
  void SetPredefinedValues();  // opens the list, or closes it
  void ClosePredefinedValues() { predefinedValuesTweener->TweenOutVoid(); }
  void OnSearchPredfinedValues(const std::string& keyword);
  void OnCreate() override;

 protected:
  void PopulateFields(const std::string& data) override;
  void ResetFields() override { PopulateFields(""); }

 private:
  using Proposal = std::shared_ptr<SearchableString>;
  void ClickedItem(const Proposal& proposal, const std::string& action, SceneObject* row);

  std::vector<std::string> predefinedValues_;
  std::shared_ptr<SearchableListData<Proposal>> searchableStringData_;
  std::unique_ptr<ListDataDisplayer<Proposal>> listDisplayer_;
};

// For a longer text, with limits and a count. The limits last until it is closed.
class TextInputPopup : public TextForm<TextInputPopup> {
 public:
  FIELDS(TextForm, MinimumAmountCharactersNotMetMssg, charactersUsed, characterLimitFeedback)
  LocalizeableStringValue MinimumAmountCharactersNotMetMssg, charactersUsed;
  Ref<Label> characterLimitFeedback;

  void SetCharacterInputLimits(int minAmount, int maxAmount);  // 0: none
  void Close() override;
  void OnCreate() override;

 protected:
  std::string ValidateDataBeforeReturn(const std::string& data) override;

 private:
  void RemoveLimits();
  void OnInputfieldValueChanged(const std::string& text);

  int minAmountChars_ = 0, maxAmountChars_ = 0;
};

class TitleDescriptionPredefinedDropdownPopup : public Component {};

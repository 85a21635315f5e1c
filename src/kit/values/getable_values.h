/*
 * Answers requests for texts and lists by working them out at the moment of asking, so a reader
 * sees the current state without being told of changes. The text components share
 * GetableStringValue and can be chained: a prefix, suffix, tag or combination takes other text
 * sources and is itself one. The exception to asking anew is IGetableValueListMono, which can keep
 * its joined list.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "utilities/data/lists.h"

// Components that find out a text or a list whenever somebody asks. What is missing reads as empty.

using TextSource = IGetableValueContainer<std::string>;
class GetableStringValue : public Component, public virtual IGetableValue<std::string> {
 protected:
  // Lets the prefix and suffix components treat a source that isn't there as an empty text, so
  // their fixed part still appears alone.
  static std::string TextFrom(const Kept<TextSource>& source) {
    return source ? source->GetValue() : "";
  }
};

class GetableStringValue_Empty : public GetableStringValue {
 public:
  std::string GetValue() override { return ""; }
};
class GetableStringValue_FromRichTextInputFIeld : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, inputfield)
  Ref<InputField> inputfield;
  std::string GetValue() override { return inputfield ? inputfield->Text() : ""; }
};
class GetableStringValue_FromRichTextLabel : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, label)
  Ref<Label> label;
  std::string GetValue() override { return label ? label->Text() : ""; }
};
class SetableGetableStringValue : public GetableStringValue,
                                  public virtual ISetableValue<std::string> {
 public:
  FIELDS(GetableStringValue, value)
  OPERATIONS(GetableStringValue, SetValue)
  std::string value;
  std::string GetValue() override { return value; }
  // Raises no event; whoever shows the text gets the new one when asking again.
  void SetValue(std::string text) override { value = std::move(text); }
};

class CurrentStepStringGetableStringValue : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, stepablecontainer, startAtZero)
  Kept<ISteppableContainer> stepablecontainer;
  bool startAtZero = false;
  std::string GetValue() override {
    if (!stepablecontainer) return "";
    // Adds one unless startAtZero is set, so step number 2 reads as "3", or as "2" with the flag.
    return std::to_string(stepablecontainer->GetCurrentStepNr() + (startAtZero ? 0 : 1));
  }
};
class TotalStepsStringGetableStringValue : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, stepablecontainer)
  Kept<ISteppableContainer> stepablecontainer;
  std::string GetValue() override {
    // The total is given unshifted, whatever startAtZero says in the component for the current
    // step.
    return stepablecontainer ? std::to_string(stepablecontainer->GetTotalNrOfSteps()) : "";
  }
};

class PrefixGetableStringWithManualValueMono : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, prefixValue, value)
  std::string prefixValue;
  Kept<TextSource> value;
  std::string GetValue() override { return prefixValue + TextFrom(value); }
};
class SuffixGetableStringWithManualValueMono : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, suffixValue, value)
  std::string suffixValue;
  Kept<TextSource> value;
  std::string GetValue() override { return TextFrom(value) + suffixValue; }
};

// Puts a text between markup tags, as in <color=#0C6656FF>text</color>.
class AddTagToGetableString : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, getableStringValue, tagname, tagValue, tageValueFromColor)
  Kept<TextSource> getableStringValue;
  std::string tagname, tagValue;
  Ref<ColorAsset> tageValueFromColor;  // if the tag has no value of its own
  std::string GetValue() override;
};

class CombineGetablesStringValues : public GetableStringValue {
 public:
  FIELDS(GetableStringValue, values, newLineEach)
  Kept<std::vector<TextSource>> values;
  // Puts a line break after each source that is there, except the one in the last place.
  bool newLineEach = false;
  std::string GetValue() override;
};

class GetableToggleListValue_FromChildren : public Component,
                                            public virtual IGetableValue<std::vector<Ref<Toggle>>> {
 public:
  FIELDS(Component, parent)
  OwnRef<SceneObject> parent;
  std::vector<Ref<Toggle>> GetValue() override;
};

// Several lists as one. A list that is kept isn't asked for again.
template <class T>
class IGetableValueListMono : public Component, public virtual IGetableValue<std::vector<T>> {
 public:
  // Sources are joined in this order; duplicates stay in.
  FIELDS(Component, getableValueList, cacheList)
  std::vector<IGetableValueContainer<std::vector<T>>> getableValueList;
  bool cacheList = false;

  std::vector<T> GetValue() override {
    if (!cacheList) return GetList();
    // An empty list doesn't count as kept, so the sources are asked again until at least one item
    // turns up. From then on the kept list stays as it is, even if cacheList is switched off and
    // on again.
    if (cachedList_.empty()) cachedList_ = GetList();
    return cachedList_;
  }
  // Goes past the kept list and leaves it alone, so it gives a fresh answer even while cacheList
  // is set.
  std::vector<T> GetList() const {
    std::vector<T> all;
    for (const auto& source : getableValueList) {
      if (!source) continue;
      for (T& item : source->GetValue()) {
        // Absent items are dropped here, so the result can be shorter than the sources together:
        // two items of which one is absent, followed by a list of one, give two.
        if (!GenericUtilities::IsAbsent(item)) all.push_back(std::move(item));
      }
    }
    return all;
  }

 private:
  std::vector<T> cachedList_;
};

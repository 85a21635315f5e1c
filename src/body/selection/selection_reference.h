#pragma once
#include <string>

#include "body/selection/selection_object.h"
#include "interface/lists/list_data.h"
#include "kit/values/categorized.h"

// Names a part without holding it, so that lists of parts can be stored, shown and searched.
class SelectionObjectReference : public virtual ISearchable,
                                 public virtual IToggleable,
                                 public virtual IIDable {
 public:
  SelectionObjectReference() = default;
  explicit SelectionObjectReference(std::string cleanName)
      : completeCleanName(std::move(cleanName)) {}
  explicit SelectionObjectReference(SelectionObject& part)
      : completeCleanName(part.completeCleanName),
        id(part.uniqueID),
        associatedSelectionObject_(&part) {}

  std::string completeCleanName;
  std::string id;  // empty if it was made from a name
  RECORD(SelectionObjectReference, completeCleanName, id)

  std::string GetID() const override { return id; }
  bool Matches(const SelectionObjectReference& other) const;
  SelectionObject* GetAssociatedSelectionObject();
  int CompareTo(const SelectionObjectReference* other) const;  // below 0 if it comes first

  void SetToggleState(bool state) override { isToggled_ = state; }
  bool GetCurrentToggleState() override { return isToggled_; }

  // Its names in the present language and colours. The rest calls it by itself.
  void SetLocalizedSelectionObjectName();
  std::string GetDisplayName();
  // By all names that its row shows, and by the codes that books have for it.
  bool IsMatch(const SearchCriteria& criteria) override;
  bool IsNamed(const SearchCriteria& criteria);  // the same without the translated name
  // What is named exactly comes first, then what begins so.
  int FoundPlace(const SearchCriteria& criteria) override;
  void HighlightMatches(const SearchCriteria& criteria) override { keyword_ = criteria.keyword; }
  void ClearHighlight() override { keyword_.clear(); }
  const std::string& HighlightedKeyword() const { return keyword_; }

 private:
  Ref<SelectionObject> associatedSelectionObject_;
  bool isToggled_ = false;
  std::string displayName_, keyword_;
  std::string namesMadeFor_;  // the language and the colour
  PlainLetters code_, bookCodes_, pinyin_, pinyinWithTones_, characters_, translation_;
  PlainLetters joined_;  // the code with the names that are the same in all languages
};
using SelectionObjectReferences = std::vector<std::shared_ptr<SelectionObjectReference>>;
using SelectionObjectList = SearchableCategorizedList<std::shared_ptr<SelectionObjectReference>>;

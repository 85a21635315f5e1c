#pragma once
#include <memory>
#include <string>

#include "body/selection/selection_category.h"
#include "body/selection/selection_reference.h"
#include "interface/lists/searchable_items.h"

// Points in lists, and the rows that show them.

// A point known by name, which may also be the heading of others.
class SearchableSelectionObjectString : public SelectionObjectReference,
                                        public virtual ISearchableCategories {
 public:
  using SelectionObjectReference::SelectionObjectReference;
  int FoundPlace(const SearchCriteria&) override { return 0; }  // below its heading
};

// Found by its names or, as a heading, by that of its category.
class SearchableSelectionObject : public virtual ISearchable, public virtual ISearchableCategories {
 public:
  explicit SearchableSelectionObject(SelectionObject* selectionObject)
      : selectionObject_(selectionObject) {}

  SearchableText categoryName;  // of a heading
  const std::string& LocalizedName();

  void GetAndStoreNaming();  // the rest calls it by itself
  bool IsMatch(const SearchCriteria& criteria) override;
  void HighlightMatches(const SearchCriteria& criteria) override;
  void ClearHighlight() override;

 private:
  Ref<SelectionObject> selectionObject_;
  SearchableText localizedName_;
  std::string searchedName_;  // without markup
  std::string namedIn_;       // the language of both
};

// A name in one label that the row's height follows, or each of the names in a place of its own.
class PointNameLabels {
 public:
  Ref<Label> displayLabel;
  Ref<Label> codeLabel, pinyinLabel, translationLabel, charactersLabel;
  RECORD_FIELDS(displayLabel, codeLabel, pinyinLabel, translationLabel, charactersLabel)

  void Show(SelectionObjectReference& point) const;
};

class DisplaySelectionObjectReferenceElement
    : public DisplayListElement<std::shared_ptr<SelectionObjectReference>> {
 public:
  void VisitFields(FieldVisitor& visit) override {
    DisplayListElement::VisitFields(visit);
    labels.VisitFields(visit);
  }
  PointNameLabels labels;
  void SetItemData(const std::shared_ptr<SelectionObjectReference>& item) override;
};

class DisplaySearchableSelectionObjectStringListElement
    : public DisplayListElement<std::shared_ptr<SearchableSelectionObjectString>> {
 public:
  FIELDS(DisplayListElement, deleteEvent, displayLabel)
  Ref<MonoEvent> deleteEvent;
  Ref<Label> displayLabel;
  void SetItemData(const std::shared_ptr<SearchableSelectionObjectString>& item) override;

 protected:
  void BindRowEvents() override;
};

class DisplaySearchableSelectionObjectListElement
    : public DisplayListElement<std::shared_ptr<SearchableSelectionObject>> {
 public:
  FIELDS(DisplayListElement, localizedName)
  Ref<Label> localizedName;
  void SetItemData(const std::shared_ptr<SearchableSelectionObject>& item) override;
};

// A heading that gets the id of its category instead of a name.
class TreeviewParentItem_SelectionCategoryID : public TreeViewParentUIElement {
 public:
  FIELDS(TreeViewParentUIElement, label)
  Ref<Label> label;
  void Setup(const std::string& category) override;
};

// With the colour of the meridian that the category is named after.
class MeridianHeader : public TreeviewParentItem_String {
 public:
  FIELDS(TreeviewParentItem_String, dot)
  Ref<Image> dot;
  void Setup(const std::string& category) override;
};

#pragma once
#include <string>

#include "content/pointers/metadata.h"
#include "interface/lists/list_data.h"
#include "interface/lists/list_displayers.h"

// Items of lists that a keyword can find.

// A text in which a search marks what it found, and the same without marks.
class SearchableText {
 public:
  SearchableText() = default;
  SearchableText(std::string text) : shown_(text), original_(std::move(text)) {}

  const std::string& Shown() const { return shown_; }
  const std::string& Original() const { return original_; }
  bool Contains(const PlainLetters& keyword) const;
  void Highlight(const std::string& keyword);
  void Clear() { shown_ = original_; }

 private:
  std::string shown_, original_;
};

// A plain text, which is shown as typed.
class SearchableString : public virtual ISearchable, public virtual ISearchableCategories {
 public:
  explicit SearchableString(std::string stringData) : text_(std::move(stringData)) {}
  void Overwrite(std::string stringData) {
    text_ = std::move(stringData);
    ClearHighlight();
  }
  std::string Text() const { return AsTyped(text_, keyword_); }
  const std::string& Original() const { return text_; }

  bool IsMatch(const SearchCriteria& criteria) override {
    return SearchableText(text_).Contains(criteria.letters);
  }
  void HighlightMatches(const SearchCriteria& criteria) override { keyword_ = criteria.keyword; }
  void ClearHighlight() override { keyword_.clear(); }

 private:
  std::string text_, keyword_;
};

// An entry of a categorised list, found by the name of its category.
template <class T>
class SearchableCategorizedItem : public virtual ISearchable {
 public:
  explicit SearchableCategorizedItem(CategorizedItem<T> entry)
      : data(std::move(entry)), category_(data.category) {}

  CategorizedItem<T> data;

  bool IsMatch(const SearchCriteria& criteria) override {
    return category_.Contains(criteria.letters);
  }
  void HighlightMatches(const SearchCriteria& criteria) override {
    category_.Highlight(criteria.keyword);
    data.category = category_.Shown();
  }
  void ClearHighlight() override { data.category = category_.Original(); }

 private:
  SearchableText category_;
};

// Found by title and description.
class SearchableMedia : public virtual ISearchable {
 public:
  bool IsMatch(const SearchCriteria& criteria) override {
    return Title().Contains(criteria.letters) || Description().Contains(criteria.letters);
  }
  void HighlightMatches(const SearchCriteria& criteria) override {
    Title().Highlight(criteria.keyword);
    Description().Highlight(criteria.keyword);
  }
  void ClearHighlight() override {
    Title().Clear();
    Description().Clear();
  }

 protected:
  virtual SearchableText& Title() = 0;
  virtual SearchableText& Description() = 0;
};
class SearchableImage : public SearchableMedia, public virtual IIDable {
 public:
  std::string id;
  SearchableText imgTitle, imgDescription;
  std::string imgThumbPath, imgFullPath, metadataFilePath;
  std::string GetID() const override { return id; }

 protected:
  SearchableText& Title() override { return imgTitle; }
  SearchableText& Description() override { return imgDescription; }
};

class SearchableModel : public SearchableMedia {
 public:
  SearchableText modelTitle, modelDescription;
  std::string imgThumbPath, fileFullPath, metadataFilePath;
  std::string templateName;
  ModelFileMetadata::FilePlatformSuffix filePlatformSuffix;

 protected:
  SearchableText& Title() override { return modelTitle; }
  SearchableText& Description() override { return modelDescription; }
};

class DisplaySearchableStringListElement
    : public DisplayListElement<std::shared_ptr<SearchableString>> {
 public:
  FIELDS(DisplayListElement, displayLabel)
  Ref<Label> displayLabel;
  void SetItemData(const std::shared_ptr<SearchableString>& item) override {
    DisplayListElement::SetItemData(item);
    ShowText(displayLabel, item->Text());
  }

 protected:
  void ClickedItem(const std::string&) override {
    Log::Info("clicked on: " + GetItemData()->Text());
  }
};

class TreeviewParentItem_String : public TreeViewParentUIElement {
 public:
  FIELDS(TreeViewParentUIElement, label)
  Ref<Label> label;
  void Setup(const std::string& category) override;
};

// Fills the shown rows again when its event fires.
class UpdateRecyclingListView : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, mRecyclingListView)
  Ref<ListView> mRecyclingListView;
  void OnEventTriggered() override {
    if (mRecyclingListView && mRecyclingListView->object->IsActive()) {
      mRecyclingListView->Reset(false);
    }
  }
};

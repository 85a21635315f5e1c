#pragma once
#include <memory>
#include <string>

#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "engine/ui/tree_counter.h"
#include "interface/lists/list_rows.h"
#include "kit/core/singleton_asset.h"

// Connects data with a list view: fills the rows that it asks for and shows the list again when the
// data changes. Whoever owns it keeps it as a member, and hears there of clicks.
class ListDisplayer : public Object {
 public:
  explicit ListDisplayer(ListView* recyclingListView) : recyclingListView_(recyclingListView) {}

  virtual void Display() = 0;  // from the first row on
  void UpdateList();           // fills the shown rows again, where they are

 protected:
  // Shows the list, or what stands in its place if it is empty.
  void Show(int rowCount, bool isEmpty);
  virtual ListRow* ProvideRow(int index) = 0;

  // The name of the first row template with a component of this type; empty if there is none.
  template <class Row>
  std::string TemplateWith() const {
    if (!recyclingListView_) return "";
    for (const auto& row : recyclingListView_->rowTemplates) {
      if (row && row->Get<Row>()) return row->name;
    }
    Log::Error("no row template of the list view has a component of type " +
               ClassName(typeid(Row)));
    return "";
  }

  Ref<ListView> recyclingListView_;
  Ref<SceneObject> showIfNothingFound_;
};

// What both kinds do with the rows of items.
template <class T>
class ItemListDisplayer : public ListDisplayer {
 public:
  using ListDisplayer::ListDisplayer;
  using Row = DisplayListElement<T>;

  Event<const T&, const std::string&, SceneObject*> OnClickedItem;
  Event<const T&, bool> OnToggledItem;

 protected:
  ListRow* ProvideItemRow(int index, const T& item) {
    if (!item) {
      Log::Info("item data was null");
      return nullptr;
    }
    ListRow* row = recyclingListView_->NewRow(itemTemplate_);
    Row& element = *row->object->template Get<Row>();
    if (!std::exchange(row->wired, true)) {
      if (element.swipeableElement) element.swipeableElement->Setup(recyclingListView_.Get());
      element.OnElementHeightChanges.template Add<&ItemListDisplayer::OnHeightChanged>(this);
      element.OnClickedElement.template Add<&ItemListDisplayer::OnClicked>(this);
      element.OnToggledElement.template Add<&ItemListDisplayer::OnToggled>(this);
    }
    element.SetItemDefaultData(index);
    element.SetItemData(item);
    return row;
  }

  std::string itemTemplate_;

 private:
  void OnHeightChanged(Row& row) { recyclingListView_->RowSizeChanged(row.GetItemIndex()); }
  void OnClicked(const T& item, const std::string& action, SceneObject* row) {
    Log::Debug("clicked list item, action: " + action);
    OnClickedItem(item, action, row);
  }
  void OnToggled(const T& item, bool state) { OnToggledItem(item, state); }
};

// A flat list.
template <class T>
class ListDataDisplayer : public ItemListDisplayer<T> {
 public:
  using ItemListDisplayer<T>::ItemListDisplayer;

  // An empty list is refused: the former one stays.
  void Setup(std::shared_ptr<ListData<T>> data) {
    if (!data || data->GetListCount() == 0) {
      return Log::Error("data is null!! cannot show list, should not happend");
    }
    data_ = std::move(data);
    this->itemTemplate_ = this->template TemplateWith<DisplayListElement<T>>();
    data_->OnDataChanged.template Remove<&ListDisplayer::Display>(this);
    data_->OnDataChanged.template Add<&ListDisplayer::Display>(this);
  }
  void Setup(std::shared_ptr<ListData<T>> data, SceneObject* showIfNothingFound) {
    Setup(std::move(data));
    this->showIfNothingFound_ = showIfNothingFound;
  }
  void Setup(std::vector<T> list) { Setup(std::make_shared<ListData<T>>(std::move(list))); }
  void Setup(std::vector<T> list, SceneObject* showIfNothingFound) {
    if (!list.empty()) this->showIfNothingFound_ = showIfNothingFound;
    Setup(std::move(list));
  }

  void Display() override {
    const int count = data_ ? data_->GetListCount() : 0;
    this->Show(count, count == 0);
  }

 private:
  ListRow* ProvideRow(int index) override {
    if (index < 0 || !data_ || index >= data_->GetListCount()) return nullptr;
    return this->ProvideItemRow(index, data_->GetListItem(index));
  }

  std::shared_ptr<ListData<T>> data_;
};

// The header of a category in a tree.
class TreeViewParentUIElement : public Component {
 public:
  FIELDS(Component, arrow, collapsedAngle, mButton, count)
  Ref<RectTransform> arrow;
  float collapsedAngle = 90;  // of the arrow; it lies straight while the category is open
  Ref<Label> count;           // of its items
  Ref<Button> mButton;

  Event<int> OnExpandClicked;  // with the category's position

  virtual void Setup(const std::string& category) = 0;
  void SetItemData(int treeItemIndex, bool expand, int itemCount);
  void SetExpand(bool expand);
  void SetElementHeight(float height);
  void OnCreate() override;

 private:
  void OnButtonClicked() { OnExpandClicked(treeItemIndex_); }
  int treeItemIndex_ = -1;
};

// Categories that open and close, with their items below them. Whenever it is displayed, all are
// open.
template <class T>
class TreeViewDataDisplayer : public ItemListDisplayer<T> {
 public:
  using ItemListDisplayer<T>::ItemListDisplayer;

  void Setup(std::shared_ptr<CategorizedList<T>> list) {
    if (!list) return Log::Error("data is null!! cannot show list, should not happend");
    dataList_ = std::move(list);
    dataList_->OnDataChanged.template Remove<&ListDisplayer::Display>(this);
    dataList_->OnDataChanged.template Add<&ListDisplayer::Display>(this);
    CountPositions();
    this->itemTemplate_ = this->template TemplateWith<DisplayListElement<T>>();
    if (this->itemTemplate_.empty()) return;
    headerTemplate_ = this->template TemplateWith<TreeViewParentUIElement>();
  }
  void Setup(std::shared_ptr<CategorizedList<T>> list, SceneObject* showIfNothingFound) {
    this->showIfNothingFound_ = showIfNothingFound;
    Setup(std::move(list));
  }
  void Display() override {
    CountPositions();
    this->Show(positions_.Total(), positions_.CategoryCount() == 0);
  }

  void OnExpandClicked(int index) {
    positions_.ToggleExpanded(index);
    this->recyclingListView_->SetCount(positions_.Total(), false);
  }
  void CollapseAll() { SetAllExpanded(false); }
  void ExpandAll() { SetAllExpanded(true); }
  bool IsAnyExpanded() const {
    for (int i = 0; i < positions_.CategoryCount(); ++i) {
      if (positions_.IsExpanded(i)) return true;
    }
    return false;
  }
  int GetTotalItemCount() const { return positions_.Total(); }
  T GetItemData(int parentIndex, int childIndex) const {
    return dataList_->items.at(parentIndex).item.at(childIndex);
  }

 private:
  void CountPositions() {
    positions_.Clear();
    if (!dataList_) return;
    for (const auto& category : dataList_->GetAllCategoriesRaw()) {
      positions_.Add(static_cast<int>(category.item.size()), true);
    }
  }
  void SetAllExpanded(bool expanded) {
    for (int i = 0; i < positions_.CategoryCount(); ++i) {
      if (positions_.IsExpanded(i) != expanded) positions_.ToggleExpanded(i);
    }
    this->recyclingListView_->SetCount(positions_.Total(), false);
  }
  ListRow* ProvideRow(int index) override {
    const auto position = positions_.Find(index);
    const auto* category = position ? dataList_->GetCategory(position->category) : nullptr;
    if (!category) return nullptr;
    if (position->child < 0) return ProvideHeader(position->category, *category);
    if (position->child >= std::ssize(category->item)) return nullptr;  // removed since the count
    return this->ProvideItemRow(index, category->item.at(static_cast<size_t>(position->child)));
  }
  ListRow* ProvideHeader(int index, const CategorizedItem<std::vector<T>>& category) {
    ListRow* row = this->recyclingListView_->NewRow(headerTemplate_);
    auto& header = *row->object->template Get<TreeViewParentUIElement>();
    if (!std::exchange(row->wired, true)) {
      header.OnExpandClicked.template Add<&TreeViewDataDisplayer::OnExpandClicked>(this);
    }
    header.SetItemData(index, positions_.IsExpanded(index), static_cast<int>(category.item.size()));
    header.Setup(category.category);
    return row;
  }

  std::shared_ptr<CategorizedList<T>> dataList_;
  TreeCounter positions_;
  std::string headerTemplate_;
};

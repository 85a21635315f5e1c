/*
 * Starts, refills or hides a list view for a displayer, and keeps the headers of tree categories
 * up to date. A view may pass from one displayer to another, so its owner decides whether Show
 * must start it anew or only set the count.
 */
#include "interface/lists/list_displayers.h"

void ListDisplayer::Show(int rowCount, bool isEmpty) {
  if (showIfNothingFound_) showIfNothingFound_->SetActive(false);
  if (!recyclingListView_) return Log::Error("the list view is missing");
  // Hidden before the templates are checked, so a view without any doesn't stay visible with old
  // rows.
  recyclingListView_->object->SetActive(false);
  if (recyclingListView_->rowTemplates.empty()) {
    return Log::Error("the list view of " + recyclingListView_->object->name +
                      " has no row templates");
  }
  recyclingListView_->object->SetActive(!isEmpty);
  if (isEmpty) {
    if (showIfNothingFound_) showIfNothingFound_->SetActive(true);
  } else if (recyclingListView_->owner.Get() == this) {
    recyclingListView_->SetCount(rowCount, true);
  } else {
    recyclingListView_->owner = this;
    // The view keeps this function and may outlive the displayer; the Ref then yields no row.
    recyclingListView_->Start(rowCount, [self = Ref(this)](ListView&, int index) {
      return self ? self->ProvideRow(index) : nullptr;
    });
  }
}

void ListDisplayer::UpdateList() {
  if (recyclingListView_) recyclingListView_->Reset(false);
}

void TreeViewParentUIElement::OnCreate() {
  if (mButton) ListenForLife<&TreeViewParentUIElement::OnButtonClicked>(mButton->OnClick);
}

void TreeViewParentUIElement::SetItemData(int treeItemIndex, bool expand, int itemCount) {
  treeItemIndex_ = treeItemIndex;
  if (count) count->SetText(std::to_string(itemCount));
  SetExpand(expand);
}

void TreeViewParentUIElement::SetExpand(bool expand) {
  if (arrow) arrow->SetAngles({0, 0, expand ? 0 : collapsedAngle});
}

void TreeViewParentUIElement::SetElementHeight(float height) {
  object->GetRect()->SetHeight(height);
}

/*
 * Shows a long list with row objects for the visible range alone. Update turns the scroll place
 * into a range of indices through heights_, moves rows outside it to spare_, has the provider fill
 * the missing ones and then places them all. Heights start as guesses that Measure corrects once a
 * row exists, so the content's height and position can change during scrolling.
 */
#include "engine/ui/list_view.h"

#include <algorithm>

#include "engine/core/busy.h"
#include "engine/core/errors.h"
#include "engine/scene/scene_object.h"

void ListView::Start(int count, Provider provider) {
  PutAllAway();
  for (const auto& row : std::exchange(spare_, {})) {
    if (row) row->object->Destroy();
  }
  provider_ = std::move(provider);
  SetCount(count, true);
}

float ListView::GuessedHeight() const {
  const bool hasTemplate = !rowTemplates.empty() && rowTemplates.front();
  return std::max(1.f, hasTemplate ? rowTemplates.front()->GetRect()->SizeDelta().y : 44) + spacing;
}

void ListView::SetCount(int count, bool toFirstRow) {
  const float place = toFirstRow ? 0 : ScrolledBy();
  PutAllAway();
  if (toFirstRow) heights_ = {};  // they were those of other rows
  heights_.SetCount(count, GuessedHeight());
  // The place stays as it was, but a list that has become too short for it is pulled back to its
  // edge, unless the movement is unrestricted.
  ScrollTo(place);
}

void ListView::Refresh() {
  PutAllAway();
  Update();
}

void ListView::MoveTo(int index, float fromTop) {
  if (Count() == 0) return;
  const int row = std::clamp(index, 0, Count() - 1);
  // A row that starts at 680 with a fromTop of 20 leads to the place 660. This first pass may
  // still rest on guesses.
  ScrollTo(heights_.Above(row) - fromTop);
  ScrollTo(heights_.Above(row) - fromTop);  // now that the rows around it are measured
}

float ListView::ScrolledBy() const {
  // How far the content's top edge is above the window's; negative while an elastic view is pulled
  // down past its start.
  const RectTransform& content = *scrollView->content;
  return content.LocalPosition().y + content.LocalRect().Top() -
         content.ParentRect()->LocalRect().Top();
}
float ListView::WindowHeight() const { return scrollView->content->ParentRect()->Height(); }

void ListView::ScrollTo(float place) {
  // The content needs its new height first, because MoveBy stops at the edges that follow from it.
  Resize();
  scrollView->Stop();
  scrollView->MoveBy({0, place - ScrolledBy()});
  Update();
}

void ListView::Resize() {
  RectTransform& content = *scrollView->content;
  // A new height can shift the top edge, depending on the pivot, so the place is noted and
  // restored. The last row's spacing is cut off: three rows of 68 with a spacing of 8 make 196.
  const float place = ScrolledBy();
  content.SetHeight(std::max(0.f, heights_.Total() - (Count() > 0 ? spacing : 0)));
  content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(0, place - ScrolledBy()));
}

// Shows the rows of the window and one more above and below. A row above the window that turns out
// to have another height moves the content, not what can be seen of it. In a new width texts break
// elsewhere, so all rows are filled anew.
void ListView::Update() {
  // A provider that calls RowSizeChanged would get here again in the middle of an update.
  if (!provider_ || !scrollView || !scrollView->content || isUpdating_) return;
  const Busy updating(isUpdating_);
  const float width = object->GetRect()->Width();
  if (std::exchange(filledWidth_, width) != width) PutAllAway();
  const float top = std::max(0.f, ScrolledBy()), bottom = top + WindowHeight();
  const int first = Count() > 0 ? std::max(0, heights_.RowAt(top) - 1) : 0;
  // Rows that leave go first, so that NewRow can use them for those that come in. With rows of 50,
  // a place of 120 and a window of 200, rows 1 to 7 stay.
  KeepOnly(first, Count() > 0 ? heights_.RowAt(bottom) + 2 : 0);
  int end = first;
  // The place is read again after each row, since showing it may have replaced a guess.
  for (float place = heights_.Above(first); end < Count() && place < bottom; ++end) {
    Show(end);
    place = heights_.Above(end + 1);
  }
  if (end < Count()) Show(end++);
  KeepOnly(first, end);
  Resize();
  for (const auto& [index, row] : shown_) {
    RectTransform& rect = *row->object->GetRect();
    rect.SetAnchoredPosition({0, -heights_.Above(index)});
  }
}

void ListView::KeepOnly(int first, int end) {
  std::erase_if(shown_, [&](const auto& shown) {
    const auto& [index, row] = shown;
    if (row && index >= first && index < end) return false;
    if (row) PutAway(*row);
    return true;
  });
}

void ListView::Show(int index) {
  if (!shown_.contains(index)) {
    ListRow* row = provider_(*this, index);
    // An index without a row takes up no room, not even the spacing, and is asked for again by the
    // next update that reaches it.
    if (!row) return heights_.Set(index, 0);
    row->index = index;
    shown_[index] = row;
  }
  Measure(index);
}

void ListView::Measure(int index) {
  const auto shown = shown_.find(index);
  if (shown == shown_.end() || !shown->second) return;
  const float height = shown->second->object->GetRect()->Height() + spacing;
  const float change = height - heights_.Get(index);
  if (change == 0) return;
  // Tested with the old height, before Set. A row at 150, guessed as 50, ends above a place of
  // 220; if it proves to be 80, the content moves up by 30.
  const bool isAbove = heights_.Above(index) + heights_.Get(index) <= ScrolledBy();
  heights_.Set(index, height);
  if (!isAbove) return;
  RectTransform& content = *scrollView->content;
  content.SetAnchoredPosition(content.AnchoredPosition() + Vec2(0, change));
}

void ListView::RowSizeChanged(int index) {
  if (index < 0 || index >= Count()) return;
  Measure(index);
  Update();
}

ListRow* ListView::ShownRow(int index) const {
  const auto shown = shown_.find(index);
  return shown == shown_.end() ? nullptr : shown->second.Get();
}

ListRow* ListView::NewRow(const std::string& templateName) {
  std::erase_if(spare_, [](const Ref<ListRow>& row) { return !row; });
  const auto spare = std::ranges::find_if(
      spare_, [&](const Ref<ListRow>& row) { return row->templateName == templateName; });
  if (spare != spare_.end()) {
    ListRow& row = **spare;
    spare_.erase(spare);
    row.object->SetActive(true);
    return &row;
  }
  const auto source = std::ranges::find_if(rowTemplates, [&](const Ref<SceneObject>& each) {
    return each && each->name == templateName;
  });
  if (source == rowTemplates.end()) throw Error("no row template is named " + templateName);
  SceneObject& object = SceneObject::Copy(**source, &*scrollView->content->object);
  RectTransform& rect = *object.GetRect();
  // Read before the anchors change, since the size delta is relative to them. Update's negative
  // offsets rely on the pivot and anchors at the upper edge.
  const float height = rect.Height();
  rect.SetPivot({0, 1});
  rect.SetAnchorMin({0, 1});
  rect.SetAnchorMax({1, 1});
  rect.SetSizeDelta({0, height});
  ListRow& row = object.GetOrAdd<ListRow>();
  row.templateName = templateName;
  object.SetActive(true);
  return &row;
}

void ListView::PutAway(ListRow& row) {
  row.object->SetActive(false);
  spare_.push_back(&row);
}
// They are the first to be taken again, so that a list that is only filled anew keeps each item in
// its row, with whatever that has downloaded.
void ListView::PutAllAway() {
  const auto spareBefore = std::ssize(spare_);
  for (const auto& [index, row] : std::exchange(shown_, {})) {
    if (row) PutAway(*row);
  }
  // With a and b spare and rows 4 and 5 shown, the order becomes 4, 5, a, b; NewRow searches from
  // the front.
  std::rotate(spare_.begin(), spare_.begin() + spareBefore, spare_.end());
}

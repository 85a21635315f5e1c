/*
 * Lets the user choose one of several texts from a menu that exists only while it is open. Open
 * copies the menu template under the root canvas, and DropdownMenu::Show fills it with a row for
 * each option, whose click calls Choose on the owner. IsSelected goes by opened_, so Open and
 * Close call UpdateState after they change it.
 */
#include "engine/ui/dropdown.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"

void AnyDropdown::VisitFields(FieldVisitor& visit) {
  Control::VisitFields(visit);
  visit("options", options_);
  visit("index", index_);
  visit("label", label_);
  visit("menu", menu_);
}

void AnyDropdown::SetOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  Change(index_);
  // The text at an unchanged index may be a new one, and Change refreshes only when the index
  // moves.
  Refresh();
}

bool AnyDropdown::Change(int index) {
  // Of three options, 7 becomes 2. Without options the upper bound is max(0, -1) = 0, and
  // SelectedText then gives an empty text.
  const int next = std::clamp(index, 0, std::max(0, static_cast<int>(options_.size()) - 1));
  if (next == index_) return false;
  index_ = next;
  Refresh();
  return true;
}
void AnyDropdown::SetIndex(int index) {
  if (Change(index)) OnValueChanged(index_);
}
void AnyDropdown::SetIndexSilently(int index) { Change(index); }

std::string AnyDropdown::SelectedText() const {
  const auto index = static_cast<size_t>(index_);
  return index < options_.size() ? options_[index] : "";
}
void AnyDropdown::Refresh() {
  if (label_) label_->SetText(SelectedText());
}

void AnyDropdown::Open() {
  if (opened_ || options_.empty() || !menu_ || !IsActiveAndEnabled() || !IsInteractable()) return;
  const Canvas* canvas = Canvas::Of(*object);
  if (!canvas) return;
  SceneObject& menu = SceneObject::Copy(*menu_, &*canvas->Root().object);
  opened_ = menu.Get<DropdownMenu>();
  if (opened_) opened_->Show(*this);
  UpdateState();
}

void AnyDropdown::Close() {
  if (!opened_) return;
  opened_->object->Destroy();
  opened_->object->SetActive(false);
  opened_ = nullptr;
  // The focus may be on a row that goes away with the menu, so it returns to the dropdown.
  if (auto* events = EventSystem::Current()) events->Select(object.Get());
  UpdateState();
}
void AnyDropdown::Choose(int index) {
  // Closed first, so that listeners of OnValueChanged find the menu gone already.
  Close();
  if (Change(index) || tellsEachChoice) OnValueChanged(index_);
}
void AnyDropdown::OnDisable() {
  Close();
  Control::OnDisable();
}

void DropdownMenu::Show(AnyDropdown& owner) {
  owner_ = &owner;
  if (auto* layer = object->Get<Canvas>()) {
    layer->sortingOrder = layer->sortingOrder + Canvas::Of(*owner.object)->sortingOrder;
  }
  float height = 0;
  DropdownRow* chosen = nullptr;
  for (int i = 0; i < static_cast<int>(owner.Options().size()); ++i) {
    SceneObject& copy = SceneObject::Copy(*row, &*rows->content->object);
    auto& option = *Ref(copy.Get<DropdownRow>());
    if (option.label) option.label->SetText(owner.Options()[static_cast<size_t>(i)]);
    option.isChosen = i == owner.Index();
    // IsSelected of a row reads isChosen, so this has to follow the line above.
    option.UpdateState();
    if (option.isChosen) chosen = &option;
    option.OnClick.Connect(&owner, [&owner, i] { owner.Choose(i); });
    copy.GetRect()->SetAnchoredPosition({0, -height});
    height += copy.GetRect()->Height();
  }
  rows->content->SetHeight(height);
  // Needs the content's height from the line above, and has to come before Reveal, which depends
  // on the size of the panel.
  PlacePanel();
  if (!chosen) return;
  rows->Reveal(*chosen->object->GetRect());
  if (auto* events = EventSystem::Current()) events->Select(&*chosen->object);
}

// Below its owner, or above if there is more room; as wide as it, and inside the window.
void DropdownMenu::PlacePanel() {
  // A change of the rectangle can call this before Show has set the owner.
  if (!owner_) return;
  constexpr float gap = 4, margin = 8;
  const RectTransform& beside = *owner_->object->GetRect();
  // Where the view is stretched over the panel, its size delta is minus the space around it: 200
  // of content with a delta of -16 ask for a panel of 216.
  const float height = rows->content->Height() - rows->object->GetRect()->SizeDelta().y;
  const RectTransform& area = *object->GetRect();
  const auto corners = beside.WorldCorners();
  const Vec3 low = area.PointFromWorld(corners[0]), high = area.PointFromWorld(corners[2]);
  const Rect window = area.LocalRect();
  // In a window from 0 to 600 with the owner from 200 to 240, below is 200 - 4 - 0 - 8 = 188 and
  // above is 600 - 8 - 240 - 4 = 348. A menu 150 high goes below, one of 300 above.
  const float below = low.y - gap - window.y - margin, above = window.Top() - margin - high.y - gap;
  const bool isBelow = height <= below || below >= above;
  panel->SetAnchorMin({0, 0});
  panel->SetAnchorMax({0, 0});
  panel->SetPivot({0, isBelow ? 1 : 0});
  panel->SetSizeDelta({high.x - low.x, std::min(height, isBelow ? below : above)});
  panel->SetAnchoredPosition({low.x - window.x, (isBelow ? low.y - gap : high.y + gap) - window.y});
}

void DropdownMenu::OnPointerClick(const PointerEvent&) {
  if (owner_) owner_->Close();
}

void DropdownMenu::OnFrame() {
  if (!owner_) return;
  // The arrows choose, also in a menu that a pointer has opened.
  if (auto* events = EventSystem::Current(); input.WentDown(Key::Up) || input.WentDown(Key::Down)) {
    SceneObject* selected = events ? events->Selected() : nullptr;
    // Show has merely selected the row; Focus also notes that the keys are in use.
    if (auto* option = selected ? selected->Get<DropdownRow>() : nullptr) events->Focus(*option);
  }
  if (!input.WentDown(Key::Escape)) return;
  input.Use(Key::Escape);
  owner_->Close();
}

#include "shell/small_menus.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "engine/ui/screen_points.h"
#include "interface/screen/safe_area.h"
#include "kit/core/app_state.h"

void MenuLayer::OnCreate() {
  if (toggle) ListenForLife<&MenuLayer::OnToggled>(toggle->OnValueChanged);
}
// Not those on the toggle itself: a double click would open the menu and close it.
bool MenuLayer::LetsThrough(Vec2 screenPosition) const {
  return toggle && beside && ContainsScreenPoint(*beside, screenPosition) &&
         !ContainsScreenPoint(*toggle->object->GetRect(), screenPosition);
}
void MenuLayer::OnToggled(bool on) { object->SetActive(on); }

void MenuLayer::Close() {
  if (toggle) toggle->SetOn(false);
  object->SetActive(false);
}

void MenuLayer::OnLateFrame() {
  constexpr float margin = 12, gap = 8, leastHeight = 300;
  // Undo can take away the bar that it belongs to, and another finger begin a quiz or a drawing.
  const bool isTaken = appState.quizIsRunning || appState.drawingModeIsOn;
  if (isTaken || (beside && !beside->object->IsActive())) return Close();
  const RectTransform& window = *object->GetRect();
  const Vec4 covered = UnsafeMargins(Canvas::Of(*object)) + margin;
  Vec2 low(covered.x, covered.y), high = window.Size() - Vec2(covered.z, covered.w);
  if (beside) {
    const auto corners = beside->WorldCorners();
    const Rect own = window.LocalRect();
    const auto placeOf = [&](Vec3 corner) {
      return Vec2(window.PointFromWorld(corner)) - Vec2(own.x, own.y);
    };
    const Vec2 upperLeft = placeOf(corners[1]);
    if (place == MenuPlace::Left) {
      const bool liesFlat = beside->Width() > beside->Height();  // then it stands below
      high = liesFlat ? placeOf(corners[3]) - Vec2(0, gap) : upperLeft - Vec2(gap, 0);
    }
    if (place == MenuPlace::Above) {
      // In a low window it covers what it belongs to.
      low = high.y - upperLeft.y < leastHeight ? placeOf(corners[0]) : upperLeft + Vec2(0, gap);
      high.x = placeOf(corners[2]).x;
    }
    if (place == MenuPlace::Over) {
      low.x = upperLeft.x;
      high.y = upperLeft.y;
    }
    if (place == MenuPlace::Near) {
      const float height = Layout::PreferredSize(*card, high.x - low.x).y;
      const float below = placeOf(corners[0]).y - gap - height, above = upperLeft.y + gap;
      low.x = std::max(low.x, upperLeft.x);
      if (below >= low.y || above + height <= high.y) {
        low.y = below >= low.y ? below : above;
        high.y = low.y + height;
      }
    }
  }
  area->SetAnchorMin(Vec2(0));
  area->SetAnchorMax(Vec2(0));
  area->SetPivot(Vec2(0));
  area->SetAnchoredPosition(low);
  area->SetSizeDelta(high - low);
}

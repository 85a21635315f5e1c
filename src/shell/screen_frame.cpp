#include "shell/screen_frame.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "body/selection/selection_manager.h"
#include "engine/system/screen.h"
#include "interface/screen/safe_area.h"

namespace {

// Units of the interface.
constexpr float margin = 12, wideMargin = 16, gap = 12;  // wide: in landscape
constexpr float corner = 20;                             // radius of the panel's
constexpr float roomForFlatPill = 110;  // with less between the bars, it covers the selected point
constexpr float shadowReach = 24;
constexpr float visibilityMost = 480;                    // in a high window
constexpr float visibilityLeast = 280, besideFeet = 40;  // from the middle of a low window

constexpr float gripHeight = 4;  // above the rows of the head; a panel at the side has none
constexpr float sheetEdge = 8;   // free below the sheet
constexpr float sheetShare = 0.49f, leastSheet = 360;  // of the window, at level 1
constexpr float aboveSheet = 128;                      // at level 2
constexpr float roomForPoint = 64;  // between top bar and options, which level 1 leaves free
constexpr float leastPart = 160;    // unless less than this would remain for tabs and page

constexpr float viewForBars = 730, barShare = 0.15f;      // from this height on, bars hide no edge
constexpr float viewForLabels = 420, labelShare = 0.25f;  // the same for a model's labels

constexpr float leastEnlargedSide = 480, mostEnlargedSide = 680;
constexpr float besideEnlargedSide = 500;
constexpr float cardWidth = 376;
constexpr float legShare = 0.11f;  // of the window's height: from the body's middle past a leg
constexpr float viewerBar = 44;    // below a model
constexpr float handleWidth = 24, gripWidth = 20, gripTabHeight = 64;
constexpr float handleInside = 12;  // the panel; the rest reaches over its edge

constexpr float narrowTopBar = 192;       // with an icon for the search
constexpr float roomForWideTopBar = 900;  // of the window
constexpr float roomForPillBeside = 484;  // of the view
constexpr float roomForOpenerWord = 370;  // in the selection bar

constexpr float sideMenuWidth = 480;
constexpr float roomForSideMenu = 640;  // of a high window, or it is filled

constexpr float railWidth = 80, tabBarHeight = 64;
constexpr Vec2 railTab{64, 60};
constexpr Vec2 pill{46, 28};  // behind the icon of a tab in a bar
constexpr float pillTop = 7.5f, besidePill = 2;
constexpr float shortRailTab = 44, roomForTabWords = 560;
constexpr float tabForWord = 48, tabForLargeWord = 56;  // widths in a bar
constexpr float railTop = 72, railGap = 4;
constexpr float pagePadding = 4;  // more beside the rail

constexpr float unlimited = std::numeric_limits<float>::infinity();

void Show(const Ref<RectTransform>& rect, bool visible) { rect->object->SetActive(visible); }

// With the gap before it.
float WidthOfWord(const Label& word) {
  return Ref(word.object->Parent()->Get<Stack>())->spacing + word.PreferredWidth();
}

}  // namespace

void Place(RectTransform& rect, const Rect& place) {
  rect.SetAnchorMin(Vec2(0));
  rect.SetAnchorMax(Vec2(0));
  rect.SetPivot(Vec2(0));
  rect.SetAnchoredPosition({place.x, place.y});
  rect.SetSizeDelta(place.Size());
}

void Place(RectTransform& rect, float pivot, Vec2 corner) {
  rect.SetAnchorMin(Vec2(0));
  rect.SetAnchorMax(Vec2(0));
  rect.SetPivot({pivot, 0});
  rect.SetAnchoredPosition(corner);
}

void ScreenFrame::OnCreate() {
  for (Bar* bar : {&topBar, &visibilityBar, &selectionOptions, &selectionBar}) bar->KeepSize();
}

void ScreenFrame::OnLateFrame() {
  // Turned upside down, a device covers other edges of the same window.
  const Vec4 covered = UnsafeMargins(Canvas::Of(*object));
  const bool isCoveredAsBefore = std::exchange(covered_, covered) == covered;
  if (std::exchange(arrangedFor_, pictureChanges) == pictureChanges && isCoveredAsBefore) return;
  window_ = object->GetRect()->Size();
  const bool isLandscape = window_.x > window_.y;
  for (const Bar* bar : {&topBar, &visibilityBar, &selectionOptions, &selectionBar, &sideMenu}) {
    Show(bar->rect, (bar == &topBar ? Out(topBar) : bar->out->Share()) > 0);
  }
  // One tap can close the menu and end the selection. The pages that it covered then stay away.
  const bool hasPages = panel->object->IsActiveSelf() || SelectionManager::Get().GotSelection();
  Show(panel, hasPages && opened->Share() > 0 && present->Share() > 0);
  opener->SetActive(opened->Share() == 0);
  sheetHandle->SetActive(!isLandscape);
  openerWord->SetActive(window_.x >= roomForOpenerWord);
  isLandscape ? ArrangeLandscape() : ArrangePortrait();
}

void ScreenFrame::HideWhatHasNoRoom(float share) const {
  const float hidden = std::clamp(share, 0.f, 1.f);
  for (const auto& group : goneWhenEnlarged) {
    group->SetAlpha(1 - hidden);
    group->object->SetActive(hidden < 1);
  }
}

void ScreenFrame::Measure(Vec2 part, Vec2 atLevel1, Vec2 atLevel2) const {
  Place(*resizedPart, {0, 0, part.x, part.y});
  Place(*partAtLevel1, {0, 0, atLevel1.x, atLevel1.y});
  Place(*partAtLevel2, {0, 0, atLevel2.x, atLevel2.y});
}

void ScreenFrame::PadPages(float left, float right) const {
  for (const auto& page : pages) {
    page->SetOffsetMin({left, page->OffsetMin().y});
    page->SetOffsetMax({-right, page->OffsetMax().y});
  }
}

// The panel is a sheet that rises from below.
void ScreenFrame::ArrangePortrait() {
  PadPages(0, 0);
  HideWhatHasNoRoom(2 * enlarged->Share());
  const float width = window_.x, top = window_.y - covered_.w;
  const float left = covered_.x + margin, right = width - covered_.z - margin;
  const float headHeight = selectionBar.size.y;
  const float fixed = headHeight + sheetEdge + covered_.y;  // of the sheet's height
  const float most = top - aboveSheet - fixed;
  const float barHeight = topBar.size.y, optionsHeight = selectionOptions.size.y;
  const float belowPoint = top - margin - barHeight - optionsHeight - roomForPoint - gap - fixed;
  const float normal = std::min({most, std::max(leastSheet, sheetShare * window_.y) - fixed,
                                 std::max(leastPart, belowPoint)});
  const float part = normal * opened->Share() + (most - normal) * enlarged->Share();
  Measure({width, part}, {width, normal}, {width, most});

  const float sheet = (fixed + part) * Out(selectionBar);
  Show(surface, sheet > 0);
  Show(card, false);
  Show(sideHandle, false);
  Place(*surface, {0, -corner, width, sheet + corner});
  const float column = std::min(width, widestSheet), beside = (width - column) / 2;
  Place(*selectionBar.rect, {beside, sheet - headHeight, column, headHeight});
  const float content = std::max(part, normal);  // while it opens, it doesn't change its size
  Place(*panel, {beside, sheet - headHeight - content, column, content});

  const float barTop = Interpolate(window_.y + barHeight + shadowReach, top - margin, Out(topBar));
  Place(*topBar.rect, {left, barTop - barHeight, right - left, barHeight});
  const Vec2 pillCorner(right, top - margin - barHeight - gap);
  const float aboveOptions = pillCorner.y - optionsHeight - gap;
  const float atLevel1 = aboveOptions - fixed - normal;
  const Vec2 upright = PillSize();
  if (atLevel1 >= std::min(upright.y, roomForFlatPill)) {
    PlaceViewPill(pillCorner, std::max(atLevel1, aboveOptions - sheet) < upright.y);
  } else {
    const float gone = opened->Share() * present->Share();
    PlaceViewPill({Interpolate(right, width + upright.x + shadowReach, gone), pillCorner.y}, false);
  }
  const float visibility = std::min(visibilityMost, right - left);
  const float low = covered_.y + margin, visibilityHeight = visibilityBar.size.y;
  Place(*visibilityBar.rect,
        {(left + right - visibility) / 2,
         low - (1 - visibilityBar.out->Share()) * (low + visibilityHeight + corner), visibility,
         visibilityHeight});
  const float sunk = (1 - Out(selectionOptions)) * (gap + optionsHeight + corner);
  Place(*selectionOptions.rect, 0, {left, sheet + gap - sunk});
  ShowOptionWords(right - left);

  const bool isMenuAtSide = width >= roomForSideMenu;
  const float menu = isMenuAtSide ? sideMenuWidth + covered_.x : width;
  PlaceSideMenu(menu);
  const float below = std::max(0.f, sheet - corner);  // it goes on behind the round corners
  // What stands at the edges of a view leaves room for the bars, but shrinks with the view.
  const float lacking = std::max(0.f, barShare * (viewForBars - (top - below)));
  // The options stand above those corners, and the selected point midway between them and the top
  // bar.
  const Vec2 bars(lacking + corner * Out(selectionOptions), lacking);
  // The labels of a model keep their width in a narrow window, so the model gives way.
  const float aside = std::max(0.f, labelShare * (viewForLabels - width)) * fullScreen->Share();
  const float viewLeft = isMenuAtSide ? menu * sideMenu.out->Share() : 0;
  ShowView({viewLeft, below, width - viewLeft, window_.y - below}, bars * (1 - enlarged->Share()),
           aside);
}

// The panel comes from the left.
void ScreenFrame::ArrangeLandscape() {
  PadPages(pagePadding, handleInside);
  const float normal = std::min(selectionBar.size.x, window_.x);
  const float most = std::min(
      window_.x, std::clamp(window_.x - besideEnlargedSide, leastEnlargedSide, mostEnlargedSide));
  const float part = normal * opened->Share() + (most - normal) * enlarged->Share();
  Measure({part, window_.y}, {normal, window_.y}, {most, window_.y});

  const float edge = (part + covered_.x * opened->Share()) * present->Share();
  PlaceSidePanel(edge, std::max(part, normal));
  PlaceSideHandle(edge);
  const float menu = std::min(window_.x, sideMenuWidth + covered_.x);
  PlaceSideMenu(menu);
  const float left = std::max(edge, menu * sideMenu.out->Share());
  PlaceWideBars(left);
  // A model stands above the bar of its viewer.
  const float lacking = std::max(viewerBar, barShare * (viewForBars - window_.y));
  ShowView({left, 0, window_.x - left, window_.y}, {lacking * fullScreen->Share(), 0}, 0,
           BesideCard());
}

// That of the head without its grip, and the edge below a sheet.
float ScreenFrame::CardHeight() const { return selectionBar.size.y - gripHeight + sheetEdge; }

// How far right the body's middle has to be for the card to leave its legs free. Where the view
// pill leaves no room for both, the trunk comes first.
float ScreenFrame::BesideCard() const {
  const float card = covered_.x + wideMargin + cardWidth;
  const float pill = window_.x - covered_.z - wideMargin - PillSize().x;
  const float legs = legShare * window_.y;
  return std::min(card + legs, pill - legs) * Out(selectionBar) * (1 - opened->Share());
}

// While the panel is closed, its head is a card of its own. It changes over when the panel is half
// out.
void ScreenFrame::PlaceSidePanel(float edge, float width) const {
  const float headHeight = selectionBar.size.y;
  const float left = edge - width, headLow = window_.y - covered_.w + gripHeight - headHeight;
  Show(surface, edge > 0);
  Place(*surface, {left - covered_.x - corner, 0, width + covered_.x + corner, window_.y});
  Place(*panel, {left, covered_.y, width, headLow - covered_.y});

  const float alone = std::max(0.f, 1 - 2 * opened->Share()) * Out(selectionBar);
  const float low = covered_.y + wideMargin, cardHeight = CardHeight();
  const Rect place{covered_.x + wideMargin, low - (1 - alone) * (low + cardHeight + corner),
                   cardWidth, cardHeight};
  Show(card, alone > 0);
  Place(*card, place);
  Place(*selectionBar.rect,
        alone > 0 ? Rect{place.x, place.Top() + gripHeight - headHeight, cardWidth, headHeight}
                  : Rect{left, headLow, width, headHeight});
}

void ScreenFrame::PlaceSideHandle(float edge) const {
  const bool isClosed = edge <= 0;
  Show(sideHandle, Out(selectionBar) > 0);
  sideGrip->SetActive(isClosed);
  Place(*sideHandle, isClosed ? Rect{Interpolate(-gripWidth, covered_.x, Out(selectionBar)),
                                     (window_.y - gripTabHeight) / 2,
                                     gripWidth + handleWidth - handleInside, gripTabHeight}
                              : Rect{edge - handleInside, 0, handleWidth, window_.y});
}

// In what is left of the window.
void ScreenFrame::PlaceWideBars(float viewLeft) const {
  const float left = std::max(viewLeft, covered_.x) + wideMargin;
  const float right = window_.x - covered_.z - wideMargin;
  const float top = window_.y - covered_.w - wideMargin, low = covered_.y + wideMargin;
  const float room = right - left;
  HideWhatHasNoRoom((narrowTopBar - room) / gap);

  const bool isNarrow = window_.x - covered_.x - covered_.z < roomForWideTopBar;
  const float barWidth = std::min(isNarrow ? narrowTopBar : topBar.size.x, room);
  const float barHeight = topBar.size.y;
  const float barTop = Interpolate(window_.y + barHeight + shadowReach, top, Out(topBar));
  Place(*topBar.rect, {left, barTop - barHeight, barWidth, barHeight});
  const bool isPillBeside = isNarrow ? room >= narrowTopBar + gap + PillSize().x
                                     : window_.x - viewLeft >= roomForPillBeside;
  const float pillTop = isPillBeside ? top : top - barHeight - wideMargin;
  PlaceViewPill({right, pillTop}, false);

  const float visibilityHeight = visibilityBar.size.y;
  const float visibilitySunk = (1 - visibilityBar.out->Share()) * (low + visibilityHeight + corner);
  const float beside = (left + right) / 2 - besideFeet - left;
  const float visibility = std::min(std::max(beside, visibilityLeast), visibilityBar.size.x);
  Place(*visibilityBar.rect, {left, low - visibilitySunk, visibility, visibilityHeight});
  const float besideCard = room - (opened->Share() > 0 ? 0 : cardWidth + gap);
  ShowOptionWords(besideCard);
  const float optionsHeight = selectionOptions.size.y;
  if (opened->Share() == 0 && besideCard < WidthWithoutWords()) {  // they stand on the card
    const float above = low + CardHeight() + gap;
    Place(*selectionOptions.rect, 0,
          {covered_.x + gripWidth + gap,
           Interpolate(-optionsHeight - corner, above, Out(selectionOptions))});
  } else {
    const float optionsSunk = (1 - Out(selectionOptions)) * (low + optionsHeight + corner);
    Place(*selectionOptions.rect, 1, {right, low - optionsSunk});
  }
}

Vec2 ScreenFrame::PillSize() const {
  const Vec2 size = viewButtons->ContentSize(unlimited);
  return viewButtons->vertical ? size : Vec2(size.y, size.x);
}

void ScreenFrame::PlaceViewPill(Vec2 upperRight, bool liesFlat) const {
  const Vec2 upright = PillSize(), size = liesFlat ? Vec2(upright.y, upright.x) : upright;
  viewButtons->vertical = !liesFlat;
  float aside = 0;
  for (const auto& mode : modes) aside = std::max(aside, mode->Share());
  const float left = Interpolate(upperRight.x - size.x, window_.x + shadowReach, aside);
  Place(*viewPill, {left, upperRight.y - size.y, size.x, size.y});
  Show(viewPill, aside < 1);
}

float ScreenFrame::WidthWithoutWords() const {
  float width = options->ContentSize(unlimited).x;
  for (const auto& word : optionWords) {
    if (word->object->IsActiveSelf()) width -= WidthOfWord(*word);
  }
  return width;
}

void ScreenFrame::ShowOptionWords(float room) const {
  float needed = WidthWithoutWords();
  for (const auto& word : optionWords) needed += WidthOfWord(*word);
  // While the bar is away they are shown, since only then they follow the language.
  const bool areShown = needed <= room || Out(selectionOptions) == 0;
  for (const auto& word : optionWords) word->object->SetActive(areShown);
}

void ScreenFrame::PlaceSideMenu(float width) const {
  Place(*sideMenu.rect, {(sideMenu.out->Share() - 1) * width, 0, width, window_.y});
}

void ScreenFrame::ShowView(const Rect& view, Vec2 bars, float beside, float leastMiddle) const {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  const bool isPoint = part && part->visibilityTag == "acupoint" && part->IsActiveAndEnabled();
  camera->selectedPlace =
      isPoint ? std::optional(part->object->GetTransform().Position()) : std::nullopt;
  camera->cam->viewport =
      Rect{view.x / window_.x, view.y / window_.y, view.width / window_.x, view.height / window_.y};
  const Vec4 inside = glm::max(covered_, coveredByMode) -
                      Vec4(view.x, view.y, window_.x - view.Right(), window_.y - view.Top());
  Vec4 covered = glm::max(inside, Vec4(0)) + Vec4(beside, bars.x, beside, bars.y);
  const float middle = view.Center().x + (covered.x - covered.z) / 2;
  const float aside = isPoint ? 0 : std::max(0.f, leastMiddle - middle);
  covered += Vec4(2 * aside, std::min(aside, corner), 0, 0);  // the feet are above the options
  camera->covered = covered / Vec4(window_, window_);
}

void SideMenuFrame::OnRectChanged() {
  const RectTransform& rect = *object->GetRect();
  const Vec2 size = rect.Size();
  const Vec4 covered = UnsafeMargins(Canvas::Of(*object));
  const bool isAtSide = screen.width > screen.height || size.x < rect.ParentRect()->Width();
  const float top = size.y - covered.w;
  const Vec2 exit = exitButton->Size();
  // Only the corners inside the window are round.
  Place(*surface, {-corner, 0, size.x + (isAtSide ? 1 : 2) * corner, size.y});
  Show(rail, isAtSide);
  Show(line, !isAtSide);
  if (isAtSide) {
    const float left = covered.x + railWidth;
    Place(*rail, {0, 0, left, size.y});
    Place(*tabs, {covered.x, covered.y, railWidth, top - railTop - covered.y});
    Place(*pages,
          {left + pagePadding, covered.y, size.x - left - 2 * pagePadding, top - covered.y});
    Place(*exitButton, 0, {covered.x + (railWidth - exit.x) / 2, top - 12 - exit.y});
  } else {
    const float bar = tabBarHeight + covered.y;
    Place(*line, {0, bar, size.x, 1});
    Place(*tabs, {0, covered.y, size.x, tabBarHeight});
    Place(*pages, {0, bar, size.x, top - bar});
    Place(*exitButton, 0, Vec2(size.x - 4, top - 10) - exit);
  }
  ArrangeTabs(isAtSide);
}

void SideMenuFrame::OnLateFrame() {
  if (ShownTabs() != arrangedTabs_) OnRectChanged();
}

std::vector<MenuTab*> SideMenuFrame::ShownTabs() const {
  auto shown = tabs->object->GetInChildren<MenuTab>();
  std::erase_if(shown, [](const MenuTab* tab) { return !tab->object->IsActiveSelf(); });
  return shown;
}

void SideMenuFrame::ArrangeTabs(bool isColumn) {
  const auto& shown = arrangedTabs_ = ShownTabs();
  const Vec2 room = tabs->Size();
  const float share = (isColumn ? room.y : room.x) / static_cast<float>(shown.size());
  const bool hasWords =
      isColumn ? object->GetRect()->Height() >= roomForTabWords : share >= tabForWord;
  // In a low window the gaps give way first and then the tabs, so that none is out of reach.
  const float wanted = hasWords ? railTab.y : shortRailTab;
  const float step = isColumn ? std::min(share, wanted + railGap) : share;
  const Vec2 size = isColumn ? Vec2(railTab.x, std::min(step, wanted)) : Vec2(share, room.y);
  const float besideFill = std::max(besidePill, (size.x - pill.x) / 2);
  const float aboveFill = hasWords ? pillTop : (size.y - pill.y) / 2;
  float at = 0;
  for (const MenuTab* tab : shown) {
    tab->word->object->SetActive(hasWords);
    tab->word->SetFontSize(size.x < tabForLargeWord ? 9.5f : 11);
    tab->fill->SetOffsetMin(isColumn ? Vec2(0) : Vec2(besideFill, size.y - aboveFill - pill.y));
    tab->fill->SetOffsetMax(isColumn ? Vec2(0) : Vec2(-besideFill, -aboveFill));
    const Vec2 corner = isColumn ? Vec2((room.x - size.x) / 2, room.y - at - size.y) : Vec2(at, 0);
    Place(*tab->object->GetRect(), {corner.x, corner.y, size.x, size.y});
    at += step;
  }
}

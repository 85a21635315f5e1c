#pragma once
#include <optional>
#include <vector>

#include "body/camera/navigation.h"
#include "engine/core/redraw.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "kit/tweens/property_tweens.h"

// What stands on a sheet in a high window is no wider, or its lines would be hard to read. The
// surface goes on to the edges.
constexpr float widestSheet = 640;

// From the lower left corner of the parent.
void Place(RectTransform& rect, const Rect& place);
// The lower left (0) or right (1) corner of something that knows its size.
void Place(RectTransform& rect, float pivot, Vec2 corner);

// How far something is out, from 0 to 1, for whoever places it.
class TweenShare : public FloatEnds {
 public:
  TweenShare() { alwayTweenFromCurrentValue = true; }
  float Share() const { return share_; }

 protected:
  float GetCurrent() override { return share_; }
  void SetValue(const float& share) override {
    share_ = share;
    RequestDraw();
  }

 private:
  float share_ = 0;
};

// Places the body's view, the information panel, the bars around them and the side menu, by the
// form of the window and by how far each is out. What is not out at all is inactive. Bars have the
// sizes of their scene data, unless they have to fit into less. Its own object fills the canvas.
class ScreenFrame : public Component {
 public:
  static constexpr int order = -200;  // the camera follows in the same frame
  FIELDS(Component, topBar, visibilityBar, selectionOptions, options, optionWords, selectionBar,
         viewPill, viewButtons, goneWhenEnlarged, panel, pages, surface, card, opened, enlarged,
         present, opener, openerWord, sheetHandle, sideHandle, sideGrip, resizedPart, partAtLevel1,
         partAtLevel2, sideMenu, camera, modes, fullScreen)

  struct Bar {
    Ref<RectTransform> rect;
    Ref<TweenShare> out;
    RECORD_FIELDS(rect, out)
    void KeepSize() { size = rect->SizeDelta(); }  // before anybody changes it
    Vec2 size{0};
  };
  Bar topBar, visibilityBar;
  Bar selectionOptions;  // as wide as the options in it
  Ref<Stack> options;
  std::vector<Ref<Label>> optionWords;  // beside their icons, if they fit
  Bar selectionBar;                     // the head of the panel, as wide as one at the side
  Ref<RectTransform> viewPill;          // as large as its buttons
  Ref<Stack> viewButtons;
  std::vector<Ref<CanvasGroup>> goneWhenEnlarged;  // what a large panel may leave no room for

  // The panel without its head, the surface behind both, and another one behind the head while that
  // stands alone in a wide window.
  Ref<RectTransform> panel, surface, card;
  std::vector<Ref<RectTransform>> pages;  // of the panel, beside the handle at its side
  Ref<TweenShare> opened, enlarged;       // levels 1 and 2
  Ref<TweenShare> present;                // it isn't aside
  Ref<SceneObject> opener, openerWord;    // shown while it is closed
  Ref<SceneObject> sheetHandle;           // in a high window; else the next one
  Ref<RectTransform> sideHandle;
  Ref<SceneObject> sideGrip;  // of the handle while nothing else of the panel can be seen
  // Only measured: what the handles resize, and how large it is at the two levels.
  Ref<RectTransform> resizedPart, partAtLevel1, partAtLevel2;

  Bar sideMenu;
  Ref<CamNavigation> camera;  // its camera draws into what they leave of the window

  std::vector<Ref<TweenShare>> modes;  // that take the screen over: the view pill leaves
  Ref<TweenShare> fullScreen;          // one of them
  Vec4 coveredByMode{0};               // left, bottom, right, top: the camera aims between

  void OnCreate() override;
  void OnLateFrame() override;

 private:
  float Out(const Bar& bar) const { return bar.out->Share() * present->Share(); }
  void HideWhatHasNoRoom(float share) const;
  void ArrangePortrait();
  void ArrangeLandscape();
  void Measure(Vec2 part, Vec2 atLevel1, Vec2 atLevel2) const;
  void PadPages(float left, float right) const;
  void PlaceSidePanel(float edge, float width) const;  // edge: how far it reaches into the window
  void PlaceSideHandle(float edge) const;
  void PlaceWideBars(float viewLeft) const;
  float CardHeight() const;
  float BesideCard() const;
  Vec2 PillSize() const;  // upright
  void PlaceViewPill(Vec2 upperRight, bool liesFlat) const;
  float WidthWithoutWords() const;  // of the options
  void ShowOptionWords(float room) const;
  void PlaceSideMenu(float width) const;
  // Bars: how far they reach in, below and above. As much as "beside" stays free left and right.
  // Unless a point is selected, the body's middle stands no further left than "leastMiddle".
  void ShowView(const Rect& view, Vec2 bars, float beside = 0, float leastMiddle = 0) const;

  std::optional<uint64_t> arrangedFor_;  // of all changes of the picture, the last
  Vec2 window_{0};
  Vec4 covered_{0};  // by the device: left, bottom, right, top
};

// A tab of the side menu.
class MenuTab : public Component {
 public:
  FIELDS(Component, fill, word)
  Ref<RectTransform> fill;  // behind its icon while it is chosen
  Ref<Label> word;
};

// Places what the side menu consists of: the tabs below the pages or, in a wide window, left of
// them.
class SideMenuFrame : public Component {
 public:
  FIELDS(Component, surface, tabs, pages, exitButton, rail, line)
  Ref<RectTransform> surface;
  Ref<RectTransform> tabs;  // each a MenuTab
  Ref<RectTransform> pages, exitButton;
  Ref<RectTransform> rail;  // behind tabs at the side
  Ref<RectTransform> line;  // above tabs at the bottom

  void OnRectChanged() override;
  void OnLateFrame() override;  // tabs come and go with what the server offers

 private:
  std::vector<MenuTab*> ShownTabs() const;
  void ArrangeTabs(bool isColumn);

  std::vector<MenuTab*> arrangedTabs_;  // only compared
};

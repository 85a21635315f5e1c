#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/ui/pointer_events.h"
#include "engine/ui/row_heights.h"
#include "engine/ui/scroll_view.h"

// What a list view keeps with each of its row objects.
class ListRow : public Component {
 public:
  bool wired = false;  // for whoever connects to a row once in its life; it survives another use
  int index = -1;
  std::string templateName;
};

// A list of any length in a scroll view. Rows are made from templates for the visible range alone
// and used again; each has its own height.
class ListView : public Component {
 public:
  static constexpr int order = 100;  // after the scroll view has moved
  FIELDS(Component, rowTemplates, scrollView, spacing)
  std::vector<Ref<SceneObject>> rowTemplates;
  OwnRef<ScrollView> scrollView;
  float spacing = 0;

  // Makes the row for an index with NewRow and fills it; nothing if there is none.
  using Provider = std::function<ListRow*(ListView& list, int index)>;
  // The rows of a former provider are thrown away, since they are wired to it.
  void Start(int count, Provider provider);
  Ref<Object> owner;  // who has started it, where several take turns

  int Count() const { return heights_.Count(); }
  void SetCount(int count, bool toFirstRow);
  // Ask for every shown row again.
  void Reset(bool toFirstRow) { SetCount(Count(), toFirstRow); }
  void Refresh();
  void MoveTo(int index, float fromTop = 0);
  void RowSizeChanged(int index);

  ListRow* NewRow(const std::string& templateName);
  ListRow* ShownRow(int index) const;

  void OnLateFrame() override { Update(); }
  void OnRectChanged() override { Update(); }

 private:
  float ScrolledBy() const;
  void ScrollTo(float place);
  float WindowHeight() const;
  float GuessedHeight() const;
  void Update();
  void Show(int index);
  void KeepOnly(int first, int end);
  void Measure(int index);
  void PutAway(ListRow& row);
  void PutAllAway();
  void Resize();

  Provider provider_;
  RowHeights heights_;  // with the spacing
  std::map<int, Ref<ListRow>> shown_;
  std::vector<Ref<ListRow>> spare_;
  float filledWidth_ = 0;
  bool isUpdating_ = false;
};

#pragma once
#include <optional>
#include <string>
#include <utility>

#include "engine/core/task.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/scroll_view.h"
#include "interface/layout/layout_pass.h"
#include "kit/tweens/tweenable.h"

enum class PageDataRequestStatus { Success, Empty, Cancelled, Error };

// Whether loading waits until the page has moved in.
enum class PageTweeningLoadingState { always, onlyIfNotYetGotten, never };
ENUMERATORS(PageTweeningLoadingState, "always", "onlyIfNotYetGotten", "never");

class PageDisplayer;

// Beside a page: moves its content below another parent while it is active.
class Reparent_pageDisplayerOption : public Component {
 public:
  FIELDS(Component, deactivatedParent, activatedParent)
  Ref<SceneObject> deactivatedParent, activatedParent;

  void Setup(PageDisplayer* pageDisplayer) { associatedPageDisplayer_ = pageDisplayer; }
  void ParentToActivated() const;
  void ParentToInActive() const;

 private:
  SceneObject* Page() const;  // nothing unless all is set
  Ref<PageDisplayer> associatedPageDisplayer_;
};

// A part of the interface whose content is loaded each time that it is shown. It shows one of four
// objects: while it loads, when it has, when there is nothing, when it failed. A new display
// replaces the one before, which then changes nothing any more. A class for a page says what it
// loads; most do so through DataPageDisplayer.
class PageDisplayer : public Component {
 public:
  FIELDS(Component, tweenAndDisplayEvent, displayEvent, refreshEvent, deactivateEvent, conditional,
         setLayout, scrollRect, displayPage, showOnLoading, showOnSucces, showOnError,
         showOnEmptyOrNull, tweener, tweeners, loadPageDuringTweening)
  OPERATIONS(Component, Display, Refresh, TweenAndDisplay, ActivatePage, DeActivatePage,
             TweenInVoid, TweenOutVoid, SetLoadingState, Cancel)
  Ref<MonoEvent> tweenAndDisplayEvent, displayEvent, refreshEvent, deactivateEvent;
  Ref<MonoConditional> conditional;  // nothing is displayed while it says no
  Ref<LayoutSetter> setLayout;       // after each load
  Ref<ScrollView> scrollRect;        // starts at its top
  Ref<SceneObject> displayPage;      // all of the content
  Ref<SceneObject> showOnLoading, showOnSucces, showOnError, showOnEmptyOrNull;
  Ref<TweenableBase> tweener;                // for classes of pages that move by themselves
  std::vector<Ref<TweenableBase>> tweeners;  // that move the page in
  PageTweeningLoadingState loadPageDuringTweening = PageTweeningLoadingState::always;

  Event<PageDisplayer*> OnStartLoadingData;

  void Display() { LoadAndDisplayData(CancelAndRenewToken(), false).Forget(); }
  void Refresh() { LoadAndDisplayData(CancelAndRenewToken(), true).Forget(); }  // loads in any case
  void TweenAndDisplay();
  void TweenInVoid();
  void TweenOutVoid();

  void ActivatePage();
  void DeActivatePage();  // withdraws what still loads or waits to load
  void SetLoadingState();
  void Cancel();
  CancellationToken CancelAndRenewToken();

  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override { Cancel(); }

 protected:
  // What the page would show now has been loaded and stands on it.
  virtual bool IsAlreadyGottenSuccesfully() = 0;
  virtual Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) = 0;
  virtual Task<> LoadAndDisplayData(CancellationToken cancellationToken, bool refresh);
  // Empty counts as Cancelled here.
  virtual void PageDataRequestStatusChanges(PageDataRequestStatus /*status*/) {}
  virtual void TurnOffUIStates();

  bool pageActivated = false;

 private:
  Task<> Load(CancellationToken token, bool refresh);
  void Settle(PageDataRequestStatus status);
  void Show(const Ref<SceneObject>& state);
  bool MustWaitForTweens();
  void StopWaitingForTweens();
  void ScrollToTop() const;

  std::optional<CancellationSource> cts_;
  Ref<Reparent_pageDisplayerOption> reparentPageOption_;
};

template <class T>
struct PageDataResponse {
  PageDataResponse(PageDataRequestStatus result, T loaded = {})
      : status(result), data(std::move(loaded)) {}
  PageDataRequestStatus status;
  T data;
};

// A page that first gets its data and then builds itself from them.
template <class T>
class DataPageDisplayer : public PageDisplayer {
 protected:
  virtual Task<PageDataResponse<T>> LoadData(CancellationToken localToken) = 0;
  // Only for data that were found, and only while nobody has displayed anything else.
  virtual Task<PageDataRequestStatus> DiplayData(T data, CancellationToken localToken) = 0;

  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override {
    PageDataResponse<T> response = co_await LoadData(localToken);
    if (response.status != PageDataRequestStatus::Success) co_return response.status;
    localToken.ThrowIfCancelled();
    const auto status = co_await DiplayData(std::move(response.data), localToken);
    localToken.ThrowIfCancelled();
    co_return status;
  }
};

#pragma once
#include <memory>
#include <string>
#include <vector>

#include "contributions/contribution_rows.h"
#include "engine/ui/dropdown.h"
#include "interface/lists/list_displayers.h"
#include "interface/pages/page_loaders.h"
#include "localization/interface_localizers.h"
#include "services/catalogue/shown_by_catalogue.h"
#include "shell/information_tweening_manager.h"

// The Community page: the types with their counts, the list of one type, and the comments on one
// contribution. Reading needs no login, and each display asks the server anew.

class ShowIfThereAreContributions : public ShownByCatalogue {
  bool HasSomethingToShow() const override {
    return !PathManager::Get().contributionsApi_full.empty();
  }
};

namespace contributions {

class Page : public FormWebrequestPageDisplayer {
 protected:
  std::string GetUrl() override { return PathManager::Get().contributionsApi_full; }
  bool IsAlreadyGottenSuccesfully() override { return false; }
};

template <class Record>
class ListPage : public Page {
 public:
  using Item = std::shared_ptr<Record>;
  Event<const Item&, const std::string&, SceneObject*> OnClickedContributionItem;

  // For as long as the owner lives.
  void OnAction(const Object* owner, std::string action, std::function<void(Item)> call);

 protected:
  PageDataRequestStatus ShowList(ListView& view, const std::string& payload);

  std::vector<Item> items_;
  std::unique_ptr<ListDataDisplayer<Item>> listDisplayer_;

 private:
  void Forward(Item item, const std::string& action, SceneObject* row);
};

}  // namespace contributions

class ContributionListPageDisplayer : public contributions::ListPage<ContributionData> {
 public:
  FIELDS(PageDisplayer, informationTweeningManager, recyclingListView, noteTextNothingFound)
  Ref<InformationTweeningManager> informationTweeningManager;
  Ref<ListView> recyclingListView;
  Ref<Label> noteTextNothingFound;

  void Setup(ContributionType type, const std::string& noteText);
  void UpdateListDisplay();
  void RefreshAllShownItem() { RefreshNextFrame().Forget(); }

  // While a request runs, rows may be used again and the list may be loaded anew. So these two go
  // by the contribution's id.
  ContributionListItemDisplayer* RowOf(const ContributionData& contribution) const;  // if in sight
  void ShowFeedbackOf(const ContributionData& contribution);

  void OnEnable() override;

 protected:
  HttpForm GetForm() override;
  Task<PageDataRequestStatus> DiplayData(std::string data, CancellationToken localToken) override;

 private:
  Task<> RefreshNextFrame();

  ContributionType type_ = ContributionType::general;
};

class ContributionsPageDisplayer : public contributions::Page {
 public:
  struct DropDownContributionItem {
    ContributionType contributionType = ContributionType::general;
    LocalizeableStringValue contributionTypeName;
    LocalizeableStringValue contributionTypeNote;  // stands in the place of an empty list
    int nrOfContributions = 0;
    RECORD_FIELDS(contributionType, contributionTypeName, contributionTypeNote)
  };
  FIELDS(PageDisplayer, dropdown, dropDownContributionItems, contributionsDisplayer, emptyTitle,
         noneAtAll, noneInThisLanguage)
  Ref<Dropdown> dropdown;
  std::vector<DropDownContributionItem> dropDownContributionItems;
  Ref<ContributionListPageDisplayer> contributionsDisplayer;
  // The counts are of all languages and the list of one, so an empty list tells why it is empty.
  Ref<LocalizeLabel> emptyTitle;
  LocalizeableStringValue noneAtAll, noneInThisLanguage;

  ContributionType GetCurrentContributionType() const { return Chosen().contributionType; }
  void GetAndDisplayContributionsList();
  void SetDropDownItems();
  void SetDropDownItem(ContributionType type, int count);

  void OnEnable() override;
  void OnDisable() override;

 protected:
  HttpForm GetForm() override;
  Task<PageDataRequestStatus> DiplayData(std::string data, CancellationToken localToken) override;

 private:
  const DropDownContributionItem& Chosen() const;
};

// Comes over the list when a row tells "comments".
class ContributionCommentsListPageDisplayer
    : public contributions::ListPage<ContributionCommentData> {
 public:
  FIELDS(PageDisplayer, contributionListPageDisplayer, mRecyclingListView, errorRetryEvent,
         countLabel)
  OPERATIONS(PageDisplayer, Close)
  Ref<ContributionListPageDisplayer> contributionListPageDisplayer;
  Ref<ListView> mRecyclingListView;
  Ref<MonoEvent> errorRetryEvent;
  Ref<Label> countLabel;

  const Contribution& GetAssocaitedContributionData() const { return contribution_; }
  ContributionListItemDisplayer* GetAssociatedContributionItemDisplayer() const;
  void ChangeCommentCount(const Contribution& contribution, int change);  // and loads again
  void DisplayIfOpen();
  void Close();

  void OnEnable() override;

 protected:
  HttpForm GetForm() override;
  Task<PageDataRequestStatus> DiplayData(std::string data, CancellationToken localToken) override;
  void PageDataRequestStatusChanges(PageDataRequestStatus status) override;

 private:
  void OnListAction(const Contribution& contribution, const std::string& action, SceneObject* row);
  void LoadAllAnew();
  bool IsOpen() const { return tweener->IsTweenedIn() || tweener->IsCurrentlyTweeningIn(); }

  Contribution contribution_;
  bool showsNewest_ = false;  // after the next load
};

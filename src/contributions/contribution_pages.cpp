/*
 * Loads and shows three pages that build on each other. The page of types gets the counts for the
 * selected point, fills the dropdown and starts the list for the chosen type; a row's "comments"
 * action in that list opens the thread. Each page describes its request in GetForm and turns the
 * reply into rows and a status in DiplayData. The list and the thread share ListPage, which holds
 * the items and passes clicks on rows to whoever asked for that action.
 */
#include "contributions/contribution_pages.h"

#include <algorithm>

#include "account/user/user_manager.h"
#include "body/selection/selection_manager.h"
#include "interface/screen/color_themes.h"
#include "interface/screen/screen_events.h"
#include "services/catalogue/apps_data_manager.h"
#include "shell/side_menu_tweening_manager.h"
#include "utilities/data/json.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

using Status = PageDataRequestStatus;
using List = ContributionListPageDisplayer;
using Types = ContributionsPageDisplayer;
using Comments = ContributionCommentsListPageDisplayer;

namespace {

// The list and the counts both ask with this, so that they speak of the same point.
std::string SelectedPoint() {
  return ContributionDataUtilities::GetSelectionID(SelectionManager::Get().GetSingleSelection());
}

PHPRequestResult ReadReply(const std::string& text) {
  PHPRequestResult reply(text);
  reply.LogResult(false);
  return reply;
}

ContributionCounts ReadCounts(const std::string& payload) {
  Log::Debug("phpResult.payload: " + payload);
  // PHP writes an array without entries as [], even where a filled one would be an object, so this
  // is a normal reply for a point without contributions.
  if (const auto text = Trim(payload); text.empty() || text == "[]") return {};
  try {
    return ReadJson<ContributionCounts>(payload);
  } catch (const std::exception&) {
    Log::Error("failed to convert type count json (empty?): " + payload);
    // Counts that can't be read don't fail the page: the types then show 0.
    return {};
  }
}

}  // namespace

namespace contributions {

template <class Record>
void ListPage<Record>::OnAction(const Object* owner, std::string action,
                                std::function<void(Item)> call) {
  OnClickedContributionItem.Connect(owner,
                                    [=](const Item& item, const std::string& told, SceneObject*) {
                                      // One event carries all actions, so each listener lets
                                      // through only its own: a click on "edit" reaches the
                                      // "delete" listener as well, but ends here.
                                      if (told == action) call(item);
                                    });
}

template <class Record>
Status ListPage<Record>::ShowList(ListView& view, const std::string& payload) {
  // Emptied before the reading, so that a failure there leaves no items of the former list behind.
  items_.clear();
  if (!payload.empty())
    items_ = JsonUtilities::FromJson<Item>(JsonUtilities::FixJsonArray(payload));
  // The rows and RowOf look into each item without a check, so a null in the array has to go
  // first.
  std::erase(items_, nullptr);
  // Leaves the view with its old rows, which is why code that refreshes rows has to check that the
  // view is active.
  if (items_.empty()) return Status::Empty;
  // Made with the first rows and then reused. Connecting again at each load would forward a click
  // several times.
  if (!listDisplayer_) {
    listDisplayer_ = std::make_unique<ListDataDisplayer<Item>>(&view);
    listDisplayer_->OnClickedItem.template Add<&ListPage::Forward>(this);
  }
  listDisplayer_->Setup(items_);
  listDisplayer_->Display();
  return Status::Success;
}

// Hands a click on a row to the page's own event, which the actions and the thread listen to.
template <class Record>
void ListPage<Record>::Forward(Item item, const std::string& action, SceneObject* row) {
  constexpr bool isComment = std::is_same_v<Record, ContributionCommentData>;
  Log::Debug((isComment ? "click item: " : "clicked on contribution, forward: ") + action);
  OnClickedContributionItem(item, action, row);
}

// The bodies of the template are in a source file, so a page for another record needs a line here
// to link.
template class ListPage<ContributionData>;
template class ListPage<ContributionCommentData>;

}  // namespace contributions

void List::OnEnable() {
  PageDisplayer::OnEnable();
  ListenWhileEnabled<&List::UpdateListDisplay>(informationTweeningManager->OnResizing);
  ListenWhileEnabled<&List::UpdateListDisplay>(informationTweeningManager->OnSetToLevel);
  ListenWhileEnabled<&List::UpdateListDisplay>(ScreenEvents::OnAllScreenChanges);
  ListenWhileEnabled<&List::UpdateListDisplay>(UIColorManager::OnThemeChange);  // for the links
  ListenWhileEnabled<&List::RefreshAllShownItem>(informationTweeningManager->OnSetToLevel);
  ListenWhileEnabled<&List::RefreshAllShownItem>(ScreenEvents::OnAllScreenChanges);
}

// Has to come before Display, as GetForm sends the type that is stored here.
void List::Setup(ContributionType type, const std::string& noteText) {
  type_ = type;
  noteTextNothingFound->SetText(noteText);
}

HttpForm List::GetForm() {
  // Users who aren't logged in are sent as -1.
  const auto& users = UserManager::Get();
  return {{{"action", "getSelelectionContributions"},
           {"languageISO", LocalizationManager::Get().GetCurrentLanguageISO()},
           {"selectionID", SelectedPoint()},
           {"appID", AppsDataManager::Get().currentAppID},
           {"userID", std::to_string(users.IsUserLoggedIn() ? users.userData.id : -1)},
           {"type", NameOf(type_)}}};
}

Task<Status> List::DiplayData(std::string data, CancellationToken) {
  const auto reply = ReadReply(data);
  if (!reply.succes) co_return Status::Error;
  // The server reports an empty list by a code. It becomes an empty payload, and so Status::Empty
  // and not an error.
  co_return ShowList(*recyclingListView, reply.succesCode == "noItemsFound" ? "" : reply.payload);
}

// Rows that are hidden may still hold contributions of another type, which they would misread.
void List::UpdateListDisplay() {
  if (listDisplayer_ && recyclingListView->object->IsActiveSelf()) listDisplayer_->UpdateList();
}

Task<> List::RefreshNextFrame() {
  co_await NextFrame{};
  // The page may have been destroyed or hidden during the frame that was waited for, so both are
  // checked after it.
  if (IsAlive() && recyclingListView->object->IsActiveSelf()) recyclingListView->Refresh();
}

// Null if the contribution isn't in the list or its row isn't shown at the moment.
ContributionListItemDisplayer* List::RowOf(const ContributionData& contribution) const {
  const auto found = std::ranges::find(items_, contribution.id, &ContributionData::id);
  if (found == items_.end()) return nullptr;
  // Relies on the rows being in the order of items_: the item at index 3 is row 3.
  const auto* row = recyclingListView->ShownRow(static_cast<int>(found - items_.begin()));
  return row ? row->object->Get<ContributionListItemDisplayer>() : nullptr;
}

void List::ShowFeedbackOf(const ContributionData& contribution) {
  const auto feedback = contribution.associatedFeedbackData;
  // Compared by ID, because the list may have been loaded again since the caller got its record,
  // and then holds another object for the same contribution. Without this a row that is scrolled
  // back in would show the old feedback.
  for (const auto& item : items_) {
    if (item->id == contribution.id) item->associatedFeedbackData = feedback;
  }
  if (const auto* row = RowOf(contribution)) row->DisplayFeedbackData(feedback);
}

void Types::OnEnable() {
  PageDisplayer::OnEnable();
  ListenWhileEnabled<&Types::GetAndDisplayContributionsList>(dropdown->OnValueChanged);
  ListenWhileEnabled<&PageDisplayer::Display>(UserManager::Get().OnContributionsOutdated);
}

void Types::OnDisable() {
  // This page starts the loading of the list, so it also stops it.
  if (contributionsDisplayer) contributionsDisplayer->Cancel();
}

// Sends no language, unlike the request of the list: the counts aren't narrowed to the one in use.
HttpForm Types::GetForm() {
  return {{{"action", "getContributionTypeCount"},
           {"appID", AppsDataManager::Get().currentAppID},
           {"selectionID", SelectedPoint()}}};
}

Task<Status> Types::DiplayData(std::string data, CancellationToken) {
  const auto reply = ReadReply(data);
  if (!reply.succes) co_return Status::Error;
  const auto counts = ReadCounts(reply.payload);
  for (auto& item : dropDownContributionItems) {
    const auto found = counts.find(NameOf(item.contributionType));
    // A type that the reply leaves out goes back to 0, so that no count of the former point stays.
    item.nrOfContributions = found == counts.end() ? 0 : found->second;
    if (found == counts.end()) continue;
    Log::Debug("count set: " + found->first + " -- " + std::to_string(found->second));
  }
  SetDropDownItems();
  // Starts the list without waiting for it, so the success returned here is that of the counts
  // alone.
  GetAndDisplayContributionsList();
  co_return Status::Success;
}

// The options are made from these items in the same order, so an index in the dropdown fits both.
// An index outside them throws.
const Types::DropDownContributionItem& Types::Chosen() const {
  return dropDownContributionItems.at(static_cast<size_t>(dropdown->Index()));
}

void Types::GetAndDisplayContributionsList() {
  // The title is chosen ahead for the case that the list comes back empty. With a count of 4 the
  // contributions must be in other languages; with 0 there are none.
  emptyTitle->localizeValue = Chosen().nrOfContributions > 0 ? noneInThisLanguage : noneAtAll;
  emptyTitle->Localize();
  contributionsDisplayer->Setup(Chosen().contributionType, Chosen().contributionTypeNote.Value());
  contributionsDisplayer->Display();
}

void Types::SetDropDownItems() {
  std::vector<std::string> options;
  for (const auto& item : dropDownContributionItems) {
    options.push_back(item.contributionTypeName.Value() + " (" +
                      std::to_string(item.nrOfContributions) + ")");
  }
  UIDropDownUtilities::SetDropDownOptions(*dropdown, options);
}

// Changes one count without asking the server. A type that isn't offered changes none.
void Types::SetDropDownItem(ContributionType type, int count) {
  auto& items = dropDownContributionItems;
  const auto item = std::ranges::find(items, type, &DropDownContributionItem::contributionType);
  if (item != items.end()) item->nrOfContributions = count;
  SetDropDownItems();
}

void Comments::OnEnable() {
  PageDisplayer::OnEnable();
  ListenWhileEnabled<&Comments::OnListAction>(
      contributionListPageDisplayer->OnClickedContributionItem);
  if (errorRetryEvent) ListenWhileEnabled<&PageDisplayer::Display>(errorRetryEvent->Notify());
  ListenWhileEnabled<&Comments::DisplayIfOpen>(UserManager::Get().OnUserLogin);
  ListenWhileEnabled<&Comments::DisplayIfOpen>(UserManager::Get().OnUserLogout);
  ListenWhileEnabled<&Comments::LoadAllAnew>(UserManager::Get().OnCommentsOutdated);
  // The contribution that the thread belongs to may be gone or changed.
  ListenWhileEnabled<&Comments::Close>(UserManager::Get().OnContributionsOutdated);
  ListenWhileEnabled<&Comments::Close>(SideMenuTweeningManager::OnOpenMainMenu);
  ListenWhileEnabled<&Comments::Close>(SelectionManager::Get().OnEachSelection);
  tweener->HardSetTweenOut();  // another point may have been selected meanwhile
}

void Comments::OnListAction(const Contribution& contribution, const std::string& action,
                            SceneObject*) {
  if (action != "comments") return;
  // Set before Display, because GetForm reads the contribution without a check.
  contribution_ = contribution;
  // A thread opened from the list starts at its top, even if a new comment was still waiting to be
  // shown.
  showsNewest_ = false;
  // Otherwise the count of the former thread would stand there while this one loads.
  if (countLabel) countLabel->SetText("");
  tweener->TweenInVoid();
  Display();
}

void Comments::DisplayIfOpen() {
  if (IsOpen()) Display();
}

void Comments::LoadAllAnew() {
  contributionListPageDisplayer->Display();  // for its counts
  DisplayIfOpen();
}

void Comments::Close() {
  if (IsOpen()) tweener->TweenOutVoid();
}

HttpForm Comments::GetForm() {
  return {{{"action", "getComments"},
           {"contributionID", std::to_string(contribution_->id)},
           {"appID", contribution_->appID}}};
}

Task<Status> Comments::DiplayData(std::string data, CancellationToken) {
  const auto reply = ReadReply(data);
  // Thrown, where the list of contributions returns Status::Error.
  if (!reply.succes) throw Error("php result failed");
  const bool isNone = reply.succesCode == "noItemsFound" || reply.succesCode == "noCommentsFound";
  const auto status = ShowList(*mRecyclingListView, isNone ? "" : reply.payload);
  // Counted after ShowList, which has taken out null entries.
  const auto count = std::to_string(items_.size());
  Log::Debug(items_.empty() ? "empty comment list gotten" : "nr comments found: " + count);
  if (countLabel) countLabel->SetText(items_.empty() ? "" : count);
  co_return status;
}

// No popup tells that a comment has arrived, and it stands at the end of the thread.
void Comments::PageDataRequestStatusChanges(Status status) {
  // The flag is only cleared by a success, as the exchange isn't reached with another status. If
  // loading fails after an upload, a later try still moves to the new comment.
  if (status != Status::Success || !std::exchange(showsNewest_, false)) return;
  // Rows count from 0, so with 5 comments this is row 4.
  mRecyclingListView->MoveTo(mRecyclingListView->Count() - 1);
}

ContributionListItemDisplayer* Comments::GetAssociatedContributionItemDisplayer() const {
  return contribution_ ? contributionListPageDisplayer->RowOf(*contribution_) : nullptr;
}

// Corrects the count that the list shows without loading the list, then loads the thread again if
// it is open.
void Comments::ChangeCommentCount(const Contribution& contribution, int change) {
  if (contribution && contribution->associatedFeedbackData) {
    // A reference into the feedback record, so the new number is already there when ShowFeedbackOf
    // passes it on.
    int& count = contribution->associatedFeedbackData->commentCount;
    // A count of 0 stays 0 when a comment is deleted.
    count = std::max(0, count + change);  // the thread may be newer than the list
    contributionListPageDisplayer->ShowFeedbackOf(*contribution);
  }
  // Set before the loading starts, since its end reads it. A deletion clears it, and the thread
  // isn't moved.
  showsNewest_ = change > 0;
  DisplayIfOpen();
}

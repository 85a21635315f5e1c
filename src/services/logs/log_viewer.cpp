#include "services/logs/log_viewer.h"

#include "engine/system/files.h"
#include "interface/popups/notifications.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/cached_files.h"
#include "services/catalogue/other_apps.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/formats.h"

namespace {

constexpr int daysToKeep = 90, usualCount = 50;

void ShowMessage(const std::string& text) {
  if (const auto popups = NotificationManager::Instance()) {
    popups->defaultStringNotification->Open(text, {"ok"});
  }
}

std::string FilterOf(const Dropdown& choice) {
  return choice.SelectedText() == "all" ? "" : choice.SelectedText();
}

void ForgetCachedIcons() {
  for (const auto& app : AppsDataManager::Get().allApps) {
    const auto path = MediaOf(app, app.appData.content.icon).localPath;
    if (Files::Exists(path)) Files::Delete(path);
  }
}

}  // namespace

void AppLogPageDisplayer::OnCreate() {
  PageDisplayer::OnCreate();
  ListenForLife<&AppLogPageDisplayer::OnDeleteOldLogs>(deleteOldLogs->Notify());
  ForgetCachedIcons();
}

Task<PageDataRequestStatus> AppLogPageDisplayer::LoadAndDisplayPageData(
    CancellationToken localToken) {
  Log::Info("get logs page");
  auto& manager = LogsManager::Get();
  while (!manager.IsInitialized() && !localToken.IsCancelled()) co_await NextFrame{};
  co_await manager.MarkAllAsRead();
  localToken.ThrowIfCancelled();
  const int count = ParseInteger(nrItemsToGet->Text()).value_or(usualCount);
  const bool isListed = co_await manager.GetLogs(FilterOf(*categoriesDropdown),
                                                 FilterOf(*appidDropdown), "", count, 0);
  localToken.ThrowIfCancelled();
  if (!isListed) co_return PageDataRequestStatus::Error;
  if (manager.logs.empty()) co_return PageDataRequestStatus::Empty;
  FillFilters();
  ShowEntries();
  co_return PageDataRequestStatus::Success;
}

void AppLogPageDisplayer::FillFilters() const {
  if (categoriesDropdown->Options().size() <= 1) {
    categoriesDropdown->SetOptions({"all", "error", "warning", "user", "support", "info"});
  }
  if (appidDropdown->Options().size() > 1) return;
  std::vector<std::string> apps{"all"};
  for (const auto& app : AppsDataManager::Get().allApps) apps.push_back(app.appID);
  appidDropdown->SetOptions(std::move(apps));
}

void AppLogPageDisplayer::ShowEntries() {
  auto& tree = allAppLogListDisplayer_;
  if (!tree) {
    tree = std::make_unique<TreeViewDataDisplayer<SharedAppLog>>(recyclingListView.Get());
    tree->OnClickedItem.Add<&AppLogPageDisplayer::allAppLogListDisplayer_OnClickedItem>(this);
  }
  tree->Setup(LogsManager::Get().GetSearchableCategorizedList(), showIfSearchNothingFound.Get());
  tree->Display();
}

void AppLogPageDisplayer::allAppLogListDisplayer_OnClickedItem(const SharedAppLog& log,
                                                               const std::string&, SceneObject*) {
  if (!log) return Log::Error("no log gotten");
  ShowMessage(log->details.empty() ? "no details" : AsTyped(log->details));
}

Task<> AppLogPageDisplayer::DeleteAndTell() {
  const bool isDone = co_await LogsManager::Get().DeleteOldLogs(daysToKeep);
  ShowMessage(Format("{0} app logs older then {1} days",
                     {isDone ? "removed" : "FAILED to remove", daysToKeep}));
}

void DisplayAppLogDataListElement::SetItemData(const SharedAppLog& log) {
  DisplayListElement::SetItemData(log);
  UILabelUtilities::SetTypedText(title.Get(), log->title);
  UILabelUtilities::SetTypedText(message.Get(), log->message);
  ShowPicture(imageDownloadSetup, log->GetAppIconPath().value_or(UniversalPath()));
  const auto mark = [&](const Ref<SceneObject>& marker, const char* category) {
    if (marker) marker->SetActive(log->category == category);
  };
  mark(errorCategory, "error");
  mark(warningCategory, "warning");
  mark(userCategory, "user");
  mark(supportCategory, "support");
  mark(infoCategory, "info");
}

void LogElementDisplayer::Setup(const AppLog& log) const {
  UILabelUtilities::SetTypedText(logTitle.Get(), log.title);
}

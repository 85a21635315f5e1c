/*
 * Shows the user's backups as rows, with the share of storage they take, and passes the rows'
 * buttons on as shared events. Each load first blanks rows and usage, then asks the UserManager
 * for the list and fills both from the answer. A change in the cloud starts a new load while the
 * page is enabled. A separate condition tells whether the date of the last restore has changed.
 */
#include "account/cloud/backup_list.h"

#include "account/user/user_manager.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/system/device_facts.h"
#include "utilities/text/formats.h"

namespace {

// Metadata that is empty or can't be read gives an empty name, so one bad entry doesn't keep the
// other rows from showing.
std::string DeviceIn(const std::string& metadata) {
  try {
    return metadata.empty() ? "" : DeviceMetadata::FromJson(metadata).Device;
  } catch (const std::exception& error) {
    Log::Error(std::string("error converting json: ") + error.what());
    return "";
  }
}

std::string DayOf(const std::string& text) {
  const auto date = DateTimeUtilities::TryParseDate(text, Zone::Utc);
  if (!date) Log::Error("Failed to parse date string: " + text);
  return date ? FormatDate(*date, "yyyy-MM-dd") : "-";
}

// A storage without room is full.
float UsedShare(const std::vector<UserCloudData>& backups, const std::string& megabytes) {
  // Three backups of 10485760 bytes each under a limit of "100" use 31457280 of 104857600 bytes, a
  // share of 0.3. A size that can't be read adds nothing; such a limit counts as one megabyte.
  int64_t used = 0;
  for (const auto& backup : backups) used += ParseInteger(backup.fileSize).value_or(0);
  const float limit = static_cast<float>(ParseInteger(megabytes).value_or(1)) * 1024 * 1024;
  return limit > 0 ? static_cast<float>(used) / limit : 1;
}

}  // namespace

void DisplayUserCloudData::OnCreate() {
  const auto passOn = [this](const Ref<MonoEvent>& own, Event<UserCloudData>& shared) {
    // The data is read when the button fires, so the event carries the backup of the latest Setup.
    // The shared events are static, which lets the lambda keep a reference.
    if (own) own->Notify().Connect(this, [this, &shared] { shared(data); });
  };
  passOn(OnEditEvent, OnEdit);
  passOn(OnLoadEvent, OnLoad);
  passOn(OnDeleteEvent, OnDelete);
}

void DisplayUserCloudData::Setup(const UserCloudData& backup) {
  data = backup;
  UILabelUtilities::SetTypedText(titleLabel.Get(), data.title);
  UILabelUtilities::SetTypedText(metadataLabel.Get(), DeviceIn(data.metadata));
  UILabelUtilities::SetLabelText(dateLabel.Get(), DayOf(data.date));
}

void GetUserCloudDataList::OnEnable() {
  PageDisplayer::OnEnable();
  ListenWhileEnabled<&GetUserCloudDataList::OnCloudChanges>(
      UserManager::Get().OnCloudStorageChanges);
}

void GetUserCloudDataList::OnCloudChanges() {
  gottenSuccesfully = false;
  Display();
}

Task<PageDataRequestStatus> GetUserCloudDataList::LoadAndDisplayPageData(
    CancellationToken localToken) {
  ShowUsage({});
  ShowRows({});
  const auto answer = co_await UserManager::Get().GetCloudItems(false);
  // Stops a cancelled load before its late answer can fill the page.
  localToken.ThrowIfCancelled();
  const auto& [isListed, backups] = answer;
  if (!isListed) co_return PageDataRequestStatus::Error;
  if (backups.empty()) co_return PageDataRequestStatus::Empty;
  ShowRows(backups);
  ShowUsage(backups);
  gottenSuccesfully = true;
  gottenForUserID = UserManager::Get().userData.id;
  co_return PageDataRequestStatus::Success;
}

void GetUserCloudDataList::ShowRows(const std::vector<UserCloudData>& backups) const {
  for (size_t i = 0; i < userCloudDataDisplayers.size(); ++i) {
    // A backup without a file address hides its row, and later ones don't move up. Backups beyond
    // the last row aren't shown, though ShowUsage still counts them.
    const bool isShown = i < backups.size() && !backups[i].fileUrl.empty();
    userCloudDataDisplayers[i]->object->SetActive(isShown);
    if (isShown) userCloudDataDisplayers[i]->Setup(backups[i]);
  }
}

void GetUserCloudDataList::ShowUsage(const std::vector<UserCloudData>& backups) const {
  const float share = UsedShare(backups, UserManager::Get().userData.cloudStorageLimit);
  if (storageLimitPercentageLabel) {
    storageLimitPercentageLabel->SetActive(!backups.empty());
    // A share of 0.3 with three backups reads 30% and (3/5).
    UILabelUtilities::SetLabelText(
        storageLimitPercentageLabel.Get(),
        Format("<b>{0:0}%</b> <i>({1}/5)</i>", {share * 100, backups.size()}));
  }
  if (storageLimitSlider) {
    storageLimitSlider->SetValue(share);
    storageLimitSlider->object->SetActive(!backups.empty());
  }
}

bool IfCloudDataUpdated::GetConditionalState() {
  const auto& date = UserCloudStorageManager::dateLastDownloadedCloudData;
  // exchange stores the new date and returns the old one, so a second call with no restore in
  // between compares equal.
  const bool isChanged = std::exchange(lastCloudDownloadDate, date) != date;
  Log::Info("changed: " + TextOf(isChanged));
  return isChanged;
}

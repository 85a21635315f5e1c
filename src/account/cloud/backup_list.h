#pragma once
#include <string>
#include <vector>

#include "account/api/user_data.h"
#include "engine/ui/slider.h"
#include "interface/pages/pages.h"

// The row of one backup. What its buttons ask for is heard by one component for all rows.
class DisplayUserCloudData : public Component {
 public:
  FIELDS(Component, OnEditEvent, OnLoadEvent, OnDeleteEvent, titleLabel, dateLabel, metadataLabel)
  Ref<MonoEvent> OnEditEvent, OnLoadEvent, OnDeleteEvent;
  Ref<SceneObject> titleLabel, dateLabel, metadataLabel;

  UserCloudData data;
  inline static Event<UserCloudData> OnEdit, OnLoad, OnDelete;

  void Setup(const UserCloudData& backup);
  void OnCreate() override;
};

// The user's backups, and how much of the storage they take. It loads each time that it is shown.
class GetUserCloudDataList : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, userCloudDataDisplayers, storageLimitSlider, storageLimitPercentageLabel)
  std::vector<Ref<DisplayUserCloudData>> userCloudDataDisplayers;  // the nth shows the nth backup
  Ref<Slider> storageLimitSlider;
  Ref<SceneObject> storageLimitPercentageLabel;

  int gottenForUserID = 0;
  bool gottenSuccesfully = false;

  void OnCloudChanges();
  void OnEnable() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return false; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void ShowRows(const std::vector<UserCloudData>& backups) const;
  void ShowUsage(const std::vector<UserCloudData>& backups) const;
};

// Whether a backup has been restored since it was last asked. The first answer is yes.
class IfCloudDataUpdated : public MonoConditional {
 public:
  std::optional<std::string> lastCloudDownloadDate = "";
  bool GetConditionalState() override;
};

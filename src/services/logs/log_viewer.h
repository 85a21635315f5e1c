#pragma once
#include <memory>
#include <string>

#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "interface/lists/list_displayers.h"
#include "interface/media/download_setups.h"
#include "interface/pages/pages.h"
#include "services/logs/logs_manager.h"

// The entries of the remote log by day. Each display loads them anew and marks all as read.
class AppLogPageDisplayer : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, deleteOldLogs, recyclingListView, showIfSearchNothingFound,
         categoriesDropdown, appidDropdown, nrItemsToGet)
  Ref<MonoEvent> deleteOldLogs;
  Ref<ListView> recyclingListView;
  Ref<SceneObject> showIfSearchNothingFound;
  Ref<Dropdown> categoriesDropdown, appidDropdown;
  Ref<InputField> nrItemsToGet;

  void OnDeleteOldLogs() { DeleteAndTell().Forget(); }
  void OnCreate() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return false; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  static Task<> DeleteAndTell();
  void FillFilters() const;
  void ShowEntries();
  void allAppLogListDisplayer_OnClickedItem(const SharedAppLog& log, const std::string& action,
                                            SceneObject* row);

  std::unique_ptr<TreeViewDataDisplayer<SharedAppLog>> allAppLogListDisplayer_;
};

// An entry with the icon of its app and the marker of its category.
class DisplayAppLogDataListElement : public DisplayListElement<SharedAppLog> {
 public:
  FIELDS(DisplayListElement, title, message, imageDownloadSetup, errorCategory, warningCategory,
         userCategory, supportCategory, infoCategory)
  Ref<SceneObject> title, message;
  Ref<ImageDownloadSetup> imageDownloadSetup;
  Ref<SceneObject> errorCategory, warningCategory, userCategory, supportCategory, infoCategory;

  void SetItemData(const SharedAppLog& log) override;
};

// An entry by its title alone.
class LogElementDisplayer : public DisplayListElement<SharedAppLog> {
 public:
  FIELDS(DisplayListElement, logTitle, logMssg)
  Ref<SceneObject> logTitle, logMssg;
  void Setup(const AppLog& log) const;
};

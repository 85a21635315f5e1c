/*
 * Fills the global functions of the lower layers with ones that reach into the higher layers. The
 * managers are looked up at each call and not while connecting, so this can run before any asset
 * is loaded. What goes through Get counts on its manager being there by the time of the call.
 */
#include "app/connections.h"

#include "body/selection/selection_manager.h"
#include "collections/store/stored_records.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "interface/texts/point_links.h"
#include "kit/values/path_manager.h"
#include "localization/localization_manager.h"
#include "points/point_groups.h"
#include "services/catalogue/apps_data_manager.h"
#include "settings/interface_settings.h"
#include "utilities/system/text_blocks.h"
#include "utilities/text/translation.h"

namespace {

std::string SelectedName() {
  const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
  return part ? part->completeCleanName : "";
}

}  // namespace

void ConnectFloors() {
  translator = LocalizationManager::LocalizeIfThere;
  TextBlockUtilities::markers = [] {
    // May be called before the paths are loaded; the default markers serve until then.
    const PathManager* paths = PathManager::Instance();
    return paths ? TextBlockUtilities::Markers{paths->file_denoter, paths->metadata_suffix}
                 : TextBlockUtilities::Markers();
  };
  LocalizationManager::singleSelection = SelectedName;
  pointAccess.isKnown = [](const std::string& name) {
    return SelectionManager::Get().GetSelectionObjectFromCompleteCleanName(name, true) != nullptr;
  };
  pointAccess.isSelected = [](const std::string& name) {
    // SelectedName is empty when there is no single selection, so without the first check an empty
    // name would count as selected.
    return !name.empty() && name == SelectedName();
  };
  pointAccess.select = [](const std::string& name) {
    SelectionManager::Get().SearchSelect(name, true);
  };
  isAvoidedInPregnancy = [](const std::string& point) {
    const auto* groups = PointGroupManager::Instance();
    // False can also mean that the groups aren't loaded yet.
    return groups && groups->IsAvoidedInPregnancy(point);
  };
  Preferences::tellUnwritten = [] { TellUnwritten("yourSettings"); };
  Preferences::tellUnread = [](const std::string& path) { TellUnread({path, "yourSettings"}); };
  application.writeTheRest = WriteAllStored;
  SetLanguageSetting::getAllAppsData = [](std::string languageISO) {
    return AppsDataManager::Get().PrepareLanguage(std::move(languageISO));
  };
}

/*
 * Shows a part of the help menu if at least one of its listed kinds of content has data behind it,
 * judged by the configured paths and the current app's catalogue entry.
 */
#include "services/support/help_contents.h"

#include <algorithm>

#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/other_apps.h"

namespace {

bool IsThere(HelpContent content) {
  const auto& paths = PathManager::Get();
  const auto& app = AppsDataManager::Get().GetCurrentAppData();
  switch (content) {
    case HelpContent::contact:
      return !paths.notificationApi_full.empty();
    case HelpContent::tutorials:
      return !app.tutorials.empty();
    case HelpContent::links:
      return !paths.website_full.empty() || !paths.termsofservice_full.empty() ||
             !paths.privacypolicy_full.empty() || !paths.disclaimer_full.empty();
    case HelpContent::rating:
      return !StoreLinkOf(app).empty();
  }
  return false;
}

}  // namespace

// An empty list shows nothing, since any_of over no elements is false.
bool ShowIfHelpHas::HasSomethingToShow() const { return std::ranges::any_of(anyOf, IsThere); }

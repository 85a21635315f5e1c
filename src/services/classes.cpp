#include "services/classes.h"

#include "engine/scene/classes.h"
#include "services/catalogue/app_item_feed.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/changelog_manager.h"
#include "services/catalogue/other_apps.h"
#include "services/logs/analytics_manager.h"
#include "services/logs/log_viewer.h"
#include "services/logs/logs_manager.h"
#include "services/review/app_review_manager.h"
#include "services/review/review_components.h"
#include "services/support/help_contents.h"
#include "services/support/mail_forms.h"
#include "services/support/push_notification_manager.h"
#include "services/support/sub_menus.h"
#include "services/support/tutorials.h"

void AddServicesClasses() {
  CLASS(AppsDataManager);
  CLASS(ChangelogManager);

  CLASS(GetOtherAppsPage);
  CLASS(OpenAppLink);
  CLASS(SetupOtherAppsData);
  CLASS(SetupOtherAppsDetails);
  CLASS(ShowIfThereAreOtherApps);

  CLASS(AnalyticsManager);
  CLASS(AppLogPageDisplayer);
  CLASS(DisplayAppLogDataListElement);
  CLASS(LogsManager);

  CLASS(OtherappsTweeningManager);
  CLASS(PushNotificationManager);
  CLASS(SetupTutorialItem);
  CLASS(ShowIfHelpHas);
  CLASS(SubMenuTweeningManager);
  CLASS(SupportManager);
  CLASS(TutorialsPage);

  CLASS(AppReviewFeedback);
  CLASS(AppReviewManager);
  CLASS(ReviewOurAppItem);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AppConfig);
  OFFERED(InitializeAppDataManager);
  OFFERED(InvokeSetupable_AppItem);
  OFFERED(LogElementDisplayer);
  OFFERED(OnSetupOtherAppsDetailPage);
  OFFERED(OpenAppStoreLink);
  OFFERED(OtherAppsForm);
  OFFERED(OtherAppsInstantiatableElement);
  OFFERED(OtherAppsInstantiator);
  OFFERED(OtherAppsResultHandler);
  OFFERED(ResetAppStoreRatingSequencData);
  OFFERED(SetupOtherAppsScreenshotThumbnail);
  OFFERED(SupportEmailForm);
  OFFERED(SupportEmailPopup_ResultHandler);
  OFFERED(SupportEmailResultHandler);
  OFFERED(SupportMenuTweeningManager);
  OFFERED(TutorialItemInstantiatableElement);
  OFFERED(TutorialItemInstantiator);
  OFFERED(TutorialsForm);
}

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
  CLASS(AppConfig);
  CLASS(AppsDataManager);
  CLASS(ChangelogManager);
  CLASS(InitializeAppDataManager);

  CLASS(GetOtherAppsPage);
  CLASS(OnSetupOtherAppsDetailPage);
  CLASS(OpenAppLink);
  CLASS(SetupOtherAppsData);
  CLASS(SetupOtherAppsDetails);
  CLASS(ShowIfThereAreOtherApps);

  CLASS(InvokeSetupable_AppItem);
  CLASS(OpenAppStoreLink);
  CLASS(OtherAppsForm);
  CLASS(OtherAppsInstantiatableElement);
  CLASS(OtherAppsInstantiator);
  CLASS(OtherAppsResultHandler);
  CLASS(SetupOtherAppsScreenshotThumbnail);

  CLASS(AnalyticsManager);
  CLASS(AppLogPageDisplayer);
  CLASS(DisplayAppLogDataListElement);
  CLASS(LogElementDisplayer);
  CLASS(LogsManager);

  CLASS(OtherappsTweeningManager);
  CLASS(PushNotificationManager);
  CLASS(SetupTutorialItem);
  CLASS(ShowIfHelpHas);
  CLASS(SubMenuTweeningManager);
  CLASS(SupportEmailForm);
  CLASS(SupportEmailPopup_ResultHandler);
  CLASS(SupportEmailResultHandler);
  CLASS(SupportManager);
  CLASS(SupportMenuTweeningManager);
  CLASS(TutorialItemInstantiatableElement);
  CLASS(TutorialItemInstantiator);
  CLASS(TutorialsForm);
  CLASS(TutorialsPage);

  CLASS(AppReviewFeedback);
  CLASS(AppReviewManager);
  CLASS(ResetAppStoreRatingSequencData);
  CLASS(ReviewOurAppItem);
}

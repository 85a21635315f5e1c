#include "services/classes.h"

#include "engine/scene/classes.h"
#include "services/catalogue/apps_data_manager.h"

void AddServicesClasses() {
  CLASS(AppConfig);
  CLASS(AppsDataManager);
  CLASS(InitializeAppDataManager);
}

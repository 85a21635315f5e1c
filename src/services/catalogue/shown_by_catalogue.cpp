#include "services/catalogue/shown_by_catalogue.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/toggle.h"
#include "services/catalogue/apps_data_manager.h"

void ShownByCatalogue::OnCreate() {
  ListenForLife<&ShownByCatalogue::Decide>(AppsDataManager::OnNewAppDataLoaded);
  Decide();
}

void ShownByCatalogue::Decide() {
  const bool isShown = HasSomethingToShow();
  // A tab that goes while it is chosen hands over to the first one.
  if (const auto* tab = object->Get<Toggle>(); tab && tab->IsOn() && !isShown) {
    if (auto* first = object->Parent()->Children().front()->Get<Toggle>()) first->SetOn(true);
  }
  object->SetActive(isShown);
}

#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/core/event_kit.h"
#include "kit/core/plain_components.h"
#include "kit/core/singleton_asset.h"

void AddKitCoreClasses() {
  CLASS(SingletonAssetsCatelogue);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(EmptyComponent);
  OFFERED(MonoEventListenerBase);
  OFFERED(SetSynchornisationContextOnAppQuitInEditor);
}

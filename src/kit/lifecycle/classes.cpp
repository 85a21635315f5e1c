#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/lifecycle/app_lifecycle.h"
#include "kit/lifecycle/audio_session.h"
#include "kit/lifecycle/loadables.h"
#include "kit/lifecycle/start_up.h"

void AddKitLifecycleClasses() {
  CLASS(AppLifecycleEvents);
  CLASS(InitializeAssetsCatelogue);
  CLASS(LoadScene);
  CLASS(RunConfiguredEvent);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DEInitializeDeinitializeables);
  OFFERED(LoadLoadables);
  OFFERED(PlayAnimation);
  OFFERED(Preference_UILabel);
  OFFERED(RestoreIOSAudioSessionState);
  OFFERED(SetEventSystemFocus);
  OFFERED(SetIOSAudioSessionState);
  OFFERED(SetMaxFrameRate);
}

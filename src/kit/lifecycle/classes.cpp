#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/lifecycle/app_lifecycle.h"
#include "kit/lifecycle/audio_session.h"
#include "kit/lifecycle/loadables.h"
#include "kit/lifecycle/start_up.h"

void AddKitLifecycleClasses() {
  CLASS(AppLifecycleEvents);
  CLASS(DEInitializeDeinitializeables);
  CLASS(InitializeAssetsCatelogue);
  CLASS(LoadLoadables);
  CLASS(LoadScene);
  CLASS(PlayAnimation);
  CLASS(Preference_UILabel);
  CLASS(RestoreIOSAudioSessionState);
  CLASS(RunConfiguredEvent);
  CLASS(SetEventSystemFocus);
  CLASS(SetIOSAudioSessionState);
  CLASS(SetMaxFrameRate);
}

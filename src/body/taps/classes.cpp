#include "body/classes.h"

#include "body/taps/tap_events.h"
#include "body/taps/tap_recognizer.h"
#include "engine/scene/classes.h"

void AddBodyTapsClasses() {
  CLASS(DeselectCurrentSelection_NothingHit);
  CLASS(TabEventSystem);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DisableTabEventSystem);
  OFFERED(EnableTabEventSystem);
  OFFERED(OnLongTabbedEvent);
  OFFERED(OnTabEventEvent);
  OFFERED(OnTabEventSystemNothingHitEvent);
  OFFERED(OnTabEventSystemSomethinHitEvent);
}

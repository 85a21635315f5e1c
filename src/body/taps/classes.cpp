#include "body/classes.h"

#include "body/taps/tap_events.h"
#include "body/taps/tap_recognizer.h"
#include "engine/scene/classes.h"

void AddBodyTapsClasses() {
  CLASS(DeselectCurrentSelection_NothingHit);
  CLASS(DisableTabEventSystem);
  CLASS(EnableTabEventSystem);
  CLASS(OnLongTabbedEvent);
  CLASS(OnTabEventEvent);
  CLASS(OnTabEventSystemNothingHitEvent);
  CLASS(OnTabEventSystemSomethinHitEvent);
  CLASS(TabEventSystem);
}

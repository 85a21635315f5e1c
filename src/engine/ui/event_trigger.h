/*
 * Keeps one event for each kind of pointer event in an array indexed by the kind, so that
 * subscribers attach to single kinds and ranges can be queried.
 */
#pragma once
#include <array>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_events.h"

enum class PointerEventKind {
  Enter,
  Exit,
  Down,
  Up,
  Click,
  BeginDrag,
  Drag,
  EndDrag,
  Scroll,
  Select,
  Deselect,
  Submit,
  Count
};

// Callbacks for any event of its object, added at run time.
class EventTrigger : public Component {
 public:
  Event<const PointerEvent&>& On(PointerEventKind kind) {
    return events_[static_cast<size_t>(kind)];
  }
  // Both ends count, by the order of the enum: Enter to Click asks about five kinds.
  bool Hears(PointerEventKind first, PointerEventKind last) const {
    for (auto i = static_cast<size_t>(first); i <= static_cast<size_t>(last); ++i) {
      if (events_[i].HasSubscribers()) return true;
    }
    return false;
  }

 private:
  std::array<Event<const PointerEvent&>, static_cast<size_t>(PointerEventKind::Count)> events_;
};

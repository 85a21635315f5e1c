/*
 * Ties a component's configured event to the action events it lists, and recognises asset names by
 * their "value:" prefix.
 */
#include "kit/values/value_assets.h"

#include <nlohmann/json.hpp>

void ConfiguredEvent_BasedOnActionEvent::OnEnable() {
  using Self = ConfiguredEvent_BasedOnActionEvent;
  for (const auto& event : actionEventContainers) {
    if (event) ListenWhileEnabled<&Self::RaiseConfiguredEvent>(event->Action());
  }
}

bool NamesAsset(const Json& data) {
  return data.is_string() && data.get<std::string>().starts_with("value:");
}

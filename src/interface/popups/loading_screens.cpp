#include "interface/popups/loading_screens.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <numbers>

#include "engine/core/clock.h"
#include "engine/ui/event_system.h"
#include "interface/popups/popups.h"
#include "utilities/scene/interface_elements.h"

Task<std::shared_ptr<StringLoadingScreen>> LoadingScreenManager::Cover(std::string text) {
  const auto shown = co_await Instance()->defaultStringLoadingScreen->ShowAsync(std::move(text));
  // It may go with its scene before the work has ended.
  const auto hide = [shown, memory = shown->KeepMemory()](auto*) {
    if (shown) shown->HideAsync().Forget();
  };
  co_return std::shared_ptr<StringLoadingScreen>(static_cast<StringLoadingScreen*>(shown.Get()),
                                                 hide);
}

void StringLoadingScreen::Setup(const std::string& displayData) {
  UILabelUtilities::SetLabelText(loadingTextLabel.Get(), displayData);
}

void StringLoadingScreen::Report(float value) {
  hasProgress_ = true;
  const std::string percentage = fmt::format("{:.0f}%", std::round(value * 100));
  UILabelUtilities::SetLabelText(LoadingPercentageLabel.Get(), percentage);
  if (progressLine) progressLine->SetValue(value);
}

namespace {

// From 0 to 1 and back in so many seconds.
float Swing(double time, double seconds) {
  return static_cast<float>(0.5 - 0.5 * std::cos(2 * std::numbers::pi * time / seconds));
}

}  // namespace

void StringLoadingScreen::OnStart() { startTime_ = now.real; }

// Until something is known of its progress, the point goes to and fro.
void StringLoadingScreen::OnFrame() {
  constexpr double unseen = 0.3, fade = 0.18;  // seconds
  // What lies behind it is out of the keyboard's reach too: Return would send a form again.
  if (auto* events = EventSystem::Current(); events && !Popup::IsAnyOpen()) events->Select(nullptr);
  if (cover) {
    cover->SetAlpha(
        static_cast<float>(std::clamp((now.real - startTime_ - unseen) / fade, 0.0, 1.0)));
  }
  if (!hasProgress_ && progressLine) progressLine->SetValue(Swing(now.real - startTime_, 2.4));
}

void Pulse::OnFrame() { group->SetAlpha(1 - 0.4f * Swing(now.real, 1.2)); }

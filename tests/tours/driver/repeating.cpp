// The steps that do something once more, and see whether it looks as it did the first time.
#include <fmt/format.h>
#include <set>

#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/core/app_state.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

using Looks = std::set<std::string>;

// The texts with their markup and the colours, also of what is scrolled out of sight.
Looks LooksOf(const SceneObject& screen) {
  Looks looks;
  for (const Graphic* graphic : screen.GetAllBelow<Graphic>(false)) {
    const Color color = graphic->GetColor().Get();
    const auto* label = dynamic_cast<const AnyLabel*>(graphic);
    looks.insert(fmt::format("{} in {:.2f} {:.2f} {:.2f}: {}", graphic->object->Path(), color.r,
                             color.g, color.b, label ? label->Text() : ""));
  }
  return looks;
}

void Unchanged(Tour&, const YAML::Node& node) {
  static std::map<std::string, Looks> firstLooks;
  const Looks looks = LooksOf(Need("Interface"));
  const std::string name = node.as<std::string>() + " " + appState.languageISO;
  const Looks& first = firstLooks.try_emplace(name, looks).first->second;
  std::string changes;
  for (const std::string& look : first) changes += looks.contains(look) ? "" : "\n  gone: " + look;
  for (const std::string& look : looks) changes += first.contains(look) ? "" : "\n  new: " + look;
  if (!changes.empty()) throw StepFailed("it has changed" + changes);
}

void Do(Tour& tour, const YAML::Node& node) { tour.Run(node, "do"); }

const Steps steps{{"do", Do}, {"unchanged", Unchanged}};

}  // namespace
}  // namespace tours

#include "engine/ui/toggle.h"
#include "settings/tag_settings.h"
#include "tests/support/running_app.h"

namespace {

struct WhatIsShown : RunningApp {
  static bool IsOn(const std::string& path) { return Find(path).Get<Toggle>()->IsOn(); }
};

}  // namespace

TEST_F(WhatIsShown, NamesAndTheirToggleStayInStepThroughAQuiz) {
  const std::string toggle = "Interface/VisibilityBar/Names";
  const SceneObject& names = Find("Labels/PointNames/Names");
  Tap(toggle);
  EXPECT_TRUE(IsOn(toggle) && names.IsActive());
  TagSettingManager::Get().SaveTagSettings();
  TagSettingManager::Get().SetAllTags(false);
  EXPECT_FALSE(IsOn(toggle) || names.IsActive());
  TagSettingManager::Get().LoadTagSettings();
  EXPECT_TRUE(IsOn(toggle) && names.IsActive());
  Tap(toggle);
  EXPECT_FALSE(IsOn(toggle) || names.IsActive());
}

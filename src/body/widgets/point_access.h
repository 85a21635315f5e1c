#pragma once
#include <string>
#include <vector>

#include "body/selection/selection_object.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "interface/layout/layout_pass.h"
#include "localization/localization_manager.h"

// Writes a part's names onto a label.
class SetSelectionObjectLocalizedNameOnText : public Component {
 public:
  FIELDS(Component, selectionObject, label, localizationsToUse)
  OPERATIONS(Component, SetName)
  Ref<SelectionObject> selectionObject;
  OwnRef<Label> label;
  LocalizationManager::Tables localizationsToUse;  // none: the usual ones

  void SetName();
  void OnCreate() override { SetName(); }
  void OnEnable() override;

 private:
  std::string languageSet_;
};

// Gives a menu the content for points or for meridians, by what was selected last.
class PointMeridianSelectionSwitcher : public Component {
 public:
  FIELDS(Component, showOnPointSelection, showOnMeridianSelection, meridianMenuContent,
         pointMenuContent, layoutSetterMeridians, layoutSetterPoints, scrollrect)
  std::vector<Ref<SceneObject>> showOnPointSelection, showOnMeridianSelection;
  Ref<RectTransform> meridianMenuContent, pointMenuContent;
  Ref<LayoutSetter> layoutSetterMeridians, layoutSetterPoints;
  Ref<ScrollView> scrollrect;

  void OnCreate() override;
  void OnEnable() override { Set(); }

 private:
  void Set();
  std::string lastSelectionVisibilityTag_;
};

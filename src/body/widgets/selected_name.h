#pragma once
#include "engine/scene/component.h"
#include "engine/ui/label.h"

// Writes code, pinyin and characters of the selected part onto a label.
class SetCurrSelectionObjectLocalizedName : public Component {
 public:
  FIELDS(Component, label)
  OPERATIONS(Component, SetCurrSelectionObjectName)
  OwnRef<Label> label;

  void SetCurrSelectionObjectName();
  void OnEnable() override;
};

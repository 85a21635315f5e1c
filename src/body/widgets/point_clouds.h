#pragma once
#include <string>

#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "engine/ui/image.h"
#include "interface/widgets/button_clouds.h"

// Clouds of body regions, of categories and of points.

class ButtonCloudItemBodypartCategory : public ButtonCloudChoice<Ref<BodypartCategory>> {
 protected:
  std::string TextOf(const Ref<BodypartCategory>& region) const override {
    return region->localizedBodypartName.Value();
  }
};
class ButtonCloudBodypartCategories : public ButtonCloudInstantiated<Ref<BodypartCategory>> {};

class ButtonCloudItemSelectionCategories : public ButtonCloudChoice<Ref<SelectionCategory>> {
 protected:
  std::string TextOf(const Ref<SelectionCategory>& category) const override {
    return category->longName.Value();
  }
};
class ButtonCloudSelectionCategories : public ButtonCloudInstantiated<Ref<SelectionCategory>> {};

// A point by its complete clean name. A click selects it.
class ButtonCloudItemSelectionName : public ButtonCloudItem<std::string> {
 public:
  FIELDS(ButtonCloudItemLayout, sureSelectPopupMssg, plate, onPlate)
  LocalizeableStringValue sureSelectPopupMssg;  // nothing: it doesn't ask
  Ref<Image> plate;                             // takes the meridian's colour
  std::vector<Ref<Graphic>> onPlate;            // take one that can be read on it

  void OnClicked() override;

 protected:
  void SetupItemData(const std::string& name) override;

 private:
  static Task<> Select(std::string name, std::string question);
};
class ButtonCloudSelectionNames : public ButtonCloudInstantiated<std::string> {};

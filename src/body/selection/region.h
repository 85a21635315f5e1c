/*
 * Describes body regions and the singleton that holds them. A region gets its parts at run time
 * through Setup, switches them together and reports this through events, while its saved state
 * consists of its id and one flag.
 */
#pragma once
#include <string>

#include "body/selection/selection_object.h"
#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"

// A region of the body, whose parts are shown and hidden as a whole.
class BodypartCategory : public Asset {
 public:
  FIELDS(Asset, uniqueID, category, icon, localizedBodypartName)
  std::string uniqueID;
  std::string category;
  Ref<Texture> icon;
  LocalizeableStringValue localizedBodypartName;

  // The last state switched to or restored; SetState and SetDefaultState change it without
  // touching the parts.
  bool activated = true;
  SelectionObjects associatedSelectionObjects;

  Event<> OnBodypartActivated, OnBodypartDeactivated;
  // Shared by all regions, and raised right after the region's own event. They don't tell which
  // region changed.
  inline static Event<> OnAnyBodypartActivated, OnAnyBodypartDeactivated;

  void Setup(SelectionObject* selectionObject);
  void ResetCache();
  void ActivateBodypart();
  void DeactivateBodypart();

  BodypartCategoryState GetState() const { return {uniqueID, activated}; }
  void SetState(const BodypartCategoryState* state);
  void SetDefaultState() { activated = true; }

 private:
  void Switch(bool state);
};

using BodypartCategories = std::vector<Ref<BodypartCategory>>;

// The regions are looked up by uniqueID, and the first match in this list's order wins.
class BodypartCategoriesManager : public SingletonAsset<BodypartCategoriesManager> {
 public:
  FIELDS(SingletonAsset<BodypartCategoriesManager>, bodypartCategories)
  BodypartCategories bodypartCategories;

  Task<> Initialize() override;
  void DeInitialize() override;
  void Setup();  // by the selection manager, when it knows all parts

  BodypartCategory* GetFromIdentifier(const std::string& bodypartCategoryIdentifier) const;
  // Shows all regions; empty if all are on.
  std::shared_ptr<CommandList> ActivateAllBodypartsCommand() const;
};

class BodypartCategoryReference : public Component {
 public:
  FIELDS(Component, bodypartCategory)
  Ref<BodypartCategory> bodypartCategory;
};

/*
 * Builds a small scene around four managers and gives tests short ways to fill and drive it. A
 * test first adds categories, regions and parts, equips those that need a surface or options, and
 * then calls Start so that the selection manager takes up what exists. From there it acts through
 * the managers and reads back steps, noted events or answers. The parts share one command history
 * named "global", which Steps, Undo and Redo work on. The fixture owns the materials and the list
 * object that options and event connections refer to.
 */
#pragma once
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_commands.h"
#include "body/selection/selection_effects.h"
#include "body/selection/selection_option.h"
#include "tests/support/kit_test.h"

// A few parts with the managers that know them.
struct SelectionScene : KitTest {
  SelectionScene()
      : commands(AddManager<CommandManager>()),
        selection(AddManager<SelectionManager>()),
        categories(AddManager<SelectionCategoryManager>()),
        regions(AddManager<BodypartCategoriesManager>()) {}

  template <class T>
  T& AddAsset(const std::string& name) {
    // The local pointer ends with this call, so the returned reference relies on Assets holding
    // the asset under its "value:" key.
    const auto asset = std::make_shared<T>();
    asset->name = asset->uniqueID = name;
    Assets::Put("value:" + name, asset);
    // Chosen at compile time by the type; whatever is not a SelectionCategory is listed as a
    // region.
    if constexpr (std::is_same_v<T, SelectionCategory>) {
      categories.selectionCategories.emplace_back(asset.get());
    } else {
      regions.bodypartCategories.emplace_back(asset.get());
    }
    return *asset;
  }
  SelectionCategory& AddCategory(const std::string& name,
                                 const std::string& startTag = "acupoint") {
    auto& category = AddAsset<SelectionCategory>(name);
    category.startWithTagsActive = {startTag};
    return category;
  }

  // A point that is shown by the tag "acupoint".
  SelectionObject& AddPart(const std::string& name, SelectionCategory* category = nullptr,
                           BodypartCategory* region = nullptr) {
    SceneObject& object = SceneObject::Create(name);
    auto& part = object.Add<SelectionObject>();
    part.uniqueID = name;
    part.SetCompleteCleanName(true);
    part.SetSide(false);
    part.activateType = ActivateType::tagBased;
    part.visibilityTag = "acupoint";
    if (category) part.selectionCategories = {category};
    if (region) part.bodypartCategories = {region};
    return part;
  }
  // Gives a part a surface, options and what these need.
  void Equip(SelectionObject& part) {
    // Both materials are new for each part, so fading one part can't change another's look.
    for (Ref<Material>* material : {&part.originalMaterial, &part.fadeMaterial}) {
      materials.push_back(std::make_shared<Material>("marker", white));
      *material = materials.back().get();
    }
    SceneObject& object = *part.object;
    part.objRenderer = &object.Add<MarkerRenderer>();
    part.objRenderer->SetMaterial(part.originalMaterial.Get());
    part.objCollider = &object.Add<SphereCollider>();
    auto& options = object.Add<CategorizedSelectionOptions>();
    options.AddCategory("fade", &object.Add<FadeSelectionObjectsCommandReference>(), false);
    options.AddCategory("hide", &object.Add<HideSelectionObjectCommandReference>(), false);
    auto& hideOthers = object.Add<HideOtherSelectionObjectsCommandReference>();
    options.AddCategory("isolate", &hideOthers, false);
    // Isolation asks this container for the parts to hide, so it works on the manager's current
    // list.
    hideOthers.getableSelectionListTopParent =
        IGetableValueContainer<SelectionObjects>(&everything);
    part.selectionOptions = &options;
  }

  // A component of scene data with its fields set, as it is once it has been enabled.
  template <class T>
  static T& Wire(const std::function<void(T&)>& setFields) {
    T& component = Add<T>();
    setFields(component);
    // Enabling comes last because a component may read its fields at that moment.
    Enable(component);
    return component;
  }
  // Writes a word whenever an event fires.
  void Note(const std::string& word, IEvent& event) {
    // The word is captured by value, since the connection outlives the caller's string.
    event.Notify().Connect(&everything, [this, word] { noted_ += word + " "; });
  }
  // Reading also empties the record, so each call returns only what was noted since the one
  // before.
  std::string Noted() { return std::exchange(noted_, ""); }
  // A digit for the answer of each.
  static std::string Answers(const std::vector<MonoConditional*>& questions) {
    std::string answers;
    for (auto* question : questions) answers += question->GetConditionalState() ? '1' : '0';
    return answers;
  }

  void Start() { selection.Initialize().Forget(); }
  int Steps() const { return commands.GetNrOfCommands("global"); }
  void Undo() { commands.UndoLastCommand("global"); }
  void Redo() { commands.RedoLastUndoCommand("global"); }

  struct Everything : Object, virtual IGetableValue<SelectionObjects> {
    SelectionObjects GetValue() override { return SelectionManager::Get().allSelectionObjects; }
  };
  CommandManager& commands;
  SelectionManager& selection;
  SelectionCategoryManager& categories;
  BodypartCategoriesManager& regions;
  Everything everything;
  std::vector<std::shared_ptr<Material>> materials;

 private:
  std::string noted_;
};

#pragma once
#include <string>
#include <vector>

#include "body/camera/view.h"
#include "body/selection/saved_state.h"
#include "body/selection/tappable.h"
#include "engine/render/colliders.h"
#include "engine/render/renderers.h"
#include "kit/commands/command_manager.h"
#include "kit/values/path_manager.h"

class BodypartCategory;
class CategorizedSelectionEffects;
class CategorizedSelectionOptions;
class SelectionCategory;
class SelectionObject;

using SelectionObjects = std::vector<Ref<SelectionObject>>;

enum class SelectionObjectSide { none = 0, left, right };
ENUMERATORS(SelectionObjectSide, "none", "left", "right");
enum class ActivateType { levelBased = 0, tagBased };
ENUMERATORS(ActivateType, "level", "tag");

// One part of the body that can be selected: a point or a meridian. It carries what belongs to it
// and its state; who selects, hides or colours parts stands elsewhere.
class SelectionObject : public Component,
                        public virtual ISingleTabable,
                        public virtual IMultiTabable,
                        public virtual IGetableValue<CamView>,
                        public virtual IGotContentFolder {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Component, AutoLocate)

  std::string uniqueID;
  std::string completeCleanName;  // "ST_36", which the points of both sides share
  SelectionObjectSide side = SelectionObjectSide::none;

  // Its categories show it from a level on, or while its tag is active.
  ActivateType activateType = ActivateType::levelBased;
  int visibilityLevel = 0;
  std::string visibilityTag;
  std::vector<Ref<SelectionCategory>> selectionCategories;  // the first is its main one
  std::vector<Ref<BodypartCategory>> bodypartCategories;

  Ref<Renderer> objRenderer;
  Ref<Collider> objCollider;        // while it is off, the part can't be tapped
  Ref<SceneObject> objSceneObject;  // shown and hidden with its own one
  Ref<CategorizedSelectionEffects> selectionEffects;
  Ref<CategorizedSelectionOptions> selectionOptions;
  SelectionObjects shareSelectionState;        // selected and deselected together with it
  SelectionObjects shareSelectionOptionState;  // hidden, faded and isolated together with it
  CamView camNavigationData;                   // the view that shows it

  Tint selectionColor = white;
  std::string selectionColorPropertyName = "_highlight";
  Ref<Material> selectionMaterial, colorizedMaterial, fadeMaterial;
  Ref<Material> originalMaterial;  // the renderer's, unless it is set

  std::string currentActiveSelectionOption;  // empty if none is
  Command currentActiveSelectionOptionCommand;
  bool includeInCurrentlySelectedQuiz = true;

  bool isSelected = false;
  bool isActivated = false;       // by its categories
  bool isBodypartVisible = true;  // by its regions
  bool isHidden = false;          // by an option
  bool isSearchedHidden = false;  // since only another part was searched for
  bool isFaded = false, isColorized = false;

  // Whether these flags let it be seen, and the one place that shows or hides it by them.
  bool IsVisible() const {
    return isActivated && isBodypartVisible && !isHidden && !isSearchedHidden;
  }
  void ApplyVisibility() { Show(IsVisible()); }
  void Show(bool visible);  // whatever they say

  // On its renderer, where a selected part keeps its highlight.
  void ShowMaterial(Material* material);

  void SingleTabbed() override;
  void MultiTabbed(int amount) override;
  void Select(bool autoLocate);  // as one step that can be undone
  void AutoLocate();             // flies to its view
  CamView GetValue() override { return camNavigationData; }
  bool GotView() const { return camNavigationData && camNavigationData->GotData(); }

  void Activate(bool state);
  void SetLevel(int level);  // 0 shows nothing
  void SetTag(const std::string& tag, bool state);

  SelectionCategory* GetMainSelectionCategory() const;
  std::string GetCategoryFolder() const override;
  std::string GetNameFolder() const override { return completeCleanName; }
  Material* GetBaseMaterial() const;
  // With the part itself as the last one.
  SelectionObjects GetSharedAndThisSelectionStateList();
  SelectionObjects GetSharedAndThisSelectionOptionStateList();

  SelectionObjectState GetState() const;
  void SetToState(const SelectionObjectState* state);
  void SetToDefaultState();

  // By the first number in their names, then those without one by name. Below 0 if it comes first.
  int CompareTo(const Object* other) const;

  // For those who make scenes: each fills a field that is still empty, or any on request.
  void SetUniqueID();
  void SetCompleteCleanName(bool overwrite);
  void SetSide(bool overwrite);

  void OnCreate() override;
};

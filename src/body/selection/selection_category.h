#pragma once
#include <map>
#include <string>

#include "body/selection/selection_reference.h"
#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"

// Parts that are shown, hidden and coloured together: the points of a meridian, or its line. Those
// with a level show from the category's layer up, the others while their tag is active.
class SelectionCategory : public Asset {
 public:
  FIELDS(Asset, uniqueID, category, icon, shortName, longName, startWithTagsActive,
         startWithVisibilityLevelActive)
  std::string uniqueID;
  std::string category;
  Ref<Texture> icon;
  LocalizeableStringValue shortName, longName;
  std::vector<std::string> startWithTagsActive;
  int startWithVisibilityLevelActive = 0;

  int currentVisibilityLayerActive = 0;  // 0 is the bottom, where nothing shows
  int nrOfVisibilityLevels = 1;          // the top
  std::vector<std::string> currentTagsActive;
  bool colorized = false;
  bool showingCategoryOptions = false;
  SelectionObjects resetableSelectionObjects;             // hidden or faded by an option
  SelectionObjects searchManuallyHiddenSelectionObjects;  // hidden since another was searched for
  SelectionObjects associatedSelectionObjects;
  std::map<std::string, SelectionObjects> associatedSelectionObjectsCleanName;

  Event<> OnVisibilityChanges, OnVisibilityLayerUp, OnVisibilityLayerDown;
  Event<> OnColorizationActivated, OnColorizationDeactivated;
  Event<> OnBecameResetable, OnBecameUnResetable;
  Event<bool> OnShowCategoryOptionStateChange;
  Event<const std::string&> OnTagActivated, OnTagDeActivated;
  Event<int> OnVisivilityLevelChanged;
  inline static Event<> OnAnyVisibilityLevelDown, OnAnyVisibilityLevelUp;

  const std::string& GetID() const { return uniqueID; }
  std::string GetMeridian() const { return uniqueID.substr(0, uniqueID.find('_')); }  // "ST"
  void Setup(SelectionObject* selectionObject);
  void FinalizeSetup();  // after all parts
  void ResetCache();

  // Not undoable by themselves: commands wrap them.
  void SetActiveStateLevelBased(int level);
  void SetActiveStateTagBased(const std::string& tag, bool state);

  bool IsResetable() const;
  void AddSelectionObjectToResetableList(SelectionObject* selectionObject);
  void RemoveSelectionObjectFromResetableList(SelectionObject* selectionObject);
  void SetShowCategoryOptionsState(bool state);
  bool IsAnyAssociatedSelObjActivated() const;
  // One for the points of both sides. The list is made once and handed out without highlights.
  const SelectionObjectReferences& GetSelectionObjectReferences();

  SelectionCategoryState GetState() const;
  void SetState(const SelectionCategoryState* state);
  void SetDefaultState();

 private:
  SelectionObjectReferences selectionObjectReferences_;
};

using SelectionCategories = std::vector<Ref<SelectionCategory>>;

class SelectionCategoryManager : public SingletonAsset<SelectionCategoryManager> {
 public:
  FIELDS(SingletonAsset<SelectionCategoryManager>, selectionCategories)
  SelectionCategories selectionCategories;

  Task<> Initialize() override;
  void DeInitialize() override;
  void Setup();  // by the selection manager, when it knows all parts

  SelectionCategory* GetFromIdentifier(const std::string& selectionCategoryIdentifier) const;
  // In this manager's order.
  SelectionCategories GetFromIdentifiers(
      const std::vector<std::string>& selectionCategoryIdentifiers) const;
  static std::vector<std::string> GetIdentifiers(
      const SelectionCategories& selectionCategoriesToUse);

  // By the categories' long names.
  std::shared_ptr<SelectionObjectList> GetCategorizedSearchableSelections() const;

  // What makes a part visible; empty if it is. A line comes with its points, and points with their
  // line, while such parts of other meridians are shown.
  static std::shared_ptr<CommandList> ActivateSelectionCategoryToShowSelectionObject(
      SelectionObject& selection, bool unhidecompletely);
};

class SelectionCategoryReference : public Component {
 public:
  FIELDS(Component, selectionCategory)
  Ref<SelectionCategory> selectionCategory;
};

// Several categories of the interface. It passes on what they report.
class SelectionCategoryReferenceList : public Component {
 public:
  FIELDS(Component, selectionCategoryReferences, GetFromChildren)
  std::vector<Ref<SelectionCategoryReference>> selectionCategoryReferences;
  bool GetFromChildren = true;  // those on its direct children, when it is created

  Event<> OnAnyLayerUp, OnAnyLayerDown, OnAnytimeOptionsOpen, OnAnytimeColorizationChanges;

  // The first whose options are open, or nothing.
  SelectionCategoryReference* GetCurrentActive() const;

  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnAnyLayerUpRun() { OnAnyLayerUp(); }
  void OnAnyLayerDownRun() { OnAnyLayerDown(); }
  void OnAnyTimesOptionOpensRun(bool state) {
    if (state) OnAnytimeOptionsOpen();
  }
  void OnColorizationActive() { OnAnytimeColorizationChanges(); }
  void OnColorizationDeActived() { OnAnytimeColorizationChanges(); }
};

#pragma once
#include <string>
#include <vector>

#include "body/camera/view.h"
#include "body/selection/saved_state.h"
#include "engine/core/task.h"

// A snapshot of the body: its parts, categories and regions, and the camera. Saved views keep it in
// a file; a quiz keeps it until it ends.
struct GameStateData {
  std::string version;  // of the app that took it
  std::vector<SelectionObjectState> selectionObjectStates;
  std::vector<SelectionCategoryState> selectionCategoryStates;
  std::vector<BodypartCategoryState> bodypartCategoryStates;
  CamView camNavigationData = std::make_shared<CamNavigationData>();
  RECORD(GameStateData, version, selectionObjectStates, selectionCategoryStates,
         bodypartCategoryStates, camNavigationData)

  void GetGamestateForCurrentScene();  // into a new record

  // Applies it at once, and selects what was selected. What the scene has and the record lacks gets
  // its default state; false if the scene lacks something that the record names.
  Task<bool> LoadGamestate() const;

  void Save(const std::string& path) const;  // throws if it can't
  bool FromJson(const std::string& json);    // false, and unchanged, if the text isn't one
  std::string ToJson() const;
};

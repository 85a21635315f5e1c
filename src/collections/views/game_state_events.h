#pragma once
#include "collections/views/game_state_manager.h"
#include "kit/core/event_kit.h"

// What scene data hears of saved views, and the names of their categories for its controls.
namespace views {

class GameStateEvent : public MonoEvent {
 public:
  GameStateManager* Source() const { return GameStateManager::Instance(); }
};
using OnGameStateSaved = ForwardedEvent<GameStateEvent, &GameStateManager::OnGameStateSaved>;
using OnGameStateDeleted = ForwardedEvent<GameStateEvent, &GameStateManager::OnGameStateDeleted>;
using OnGameStateEdited = ForwardedEvent<GameStateEvent, &GameStateManager::OnGameStateEdited>;
class OnGameStateLoaded : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(::OnGameStateLoaded); }
};

}  // namespace views

// With the categories that are listed now, or else with the one that is given.
class SetGameStateCategories_dropdown : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, dropdown, defaultCategoryIfNoneExist)
  Ref<SceneObject> dropdown;
  LocalizeableStringValue defaultCategoryIfNoneExist;
  void OnEventTriggered() override;
};

class DisplayGameStateCategory : public Component {
 public:
  FIELDS(Component, setCategoryOnLabel, OnSetupCompleted)
  OPERATIONS(Component, Setup)
  std::vector<Ref<SceneObject>> setCategoryOnLabel;
  Ref<MonoEvent> OnSetupCompleted;
  void Setup(const std::string& category);
};

class SetGamestateCategories_scrollElements : public Component {};  // only marks its object

/*
 * Turns the quizables of a scene into questions and decides which of them can be asked.
 * GetQuizableQuestion hands operations of the quizable to the question as steps: setup shows the
 * categories and the part, applies the visibility settings and selects the part, and a later step
 * flies the camera. The steps use the part, the asset and the marker without testing them, so
 * IsRunable has to pass first. Setup also reads the choice of the running quiz and changes the
 * current selection of the SelectionManager.
 */
#include "quiz/questions/quizables.h"

#include "body/selection/selection_manager.h"
#include "quiz/questions/visibility_settings.h"
#include "utilities/scene/scene_objects.h"

namespace {

// For the log.
std::string NamesOf(const Quizable& quizable) {
  const auto& part = quizable.associatedSelectionObject;
  return quizable.object->name + "| " + (part ? part->object->name : "");
}

}  // namespace

bool Quizable::IsRunable() {
  if (!associatedSelectionObject) Log::Debug("not runable: " + NamesOf(*this));
  return static_cast<bool>(associatedSelectionObject);
}

// Type and tag are demanded of scene data here, while IsRunable lets a quizable without them be
// asked.
bool Quizable::IsSetupCorrectlyInEditor() {
  return associatedSelectionObject && quizType && quizTag;
}

void Quizable::SetQuizVisibilitySettings() const {
  for (auto* setting : object->GetAll<QuizVisibilitySetting>()) setting->SetVisibilitySetting();
}

void Quizable::ShowCategories() const {
  const SelectionObject& part = *associatedSelectionObject;
  const bool isByTag = part.activateType == ActivateType::tagBased;
  // Held weakly: once no quiz owns its choice the lock gives nothing, and the chosen categories
  // are left as they are.
  const auto choice = QuizChoice::ofRunningQuiz.lock();
  if (showAllSelectionCategories && isByTag && choice) {
    for (const auto& category : choice->selectionCategories) {
      if (category) SelectionManager::SetVisibilityTagQuiz(*category, part.visibilityTag);
    }
  }
  // The part's own category is handled apart from the chosen ones, as the user may not have chosen
  // it. Here a part that is not tag based is shown by its level.
  const SelectionCategory* own = part.GetMainSelectionCategory();
  if (!showAssociatedSelectionCategory || !own) return;
  isByTag ? SelectionManager::SetVisibilityTagQuiz(*own, part.visibilityTag)
          : SelectionManager::SetVisibilityLayerQuiz(*own, part.visibilityLevel);
}

Task<> Quizable::GetSetupTask() {
  SelectionObject& part = *associatedSelectionObject;
  ShowCategories();
  const SelectionObjects shown = showAssociatedSelectionObjects
                                     ? part.GetSharedAndThisSelectionOptionStateList()
                                     : SelectionObjects{&part};
  SceneObjectUtilities::SetActive(SceneObjectsOf(shown), true);
  // Has to follow the activation above, since a setting may hide one of the parts that were just
  // switched on.
  SetQuizVisibilitySettings();

  SelectionManager& selection = SelectionManager::Get();
  if (selectAssociatedSelectionObject) {
    // Lives to the end of this block and so covers this one selection.
    const SelectionPermit permit;
    selection.Select(&part);
  } else {
    // Listed without a call of Select, so nothing here marks the part as selected. Cleanup tells
    // the two cases apart by isSelected.
    selection.currentSelection.emplace_back(&part);
  }
  co_return;
}

SharedQuestion JsonMetadataQuizable::GetQuizableQuestion() {
  using This = JsonMetadataQuizable;
  const auto question = std::make_shared<QuizableQuestion>(uniqueID);
  // The pointers name virtual members, so a step runs the override of the derived class, such as
  // the setup of InstantiatedQuizable.
  question->SetupMetadataTask(AsStep(&This::LoadMetadata));
  question->SetupQuestionSetupTasks(AsStep(&This::GetSetupTask), AsStep(&This::GetPostSetupTask));
  question->SetupCleanupTask(AsStep(&This::GetCleanupTask));
  return question;
}

// The reasons are tested in order: the asset must exist before it is read, and the metadata before
// its answers are counted.
const char* JsonMetadataQuizable::WhyNotRunable() const {
  if (!metadataAsset) return "not runable: ";
  if (!std::ranges::count(supportedLanguages, LocalizationManager::Get().currentLanguage)) {
    return "not runable (curr langauge not supported): ";
  }
  // This read shuffles the stored answers, so even a mere check changes their order.
  const SharedQuizMetadata metadata = metadataAsset->GetLocalizedValue();
  if (!metadata) return "not runable (locized metadata not set for curr language): ";
  return metadata->answers.empty() ? "not runable (no answers set for cur language): " : nullptr;
}

bool JsonMetadataQuizable::IsRunable() {
  if (!Quizable::IsRunable()) return false;
  const char* reason = WhyNotRunable();
  if (reason) Log::Debug(reason + NamesOf(*this));
  return !reason;
}

// Answers in any one language are enough here, whereas IsRunable wants them in the current
// language.
bool JsonMetadataQuizable::IsSetupCorrectlyInEditor() {
  return Quizable::IsSetupCorrectlyInEditor() && metadataAsset &&
         std::ranges::any_of(metadataAsset->localizedItems,
                             [](const auto& item) { return item && !item->answers.empty(); });
}

// Needs the asset to be set, and shuffles the answers as a side effect of reading it.
std::string JsonMetadataQuizable::Explanation() {
  const SharedQuizMetadata metadata = metadataAsset->GetLocalizedValue();
  return metadata ? metadata->description : "";
}

Task<> JsonQuizable::GetPostSetupTask() {
  return FlyToQuestion(associatedSelectionObject->camNavigationData);
}

bool InstantiatedQuizable::IsRunable() {
  if (!quizableTemplateInstance) Log::Debug("not runable: " + NamesOf(*this));
  // The marker is tested first, so a missing one ends the check before it is used.
  return quizableTemplateInstance && quizableTemplateInstance->IsRunable() &&
         JsonMetadataQuizable::IsRunable();
}

bool InstantiatedQuizable::IsSetupCorrectlyInEditor() {
  if (!JsonMetadataQuizable::IsSetupCorrectlyInEditor()) return false;
  if (quizableTemplateInstance && quizableTemplateInstance->IsSetupCorrectlyInEditor()) return true;
  Log::Debug((quizableTemplateInstance ? "the marker has no view: " : "there is no marker: ") +
             NamesOf(*this));
  return false;
}

Task<> InstantiatedQuizable::GetSetupTask() {
  // The marker is set up last, when the part and its surroundings are already shown.
  co_await JsonMetadataQuizable::GetSetupTask();
  co_await quizableTemplateInstance->GetSetupTask();
}

// A part that is really selected stays listed, so that it is deselected with its effects.
Task<> InstantiatedQuizable::GetCleanupTask() {
  // Takes back the entry that setup added by hand.
  if (!associatedSelectionObject->isSelected) {
    std::erase(SelectionManager::Get().currentSelection, associatedSelectionObject);
  }
  return quizableTemplateInstance->GetCleanupTask();
}

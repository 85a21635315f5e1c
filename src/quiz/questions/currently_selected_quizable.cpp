/*
 * Builds multiple-choice questions whose answers are parts of the body, and the camera view for
 * them. GetQuizableQuestion hands out the steps; the metadata step picks the answers, either those
 * set by hand or new ones found near the point asked for. Candidates gathers possible parts,
 * Neighbours cleans and sorts them, and GetWrongAnswerDynamically draws a few. GetView uses the
 * same neighbours to decide how close the camera has to be.
 */
#include "quiz/questions/currently_selected_quizable.h"

#include <set>

#include "engine/render/renderers.h"
#include "interface/screen/color_themes.h"
#include "utilities/data/lists.h"
#include "utilities/text/colors.h"

namespace {

// Three wrong answers and the right one make four. Drawing them from the ten nearest keeps them
// plausible, yet not the same each time.
constexpr size_t wrongAnswers = 3, nearestCandidates = 10;
// How many times the way to the nearest neighbour fits into the view at most, and how many
// centimetres the view keeps at least, so that the place can still be recognised.
constexpr float neighboursAcross = 18, narrowestView = 8;

// Needs a part with a renderer; callers check that first.
Vec3 CenterOf(const SelectionObject& part) { return part.objRenderer->WorldBounds().Center(); }

// Keeps the first of each name: the points of both sides share theirs.
SelectionObjects OnePerName(SelectionObjects parts) {
  std::set<std::string> names;
  // Insert reports false for a name that is already in the set, and that part is erased. The order
  // of the others stays.
  std::erase_if(parts,
                [&](const auto& part) { return !names.insert(part->completeCleanName).second; });
  return parts;
}

// Those that can be offered in its place, the nearest first.
SelectionObjects Neighbours(const SelectionObject& point, SelectionObjects parts) {
  // Null parts go first in this test, since the other conditions read from the part. The point's
  // own name is excluded, which also removes its twin on the other side.
  std::erase_if(parts, [&](const auto& part) {
    return !part || !part->includeInCurrentlySelectedQuiz || !part->objRenderer ||
           part->completeCleanName == point.completeCleanName;
  });
  // Sorts by the squared distance, which gives the same order as the distance without a square
  // root.
  std::ranges::sort(parts, {}, [center = CenterOf(point)](const auto& part) {
    const Vec3 way = CenterOf(*part) - center;
    return glm::dot(way, way);
  });
  // Comes after sorting, so of two parts with one name the nearer one is kept.
  return OnePerName(std::move(parts));
}

// Only ever shortens: a list of 2 with a count of 3 stays at 2 and isn't filled up with empty
// items.
template <class T>
void KeepAtMost(std::vector<T>& list, size_t count) {
  list.resize(std::min(list.size(), count));
}

}  // namespace

std::string QuizSelectionObjectAnswer::GetAnswer() const {
  using enum selectionObjectLocalizationFiles;
  // The indices below rely on the order in which the three files are asked for.
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      selectionObject.Get(),
      {acupoints_point_code, acupoints_pinyin_tone, acupoints_chinese_characters});
  const std::string text = "<b>" + names[0] + "</b> \n<size=80%>" + names[1] + "</size>";
  const UIColorManager* themes = UIColorManager::Instance();
  const UIColor* color = themes ? themes->GetToggleActiveColor() : nullptr;
  // Without a theme colour the answer is still usable, only without its third name.
  if (!color) {
    Log::Warning("could not find Icon_toggleActive color, to set for quiz answer");
    return text;
  }
  return text + " <size=70%><b><color=#" + ToHex(color->color) + "><alpha=#66>" + names[2] +
         "</b></size></color>";
}

std::optional<QuizAnswer> QuizSelectionObjectAnswer::GetQuizAnswer() const {
  if (!IsValid()) return std::nullopt;
  return QuizAnswer{GetAnswer(), isCorrect};
}

// Only hands over the steps. The answers are picked when the metadata step runs, not here.
SharedQuestion CurrentlySelectedQuizable::GetQuizableQuestion() {
  using This = CurrentlySelectedQuizable;
  const auto made = std::make_shared<QuizableQuestion>(uniqueID);
  made->SetupMetadataTask(AsStep(&This::GetQuizMetadataTask));
  made->SetupQuestionSetupTasks(AsStep(&This::GetSetupTask), AsStep(&This::GetPostSetupTask));
  return made;
}

bool CurrentlySelectedQuizable::IsSetupCorrectlyInEditor() {
  if (!Quizable::IsSetupCorrectlyInEditor()) return false;
  if ((answers.empty() && !getAnswersDynamically) || !question) return false;
  // The text can't be checked until the localization is initialized, so until then a question that
  // is set is enough.
  return !LocalizationManager::Get().IsInitialized() || !question.Value().empty();
}

Task<SharedQuizMetadata> CurrentlySelectedQuizable::GetQuizMetadataTask() {
  // Overwrites the field, so each run can offer other wrong answers.
  if (getAnswersDynamically) answers = GetAnswersDynamically();
  const auto right = std::ranges::find_if(answers, &QuizSelectionObjectAnswer::isCorrect);
  // The first answer marked correct is the one that counts. If it is missing or invalid, null is
  // returned instead of metadata.
  if (right == answers.end() || !right->IsValid()) {
    Log::Error("No correct answer found, is null: " + TextOf(right == answers.end()));
    co_return nullptr;
  }
  Answers offered = answers;
  // Drops all correct answers, so a second one can't turn up among the wrong ones.
  std::erase_if(offered, [](const auto& each) { return each.isCorrect || !each.IsValid(); });
  if (offered.size() < wrongAnswers) {
    Log::Error("Not enough incorrect answers found");
    co_return nullptr;
  }
  ListUtilities::Shuffle(offered);
  KeepAtMost(offered, wrongAnswers);
  // The iterator is still good, since offered is a copy and answers wasn't touched. The right
  // answer stands last here, so its place would give it away without the HussleAnswers call below.
  offered.push_back(*right);

  const auto metadata = std::make_shared<QuizMetadata>();
  metadata->question = question.Value();
  // GetQuizAnswer is empty for an invalid answer. Those were sorted out above, so it can be
  // dereferenced here.
  for (const auto& answer : offered) metadata->answers.push_back(*answer.GetQuizAnswer());
  metadata->HussleAnswers();
  co_return metadata;
}

// The list can hold the point itself, and a part twice if it is in two of the categories.
// Neighbours removes both.
SelectionObjects CurrentlySelectedQuizable::PartsOfOwnCategories() const {
  SelectionObjects parts;
  for (const auto& category : associatedSelectionObject->selectionCategories) {
    if (category) std::ranges::copy(category->associatedSelectionObjects, back_inserter(parts));
  }
  return parts;
}

SelectionObjects CurrentlySelectedQuizable::Candidates() const {
  using enum GetDynamicAnswersType;
  if (getDynamicAnswersType == withSameSelectionCategory) return PartsOfOwnCategories();
  // Stops with an exception, as an empty tag would otherwise be compared with the tags of the
  // parts.
  if (getDynamicAnswersType == withVisibilityTag && visibilityTagToUse.empty()) {
    Log::Error("assign a visibility tag to use!");
    throw InvalidQuestionMetadataException("the question has no visibility tag");
  }
  SelectionObjects parts;
  // If no quiz is running, the list stays empty, and the metadata step then ends with null for
  // want of wrong answers.
  if (const auto choice = QuizChoice::ofRunningQuiz.lock()) {
    for (const auto& other : choice->allQuizablesForCriteria) {
      parts.push_back(other->associatedSelectionObject);
    }
  }
  // Several quizables can ask about one point, so its part comes up repeatedly. Each part is
  // dereferenced here, so these quizables must have their selection object set.
  parts = OnePerName(std::move(parts));
  if (getDynamicAnswersType == withVisibilityTag) {
    std::erase_if(parts,
                  [&](const auto& part) { return part->visibilityTag != visibilityTagToUse; });
  }
  return parts;
}

CurrentlySelectedQuizable::Answers CurrentlySelectedQuizable::GetAnswersDynamically() const {
  Answers made = GetWrongAnswerDynamically(Candidates());
  made.push_back({true, associatedSelectionObject});
  return made;
}

CurrentlySelectedQuizable::Answers CurrentlySelectedQuizable::GetWrongAnswerDynamically(
    const SelectionObjects& selectionObjectsToUse) const {
  const SelectionObject& point = *associatedSelectionObject;
  // Without a renderer there is no centre to measure distances from, so no wrong answers are
  // given.
  if (!point.objRenderer) {
    Log::Error("no center found, could get wrong answers: " + point.completeCleanName);
    return {};
  }
  SelectionObjects parts = Neighbours(point, selectionObjectsToUse);
  // From 25 neighbours the nearest 10 remain, are shuffled, and 3 of them are kept. Shuffling
  // before the first cut would lose the nearness.
  KeepAtMost(parts, nearestCandidates);
  ListUtilities::Shuffle(parts);
  KeepAtMost(parts, wrongAnswers);
  Answers wrong;
  for (const auto& part : parts) wrong.push_back({false, part});
  return wrong;
}

CamView CurrentlySelectedQuizable::GetView() const {
  const SelectionObject& point = *associatedSelectionObject;
  // The stored view is dereferenced further down, so it is returned as it is if the point has
  // none, or no renderer to measure from.
  if (!point.GotView() || !point.objRenderer) return point.camNavigationData;
  const SelectionObjects neighbours = Neighbours(point, PartsOfOwnCategories());
  if (neighbours.empty()) return point.camNavigationData;

  const float way = glm::distance(CenterOf(point), CenterOf(*neighbours.front()));
  // With the nearest neighbour 0.5 away, 18 * 0.5 gives a width of 9. At 0.3 it would be 5.4, so
  // the lower limit of 8 holds.
  const float widest = std::max(narrowestView, neighboursAcross * way);
  // Works on a copy, so the view stored with the point keeps its own frustum.
  const auto view = std::make_shared<CamNavigationData>(*point.camNavigationData);
  // Each side is limited by itself and never widened: with a limit of 9, a frustum of 30 by 6
  // becomes 9 by 6.
  view->Frustum = glm::min(view->Frustum, Vec2(widest));
  return view;
}

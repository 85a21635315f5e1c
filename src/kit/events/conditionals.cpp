/*
 * Holds the two conditionals whose answers take more than a line. One gathers other conditionals
 * and combines their answers, the other leaves a mark in the preferences.
 */
#include "kit/events/conditionals.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "utilities/scene/scene_objects.h"

bool ConditionalList::GetConditionalState() {
  if (conditionalResults_.empty() && getFromDirectChildren) {
    for (auto* child :
         TransformUtilities::GetDirectChildrenOfType<MonoConditional>(&*object, false)) {
      conditionalResults_.emplace_back(child);
    }
  } else if (conditionalResults_.empty()) {
    std::ranges::copy_if(conditionals, std::back_inserter(conditionalResults_),
                         [](const auto& conditional) { return static_cast<bool>(conditional); });
  }
  // Nothing to ask means true for every kind of check, even AnyTrue.
  if (conditionalResults_.empty()) return true;

  bool anyTrue = false, anyFalse = false;
  for (const auto& conditional : conditionalResults_) {
    // Answers of true and false set both flags: AllTrue and AllFalse then fail, AnyTrue and
    // AnyFalse hold.
    if (conditional) (conditional->GetConditionalState() ? anyTrue : anyFalse) = true;
  }
  switch (conditionalCheckType) {
    case ConditionalListCondition::AllTrue:
      return !anyFalse;
    case ConditionalListCondition::AllFalse:
      return !anyTrue;
    case ConditionalListCondition::AnyTrue:
      return anyTrue;
    case ConditionalListCondition::AnyFalse:
      return anyFalse;
  }
  throw Error("there is no such check of a list");
}

bool ConditionalOnlyRunOnceEachVersion::GetConditionalState() {
  const auto storedKey = rerunOnNextVersion ? key + application.version : key;
  if (Preferences::GetInt(storedKey) != 0) return false;
  // Asking alone uses up the one true answer, whatever the caller does with it.
  Preferences::SetInt(storedKey, 1);
  return true;
}

#pragma once
#include "quiz/results/quiz_records.h"

// What a stored quiz was about, in the present language. What the app doesn't know is left out.
namespace result_names {

using Names = std::vector<std::string>;
Names OfCategories(const QuizResultData& result);
Names OfRegions(const QuizResultData& result);
Names OfTags(const QuizResultData& result);

std::string Header(const Names& categories);  // the first, with "+" if there are more

}  // namespace result_names

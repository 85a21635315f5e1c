/*
 * Loads the content of a question from a question file or from its localized asset, and puts
 * answers into the form that is displayed. Both ways shuffle the answers, so an index from
 * CorrectAnswerIndex holds until the next load or read and has to be asked for again after it. A
 * failed load is logged and thrown on to the caller, under its own kind of error when the device
 * is offline.
 */
#include "quiz/questions/quiz_metadata.h"

#include "content/transfer/request_processors.h"
#include "engine/system/http.h"
#include "kit/values/path_manager.h"
#include "utilities/data/json.h"
#include "utilities/data/lists.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

std::string AsShown(const std::string& answer) {
  static const Pattern name(
      "\n<size=80%>(.*?)</size> <size=70%><b><color=#\\w+><alpha=#66>(.*?)</b></size></color>");
  const auto plain = [](const Pattern::Match& match) {
    return " " + std::string(match.groups[1]) + " <nobr>" + std::string(match.groups[2]) +
           "</nobr>";
  };
  // The pattern begins with a line break, so the remaining breaks may be replaced only after it
  // has matched.
  return ReplaceAll(name.Replace(answer, plain), "\n", " ");
}

void QuizMetadata::FromJson(const std::string& json) { *this = ReadJson<QuizMetadata>(json); }

std::string QuizMetadata::ToJson(bool pretty) const {
  return WriteJson(*this, pretty ? JsonStyle::Indented : JsonStyle::Compact);
}

void QuizMetadata::HussleAnswers() { ListUtilities::Shuffle(answers); }

int QuizMetadata::CorrectAnswerIndex() const {
  const auto found = std::ranges::find_if(answers, &QuizAnswer::isCorrect);
  return found == answers.end() ? -1 : static_cast<int>(found - answers.begin());
}

Task<> QuizMetadata::LoadQuizMetadataFromFilePath(std::string relativeFilePath,
                                                  CancellationToken token) {
  Log::Debug("try to convert text to quiz metadata");
  try {
    const PathManager& paths = PathManager::Get();
    const auto path =
        paths.GetFullUniversalPath(&paths.quizQuestionDataFolder_relative, relativeFilePath);
    const std::string text =
        co_await GetTextFromUrlOrPathAndSaveProcessor(path).ProcessRequest(token);
    token.ThrowIfCancelled();
    Log::Debug("fileContents metadata: " + text);
    try {
      FromJson(text);
    } catch (const InvalidData&) {
      // Text that can't be parsed must not stay behind as the copy for this path, or a later load
      // would meet it again.
      ForgetCopy(path);
      throw;
    }
    // Content without answers does not fail here. It is IsMetadataValid that turns it down.
    if (answers.empty()) ForgetCopy(path);
    HussleAnswers();
  } catch (const std::exception& failure) {
    // Comes before the log and the test for a connection, so that a cancelled load is reported as
    // neither a bad file nor a missing network.
    token.ThrowIfCancelled();  // whatever else went wrong meanwhile
    Log::Error(std::string("failed to convert quizmetadata: ") + failure.what());
    if (reachability() == Reachability::None) {
      // The first failure travels along as the cause.
      throw InternetQuestionMetadataException("offline", std::current_exception());
    }
    throw;
  }
}

SharedQuizMetadata QuizMetadataAsset::GetLocalizedValue() {
  const SharedQuizMetadata metadata = TypeLocalizerBaseWithLanguages::GetLocalizedValue();
  // The record is shared, so whoever holds it from an earlier read sees its answers move too.
  if (metadata) metadata->HussleAnswers();
  return metadata;
}

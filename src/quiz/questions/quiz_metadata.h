#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/errors.h"
#include "engine/core/task.h"
#include "localization/type_localizers.h"
#include "utilities/data/record.h"

ERROR_KIND(InvalidQuestionMetadataException, Error);   // the content is missing or incomplete
ERROR_KIND(InternetQuestionMetadataException, Error);  // it can't be had while offline

struct QuizAnswer {
  std::string answer;  // may hold markup
  bool isCorrect = false;
  AUTHORED_RECORD(QuizAnswer, answer, isCorrect)
};

// An answer for buttons and lists. The name of a point is stored on two lines, with its characters
// small and faint in a colour of that day's theme; it is shown on one line, and in the size and
// colour of the text.
std::string AsShown(const std::string& answer);

// The content of a question, as it stands in a question file.
struct QuizMetadata {
  std::string question;
  std::string description;  // the explanation that follows the answer
  std::vector<QuizAnswer> answers;
  std::string filepath;  // of its picture, below the folder of questions
  AUTHORED_RECORD(QuizMetadata, question, description, answers, filepath)

  void FromJson(const std::string& json);
  std::string ToJson(bool pretty) const;
  void HussleAnswers();
  int CorrectAnswerIndex() const;  // of the first; -1 without any
  // The shipped or local file, else the server's. The caller keeps this record until the end.
  Task<> LoadQuizMetadataFromFilePath(std::string relativeFilePath, CancellationToken token);
};
using SharedQuizMetadata = std::shared_ptr<QuizMetadata>;

template <>
struct FieldOperations<SharedQuizMetadata> {
  static void Read(SharedQuizMetadata& field, const Json& data, const References& references) {
    field = std::make_shared<QuizMetadata>();
    FieldOperations<QuizMetadata>::Read(*field, data, references);
  }
  static void Copy(SharedQuizMetadata& to, const SharedQuizMetadata& from, const Twins&) {
    to = from;
  }
  static void Complete(SharedQuizMetadata&, const References&) {}
  static std::string Show(const SharedQuizMetadata& field) { return field ? field->question : ""; }
};

// One question in several languages. Each read shuffles the answers of the stored record.
class QuizMetadataAsset : public TypeLocalizerBaseWithLanguages<SharedQuizMetadata> {
 public:
  SharedQuizMetadata GetLocalizedValue() override;
};

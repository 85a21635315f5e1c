/*
 * Turns records into JSON and XML and back, and pins down which input is converted, ignored or
 * refused. The records declared here list their stored fields with RECORD, and the tests compare
 * the text produced or the fields after reading. Further cases cover merging into an existing
 * record, restoring derived classes by type name, and wrapping lists in an object. Unsuitable
 * input must end in an exception.
 */
#include "utilities/data/json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "tests/support/scratch_folder.h"
#include "utilities/data/xml.h"

using testing::ElementsAre;

namespace {

enum class Side { None, Left, Right };

struct Answer {
  std::string answer;
  bool isCorrect = false;
  RECORD(Answer, answer, isCorrect)
};

// Has a field of each kind that the tests need: number, text, enum, list of records, map and
// optional. Since notStored is absent from RECORD, it must not appear in the written text.
struct Question {
  int number = 3;
  std::string title;
  Side side = Side::None;
  std::vector<Answer> answers;
  std::map<std::string, int> counts;
  std::optional<std::string> category;
  float notStored = 7;
  RECORD(Question, number, title, side, answers, counts, category)
};

// Base of a small class family held through shared pointers. Its virtual destructor makes it
// polymorphic, which the dynamic_cast in the type name test requires.
struct State {
  virtual ~State() = default;
  int stateType = 0;
  RECORD(State, stateType)
};
// Its RECORD names the inherited stateType again, ahead of its own fields.
struct FadeState : State {
  std::vector<std::string> ids;
  Vec3 position{0};
  RECORD(FadeState, stateType, ids, position)
};
struct Scene {
  std::vector<std::shared_ptr<State>> states;
  RECORD(Scene, states)
};

}  // namespace

TEST(Json, WritesFieldsInTheirOrder) {
  // An enum is written as its number and an empty optional as null, so a default record still
  // shows each of its stored fields.
  EXPECT_EQ(WriteJson(Question()),
            R"({"number":3,"title":"","side":0,"answers":[],"counts":{},"category":null})");
  Question question;
  // The byte 0xFF can't occur in UTF-8. It comes back as the replacement character U+FFFD, while
  // quotes and line break survive through escaping.
  question.title = "Zúsānlǐ \"36\"\n\xFF";
  question.side = Side::Right;
  question.answers = {{"yes", true}};
  question.counts = {{"a", 1}};
  question.category = "x";
  const auto text = WriteJson(question, JsonStyle::Indented);
  EXPECT_TRUE(text.starts_with("{\n  \"number\": 3,\n")) << text;
  const auto read = ReadJson<Question>(text);
  EXPECT_EQ(read.title, "Zúsānlǐ \"36\"\n\uFFFD");
  EXPECT_EQ(read.side, Side::Right);
  EXPECT_TRUE(read.answers.at(0).isCorrect);
  EXPECT_EQ(read.counts.at("a"), 1);
  EXPECT_EQ(read.category, "x");
}

TEST(Json, ReadsWhatServersSend) {
  // Fields may come in another order, unknown ones are skipped, and null leaves the title empty.
  // Simple values are converted to the type of the field: "12" to a number, 5 to a text and 1 to
  // true.
  const auto question = ReadJson<Question>(
      R"({"extra":[1],"title":null,"number":"12","answers":[{"isCorrect":1,"answer":5}]})");
  EXPECT_EQ(question.number, 12);
  EXPECT_EQ(question.title, "");
  EXPECT_EQ(question.answers.at(0).answer, "5");
  EXPECT_TRUE(question.answers.at(0).isCorrect);
}

TEST(Json, RefusesWhatDoesNotFit) {
  // Conversion has limits: an object is no text, a list is no map, and 5,000,000,000 exceeds the
  // 2,147,483,647 that an int holds.
  for (const auto* text :
       {"", "{", "[]", "5", R"({"title":{}})", R"({"answers":{}})", R"({"answers":[5]})",
        R"({"number":"many"})", R"({"number":5000000000})", R"({"counts":[]})"}) {
    EXPECT_THROW(ReadJson<Question>(text), InvalidData) << text;
  }
}

TEST(Json, AddingReplacesValuesAndLengthensLists) {
  Question question;
  question.title = "old";
  question.answers = {{"first"}};
  // Fields missing from the JSON keep their value. The number is replaced, but list entries are
  // appended, so one old and one new answer make two.
  AddFromJson(R"({"number":1,"answers":[{"answer":"second"}]})", question);
  EXPECT_EQ(question.title, "old");
  EXPECT_EQ(question.number, 1);
  EXPECT_EQ(question.answers.size(), 2u);
}

TEST(Json, TypeNamesBringClassesBack) {
  // Registration ties the type name in the text to the derived class. Without it the entry would
  // be read as a plain State, as with the unknown class below.
  RegisterRecord<FadeState, State>();
  auto fade = std::make_shared<FadeState>();
  fade->ids = {"LU_1"};
  fade->position = {1, 2.5f, -3};
  // The null entry must keep its place in the list, since the test looks for it at index 2.
  const Scene scene{{fade, std::make_shared<State>(), nullptr}};
  const auto text = WriteJson(scene, JsonStyle::IndentedWithTypes);
  // With type names a list can't stay a bare JSON array: it becomes an object that carries its own
  // "$type".
  EXPECT_TRUE(
      text.starts_with("{\n  \"$type\": \"Scene\",\n  \"states\": {\n    \"$type\": \"State[]\""))
      << text;
  const auto read = ReadJson<Scene>(text);
  const auto* first = dynamic_cast<FadeState*>(read.states.at(0).get());
  ASSERT_TRUE(first);
  EXPECT_EQ(first->position, fade->position);
  EXPECT_THAT(first->ids, ElementsAre("LU_1"));
  EXPECT_EQ(read.states.at(2), nullptr);
  // An unknown class is no more than its base.
  const auto other = ReadJson<Scene>(R"({"states":[{"$type":"System.Process","stateType":2}]})");
  EXPECT_EQ(other.states.at(0)->stateType, 2);
}

TEST(JsonUtilities, ListsTravelWrapped) {
  EXPECT_EQ(JsonUtilities::ToJson(std::vector<Answer>()), R"({"Items":[]})");
  EXPECT_EQ(JsonUtilities::ToJson(std::vector<Answer>{{"a", true}}),
            R"({"Items":[{"answer":"a","isCorrect":true}]})");
  // FixJsonArray puts a bare array into the "Items" object that FromJson expects.
  const auto answers = JsonUtilities::FromJson<Answer>(
      JsonUtilities::FixJsonArray(R"([{"answer":"a"},{"answer":"b"}])"));
  EXPECT_EQ(answers.at(1).answer, "b");
  EXPECT_TRUE(JsonUtilities::FromJson<Answer>(JsonUtilities::FixJsonArray("[]")).empty());
  EXPECT_THROW(JsonUtilities::FromJson<Answer>(JsonUtilities::FixJsonArray("error")), InvalidData);
}

TEST(XMLUtilities, StoresARecordAndReadsItBack) {
  const ScratchFolder folder;
  // The characters < and & have a meaning in XML, so they survive only when escaped.
  Answer answer{"<1> & zúsānlǐ", true};
  XMLUtilities::SerializeAndSaveXml(answer, folder / "a.xml", false);
  // The first call has created the file, and with false as last argument an existing file is not
  // replaced. The text read below is still that of the first call.
  EXPECT_THROW(XMLUtilities::SerializeAndSaveXml(Answer(), folder / "a.xml", false), Error);
  EXPECT_THROW(XMLUtilities::SerializeAndSaveXml(answer, "", true), Error);
  const auto text = Files::ReadText(folder / "a.xml");
  EXPECT_THAT(text, testing::HasSubstr("\n  <isCorrect>true</isCorrect>\n</Answer>"));
  const auto read = XMLUtilities::DeserializeXmlFromPath<Answer>(folder / "a.xml");
  EXPECT_EQ(read.answer, answer.answer);
  EXPECT_TRUE(read.isCorrect);
}

TEST(XMLUtilities, LeavesOutEmptyTextsAndRefusesOtherDocuments) {
  const auto text = XMLUtilities::SerializeXml(Answer());
  // The search minds case, so the root element "<Answer" is no match for the field "<answer".
  EXPECT_EQ(text.find("<answer"), std::string::npos);
  EXPECT_FALSE(XMLUtilities::DeserializeXml<Answer>(text).isCorrect);
  // A root element of another name, an element left open and an empty text are refused alike.
  EXPECT_THROW(XMLUtilities::DeserializeXml<Answer>("<Other/>"), InvalidData);
  EXPECT_THROW(XMLUtilities::DeserializeXml<Answer>("<Answer>"), InvalidData);
  EXPECT_THROW(XMLUtilities::DeserializeXml<Answer>(""), InvalidData);
  EXPECT_THROW(XMLUtilities::DeserializeXmlFromPath<Answer>("/missing.xml"), FileNotFound);
}

/*
 * Turns the entries of questions.yaml into quiz questions and returns them as one JSON text. For
 * each entry FactQuestions makes an Asker, which walks the members of the entry's group, picks one
 * right and three wrong answers by value, and only then words the question, answers and
 * explanation in each language. The right answer stays first from the picking to the JSON, and the
 * checks rely on that place. A failed check throws, and the exception leaves FactQuestions with
 * the entry's id in front, so no partial JSON comes out.
 */
#include "questions.h"

#include <algorithm>
#include <fmt/args.h>
#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "pinyin.h"

using Json = nlohmann::ordered_json;

namespace {

constexpr size_t answerCount = 4;
constexpr int longestExplanation = 100;

// Skips the continuation bytes of UTF-8, 10xxxxxx, so "lǐ" with its three bytes counts as two.
int CharactersOf(const std::string& text) {
  return static_cast<int>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

// Its words, and each character that is more than a letter.
std::set<std::string> PiecesOf(const std::string& text) {
  // ASCII letters gather in lower case until anything else ends the word. "zu2san1li3" gives "li",
  // "san" and "zu": the digits part the syllables and are dropped.
  std::set<std::string> pieces;
  std::string word;
  for (size_t i = 0; i < text.size();) {
    const size_t begin = i++;
    while (i < text.size() && (text[i] & 0xC0) == 0x80) ++i;
    if (i - begin == 1 && isalpha(text[begin])) {
      word += static_cast<char>(tolower(text[begin]));
      continue;
    }
    pieces.insert(std::exchange(word, ""));
    if (i - begin > 1) pieces.insert(text.substr(begin, i - begin));
  }
  pieces.insert(word);
  // Two separators in a row, or one at either end, have put in an empty word, which would match
  // between otherwise unrelated texts.
  pieces.erase("");
  return pieces;
}

// Whether a name shares a syllable or character with the right answer, the first, alone.
bool TellsAnswer(const std::string& name, const std::vector<std::string>& answers) {
  // A word that a wrong answer has too gives no hint, so only those peculiar to the right one
  // remain.
  std::set<std::string> telling = PiecesOf(answers.front());
  for (size_t i = 1; i < answers.size(); ++i) {
    for (const std::string& piece : PiecesOf(answers[i])) telling.erase(piece);
  }
  const std::string syllables = WithNumbers(name);  // parted; nothing for characters
  const auto pieces = PiecesOf(syllables.empty() ? name : syllables);
  return std::ranges::any_of(pieces, [&](auto& piece) { return telling.contains(piece); });
}

// With a blank at which no line ends.
std::string UnbrokenCode(std::string key) {
  // "LU_9" gets the blank in place of its underscore; a key without one comes back unchanged.
  const size_t blank = key.find('_');
  return blank == key.npos ? key : key.replace(blank, 1, "\u00A0");
}

// Makes the questions that one entry of questions.yaml asks about the members of its group.
class Asker {
 public:
  Asker(const Content& content, const YAML::Node& entry)
      : content_(content), entry_(entry), members_(MembersOf(Text(entry["group"]))) {}

  void AddTo(Json& questions) {
    for (const YAML::Node& member : members_) {
      const std::string point = Text(member["point"]);
      if (std::ranges::count(Texts(entry_["except"]), point)) continue;
      // Drawn once for all languages, so each of them offers the same answers in the same order.
      const std::vector<std::string> values = OfferedValues(member);
      Json items = Json::array();
      for (const Language& language : content_.languages) {
        items.push_back(Question(member, values, language));
      }
      questions.push_back({{"uniqueID", Text(entry_["id"]) + "_" + point},
                           {"point", point},
                           {"isToldByNames", entry_["told_by_names"].IsDefined()},
                           {"localizedItems", items}});
    }
  }

 private:
  // These stay in this order, since MembersOf reads content_ while members_ is being initialized.
  // The content must outlive the Asker.
  const Content& content_;
  const YAML::Node entry_, members_;
  // Each entry starts anew from the default seed, so a new entry leaves the choices in the others
  // alone. Within an entry the draws run on from member to member.
  std::mt19937 random_;  // the same questions in every build

  static void Expect(bool right, const YAML::Node& member, const std::string& fault) {
    if (right) return;
    throw std::runtime_error(Text(member["point"]) + ": " + fault);
  }

  YAML::Node MembersOf(const std::string& group) const {
    // The entry's short group name leads to a title, and the title to the group itself.
    const std::string title = Text(content_.questions["groups"][group]);
    for (const YAML::Node& known : content_.groups) {
      if (Text(known["title"]) == title) return known["members"];
    }
    throw std::runtime_error("there is no group " + group);
  }

  std::string ValueOf(const YAML::Node& member) const {
    // Without a column the group's own name is the answer, the same for every member, and the
    // wrong ones come from the groups in "among".
    return Text(entry_["column"] ? member[Text(entry_["column"])] : entry_["group"]);
  }

  // All answers that there are, each with the points for which it is true.
  std::map<std::string, std::set<std::string>> Truths() const {
    std::map<std::string, std::set<std::string>> truths;
    for (const YAML::Node& member : members_) truths[ValueOf(member)].insert(Text(member["point"]));
    for (const std::string& group : Texts(entry_["among"])) {
      for (const YAML::Node& member : MembersOf(group)) truths[group].insert(Text(member["point"]));
    }
    return truths;
  }

  // The right one comes first.
  std::vector<std::string> OfferedValues(const YAML::Node& member) {
    const auto truths = Truths();
    std::vector<std::string> values{ValueOf(member)}, others;
    for (const auto& [value, points] : truths) {
      // A value that holds for the partner isn't offered as a wrong answer.
      if (value != values.front() && !points.contains(Text(member["partner"]))) {
        others.push_back(value);
      }
    }
    // Three others are needed. Checking first also keeps the remainder below from dividing by
    // zero.
    Expect(others.size() + 1 >= answerCount, member, "there are too few answers");
    while (values.size() < answerCount) {
      // The remainder picks alike with every standard library, which std::uniform_int_distribution
      // doesn't promise. With five others the draws are from five, four and three, as each one
      // chosen is erased.
      const auto chosen = others.begin() + static_cast<int>(random_() % others.size());
      values.push_back(*chosen);
      others.erase(chosen);
    }
    const auto isTrue = [&](auto& value) {
      return truths.at(value).contains(Text(member["point"]));
    };
    // The right value always counts here, so a sum of two means that a drawn "wrong" one is true
    // for this point as well.
    Expect(std::ranges::count_if(values, isTrue) == 1, member, "several answers are right");
    return values;
  }

  static std::string In(const Language& language, const YAML::Node& texts) {
    if (!texts[language.Code()]) {
      // yaml-cpp counts lines from zero.
      throw std::runtime_error(fmt::format("questions.yaml:{}: there is no text in {}",
                                           texts.Mark().line + 1, language.name));
    }
    return Text(texts[language.Code()]);
  }

  std::string Word(const std::string& value, const Language& language) const {
    const YAML::Node word = content_.questions["words"][value];
    if (word && word[language.Code()]) return In(language, word);
    if (content_.parts.contains(value)) return language.NameOf(content_.parts.at(value));
    // Values without a word stand for themselves in the first language. This compares addresses,
    // so callers must pass the element of content_.languages, not a copy.
    if (&language == &content_.languages.front()) return value;
    throw std::runtime_error(value + " has no word in " + language.name);
  }

  std::string Answer(const std::string& value, const Language& language) const {
    const std::string pattern = entry_["answer"] ? In(language, entry_["answer"]) : "{}";
    return Sentence(fmt::format(fmt::runtime(pattern), Word(value, language)));
  }

  // The members of a group that belong to the same meridian as this one.
  std::vector<YAML::Node> Fellows(const YAML::Node& member, const std::string& group) const {
    std::vector<YAML::Node> fellows;
    for (const YAML::Node& other : MembersOf(group)) {
      if (Text(other["meridian"]) == Text(member["meridian"])) fellows.push_back(other);
    }
    return fellows;
  }

  std::string NameOf(const YAML::Node& member, const Language& language) const {
    // The questions name, for each language, the field of the part that holds its name.
    return Text(content_.parts.at(Text(member["point"]))[In(language, content_.questions["name"])]);
  }

  // "LU: source LU 9, connecting LU 7"
  std::string Roles(const YAML::Node& member, const Language& language) const {
    const std::string meridian = Text(member["meridian"]);
    const bool isOwn = meridian == MeridianOf(Text(member["point"]));
    std::vector<std::string> roles;
    for (const auto& role : content_.questions["roles"]) {
      for (const YAML::Node& fellow : Fellows(member, Text(role.first))) {
        roles.push_back(In(language, role.second) + "\u00A0" + UnbrokenCode(Text(fellow["point"])));
      }
    }
    return (isOwn ? meridian : Word(meridian, language)) +
           In(language, content_.questions["colon"]) +
           Join(roles, In(language, content_.questions["comma"]));
  }

  std::string Fill(const YAML::Node& texts, const YAML::Node& member,
                   const Language& language) const {
    const std::string point = Text(member["point"]);
    const std::string name = NameOf(member, language);
    std::vector<std::string> row;
    for (const YAML::Node& fellow : Fellows(member, Text(entry_["group"]))) {
      // A word at the start of a line would seem to belong to the point after it.
      row.push_back(UnbrokenCode(Text(fellow["point"])) + "\u00A0" +
                    Word(ValueOf(fellow), language));
    }
    // The store copies the strings, so temporaries are fine. A text may leave names unused, but
    // one that asks for a name not stored, such as "organ" for a member without a meridian, makes
    // vformat throw.
    fmt::dynamic_format_arg_store<fmt::format_context> values;
    values.push_back(fmt::arg("point", UnbrokenCode(point) + " " + name));
    values.push_back(fmt::arg("code", UnbrokenCode(point)));
    values.push_back(fmt::arg("partner", UnbrokenCode(Text(member["partner"]))));
    values.push_back(fmt::arg("row", Join(row, In(language, content_.questions["comma"]))));
    if (member["meridian"]) {
      values.push_back(fmt::arg("organ", Sentence(Word(Text(member["meridian"]), language))));
      values.push_back(fmt::arg("roles", Roles(member, language)));
    }
    for (const char* group : {"back", "front"}) {
      for (const YAML::Node& fellow : Fellows(member, group)) {
        values.push_back(fmt::arg(group, UnbrokenCode(Text(fellow["point"]))));
      }
    }
    return fmt::vformat(In(language, texts), values);
  }

  Json Question(const YAML::Node& member, const std::vector<std::string>& values,
                const Language& language) const {
    Json answers = Json::array();
    std::vector<std::string> texts;
    for (const std::string& value : values) {
      const std::string text = Answer(value, language);
      // Different values can still get the same wording in one language.
      Expect(!std::ranges::count(texts, text), member,
             "an answer stands twice in " + language.name);
      texts.push_back(text);
      answers.push_back({{"answer", text}, {"isCorrect", value == values.front()}});
    }
    // This needs the finished texts of all four answers, the right one first. The mere presence of
    // "told_by_names" lifts the check, whatever its value.
    Expect(entry_["told_by_names"] || !TellsAnswer(NameOf(member, language), texts), member,
           "the point's name tells the answer in " + language.name);
    // One explanation for the whole entry goes before those for single points.
    const YAML::Node common = entry_["explanation"];
    const YAML::Node own = common ? common : entry_["explanations"][Text(member["point"])];
    Expect(own.IsDefined(), member, "there is no explanation");
    const std::string explanation = Fill(own, member, language);
    // Measured after filling, so inserted names and rows count too: 100 characters pass, 101
    // throw.
    Expect(CharactersOf(explanation) <= longestExplanation, member,
           "the explanation is too long in " + language.name);
    return {{"question", Fill(entry_["question"], member, language)},
            {"description", explanation},
            {"answers", answers}};
  }
};

}  // namespace

std::string FactQuestions(const Content& content) {
  // Made arrays at once, as an empty Json would be written as null.
  Json languages = Json::array(), questions = Json::array();
  for (const Language& language : content.languages) languages.push_back(language.name);
  for (const YAML::Node& entry : content.questions["questions"]) {
    try {
      Asker(content, entry).AddTo(questions);
    } catch (const std::exception& fault) {
      throw std::runtime_error("question " + Text(entry["id"]) + ": " + fault.what());
    }
  }
  return Json{{"languages", languages}, {"questions", questions}}.dump();
}

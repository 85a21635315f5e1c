/*
 * Checks the loaded content and collects a message for each fault instead of stopping at the
 * first. Run goes through the parts, vocabularies and groups before the points, because the point
 * checks use what the earlier ones gather: the known ids, the entries not yet used, the dangers of
 * each point and the points to avoid in pregnancy. What remains unused after the last point is a
 * fault as well. Content::Faults is the way in.
 */
#include <algorithm>
#include <fmt/format.h>
#include <regex>
#include <set>

#include "content.h"
#include "pinyin.h"

namespace {

using Names = std::set<std::string>;

// Looks at the authored content as a whole and notes what is wrong.
class Checker {
 public:
  // Keeps a reference, so the content has to outlive the checker.
  explicit Checker(const Content& content) : content_(content) {}

  // The order matters: CheckVocabulary fills unused_, from which CheckUse strikes out entries, and
  // CheckGroups fills dangers_ and neverInPregnancy_, which CheckPoint reads through CheckNeedling
  // and CheckPregnancy.
  std::vector<std::string> Run() {
    for (const auto& [key, part] : content_.parts) {
      CheckTexts(key, part);
      for (const Language& language : content_.languages)
        Expect(!language.NameOf(part).empty(), key, "has no name in " + language.name);
    }
    CheckCaptions();
    const Names functions = CheckVocabulary("functions", content_.functions);
    const Names indications = CheckVocabulary("indications", content_.indications);
    CheckGroups();
    // The needed field is "explanations" if the question has it and "explanation" if not. A
    // question with both fails, as the second is then unknown.
    for (const YAML::Node& question : content_.questions["questions"]) {
      CheckFields(
          "question " + Text(question["id"]), question,
          {"id", "group", "question", question["explanations"] ? "explanations" : "explanation"},
          {"column", "among", "except", "answer", "told_by_names"});
    }
    for (const YAML::Node& combination : content_.combinations) {
      const std::string title = Text(combination["title"]);
      CheckFields(title, combination, {"category", "subcategory", "title", "points", "source"},
                  {"work", "also"});
      CheckTexts(title, combination);
      CheckMembers(title, Texts(combination["points"]), 2, 10);
    }
    for (const YAML::Node& meridian : content_.meridians) CheckMeridian(meridian);
    for (const Language& language : content_.languages) CheckCodes(language);
    for (const YAML::Node& point : content_.points) {
      CheckPoint(point);
      CheckUse(point, "functions", functions, 10);
      CheckUse(point, "indications", indications, 14);
    }
    // This has to follow the loop over the points, since each point takes its entries out of the
    // set.
    for (const std::string& entry : unused_) Expect(false, entry, "belongs to no point");
    return faults_;
  }

 private:
  const Content& content_;
  std::vector<std::string> faults_;
  // Filled from the groups of the kind "safety". A point can stand in several of them, and its
  // words add up.
  std::map<std::string, std::vector<std::string>> dangers_;  // point: words its warning must hold
  Names neverInPregnancy_;
  Names unused_;  // entries of the vocabularies that no point has named so far

  void Expect(bool right, const std::string& where, const std::string& fault) {
    if (!right) faults_.push_back(where + ": " + fault);
  }

  // Takes the needed names by value because it strikes out each one that it meets. A needed field
  // that comes a second time is no longer in the set and is reported, and what remains at the end
  // is lacking.
  void CheckFields(const std::string& where, const YAML::Node& node, Names needed,
                   const Names& optional = {}) {
    for (const auto& field : node) {
      const std::string name = Text(field.first);
      Expect(needed.erase(name) || optional.contains(name), where,
             "the field " + name + " is unknown or stands there twice");
    }
    for (const std::string& name : needed) Expect(false, where, "lacks the field " + name);
  }

  // The shipped forms have no quoting, so what separates their cells and blocks can't stand in a
  // text.
  void CheckTexts(const std::string& where, const YAML::Node& node) {
    // A line break counts only with text after it, so the one that ends a YAML block passes.
    static const std::regex forbidden("[;<>*|]|--|==|\\n.");
    // Finds keys such as ST_36 within a sentence, so that a mistyped reference is noticed here and
    // not as a dead link in the written files.
    static const std::regex key("\\b[A-Z]+_\\d+\\b");
    // Descends through lists and maps until it comes to single texts. The name given for the place
    // stays that of the outermost node.
    if (node.IsScalar()) {
      const std::string text = Text(node);
      Expect(!text.empty(), where, "has an empty text");
      Expect(!std::regex_search(text, forbidden), where, "holds a reserved sign: " + text);
      for (std::sregex_iterator match(text.begin(), text.end(), key), end; match != end; ++match)
        Expect(content_.parts.contains(match->str()), where, "names the unknown " + match->str());
    }
    if (node.IsSequence())
      for (const YAML::Node& item : node) CheckTexts(where, item);
    if (node.IsMap())
      for (const auto& field : node) CheckTexts(where, field.second);
    Expect(!node.IsNull(), where, "has an empty field");
  }

  void CheckMembers(const std::string& where, const std::vector<std::string>& names, size_t least,
                    size_t most) {
    Expect(names.size() >= least && names.size() <= most, where,
           fmt::format("{} members instead of {} to {}", names.size(), least, most));
    // A set drops repeated names, so a smaller size shows that there was one.
    Expect(Names(names.begin(), names.end()).size() == names.size(), where, "has a member twice");
    for (const std::string& name : names)
      Expect(content_.parts.contains(name), where, "names the unknown " + name);
  }

  // Looks up each picture of every kind by its id in the captions of each language. A missing
  // caption reads as an empty text.
  void CheckCaptions() {
    for (const Language& language : content_.languages)
      for (const auto& kind : content_.files["pictures"])
        for (const YAML::Node& picture : kind.second)
          Expect(!Text(language.texts["captions"][Text(picture["id"])]).empty(),
                 Text(picture["id"]), "has no caption in " + language.name);
  }

  // Returns the ids that points may name, and also adds them to unused_, which both vocabularies
  // share.
  Names CheckVocabulary(const std::string& table, const YAML::Node& categories) {
    Names ids, titles;
    for (const YAML::Node& category : categories) {
      CheckTexts(table, category);
      for (const YAML::Node& entry : category["entries"]) {
        const std::string id = Text(entry["id"]);
        CheckFields(id, entry, {"id", "title"}, {"also"});
        // Neither an id nor a title may come twice in a table, even in different categories. After
        // a repeated id the title isn't entered any more.
        Expect(ids.insert(id).second && titles.insert(Text(entry["title"])).second, id,
               "stands twice in the " + table);
      }
    }
    unused_.insert(ids.begin(), ids.end());
    return ids;
  }

  // Checks the tables of points and gathers the safety rules on the way. The rules come only from
  // groups of the kind "safety"; the others are done after the check of their fields.
  void CheckGroups() {
    for (const YAML::Node& group : content_.groups) {
      const std::string title = Text(group["title"]);
      CheckTexts(title, group);
      CheckFields(title, group, {"title", "description", "columns", "members"}, {"kind"});
      const std::vector<std::string> columns = Texts(group["columns"]);
      std::vector<std::string> points;
      for (const YAML::Node& member : group["members"]) {
        const std::string point = points.emplace_back(Text(member["point"]));
        // Each column of the group is a field that every member must have, beside its point.
        Names needed(columns.begin(), columns.end());
        needed.insert("point");
        CheckFields(title + ", " + point, member, needed);
        if (Text(group["kind"]) != "safety") continue;
        if (Text(member["avoid"]) == "always") neverInPregnancy_.insert(point);
        // A member of a safety group that names no danger stands for pregnancy.
        std::string words = member["beware_of"] ? Text(member["beware_of"]) : "pregnancy";
        // Cuts the list at each comma: "lung, pregnancy" gives "lung", then erases six characters
        // and gives "pregnancy". Without a further comma the whole rest is erased, which ends the
        // loop.
        for (size_t comma; !words.empty();
             words.erase(0, comma == words.npos ? comma : comma + 2)) {
          comma = words.find(", ");
          dangers_[point].push_back(words.substr(0, comma));
        }
      }
      CheckMembers(title, points, 1, 200);
    }
  }

  void CheckMeridian(const YAML::Node& meridian) {
    const std::string key = Text(meridian["key"]);
    CheckFields(key, meridian,
                {"key", "translation", "pinyin", "characters", "paired", "points", "flow",
                 "introduction", "features", "functions"},
                {"phase", "who_code", "book_codes", "called"});
    // Points are numbered from 1 without gaps. Other code builds keys by counting up to this
    // number, so each of them has to exist.
    for (int number = 1; number <= meridian["points"].as<int>(); number++)
      Expect(content_.parts.contains(fmt::format("{}_{}", key, number)), key,
             fmt::format("lacks point {}", number));
  }

  // No code may lead to two meridians within one language. Codes are compared in small letters, so
  // a difference in case alone doesn't keep them apart.
  void CheckCodes(const Language& language) {
    std::map<std::string, std::string> known;
    const auto check = [&](std::string code, const std::string& key) {
      std::transform(code.begin(), code.end(), code.begin(), tolower);
      // The emplace keeps an older entry and returns it, so the comparison fails only if the code
      // belongs to another meridian. The same meridian may have a code more than once.
      Expect(known.emplace(code, key).first->second == key, key,
             "shares the code " + code + " in " + language.name);
    };
    for (const YAML::Node& meridian : content_.meridians) {
      const std::string key = Text(meridian["key"]);
      check(key, key);
      for (const std::string& code : content_.BookCodes(key, language)) check(code, key);
    }
  }

  // Bounds the number of entries: at least three and at most the given number for a treated point,
  // none for a landmark. Each entry named here is taken out of unused_.
  void CheckUse(const YAML::Node& point, const std::string& field, const Names& known,
                size_t most) {
    const std::string key = Text(point["key"]);
    const std::vector<std::string> ids = Texts(point[field]);
    // A point that may be neither needled nor warmed is only a landmark.
    const bool isTreated = point["needling"]["techniques"] || point["moxibustion"]["stick"];
    Expect(isTreated ? ids.size() >= 3 && ids.size() <= most : ids.empty(), key,
           "has too few or too many " + field);
    Expect(Names(ids.begin(), ids.end()).size() == ids.size(), key,
           "names one of its " + field + " twice");
    for (const std::string& id : ids) {
      Expect(known.contains(id), key, "names the unknown " + id + " in its " + field);
      unused_.erase(id);
    }
  }

  void CheckPoint(const YAML::Node& point) {
    const std::string key = Text(point["key"]);
    CheckFields(key, point,
                {"key", "characters", "pinyin", "translation", "name_description", "introduction",
                 "location", "location_notes", "needling", "moxibustion"},
                {"other_names", "meeting", "meeting_text", "functions", "indications"});

    const std::string numbered = WithNumbers(Text(point["pinyin"]));
    const std::string characters = Text(point["characters"]);
    // A Chinese character takes three bytes in UTF-8, and each tone is one digit: nine bytes of
    // characters need three digits.
    Expect(std::count_if(numbered.begin(), numbered.end(), isdigit) * 3 ==
               static_cast<long>(characters.size()),
           key, "hasn't one tone for each character");

    const std::vector<std::string> names = Texts(point["other_names"]);
    // Applies only where the international code of the meridian differs from its key. LIV_3 then
    // has to list "LR3" before its other names.
    Expect(!content_.parts.at(MeridianOf(key))["who_code"] ||
               (!names.empty() && names.front() == content_.InternationalCode(key)),
           key, "doesn't begin its other names with the international code");

    if (point["meeting"]) {
      const std::vector<std::string> meeting = Texts(point["meeting"]);
      CheckMembers(key + " meeting", meeting, 2, 9);
      // The writer takes the first entry as the point's own meridian and the rest as those that
      // come to meet it, so the order carries meaning.
      Expect(meeting.front() == MeridianOf(key), key, "doesn't name its own meridian first");
    }
    CheckNeedling(key, point["needling"]);
    CheckPregnancy(key, point);

    const YAML::Node& moxibustion = point["moxibustion"];
    // Where moxibustion is forbidden, no other field may stand beside that reason.
    if (moxibustion["forbidden"])
      CheckFields(key, moxibustion, {"forbidden"});
    else
      CheckFields(key, moxibustion, {"stick"}, {"cones", "alternatively", "warning", "note"});
  }

  // Compares the warnings with the safety groups, so CheckGroups must have run. Each rule looks
  // for set words in the warning texts.
  void CheckPregnancy(const std::string& key, const YAML::Node& point) {
    const std::string needle = Text(point["needling"]["warning"]);
    const std::string moxa = Text(point["moxibustion"]["warning"]);
    if (neverInPregnancy_.contains(key)) {
      Expect(point["moxibustion"]["forbidden"] || moxa.find("pregnancy") != moxa.npos, key,
             "has no moxibustion warning of: pregnancy");
      // A warning that names months or term would suggest that the point is allowed at other
      // times.
      static const std::regex limit("\\b(months?|term)\\b");
      Expect(!std::regex_search(needle + " " + moxa, limit), key,
             "is avoided in all of pregnancy, but its warning names a time");
    }
    for (const std::string& warning : {needle, moxa}) {
      Expect(warning.find("before term") == warning.npos || warning.find("midwife") != warning.npos,
             key, "is allowed at term, but its warning doesn't name the midwife");
    }
    const bool promotesLabour = std::ranges::count(Texts(point["functions"]), "promote-labour") > 0;
    // Points that are avoided in all of pregnancy are exempt, as the stricter rule holds for them.
    Expect(
        !promotesLabour || needle.find("midwife") != needle.npos || neverInPregnancy_.contains(key),
        key, "promotes labour, but its warning doesn't name the midwife");
  }

  void CheckNeedling(const std::string& key, const YAML::Node& needling) {
    std::string warning = Text(needling["warning"]);
    std::transform(warning.begin(), warning.end(), warning.begin(), tolower);
    // Such a point needs only its warning. Any other must describe techniques, tract and target
    // structure, and may add a warning.
    const bool never = warning.starts_with("do not needle.");
    CheckFields(key, needling,
                never ? Names{"warning"} : Names{"techniques", "tract", "target_structure"},
                {"warning", "note"});

    // A point in no safety group gets an empty list here and passes the loop.
    const std::vector<std::string>& dangers = dangers_[key];
    for (const std::string& danger : dangers)
      Expect(warning.find(danger) != warning.npos, key, "has no needling warning of: " + danger);

    // The whole technique has to match, so it begins with the direction and ends with the depth.
    // The lazy middle part leaves the number whole: "1.5 cun" is read as 1.5, where a greedy one
    // would leave only 5.
    static const std::regex form("(Perpendicular|Oblique|Transverse|Prick)\\b.*?([\\d.]+) cun");
    const bool overLung = std::count(dangers.begin(), dangers.end(), "lung");
    for (const std::string& technique : Texts(needling["techniques"])) {
      std::smatch match;
      // Deepest needling in cun. Over the lung, 0.8 passes for an oblique technique but fails for
      // a perpendicular one, which may go only to 0.5.
      const double most = !overLung ? 3 : technique.starts_with("Perpendicular") ? 0.5 : 0.8;
      Expect(std::regex_match(technique, match, form) && std::stod(match[2]) <= most, key,
             fmt::format("no direction, no depth or more than {} cun: {}", most, technique));
      // "Oblique" alone is read as 45°.
      static const std::regex steep(
          "Oblique(?!.* flat, at less than 25°).* towards the .*(spine|shoulder)");
      Expect(!overLung || !std::regex_search(technique, steep), key,
             "lies over the lung, but lacks the flat angle: " + technique);
    }
  }
};

}  // namespace

std::vector<std::string> Content::Faults() const { return Checker(*this).Run(); }

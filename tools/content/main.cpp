/*
 * Turns the authored content into the files that the app ships. main loads the content and stops
 * if there are any faults, before Writer removes the old output. Writer::Run then writes name
 * tables, tables of uses, meetings, groups and combinations, and for each point and meridian a
 * text with metadata and a list of pointers per language. Along the way it gathers the names to be
 * spoken, which main writes last.
 */
#include <fmt/format.h>
#include <iostream>
#include <nlohmann/json.hpp>
#include <regex>
#include <sstream>

#include "content.h"
#include "pinyin.h"
#include "questions.h"
#include "tools/write_file.h"

using Json = nlohmann::ordered_json;

namespace {

const std::string selectionData = "content/data/selectionData/v1/";
const std::string tables = "assets/tables/";

// Lowers the first letter only, for a text that is to stand inside a sentence.
std::string InSentence(std::string text) {
  if (!text.empty()) text[0] = static_cast<char>(tolower(text[0]));
  return text;
}

// Throws if a key has two rows. Rows beyond the authored part are those made for the meridians.
void CheckKeys(const std::string& table, size_t authoredSize) {
  std::map<std::string, std::string> places;
  std::string clashes;
  std::istringstream rows(table);
  // The offset tells authored rows from added ones: it grows by each row and its line break, and
  // authoredSize is the length of the authored part. Both counters move on for skipped rows too,
  // which keeps the reported line right.
  size_t line = 1, offset = 0;
  for (std::string row; std::getline(rows, row); ++line, offset += row.size() + 1) {
    if (row.find(';') == std::string::npos) continue;
    const std::string place = offset < authoredSize
                                  ? fmt::format("assets/languages/interface.csv:{}", line)
                                  : "assets/content/meridians.yaml";
    // An emplace doesn't replace an older entry, so first names the place where the key stood
    // before.
    const auto [first, isNew] = places.emplace(row.substr(0, row.find(';')), place);
    if (isNew) continue;
    // Gathers all clashes, so that one run shows them together.
    clashes += fmt::format("{}: the key \"{}\" stands already at {}\n", place, first->first,
                           first->second);
  }
  if (!clashes.empty()) throw std::runtime_error(clashes);
}

// Point keys in a text become their codes, plain or as links.
const std::regex pointKey("\\b([A-Z]+)_(\\d+)\\b");
// For texts that are shown without links: "ST_36" becomes "ST 36".
std::string WithCodes(const std::string& text) {
  return std::regex_replace(text, pointKey, "$1 $2");
}
std::string WithLinks(const std::string& text) {
  return std::regex_replace(text, pointKey, "<link=$1_$2>$1 $2</link>");
}

// Writes every shipped file that the authored content gives.
class Writer {
 public:
  Writer(const Content& content, std::filesystem::path output)
      : content_(content), output_(std::move(output)) {}

  void Run() {
    // The old folders go first, or files of parts and groups that no longer exist would stay in
    // the output.
    std::filesystem::remove_all(output_ / "content");
    std::filesystem::remove_all(output_ / tables);
    WriteNames();
    WriteUses("functions", "function", content_.functions);
    WriteUses("indications", "indication", content_.indications);
    WriteMeetings();
    WritePhases();
    WriteGroups();
    WriteCombinations();
    Write(tables + "questions.json", FactQuestions(content_));
    for (const YAML::Node& point : content_.points) WritePart(point, "point", PointText(point));
    for (const YAML::Node& meridian : content_.meridians)
      WritePart(meridian, "meridian", MeridianText(meridian));
    for (const Language& language : content_.languages) WriteModelMetadata(language);
    for (const Language& language : content_.languages)
      for (const char* kind : {"location_images", "needling_images", "needling_videos"})
        // An empty file would count as missing.
        Write(selectionData + language.Code() + "/_files/" + kind + "_references/index.txt",
              "No references yet.\n");
  }

  // The sound files that the speech program makes, each with its numbered pinyin.
  const std::string& SpokenNames() const { return spokenNames_; }

 private:
  // A reference, so the content must live as long as the writer.
  const Content& content_;
  std::filesystem::path output_;
  // WritePart adds a line for each part, so the list is complete only after Run.
  std::string spokenNames_;

  void Write(const std::string& name, const std::string& text) { WriteFile(output_ / name, text); }

  // A row for each point and meridian, a column for each language.
  void WriteNameTable(const std::string& name,
                      const std::function<std::string(const YAML::Node&, const Language&)>& cell) {
    // Each row begins with its line break and the last one is closed on writing, so no empty row
    // arises.
    std::string table = "key";
    for (const Language& language : content_.languages) table += ";" + language.name;
    auto addRows = [&](const std::vector<YAML::Node>& parts) {
      for (const YAML::Node& part : parts) {
        table += "\n" + Text(part["key"]);
        for (const Language& language : content_.languages) table += ";" + cell(part, language);
      }
    };
    addRows(content_.points);
    addRows(content_.meridians);
    Write("content/localization/selectionobjects/acupoints_" + name + ".csv", table + "\n");
  }

  void WriteNames() {
    using Part = const YAML::Node&;
    using InLanguage = const Language&;
    // Pinyin, codes and characters are the same in every language but still fill each column, so
    // all the name tables have one shape.
    WriteNameTable("pinyin_plain",
                   [](Part p, InLanguage) { return WithoutTones(Text(p["pinyin"])); });
    WriteNameTable("pinyin_tone", [](Part p, InLanguage) { return Text(p["pinyin"]); });
    WriteNameTable("point_code", [](Part p, InLanguage) { return Code(Text(p["key"])); });
    WriteNameTable("translated_name", [](Part p, InLanguage in) { return in.NameOf(p); });
    WriteNameTable("chinese_characters", [](Part p, InLanguage) { return Text(p["characters"]); });
    WriteNameTable("book_codes", [this](Part p, InLanguage in) {
      return Join(content_.BookCodes(Text(p["key"]), in), " ");
    });

    std::string table = content_.interfaceTable;
    // Without this the first added row would run on in the last authored one.
    if (!table.ends_with('\n')) table += '\n';
    for (const YAML::Node& meridian : content_.meridians) {
      const std::string key = Text(meridian["key"]);
      // Each meridian adds three rows to the interface table: its key as a short name, the name
      // for its points and a phrase for its line.
      std::string shortName = key, points = key + "_points", line = key + "_line";
      for (const Language& language : content_.languages) {
        const std::string name = language.NameOf(meridian);
        shortName += ";" + key;
        points += ";" + name;
        // The pattern comes from the language file, hence fmt::runtime. A malformed one throws,
        // which ends the program with a message.
        line += ";" + fmt::format(fmt::runtime(Text(language.texts["course"])), name);
      }
      table += shortName + "\n" + points + "\n" + line + "\n";
    }
    // Checked before the table is written. The size of the authored text tells CheckKeys where the
    // added rows begin.
    CheckKeys(table, content_.interfaceTable.size());
    Write("content/localization/interface.csv", table);
  }

  void WriteUses(const std::string& name, const std::string& heading,
                 const YAML::Node& categories) {
    // Turns the lists round: from the entries of each point to the points of each entry, in the
    // order of the points.
    std::map<std::string, std::vector<std::string>> points;
    for (const YAML::Node& point : content_.points)
      for (const std::string& id : Texts(point[name])) points[id].push_back(Text(point["key"]));
    std::string table = "category;" + heading + ";points;also\n";
    for (const YAML::Node& category : categories)
      for (const YAML::Node& entry : category["entries"])
        table += fmt::format("{};{};{};{}\n", Text(category["title"]), Text(entry["title"]),
                             Join(points[Text(entry["id"])], ","), Join(Texts(entry["also"]), ","));
    Write(tables + name + ".csv", table);
  }

  // "the stomach meridian", "the conception vessel"
  std::string Called(const std::string& key) const {
    const YAML::Node& line = content_.parts.at(key);
    const std::string name = InSentence(Text(line["translation"]));
    // An authored "called" takes the place of the whole name, and nothing is added to it.
    if (line["called"]) return "the " + Text(line["called"]);
    return "the " + name + (name.ends_with("vessel") ? "" : " meridian");
  }

  std::string MeetingText(const YAML::Node& point) const {
    // An authored sentence goes before the one that is built here.
    if (point["meeting_text"]) return Text(point["meeting_text"]);
    std::vector<std::string> lines = Texts(point["meeting"]);
    for (std::string& line : lines) line = Called(line);
    // The first line is the point's own and the others come to it. Lines A, B and C give "B and C
    // meet A here.", A and B alone "B meets A here." At least two lines are needed, which the
    // check of the content ensures.
    const std::string own = lines.front(), last = lines.back();
    const std::vector<std::string> others(lines.begin() + 1, lines.end() - 1);
    return Sentence(others.empty() ? last + " meets "
                                   : Join(others, ", ") + " and " + last + " meet ") +
           own + " here.";
  }

  // Meridians without a phase get no row.
  void WritePhases() {
    std::string table = "meridian;phase\n";
    for (const YAML::Node& meridian : content_.meridians) {
      if (meridian["phase"]) table += Text(meridian["key"]) + ";" + Text(meridian["phase"]) + "\n";
    }
    Write(tables + "phases.csv", table);
  }

  void WriteMeetings() {
    std::string texts = "point;meeting\n", grid = "point";
    for (const YAML::Node& meridian : content_.meridians) grid += ";" + Text(meridian["key"]);
    for (const YAML::Node& point : content_.points) {
      const std::vector<std::string> meeting = Texts(point["meeting"]);
      // Points where nothing meets are left out of both tables.
      if (meeting.empty()) continue;
      texts += Text(point["key"]) + ";" + WithLinks(MeetingText(point)) + "\n";
      grid += "\n" + Text(point["key"]);
      // Every row gets a cell for each meridian in the order of the header, empty or with an x, so
      // the columns stay aligned.
      for (const YAML::Node& meridian : content_.meridians)
        grid += std::count(meeting.begin(), meeting.end(), Text(meridian["key"])) ? ";x" : ";";
    }
    Write(tables + "meeting texts.csv", texts);
    Write(tables + "meeting grid.csv", grid + "\n");

    for (const Language& language : content_.languages) {
      std::string table = "group;points\n";
      for (const YAML::Node& meridian : content_.meridians) {
        table += language.NameOf(meridian) + ";";
        // Builds the keys by counting, as in "LU_1|LU_2", and relies on the checked fact that the
        // numbers have no gaps.
        for (int number = 1; number <= meridian["points"].as<int>(); number++)
          table += fmt::format("{}{}_{}", number > 1 ? "|" : "", Text(meridian["key"]), number);
        table += "\n";
      }
      Write(tables + "meridian groups " + language.Code() + ".csv", table);
    }
  }

  // Only a row's own point gets the star of a link, which makes it a member of the group.
  std::string GroupCell(const std::string& value) const {
    if (!content_.parts.contains(value)) return Sentence(value);
    // Only point keys have an underscore. What remains is a meridian or vessel, which is shown by
    // its translation.
    return value.find('_') != value.npos ? Code(value)
                                         : Text(content_.parts.at(value)["translation"]);
  }

  void WriteGroups() {
    for (const YAML::Node& group : content_.groups) {
      const std::vector<std::string> columns = Texts(group["columns"]);
      std::string table = "Point";
      // Column names are field names, so their underscores become blanks: "main_use" is headed
      // "Main use".
      for (const std::string& column : columns) table += ";" + Sentence(Code(column));
      for (const YAML::Node& member : group["members"]) {
        table += "\n*" + Text(member["point"]);
        for (const std::string& column : columns) table += ";" + GroupCell(Text(member[column]));
      }
      const std::string title = Text(group["title"]);
      Write(tables + "groups/" + title + ".csv", table + "\n");
      Write(tables + "groups/" + title + " description.txt", WithLinks(Text(group["description"])));
    }
  }

  // "Wheezing that disturbs the night" is also found as asthma, like the complaint "Wheezing".
  std::vector<std::string> OtherTitlesOf(const YAML::Node& combination) const {
    // Adds to the authored titles those of each complaint whose title begins the title of the
    // combination.
    std::vector<std::string> others = Texts(combination["also"]);
    for (const YAML::Node& category : content_.indications) {
      for (const YAML::Node& complaint : category["entries"]) {
        const std::string title = Text(complaint["title"]);
        // A bracket at the end of the complaint's title is cut off before the comparison:
        // "Wheezing (at night)" is compared as "Wheezing". Without a bracket the whole title is
        // used.
        if (!Text(combination["title"]).starts_with(title.substr(0, title.find(" (")))) continue;
        for (const std::string& other : Texts(complaint["also"])) others.push_back(other);
      }
    }
    return others;
  }

  void WriteCombinations() {
    std::string table = "category;subcategory;title;points;source;also\n";
    // The source column shows the field "work" where an entry has one, and otherwise "source".
    for (const YAML::Node& entry : content_.combinations)
      table += fmt::format(
          "{};{};{};{};{};{}\n", Text(entry["category"]), Text(entry["subcategory"]),
          Text(entry["title"]), Join(Texts(entry["points"]), "|"),
          Text(entry[entry["work"] ? "work" : "source"]), Join(OtherTitlesOf(entry), ","));
    Write(tables + "combinations.csv", table);
  }

  // An empty text gives no block at all, so callers can pass optional fields without asking
  // whether they are there.
  static std::string Block(const std::string& name, const std::string& text) {
    return text.empty() ? "" : "-- " + name + " --\n" + WithLinks(text) + "\n\n";
  }

  // Join sets the bullet only between lines, so the first line gets its own in front.
  static std::string Bullets(const std::vector<std::string>& lines, const std::string& bullet) {
    return lines.empty() ? "" : bullet + Join(lines, "\n" + bullet);
  }

  // Puts the blocks in a fixed order. The headings for needling and moxibustion are always
  // written, even if no block follows, while blocks for missing fields drop out.
  static std::string PointText(const YAML::Node& point) {
    const YAML::Node &needling = point["needling"], &moxibustion = point["moxibustion"];
    std::vector<std::string> tract = Texts(needling["tract"]);
    // The layers are joined into one line, so only the first keeps its capital letter.
    for (std::string& layer : tract)
      if (&layer != &tract.front()) layer = InSentence(layer);
    // Where moxibustion is forbidden, the reason takes the place of the warning.
    const std::string forbidden = Text(moxibustion["forbidden"]);
    return Block("name description", Text(point["name_description"])) +
           Block("introduction", Text(point["introduction"])) +
           Block("alternative naming", Join(Texts(point["other_names"]), ", ")) +
           Block("location", Text(point["location"])) +
           Block("location notes", Join(Texts(point["location_notes"]), "\n")) +
           "=== needling ===\n" +
           Block("Techniques", Bullets(Texts(needling["techniques"]), "- ")) +
           Block("Needling Tract", Join(tract, ", ")) +
           Block("Target Structure", Text(needling["target_structure"])) +
           Block("Warning", Text(needling["warning"])) + Block("Note", Text(needling["note"])) +
           "=== moxibustion ===\n" + Block("Moxa Cones", Text(moxibustion["cones"])) +
           Block("Moxa Stick", Text(moxibustion["stick"])) +
           Block("alternatively", Text(moxibustion["alternatively"])) +
           Block("Warning", forbidden.empty() ? Text(moxibustion["warning"])
                                              : "No moxibustion. " + forbidden) +
           Block("Note", Text(moxibustion["note"]));
  }

  std::string MeridianText(const YAML::Node& meridian) const {
    // Pairing and phase are held in fields of their own and are added here to the authored
    // features.
    std::vector<std::string> features = Texts(meridian["features"]);
    features.push_back("Paired with " + Called(Text(meridian["paired"])));
    if (meridian["phase"]) features.push_back("Phase: " + Text(meridian["phase"]));
    return Block("introduction", Text(meridian["introduction"])) +
           Block("functions", Bullets(Texts(meridian["functions"]), "• ")) +
           Block("features", Bullets(features, "• ")) + Block("flow", Text(meridian["flow"]));
  }

  // Describes a file about a point or meridian with a short text, for which each kind of file has a
  // field of its own.
  Json Metadata(const YAML::Node& part, const std::string& field, const std::string& text) const {
    // The title joins code and pinyin, for example "ST 36" and the name after it.
    return Metadata(Code(Text(part["key"])) + " " + Text(part["pinyin"]), field, text);
  }
  Json Metadata(const std::string& title, const std::string& field, const std::string& text) const {
    const std::string updated = Text(content_.files["updated"]);
    // Pairs that begin with a string make a JSON object, and ordered_json keeps them in this
    // order. The short text stands twice, in its own field and as the short description.
    return {{"created", updated},
            {"lastUpdated", updated},
            {"title", title},
            {field, text},
            {"dataDescription", {{"description_long", ""}, {"description_short", text}}},
            {"dataSource", {{"author", Text(content_.files["author"])}, {"copyrighted", false}}}};
  }

  // The text of a point or meridian, and a list for each language of what there is about it. As
  // long as a language has no texts of its own, its lists name the English ones.
  void WritePart(const YAML::Node& part, const std::string& kind, const std::string& text) {
    const std::string key = Text(part["key"]);
    // A point lies in "ST_points/ST_36/", a meridian in "ST_line/ST/".
    const std::string folder =
        (kind == "point" ? MeridianOf(key) + "_points/" : key + "_line/") + key + "/";
    const std::string files = "en/" + folder + "_files/";
    Json list = {{"lastUpdated", Text(content_.files["updated"])}};
    // Every type gets its list at once, so that none is absent when it stays empty. It also fixes
    // the order of the fields, which later assignments keep.
    for (const char* type : {"text", "image", "audio", "video", "assetBundle"})
      list[std::string(type) + "FilePointers"] = Json::array();

    // Writes the metadata beside the file and notes both paths in the list. The id is the name up
    // to its dot: "points.mp4" gives "points". The file itself isn't written here.
    const auto add = [&](const std::string& type, const std::string& name, Json metadata) {
      const std::string id = name.substr(0, name.find('.'));
      const std::string metadataPath = files + id + "_metadata.txt";
      Write(selectionData + metadataPath, metadata.dump(2) + "\n");
      list[type + "FilePointers"].push_back(
          {{"ID", id}, {"metadataFilePath", metadataPath}, {"filePath", files + name}});
    };
    Write(selectionData + files + "main.txt", text);
    add("text", "main.txt", Metadata(part, "summary", Text(part["translation"])));
    // One line for each part: the sound file, a tab and its numbered pinyin.
    spokenNames_ += files + "pronunciation.mp3\t" + WithNumbers(Text(part["pinyin"])) + "\n";
    add("audio", "pronunciation.mp3", Metadata(part, "caption", Text(part["pinyin"])));
    if (kind == "meridian") {
      Json metadata = Metadata(part, "caption", Text(part["translation"]));
      metadata["previewImagePath"] = files + "points_preview.jpg";
      add("video", "points.mp4", metadata);
    }
    // The same list serves each language in turn. Models and pictures are replaced on every pass,
    // while text, audio and video keep pointing to the English files.
    for (const Language& language : content_.languages) {
      list["assetBundleFilePointers"] = ModelPointers(key, language);
      list["imageFilePointers"] = WriteCaptions(part, kind, folder, language);
      Write(selectionData + language.Code() + "/" + folder + "main_pointerlist.json",
            list.dump(2) + "\n");
    }
  }

  static std::string ModelPath(const std::string& language, const std::string& name) {
    return language + "/_files/models/" + name;
  }

  // One file serves all platforms and languages.
  void WriteModelMetadata(const Language& language) {
    // The model's name is also the key of its caption, which serves as title and caption alike.
    // The preview is taken from the English folder for all languages.
    for (const std::string& model : Texts(content_.files["models"])) {
      const std::string title = Text(language.texts["captions"][model]);
      Json metadata = Metadata(title, "caption", title);
      metadata["previewImagePath"] = ModelPath("en", model + "_preview.jpg");
      metadata["templateModelName"] = model;
      for (const char* platform : {"ios", "android", "osx", "wsa", "windows64", "windows", "webGL"})
        metadata["filePlatformSuffix"][platform] = "-_universal";
      Write(selectionData + ModelPath(language.Code(), model + "_metadata.txt"),
            metadata.dump(2) + "\n");
    }
  }

  // A point that lies on a model lists that one first, and the others to step on to.
  Json ModelPointers(const std::string& key, const Language& language) const {
    const auto regions = content_.regions.equal_range(key);
    std::vector<std::string> models = Texts(content_.files["models"]);
    // Finds the first model, in the order of the authored list, whose name is one of the point's
    // regions.
    const auto own =
        std::find_first_of(models.begin(), models.end(), regions.first, regions.second,
                           [](auto& model, auto& region) { return model == region.second; });
    Json pointers = Json::array();
    // A part that lies on no model gets an empty list, not the other models.
    if (own == models.end()) return pointers;
    // The order stays cyclic: with hand, foot and head, a point on the foot lists foot, head,
    // hand.
    std::rotate(models.begin(), own, models.end());
    // The metadata is that of the language, the model itself the shared English one.
    for (const std::string& model : models)
      pointers.push_back({{"ID", model},
                          {"metadataFilePath", ModelPath(language.Code(), model + "_metadata.txt")},
                          {"filePath", ModelPath("en", model)}});
    return pointers;
  }

  // All languages share the pictures, and each has captions of its own. Returns their pointers.
  Json WriteCaptions(const YAML::Node& part, const std::string& kind, const std::string& folder,
                     const Language& language) {
    Json pointers = Json::array();
    // Pictures are listed by kind, so all points share one set of ids and all meridians another.
    // The folder of the part tells their files apart.
    for (const YAML::Node& picture : content_.files["pictures"][kind]) {
      const std::string id = Text(picture["id"]), file = "/" + folder + "_files/" + id;
      const std::string metadataPath = language.Code() + file + "_metadata.txt";
      Json metadata = Metadata(part, "caption", Text(language.texts["captions"][id]));
      std::string description = metadata["caption"];
      // The long description adds the location where the part has one. Keys become plain codes
      // here, not links.
      if (part["location"]) description += "\n" + WithCodes(Text(part["location"]));
      metadata["dataDescription"]["description_long"] = description;
      // Picture and thumbnail are shared from the English folder; only the metadata lies under the
      // language.
      metadata["thumbnailPath"] = "en" + file + "_thumbnail.jpg";
      Write(selectionData + metadataPath, metadata.dump(2) + "\n");
      pointers.push_back(
          {{"ID", id}, {"metadataFilePath", metadataPath}, {"filePath", "en" + file + ".jpg"}});
    }
    return pointers;
  }
};

}  // namespace

int main(int count, char** arguments) {
  // The program's own name counts as the first argument, so three real ones make four.
  if (count != 4) {
    std::cerr << "usage: write_content ASSETS DATA_FOLDER SPOKEN_NAMES\n";
    return 2;
  }
  try {
    const Content content(arguments[1]);
    const std::vector<std::string> faults = content.Faults();
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    // All faults are printed first. Returning here leaves the earlier output as it was, since Run
    // is what removes it.
    if (!faults.empty()) return 1;
    Writer writer(content, arguments[2]);
    writer.Run();
    // Has to follow Run, which fills the list.
    WriteFile(arguments[3], writer.SpokenNames());
  } catch (const std::exception& failure) {
    std::cerr << failure.what() << "\n";
    return 1;
  }
}

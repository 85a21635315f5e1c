/*
 * Checks the shipped points, meridians, texts and tables against each other without starting the
 * app. The name tables are the root: their keys, such as ST_36 or ST, say what must exist, IsPoint
 * tells points from meridians, and FolderOf leads from a key to its folder. The tests then ask
 * that files, metadata, text blocks and links agree with those keys. The last part has the
 * espeak-ng program turn the spoken names into phonemes and compares them with the pinyin, so it
 * needs that program installed.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <nlohmann/json.hpp>
#include <regex>
#include <set>
#include <unicode/normalizer2.h>

#include "tests/support/places.h"
#include "utilities/data/date_time.h"
#include "utilities/data/json.h"
#include "utilities/system/text_blocks.h"
#include "utilities/text/selection_names.h"
#include "utilities/text/text.h"

// What the build ships about points and meridians, read as the app reads it.

namespace fs = std::filesystem;

namespace {

using Row = std::vector<std::string>;

const fs::path shipped = DataFolder() + "/content";
// Built from shipped, so it has to stay below it: globals in one file are initialised from top to
// bottom.
const fs::path selectionData = shipped / "data/selectionData/v1";
const fs::path tables = DataFolder() + "/assets/tables";
const std::vector<std::string> languages = {"en", "de", "zh-CN"};

// A missing file fails the test but doesn't stop it; the caller goes on with an empty text.
std::string Read(const fs::path& path) {
  std::ifstream file(path);
  EXPECT_TRUE(file) << path << " is missing";
  return {std::istreambuf_iterator<char>(file), {}};
}

Row Cells(const std::string& text, const std::string& separator) {
  Row cells = Split(text, {separator});
  for (std::string& cell : cells) cell = Trim(cell);
  return cells;
}

// Blank lines are dropped, and the header stays in as row 0, so a file with nothing but a header
// fails here.
std::vector<Row> Rows(const fs::path& path) {
  std::vector<Row> rows;
  for (const std::string& line : Split(Read(path), {"\n"}))
    if (!Trim(line).empty()) rows.push_back(Cells(line, ";"));
  EXPECT_GT(rows.size(), 1u) << path << " has no rows";
  return rows;
}

// Maps the first cell of each row to the chosen one: column 1 is English, 2 German, 3 Chinese. The
// header goes in like the other rows and is removed by its key. Of a repeated key the last row
// wins, and a row too short for the column throws.
std::map<std::string, std::string> Names(const std::string& table, size_t column = 1) {
  std::map<std::string, std::string> names;
  for (const Row& row : Rows(shipped / "localization/selectionobjects" / (table + ".csv")))
    names[row.at(0)] = row.at(column);
  names.erase("key");
  return names;
}

// The table holds meridians too, such as ST, so a point also needs an underscore. It's read once,
// at the first call.
bool IsPoint(const std::string& name) {
  static const auto names = Names("acupoints_point_code");
  return names.contains(name) && name.find('_') != name.npos;
}

// ST_36 gives ST_points/ST_36, and ST gives ST_line/ST.
std::string FolderOf(const std::string& key) {
  return (IsPoint(key) ? key.substr(0, key.find('_')) + "_points/" : key + "_line/") + key;
}

std::string MainText(const std::string& key) {
  return Read(selectionData / "en" / FolderOf(key) / "_files/main.txt");
}

}  // namespace

TEST(ShippedFiles, AreAllListed) {
  // Compared as sets, so the order of the list doesn't matter, but a file missing on either side
  // does. Entries begin with a slash and are relative to the shipped folder; the list doesn't name
  // itself.
  std::set<std::string> listed, found;
  for (const std::string& line : Split(Read(shipped / "filelist.txt"), {"\n"}))
    if (!line.empty()) listed.insert(line);
  for (const auto& file : fs::recursive_directory_iterator(shipped))
    if (file.is_regular_file())
      found.insert("/" + fs::relative(file.path(), shipped).generic_string());
  found.erase("/filelist.txt");
  EXPECT_EQ(listed, found);
}

TEST(NameTables, GiveEachPointAndMeridianItsNamesInEachLanguage) {
  for (const char* table :
       {"acupoints_pinyin_plain", "acupoints_pinyin_tone", "acupoints_point_code",
        "acupoints_translated_name", "acupoints_chinese_characters", "acupoints_book_codes"}) {
    const fs::path path = shipped / "localization/selectionobjects" / (std::string(table) + ".csv");
    EXPECT_EQ(Rows(path).front(),
              (Row{"key", "English(en)", "German(de)", "Chinese Simplified(zh-CN)"}));
    for (size_t column = 1; column <= languages.size(); column++) {
      const auto names = Names(table, column);
      // 361 points and 14 meridians, which stand in the same tables.
      EXPECT_EQ(names.size(), 361u + 14u) << table;
      for (const auto& [key, name] : names) {
        EXPECT_FALSE(name.empty()) << table << " " << key;
        // A part in the body carries its side, as in ST_36_L_, and has to lead back to the key of
        // the table.
        EXPECT_EQ(SelectionObjectUtilities::CleanNameComplete(key + "_L_"), key);
      }
    }
  }
  EXPECT_EQ(Names("acupoints_point_code")["KID_3"], "KID 3");
  EXPECT_EQ(Names("acupoints_pinyin_plain")["BL_29"], "Zhonglushu");
  EXPECT_EQ(Names("acupoints_translated_name", 2)["ST_36"], "Drei Meilen am Bein");
}

TEST(PointerLists, LeadToFilesWithMetadataInEachLanguage) {
  for (const auto& [key, code] : Names("acupoints_point_code")) {
    for (const std::string& language : languages) {
      const auto list =
          Json::parse(Read(selectionData / language / FolderOf(key) / "main_pointerlist.json"));
      // One set serves the four kinds, so an ID may not come back even under another kind.
      std::set<std::string> ids;
      for (const char* kind :
           {"textFilePointers", "imageFilePointers", "audioFilePointers", "videoFilePointers"}) {
        for (const Json& pointer : list.at(kind)) {
          EXPECT_TRUE(ids.insert(pointer.at("ID")).second) << key;
          // file_size throws if the file isn't there, which ends the test; the limit catches files
          // that are there but nearly empty.
          EXPECT_GT(fs::file_size(selectionData / pointer.at("filePath")), 100u) << key;
          const auto metadata = Json::parse(Read(selectionData / pointer.at("metadataFilePath")));
          // The code is the English one in each language, so KID_3 needs a title beginning with
          // "KID 3 " even in Chinese.
          EXPECT_TRUE(metadata.at("title").get<std::string>().starts_with(code + " ")) << key;
          if (metadata.contains("thumbnailPath")) {
            EXPECT_GT(fs::file_size(selectionData / metadata.at("thumbnailPath")), 1000u) << key;
          }
          DateTime date;
          json_data::Get(metadata.at("lastUpdated"), date);
        }
      }
      for (const Json& model : list.at("assetBundleFilePointers")) {
        const auto metadata = Json::parse(Read(selectionData / model.at("metadataFilePath")));
        EXPECT_GT(fs::file_size(selectionData / metadata.at("previewImagePath")), 1000u) << key;
        EXPECT_EQ(metadata.at("filePlatformSuffix").size(), 7);
        // The path of a model lacks its ending; each suffix added to it has to give a file.
        for (const std::string suffix : metadata.at("filePlatformSuffix")) {
          EXPECT_TRUE(
              fs::exists(selectionData / (model.at("filePath").get<std::string>() + suffix)))
              << key;
        }
      }
      const char* picture = IsPoint(key) ? "location_near" : "course";
      EXPECT_TRUE(ids.contains("main") && ids.contains("pronunciation") && ids.contains(picture))
          << key;
    }
  }
}

TEST(PointTexts, HoldTheBlocksOfEachPage) {
  using namespace TextBlockUtilities;
  int withoutMoxibustion = 0, links = 0;
  for (const auto& [key, code] : Names("acupoints_point_code")) {
    if (!IsPoint(key)) continue;
    const std::string text = MainText(key);
    for (const char* block : {"name description", "introduction", "location", "location notes"})
      EXPECT_FALSE(ExtractSubcategory(text, block).empty()) << key << " " << block;

    const std::string warning = ExtractMainAndSubCategory(text, "needling", "Warning");
    // Either the warning forbids needling and these three blocks are absent, or none of them may
    // be missing. A point with both a ban and a technique fails too.
    for (const char* block : {"Techniques", "Needling Tract", "Target Structure"})
      EXPECT_EQ(ExtractMainAndSubCategory(text, "needling", block).empty(),
                warning.starts_with("Do not needle."))
          << key << " " << block;

    const bool forbidden =
        ExtractMainAndSubCategory(text, "moxibustion", "Warning").starts_with("No moxibustion. ");
    withoutMoxibustion += forbidden;
    EXPECT_EQ(ExtractMainAndSubCategory(text, "moxibustion", "Moxa Stick").empty(), forbidden)
        << key;

    static const std::regex link("<link=(\\w+)>([^<]+)</link>");
    for (std::sregex_iterator match(text.begin(), text.end(), link), end; match != end; ++match) {
      EXPECT_TRUE(IsPoint((*match)[1])) << key;
      links++;
    }
    // With the links taken out, no raw code may be left: ST_36 in plain text would match at T_3,
    // and a broken link at its angle bracket.
    EXPECT_FALSE(std::regex_search(std::regex_replace(text, link, ""), std::regex("[A-Z]_\\d|<")))
        << key;
  }
  EXPECT_GT(links, 300);

  int forbidden = 0;
  // Cutting a text at each mark gives one piece more than there are marks, so three pieces count
  // as 2. The sum over the records must equal the number of points whose texts carry the ban.
  for (const auto& file : fs::directory_iterator(ProjectFolder() + "/assets/content/points"))
    forbidden += static_cast<int>(Split(Read(file.path()), {"forbidden: "}).size()) - 1;
  EXPECT_EQ(withoutMoxibustion, forbidden);
}

TEST(PointTexts, KeepTheWordsOfTheRecord) {
  using namespace TextBlockUtilities;
  const std::string text = MainText("ST_36");
  EXPECT_EQ(ExtractSubcategory(text, "alternative naming"), "Sanli, Xiasanli, Xialing, Guixie");
  EXPECT_TRUE(ExtractLines(ExtractSubcategory(text, "location notes"))
                  .front()
                  .starts_with("Bend the knee a little and find <link=ST_35>ST 35</link>,"));
  EXPECT_EQ(ExtractMainAndSubCategory(text, "needling", "Techniques"),
            "- Perpendicular, 0.5 to 1 cun");
  EXPECT_EQ(ExtractMainAndSubCategory(text, "needling", "Needling Tract"),
            "Skin, subcutaneous tissue, tibialis anterior muscle");
}

TEST(MeridianTexts, HoldTheBlocksOfBothPages) {
  for (const auto& [key, code] : Names("acupoints_point_code"))
    if (!IsPoint(key))
      for (const char* block : {"introduction", "features", "functions", "flow"})
        EXPECT_FALSE(TextBlockUtilities::ExtractSubcategory(MainText(key), block).empty()) << key;
}

// An index without references still has a line, since an empty file counts as missing.
TEST(ReferenceIndexes, AreThereInEachLanguage) {
  for (const std::string& language : languages)
    for (const char* kind : {"location_images", "needling_images", "needling_videos"}) {
      const std::string text = Read(selectionData / language / "_files" /
                                    (std::string(kind) + "_references") / "index.txt");
      EXPECT_FALSE(Trim(text).empty());
      for (const auto& file : TextBlockUtilities::ExtractAllFileData(text))
        ADD_FAILURE() << file.relativeFilePath << " is no shipped file";
    }
}

TEST(Tables, NameKnownPointsOnly) {
  const auto expectPoints = [](const Row& row, size_t cell, const std::string& separator) {
    for (const std::string& point : Cells(row.at(cell), separator))
      EXPECT_TRUE(IsPoint(point)) << row.at(cell - 1) << ": " << point;
  };
  // Each entry gives the file, the cells in a row, the cell with the points counted from 0, and
  // what separates them. In functions.csv a row has 4 cells, and the third holds points parted by
  // commas.
  for (const auto& [file, cells, pointCell, separator] :
       std::vector<std::tuple<std::string, size_t, size_t, std::string>>{
           {"functions.csv", 4, 2, ","},
           {"indications.csv", 4, 2, ","},
           {"combinations.csv", 6, 3, "|"},
           {"meridian groups en.csv", 2, 1, "|"},
           {"meridian groups de.csv", 2, 1, "|"},
           {"meridian groups zh-CN.csv", 2, 1, "|"}}) {
    std::vector<Row> rows = Rows(tables / file);
    for (size_t i = 1; i < rows.size(); i++) {
      EXPECT_EQ(rows[i].size(), cells) << file;
      expectPoints(rows[i], pointCell, separator);
    }
  }
}

TEST(Tables, MeetingPointsHaveATextAndTheirOwnMark) {
  std::set<std::string> withText;
  // The first row goes in as well, just as the grid's size below counts its header, so the two
  // numbers can be compared.
  for (const Row& row : Rows(tables / "meeting texts.csv")) {
    ASSERT_EQ(row.size(), 2u);
    EXPECT_TRUE(withText.insert(row[0]).second) << row[0];
  }
  const std::vector<Row> grid = Rows(tables / "meeting grid.csv");
  EXPECT_EQ(
      Row(grid[0].begin() + 1, grid[0].end()),
      (Row{"LU", "LI", "ST", "SP", "HT", "SI", "BL", "KID", "P", "SJ", "GB", "LIV", "REN", "DU"}));
  EXPECT_EQ(grid.size(), withText.size());
  for (size_t i = 1; i < grid.size(); i++) {
    const std::string& point = grid[i][0];
    EXPECT_TRUE(IsPoint(point) && withText.contains(point)) << point;
    // Stops the test on a short row, since a position in the header is used below to index this
    // one.
    ASSERT_EQ(grid[i].size(), grid[0].size()) << point;
    // A point must meet its own meridian: for ST_36 the part before the underscore is ST, and the
    // cell in that column has to hold the mark.
    const auto own = std::ranges::find(grid[0], point.substr(0, point.find('_')));
    EXPECT_EQ(grid[i][own - grid[0].begin()], "x") << point;
  }
}

TEST(PointGroups, ListEachPointOnceUnderAHeader) {
  int groups = 0;
  for (const auto& file : fs::directory_iterator(tables / "groups")) {
    if (file.path().extension() != ".csv") continue;
    groups++;
    const std::vector<Row> rows = Rows(file.path());
    std::set<std::string> points;
    for (const Row& row : rows) {
      EXPECT_EQ(row.size(), rows[0].size()) << file.path();
      for (const std::string& cell : row)
        if (cell.starts_with("*"))
          EXPECT_TRUE(IsPoint(cell.substr(1)) && points.insert(cell).second) << cell;
    }
    // Together with the check for repeats this asks for as many different points as there are rows
    // below the header.
    EXPECT_EQ(points.size(), rows.size() - 1) << file.path();
    const std::string description = file.path().stem().string() + " description.txt";
    EXPECT_FALSE(Read(file.path().parent_path() / description).empty());
  }
  EXPECT_GT(groups, 20);
}

namespace {

// The consonants and tones of a name, from its pinyin or from what the speech program says. Before
// another third tone the third one is spoken as the second.
std::string Skeleton(const std::string& text, const std::map<std::string, std::string>& sounds,
                     const std::regex& sound) {
  // Gathered apart, because a tone stands on the vowel in pinyin but after the syllable in the
  // phonemes. Zúsānlǐ gives zsnl and 213, so zsnl213.
  std::string consonants, tones;
  for (std::sregex_iterator match(text.begin(), text.end(), sound), end; match != end; ++match) {
    const std::string& letters = sounds.at(match->str());
    (isdigit(letters[0]) ? tones : consonants) += letters;
  }
  // The lookahead leaves the next 3 in place to be tested itself, so 333 becomes 223.
  return consonants + std::regex_replace(tones, std::regex("3(?=3)"), "2");
}

std::string SkeletonOfPinyin(const std::string& pinyin) {
  UErrorCode status = U_ZERO_ERROR;
  std::string letters;
  // Decomposing splits a letter such as ǐ into i and its mark, so that the marks can be matched on
  // their own. Vowels, w and y aren't looked for and drop out.
  icu::Normalizer2::getNFDInstance(status)
      ->normalize(icu::UnicodeString::fromUTF8(ToLower(pinyin)), status)
      .toUTF8String(letters);
  std::map<std::string, std::string> sounds = {{"̄", "1"}, {"́", "2"}, {"̌", "3"}, {"̀", "4"}};
  for (const char letter : std::string("bpmfdtnlgkhjqxrzcs")) sounds[{letter}] = letter;
  return Skeleton(letters, sounds, std::regex("̄|́|̌|̀|[bpmfdtnlgkhjqxrzcs]"));
}

std::string SkeletonOfPhonemes(const std::string& phonemes) {
  // An h after a stop marks its breath, so ph is the p of pinyin and a bare p its b. The third and
  // fourth tone have two spellings each.
  static const std::map<std::string, std::string> sounds = {
      {"ts.h", "ch"}, {"ts.", "zh"}, {"tsh", "c"}, {"ts", "z"}, {"tS;h", "q"}, {"tS;", "j"},
      {"S;", "x"},    {"s.", "sh"},  {"z.", "r"},  {"ph", "p"}, {"th", "t"},   {"kh", "k"},
      {"p", "b"},     {"t", "d"},    {"k", "g"},   {"X", "h"},  {"N", "ng"},   {"ng", "ng"},
      {"n", "n"},     {"f", "f"},    {"m", "m"},   {"l", "l"},  {"s", "s"},    {"r", "r"},
      {"55", "1"},    {"35", "2"},   {"214", "3"}, {"21", "3"}, {"51", "4"},   {"53", "4"}};
  // The first alternative that fits wins, so longer signs stand before their beginnings: ts.h must
  // be tried before ts. and ts, and 214 before 21. Each one needs an entry in sounds, as Skeleton
  // looks it up with at, which throws otherwise.
  static const std::regex sound(
      "ts\\.h|ts\\.|tsh|ts|tS;h|tS;|S;|s\\.|z\\.|ph|th|kh|ng|[ptkXNnfmlsr]|55|35|214|21|51|53");
  return Skeleton(std::regex_replace(phonemes, std::regex("[',]"), ""), sounds, sound);
}

}  // namespace

TEST(SpokenNames, SoundLikeTheRecords) {
  auto pinyin = Names("acupoints_pinyin_tone");
  std::vector<std::string> keys;
  const fs::path sentences = fs::path(testing::TempDir()) / "spoken_names.txt";
  std::ofstream file(sentences);
  for (const std::string& line :
       Split(Read(DataFolder() + "/../tools/content/spoken.txt"), {"\n"})) {
    const Row cells = Split(line, {"\t"});
    if (cells.size() < 2) continue;
    // The key names the folder two steps above the file, as in ST_36/_files/name.
    keys.push_back(fs::path(cells[0]).parent_path().parent_path().filename());
    // One sentence a line, so that the output can be read back as a line for each key, in the same
    // order.
    file << cells[1] << ".\n";
  }
  // Closed now, so that the whole text is written before the program reads it.
  file.close();
  EXPECT_EQ(keys.size(), pinyin.size());

  const std::string command = "espeak-ng -v cmn-latn-pinyin -q -x -f '" + sentences.string() + "'";
  FILE* speech = popen(command.c_str(), "r");
  char phonemes[1000];
  for (const std::string& key : keys) {
    // Keys and output lines go together by position alone, so the first missing line ends the
    // test. A line has to fit the buffer, or its rest would be taken for the next key.
    ASSERT_TRUE(fgets(phonemes, sizeof phonemes, speech)) << key;
    EXPECT_EQ(SkeletonOfPhonemes(phonemes), SkeletonOfPinyin(pinyin[key])) << key << phonemes;
  }
  pclose(speech);
}

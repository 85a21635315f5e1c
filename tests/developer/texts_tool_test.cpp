/*
 * Runs the command line tool for the table of texts on a small table in a scratch folder and
 * checks the printed lines and the exit code. Translation requests go to answerHttp, which records
 * them and returns the reply that the test has set. The tool prints an entry's new line, and the
 * tests compare it cell by cell, since semicolons separate the cells.
 */
#include "developer/texts_tool.h"

#include <cstdlib>
#include <gmock/gmock.h>

#include "developer/editor_localization.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"

namespace {

using Lines = std::vector<std::string>;

struct TextsTool : testing::Test {
  TextsTool() {
    // The entries differ on purpose: "note" lacks German, "help" is complete and "short" ends
    // after its key. The empty line has to be skipped when listing.
    Files::Write(path,
                 "category;description;KEY;English(en);German(de);Chinese Simplified(zh-CN)\r\n"
                 "quiz;A hint;note;<b>Note</b> 1 > 0;;注意\r\n\r\n"
                 "menu;;help;Help;Hilfe;帮助\r\n"
                 "quiz;;short\r\n");
    setenv("TRANSLATE_HOST", "http://127.0.0.1:1", 1);
    setenv("TRANSLATE_API_KEY", "secret", 1);
    answerHttp = [this](const HttpCall& call) {
      calls.push_back(call);
      return reply;
    };
  }
  ~TextsTool() override {
    // The key is part of the request address, so a connection error that quotes the address must
    // not carry it into the log.
    EXPECT_FALSE(log.Has("secret"));
    answerHttp = nullptr;
    unsetenv("TRANSLATE_HOST");
    unsetenv("TRANSLATE_API_KEY");
  }
  Lines Command(Lines arguments, int exitCode = 0) {
    arguments.insert(arguments.begin(), path);
    const auto result = Await(developer::RunTextsTool(arguments));
    EXPECT_EQ(result.exitCode, exitCode);
    return result.lines;
  }

  ScratchFolder scratch;
  std::string path = scratch / "table.csv";
  LogRecorder log;
  std::vector<HttpCall> calls;
  HttpReply reply;
};

TEST_F(TextsTool, ListsAndShows) {
  EXPECT_EQ(Command({"keys"}), (Lines{"note", "help", "short"}));
  EXPECT_EQ(Command({"keys", " QUIZ"}), (Lines{"note", "short"}));
  EXPECT_EQ(Command({"categories"}), (Lines{"quiz", "menu"}));
  EXPECT_EQ(Command({"show", "Help"}),
            (Lines{"category: menu", "English(en): Help", "German(de): Hilfe",
                   "Chinese Simplified(zh-CN): 帮助"}));
  // "key" is the heading of a column and no entry. "short" has no English to translate from, and
  // the last command lacks its key.
  Command({"show", "key"}, 1);
  Command({"translate", "short"}, 1);
  Command({"show"}, 1);

  const EditorLocalizationUtilities table(path);
  EXPECT_EQ(table.GetTextFileLineNrForKey("help"), 3);
  EXPECT_EQ(table.GetDescriptionForKey("note"), "A hint");
  EXPECT_TRUE(table.IsKeyIncludedInDefaultLocalization("HELP", path));
  EXPECT_FALSE(table.IsKeyIncludedInDefaultLocalization("help", path + ".gone"));
}

TEST_F(TextsTool, ATableNeedsNoCategories) {
  Files::Write(path, "key;English(en)\nhelp;Help\n");
  EXPECT_EQ(Command({"categories"}), Lines{});
  EXPECT_EQ(Command({"keys", "menu"}), Lines{});
  EXPECT_EQ(Command({"show", "help"}), Lines{"English(en): Help"});
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(TextsTool, ATranslationKeepsItsTagsAndStaysInItsCell) {
  reply.body =
      R"({"data":{"translations":[{"translatedText":"[0]Merke:[1] \"eins\"; null\nEnde "}]}})";
  EXPECT_EQ(Command({"translate", "note"}),
            Lines{"quiz;A hint;note;<b>Note</b> 1 > 0;<b>Merke:</b> \"eins\", null<br>Ende;注意"});
  ASSERT_EQ(calls.size(), 1u);
  EXPECT_EQ(calls[0].address, "http://127.0.0.1:1/language/translate/v2?key=secret");
  EXPECT_EQ(calls[0].body,
            R"({"q":"[0]Note[1] 1 > 0","source":"en","target":"de","format":"text","model":""})");
}

TEST_F(TextsTool, ADefaultEntryIsALineThatTheTableReadsBack) {
  const LoadDefaultData::LocalizationKeyValue entry{
      .category = "menu", .key = "stop", .value = "Halt;\nnow", .description = "A button"};
  Files::Write(path, Files::ReadText(path) + entry.GetLocalizationFileLine());
  EXPECT_THAT(Command({"show", "stop"}),
              testing::IsSupersetOf(
                  {"category: menu", "description: A button", "English(en): Halt,<br>now"}));
}

TEST_F(TextsTool, AFailureKeepsTheTranslationAndIsTold) {
  // A refusal, an unreadable answer, one without translations and a lost connection. With --all
  // the filled cells are asked for too, and must survive each failure.
  for (const HttpReply& failure :
       {HttpReply{.status = 403}, HttpReply{.body = "<html>"}, HttpReply{.body = "{}"},
        HttpReply{.connectionError = "no way to ?key=secret"}}) {
    reply = failure;
    EXPECT_EQ(Command({"translate", "help", "--all"}, 1), Lines{"menu;;help;Help;Hilfe;帮助"});
  }
  EXPECT_TRUE(log.Has("Left as it was: German(de), Chinese Simplified(zh-CN)"));
  EXPECT_FALSE(log.Has("commpleted"));
}

}  // namespace

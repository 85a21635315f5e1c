/*
 * Checks preferences, user folders and started programs against real files, environment variables
 * and child processes. The preference tests write through the shared `folders` into a scratch
 * folder, then read back with Reload or look for the file itself. The folder and program tests
 * change the process environment and put it back, since later tests in the same process would see
 * it. A program's result arrives through frames, so the tests that wait for one must keep stepping
 * them.
 */
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <thread>

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/system/programs.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"

namespace {

class PreferencesTest : public testing::Test {
 protected:
  // Must come before the first use of Preferences in a test, so that File() and the saved values
  // lie below the scratch folder and not among the user's own settings.
  void SetUp() override { folders = Folders::Below(scratch.path); }
  void TearDown() override { ResetSystem(); }
  std::string File() const { return folders.preferences + "/preferences.json"; }
  ScratchFolder scratch;
};

}  // namespace

TEST_F(PreferencesTest, KeepTheirValuesAndKinds) {
  Preferences::SetInt("a key.with dots", 7);
  // A whole number can look like an integer once written as JSON, yet it must still be readable as
  // a float. The 0.1f below has to come back exactly, as EXPECT_EQ allows no tolerance.
  Preferences::SetFloat("one", 1);
  Preferences::SetFloat("tenth", 0.1f);
  Preferences::SetText("text", "針 \"灸\"\n");
  Preferences::SetText("gone", "");
  Preferences::Delete("gone");
  Preferences::Save();
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("a key.with dots"), 7);
  EXPECT_EQ(Preferences::GetFloat("one"), 1.0f);
  EXPECT_EQ(Preferences::GetFloat("tenth"), 0.1f);
  EXPECT_EQ(Preferences::GetText("text"), "針 \"灸\"\n");
  EXPECT_FALSE(Preferences::Has("gone"));
  // A text asked for as a number gives the caller's fallback, not 0.
  EXPECT_EQ(Preferences::GetInt("text", -1), -1);
  Preferences::DeleteAll();
  EXPECT_FALSE(Preferences::Has("text"));
}

TEST_F(PreferencesTest, ADamagedFileIsSetAside) {
  // The closing brace is absent, so the JSON can't be parsed and even "a" is lost.
  Files::Write(File(), "{\"a\": 1");
  LogRecorder log;
  EXPECT_FALSE(Preferences::Has("a"));
  Preferences::SetInt("b", 2);
  Preferences::Save();
  // One error for the whole sequence: the later SetInt and Save don't report the damage again.
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  // Two files: the damaged one under another name, and the newly saved one.
  EXPECT_EQ(Files::ListFiles(folders.preferences).size(), 2u);
  Preferences::Reload();
  EXPECT_EQ(Preferences::GetInt("b"), 2);
}

TEST_F(PreferencesTest, AreSavedWhenTheAppLosesTheFocusOrIsPaused) {
  Preferences::SetInt("a", 1);
  application.SetFocus(false);
  EXPECT_TRUE(Files::Exists(File()));
  // With the first file gone, the second check can only succeed if pausing saved by itself.
  Files::Delete(File());
  Preferences::SetInt("a", 2);
  application.SetPaused(true);
  EXPECT_TRUE(Files::Exists(File()));
}

TEST(FoldersTest, FollowTheUsersOwnSettings) {
  ScratchFolder home;
  // Covers a comment line, a path relative to $HOME whose final slash is dropped in the result,
  // and an absolute path outside the home folder.
  Files::Write(home / "config/user-dirs.dirs",
               "# comment\nXDG_DESKTOP_DIR=\"$HOME/Werkblad/\"\nXDG_PICTURES_DIR=\"/photos\"\n");
  const auto set = [](const char* name, const std::string& value) {
    setenv(name, value.c_str(), 1);
  };
  // Building a std::string from a null pointer is undefined, hence the check for an unset HOME.
  const std::string formerHome = getenv("HOME") ? getenv("HOME") : "";
  set("HOME", home.path);
  set("XDG_CONFIG_HOME", home / "config");
  set("XDG_DATA_HOME", "relative/is/invalid");
  const auto found = Folders::OfThisMachine();
  set("HOME", formerHome);
  unsetenv("XDG_CONFIG_HOME");
  unsetenv("XDG_DATA_HOME");
  EXPECT_EQ(found.desktop, home / "Werkblad");
  EXPECT_EQ(found.pictures, "/photos");
  // The relative XDG_DATA_HOME is ignored, so the default below HOME applies.
  EXPECT_EQ(found.persistent, home / ".local/share/acupuncture-viewer");
  EXPECT_EQ(found.preferences, home / "config/acupuncture-viewer");
}

TEST(ProgramsTest, GetTheirArgumentsAsTheyAre) {
  const auto run = [](std::vector<std::string> arguments) {
    return Await(RunProgram(std::move(arguments)));
  };
  // printf repeats its format for each argument, so the bars show where one ends. A shell in
  // between would have split or expanded them.
  const auto result = run({"printf", "%s|", "a b; $(x)", "'\""});
  EXPECT_EQ(result.output, "a b; $(x)|'\"|");
  EXPECT_EQ(result.exitCode, 0);
  EXPECT_EQ(run({"false"}).exitCode, 1);
  EXPECT_FALSE(run({"there-is-no-such-program"}).wasFound);
}

TEST(ProgramsTest, TheDesktopOpensWhatItCanAndIsNeverEnded) {
  const ScratchFolder folder;
  const std::string path = getenv("PATH");
  // Put in front, so the script named xdg-open is found before an installed one.
  setenv("PATH", (folder.path + ":" + path).c_str(), 1);
  const auto open = [&](const std::string& script, const std::string& target) {
    Files::Write(folder / "xdg-open", "#!/bin/sh\n" + script);
    std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
    const auto opened = OpenOnDesktop(target);
    // The sleep gives the child real time to run, and the frames let the result arrive.
    while (!opened.IsDone()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      StepFrames(1, 0.005);
    }
    return opened.Value();
  };
  EXPECT_FALSE(open("exit 3", "https://example.org"));
  // This script would succeed, so the refusal comes from the target, which a program would read as
  // an option.
  EXPECT_FALSE(open("exit 0", "--version"));
  const std::string opened = folder / "opened", ended = folder / "ended";
  EXPECT_TRUE(open("printf %s \"$1\" >" + opened, "https://example.org/?a=1&b=$(c) d"));
  EXPECT_EQ(Files::ReadText(opened), "https://example.org/?a=1&b=$(c) d");

  const std::string closed = folder / "closed";
  // `closed` is written only after this call returns, so success must be reported while the script
  // is still running.
  EXPECT_TRUE(open("until [ -e " + closed + " ]; do sleep 0.1; done; touch " + ended, "a page"));
  Files::Write(closed, "");
  siginfo_t child;
  // Returns 0 while the process has a child, running or finished, and fails once none is left.
  // WNOWAIT leaves a finished child uncollected, so the test doesn't do the engine's work.
  const auto isLeft = [&] { return waitid(P_ALL, 0, &child, WEXITED | WNOHANG | WNOWAIT) == 0; };
  // Gives up after about ten seconds (1000 times 10 ms) rather than hanging.
  for (int i = 0; i < 1000 && isLeft(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    StepFrames(1, 1);
  }
  EXPECT_FALSE(isLeft());
  EXPECT_TRUE(Files::Exists(ended)) << "it went on until its user closed it";
  setenv("PATH", path.c_str(), 1);
  frames.Clear();
}

// Whatever users make or set outlasts a full disk, and a start at which its file can't be read.
#include <filesystem>
#include <gmock/gmock.h>
#include <linux/capability.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "body/selection/selection_manager.h"
#include "collections/favourites/favorites_manager.h"
#include "collections/groups/selection_groups.h"
#include "collections/notes/note_manager.h"
#include "collections/views/game_state_manager.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "kit/core/app_state.h"
#include "points/point_table.h"
#include "quiz/run/quiz_manager.h"
#include "settings/setting.h"
#include "tests/support/full_disk.h"
#include "tests/support/running_app.h"
#include "utilities/text/text.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

struct NothingLost : RunningApp {
  // Failed reads and writes are the very subject here, so errors in the log must not fail these
  // tests.
  NothingLost() { mayLogErrors = true; }

  static SelectionObject& Point(const std::string& name) {
    return *Ref(SelectionManager::Get().GetSelectionObjectFromCompleteCleanName(name, true));
  }
  static auto& Groups() { return SelectionObjectGroupManager::Get(); }
  static auto& Favourites() { return FavoriteSelectionObjectsManager::Get(); }
  static GameStateManager& Views() { return GameStateManager::Get(); }
  static QuizManager& Quiz() { return QuizManager::Get(); }

  // An empty text removes the point's note: after "Old" is overwritten with "", All has no line
  // for it.
  static void Write(const std::string& point, const std::string& text) {
    const Note note(Point(point), text, NoteCategory::introduction);
    NoteManager::Get().Store(std::make_shared<Note>(note), Point(point));
  }
  // The points are the same for each group; tests tell groups apart by title alone.
  static void AddGroup(const std::string& title) {
    const SelectionGroupData::Names points{"ST_36", "SP_6"};
    Groups().AddSelectionGroup(std::make_shared<SelectionGroupData>(title, points, ""), "");
  }
  // The title must exist, since the result of the search is used without a check.
  static SelectionGroup Group(const std::string& title) {
    const auto all = Groups().GetAllSelectionGroups();
    return *std::ranges::find(all, title, [](const auto& group) { return group->title; });
  }
  // Each value of a setting is an asset of its own. Choosing one ends the others of its kind, so
  // themeLight makes themeDark disappear from All.
  static void Choose(const std::string& setting) {
    Assets::Find<Setting>("value:" + setting)->Set();
    Settle();
  }
  // The number of right answers also names the questions' folder and their text, so FinishQuiz(2)
  // shows up as "quiz: 2 Question 2", and a result paired with the wrong questions would be
  // noticed.
  static void FinishQuiz(int right) {
    const auto result =
        std::make_shared<QuizResultData>(3, QuizResultData::IDs{"LU_points"}, QuizResultData::IDs(),
                                         QuizResultData::IDs(), QuizResultData::IDs());
    result->nrCorrectlyAnswered = right;
    result->quizQuestionsFolder = std::to_string(right);
    // The earlier results are fetched first and the new one goes in front, because the whole list
    // is saved and then replaces the one in memory.
    auto all = Await(Quiz().resultdataManager->GetLatestQuizResultData());
    all.insert(all.begin(), result);
    const QuestionResults questions{{"a", "", "", "Question " + std::to_string(right)}};
    Await(Quiz().storageManager->SaveQuizRecordedData(result, questions, all));
    Quiz().resultdataManager->OverwriteCurrentQuizResultList(all);
  }

  // All that there is, a line for each.
  static std::vector<std::string> All() {
    // Tests compare these lines in order: notes, groups, favourites, functions, indications,
    // views, quizzes, settings.
    std::vector<std::string> lines;
    const auto add = [&](const std::string& kind, const std::string& text) {
      lines.push_back(kind + ": " + text);
    };
    for (const auto& category : NoteManager::Get().GetNotes()->items) {
      for (const auto& note : category.item) add("note", note->note);
    }
    for (const auto& group : Groups().GetAllSelectionGroups()) add("group", group->title);
    for (const auto& point : Favourites().GetFavorites()) {
      add("favourite", point->completeCleanName);
    }
    for (const auto& title : PointFunctionsManager::Get().GetAllCustom()) add("function", title);
    for (const auto& title : PointIndicationsManager::Get().GetAllCustom()) {
      add("indication", title);
    }
    for (const auto& view : Views().categorizedGameStatePointers->GetAllItems()) {
      const auto category = Views().GetAssociatedGamestateCategory(view.get());
      // Something that is found but whose content can't be opened stays in the list as "unread",
      // which sets it apart from something lost.
      add("view", category + "/" + (view->metadata ? view->metadata->title : "unread"));
    }
    for (const auto& result : Quiz().resultdataManager->allQuizResultData) {
      const auto questions =
          Await(Quiz().storageManager->LoadQuestionResultDataList(result->quizQuestionsFolder));
      add("quiz", std::to_string(result->nrCorrectlyAnswered) + " " +
                      (questions.empty() ? "unread" : questions[0].question));
    }
    // Only these four are looked at, and only when they are in force; a value such as themeLight
    // leaves no line.
    for (const std::string setting : {"themeDark", "sizeLarge", "turningFast", "pointNames"}) {
      if (Assets::Find<Setting>("value:" + setting)->GetCurrentState()) add("setting", setting);
    }
    return lines;
  }

  // Gives ten lines in All: two notes, two groups and one each of the other six kinds. The ones
  // called "Old" are there to be deleted.
  static void MakeOneOfEach() {
    Write("ST_36", "Mine");
    Write("LI_4", "Old");
    AddGroup("Legs");
    AddGroup("Old");
    Favourites().AddAsFavorite(&Point("ST_36"));
    PointFunctionsManager::Get().AddCustom("ST_36", "Warms", "-");
    PointIndicationsManager::Get().AddCustom("ST_36", "Cold feet", "-");
    Views().SaveCurrentGameState("Knee", "From the side", "Legs", Texture(40, 20));
    FinishQuiz(1);
    Choose("themeDark");
  }

  // While it lives, the modes of files hold for root as well.
  struct OrdinaryUser {
    // Root may open files whatever their mode says. Taking these two capabilities out of the
    // effective set ends that for the calling thread; they remain permitted, which is what lets
    // the destructor take them back.
    OrdinaryUser() {
      syscall(SYS_capget, &header, former);
      auto fewer = std::to_array(former);
      // Each of the two structs holds 32 capabilities, and both of these are among the first 32.
      fewer[0].effective &= ~(1U << CAP_DAC_OVERRIDE | 1U << CAP_DAC_READ_SEARCH);
      syscall(SYS_capset, &header, fewer.data());
    }
    ~OrdinaryUser() { syscall(SYS_capset, &header, former); }
    __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct former[2]{};
  };

  // The system refuses to open them; everything else about them stays as it is.
  struct Unreadable {
    explicit Unreadable(const std::vector<std::string>& folders) {
      for (const auto& folder : folders) {
        for (const auto& path : Files::ListFiles(folder, Files::Depth::AllLevels)) {
          if (!path.ends_with(".json")) continue;
          // The file moves aside first, since the link needs its name. Opening a link to itself
          // fails for root too, which a mode of 0 would not achieve.
          std::filesystem::rename(path, path + ".whole");
          std::filesystem::create_symlink(path, path);  // leads nowhere but to itself
          paths.push_back(path);
        }
      }
    }
    ~Unreadable() {
      for (const auto& path : paths) {
        // is_symlink looks at the link and doesn't follow it. If the app had written a file of its
        // own here, the link would be gone and the user's data passed over. The rename then puts
        // the whole file back in the link's place.
        EXPECT_TRUE(std::filesystem::is_symlink(path)) << path << " was replaced";
        std::filesystem::rename(path + ".whole", path);
      }
    }
    std::vector<std::string> paths;
  };
};

}  // namespace

TEST_F(NothingLost, WhileTheDiskIsFull) {
  MakeOneOfEach();
  Restart();
  // What All has to return twice: from memory while nothing can be written, and from the files
  // after a restart. Everything edited appears in its new form, and neither the "Old" ones nor the
  // favourite ST_36 may come back.
  const std::vector<std::string> wanted{"note: Mine, and more", "note: New",
                                        "group: Knees",         "group: New",
                                        "favourite: SP_6",      "function: Warms well",
                                        "function: New",        "indication: Cold hands",
                                        "indication: New",      "view: Legs/Knee",
                                        "quiz: 2 Question 2",   "quiz: 1 Question 1",
                                        "setting: sizeLarge",   "setting: pointNames"};
  {
    const FullDisk disk;
    Write("ST_36", "Mine, and more");
    Write("LI_4", "");
    Write("SP_6", "New");
    // The edit is made on a copy, so the stored group changes only through EditSelectionGroup.
    const auto knees = Group("Legs")->Clone();
    knees->title = "Knees";
    Groups().EditSelectionGroup(knees->id, knees, "");
    Groups().RemoveSelectionGroup(Group("Old"));
    AddGroup("New");
    Favourites().AddAsFavorite(&Point("SP_6"));
    Favourites().RemoveAsFavorite(&Point("ST_36"));
    // Both tables share one interface, so the same steps serve for both. The title made by
    // MakeOneOfEach tells which one is at hand.
    for (PointTable* table : std::initializer_list<PointTable*>{&PointFunctionsManager::Get(),
                                                                &PointIndicationsManager::Get()}) {
      const auto entry = table->GetCustomForPoint("ST_36").at(0);
      const bool isFunction = entry->title == "Warms";
      table->EditCustom(entry->id, "ST_36", isFunction ? "Warms well" : "Cold hands", "-");
      table->AddCustom("LI_4", "New", "-");
    }
    // Views differ from the rest: saving or editing one fails at once and returns false instead of
    // being kept for later. This is why the wanted list still has Knee and no new view.
    EXPECT_FALSE(Views().SaveCurrentGameState("New", "", "Legs", Texture(40, 20)));
    const auto view = Views().categorizedGameStatePointers->GetAllItems().at(0)->Clone();
    view->metadata->title = "New";
    EXPECT_FALSE(Views().EditGameState(view.get(), "Legs", &*view->metadata));
    FinishQuiz(2);
    Choose("themeLight");
    Choose("sizeLarge");
    Choose("pointNames");
    EXPECT_EQ(All(), wanted);
    // Each kind that is still unsaved is named twice, in the message on the screen and in what
    // Save returns.
    for (const std::string kind : {"notes", "groups", "favourites", "functions", "indications",
                                   "quiz results", "settings"}) {
      EXPECT_THAT(Text("Interface/Popups"), HasSubstr(kind));
      EXPECT_THAT(application.Save(), HasSubstr(kind));
    }
    // Those were refused, and their forms still hold what was typed.
    EXPECT_THAT(application.Save(), Not(HasSubstr("views")));
  }
  // The disk has room again from here on, so everything held back has to be in the files by the
  // time the app is up again, with nothing left to report.
  Restart();
  EXPECT_EQ(All(), wanted);
  EXPECT_EQ(Text("Interface/Popups"), "");
  EXPECT_EQ(application.Save(), "");
}

TEST_F(NothingLost, AtAStartThatCannotReadIt) {
  MakeOneOfEach();
  Choose("sizeLarge");
  Choose("pointNames");
  Restart();
  const auto all = All();
  // The ten lines of MakeOneOfEach and the two settings chosen after it.
  EXPECT_EQ(all.size(), 12u);
  {
    // Has to stand before the restart, so that the app meets the refused files while it starts.
    const Unreadable files({folders.persistent + "/data", folders.preferences});
    EXPECT_GE(files.paths.size(), 11u);
    Restart();
    // The view is still found, but without its metadata it has no title and falls under "My views"
    // instead of "Legs". All other kinds come up empty.
    EXPECT_THAT(All(), ElementsAre("view: My views/unread"));
    for (const std::string kind : {"notes", "groups", "favourites", "functions", "indications",
                                   "views", "quiz results", "settings"}) {
      EXPECT_THAT(Text("Interface/Popups"), HasSubstr(kind));
    }
    EXPECT_THAT(Text("Interface/Popups"), HasSubstr("kept in\n" + scratch.path));
  }
  // The files are whole again, but the app that closes now knows nothing of their content. It must
  // not write its empty lists over them.
  Restart();
  EXPECT_EQ(All(), all);
}

// A disk is mounted only after the app has started, over a folder that could be written or not.
TEST_F(NothingLost, WhenItsFolderComesWhileTheAppRuns) {
  // One change to each kind that is filed by point or title. Notes go by point, so "Early" and
  // "Late" use different points to stay apart.
  const auto change = [](const std::string& title, const std::string& point) {
    Write(point, title);
    AddGroup(title);
    Favourites().AddAsFavorite(&Point(point));
    PointFunctionsManager::Get().AddCustom(point, title, "-");
    PointIndicationsManager::Get().AddCustom(point, title, "-");
  };
  for (const bool canBeWritten : {true, false}) {
    SCOPED_TRACE(canBeWritten);
    MakeOneOfEach();
    // Moving the folders away stands for a disk that isn't mounted yet; moving them back mounts
    // it.
    const std::vector<std::string> mounted{folders.persistent + "/data", folders.preferences};
    for (const auto& folder : mounted) std::filesystem::rename(folder, folder + ".away");
    Restart();
    EXPECT_EQ(All(), std::vector<std::string>());
    {
      // Full only in the second round, and only for the early changes. In the first round they are
      // written to the folder that is later covered, in the second they exist in memory alone.
      std::optional<FullDisk> disk;
      if (!canBeWritten) disk.emplace();
      change("Early", "SP_6");
      Choose("sizeLarge");
    }
    // The app has now seen that this point has no note. When the folder returns with "Mine" in it,
    // the late note meets a text that the app never showed.
    Note::Load(Point("ST_36"), NoteCategory::introduction);  // its page is open
    for (const auto& folder : mounted) {
      // Whatever the app wrote meanwhile disappears, as under a mount, and the name has to be free
      // for the rename.
      Files::Delete(folder);
      std::filesystem::rename(folder + ".away", folder);
    }
    change("Late", "ST_36");
    Views().SaveCurrentGameState("Late", "", "Legs", Texture(40, 20));
    FinishQuiz(2);
    Choose("turningFast");
    // The note is the one case where two texts compete for the same place, so the user is told.
    // Lists can be joined instead.
    EXPECT_THAT(Text("Interface/Popups"), HasSubstr("notes were changed outside of the app"));
    Restart();
    // Joined because the order after merging doesn't matter; early, late and older entries all
    // have to be there.
    const auto all = Join(All(), "\n");
    for (const std::string line : {"note: Late",
                                   "note: Old",
                                   "group: Early",
                                   "group: Late",
                                   "group: Legs",
                                   "favourite: SP_6",
                                   "favourite: ST_36",
                                   "function: Early",
                                   "function: Late",
                                   "function: Warms",
                                   "indication: Early",
                                   "indication: Late",
                                   "indication: Cold feet",
                                   "view: Legs/Knee",
                                   "view: Legs/Late",
                                   "quiz: 2 Question 2",
                                   "quiz: 1 Question 1",
                                   "setting: themeDark",
                                   "setting: sizeLarge",
                                   "setting: turningFast"}) {
      EXPECT_THAT(all, HasSubstr(line));
    }
    // Built only to learn the path of the file. The text that lost is kept beside it.
    const Note late(Point("ST_36"), "", NoteCategory::introduction);
    EXPECT_THAT(Files::ReadText(late.GetFullFilePath() + ".damaged"), HasSubstr("Mine"));
    // The second round needs an empty start, in the files as well as in the app's memory.
    Files::Delete(folders.persistent + "/data");
    Files::Delete(folders.preferences);
    Restart();
  }
}

// The first change finds the files readable again, or sets them aside.
TEST_F(NothingLost, WhenItCouldNotBeReadAndIsChanged) {
  MakeOneOfEach();
  const std::string groups = Groups().GetSelectionGroupsFilePath(PathLocation::Local);
  {
    const Unreadable files({folders.persistent + "/data", folders.preferences});
    // From the end of this block the files can be read again, while the app still runs without
    // their content. The changes below must be joined with what the files hold, not written over
    // it.
    Restart();
  }
  AddGroup("New");
  Favourites().AddAsFavorite(&Point("SP_6"));
  PointFunctionsManager::Get().AddCustom("ST_36", "New", "-");
  Views().SaveCurrentGameState("New", "", "Legs", Texture(40, 20));
  FinishQuiz(2);
  Choose("sizeLarge");
  Restart();
  const auto all = Join(All(), "\n");
  for (const std::string line :
       {"group: Legs", "group: New", "favourite: ST_36", "favourite: SP_6", "function: Warms",
        "function: New", "view: Legs/Knee", "view: Legs/New", "quiz: 2 Question 2",
        "setting: themeDark", "setting: sizeLarge"}) {
    EXPECT_THAT(all, HasSubstr(line));
  }

  Files::Delete(groups);
  // A folder with something in it now has the name of the groups' file. It can't be read as a
  // file, nor can a file be renamed over it, so it has to be moved away as a whole, content
  // included, before the new list is written.
  Files::CreateFolders(groups + "/what can't be read");
  Restart();
  AddGroup("Later");
  EXPECT_THAT(Files::ReadText(groups), HasSubstr("Later"));
  EXPECT_TRUE(Files::FolderExists(groups + ".damaged/what can't be read"));
}

// While the app runs, somebody puts other files there, which it may not open.
TEST_F(NothingLost, WhenFilesThatCannotBeReadTakeItsPlace) {
  MakeOneOfEach();
  std::vector<std::string> paths;
  for (const auto& folder : {folders.persistent + "/data", folders.preferences}) {
    for (const auto& path : Files::ListFiles(folder, Files::Depth::AllLevels)) {
      // FinishQuiz(1) named the folder of its questions "1", which is how they are recognised
      // here.
      const bool isQuestions = path.find("/1/") != path.npos;  // nobody writes them again
      if (!path.ends_with(".json") || isQuestions) continue;
      Files::Write(path, "Theirs");
      // The app isn't restarted after this, so it still holds its own data in memory and is only
      // refused the files.
      chmod(path.c_str(), 0);
      paths.push_back(path);
    }
  }
  {
    const OrdinaryUser user;
    {
      // With no room for a new file, the old one must not be moved away yet, or its name would be
      // left with nothing. The early changes wait in memory and have to appear along with the
      // later ones.
      const FullDisk disk;
      AddGroup("Early");
      Choose("pointNames");
    }
    for (const auto& path : paths) EXPECT_TRUE(Files::Exists(path)) << "nothing replaces " << path;
    // With room again, a change to each of the eight kinds makes the app write the files it can't
    // open.
    Write("ST_36", "Newer");
    AddGroup("New");
    Favourites().AddAsFavorite(&Point("SP_6"));
    PointFunctionsManager::Get().AddCustom("ST_36", "New", "-");
    PointIndicationsManager::Get().AddCustom("ST_36", "New", "-");
    Views().SaveCurrentGameState("New", "", "Legs", Texture(40, 20));
    FinishQuiz(2);
    Choose("sizeLarge");
  }
  const auto all = Join(All(), "\n");
  for (const std::string line :
       {"note: Newer", "group: Early", "group: Legs", "group: New", "favourite: ST_36",
        "favourite: SP_6", "function: Warms", "function: New", "indication: Cold feet",
        "indication: New", "view: Legs/Knee", "view: Legs/New", "quiz: 2 Question 2",
        "setting: themeDark", "setting: sizeLarge", "setting: pointNames"}) {
    EXPECT_THAT(all, HasSubstr(line));
  }
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("kept in\n" + scratch.path));
  size_t replaced = 0;
  for (const auto& path : paths) {
    // Whether a file was set aside or left alone, its content has to have survived. The mode must
    // be restored before it can be read.
    const bool isReplaced = Files::Exists(path + ".damaged");
    const auto theirs = isReplaced ? path + ".damaged" : path;
    chmod(theirs.c_str(), 0600);
    EXPECT_EQ(Files::ReadText(theirs), "Theirs");
    replaced += isReplaced;
  }
  // Eight kinds were changed and eight files set aside. The rest, such as the note for LI_4, were
  // not written again and stay where they were.
  EXPECT_EQ(replaced, 8u);
}

// A backup brings back what was deleted, and it is deleted again.
TEST_F(NothingLost, ButWhatIsDeletedOnceMoreAfterARestore) {
  MakeOneOfEach();
  const std::string data = folders.persistent + "/data", backup = scratch / "backup";
  const auto whole =
      std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing;
  // Taken while everything still exists. Existing files are overwritten when it is copied back,
  // since lists that merely became shorter are still there.
  std::filesystem::copy(data, backup, whole);
  for (const std::string time : {"first", "second"}) {
    SCOPED_TRACE(time);
    // The second time this shows that the restore brought everything back, even though the app had
    // deleted it before.
    EXPECT_EQ(All().size(), 10u);
    Write("ST_36", "");
    Write("LI_4", "");
    for (const std::string title : {"Legs", "Old"}) Groups().RemoveSelectionGroup(Group(title));
    Favourites().RemoveAsFavorite(&Point("ST_36"));
    for (PointTable* table : std::initializer_list<PointTable*>{&PointFunctionsManager::Get(),
                                                                &PointIndicationsManager::Get()}) {
      table->RemoveCustom(table->GetCustomForPoint("ST_36").at(0)->id, "ST_36");
    }
    Views().DeleteGameState(Views().categorizedGameStatePointers->GetAllItems().at(0).get());
    Settle();
    // Files that came back through a restore must not be reported as changed from outside.
    EXPECT_EQ(Text("Interface/Popups"), "");
    // Nothing here deletes the quiz or the setting, so they remain in both rounds.
    EXPECT_THAT(All(), ElementsAre("quiz: 1 Question 1", "setting: themeDark"));
    std::filesystem::copy(backup, data, whole);
    // The app runs on through the copying, and these events tell it that its files have changed.
    // Without them it would go on with the emptied lists in memory.
    appEvents.onRestoredDataFromCloud();
    appEvents.onCloudItemRestored();
  }
}

/*
 * Runs the whole app and follows a note from the input field of a point's page to its file and
 * into the list of notes. Each test starts with ST_36 selected and its details open, then types,
 * changes the selection or disturbs the files. The results are read from three places: the field,
 * the file and the index of the note manager, which should agree unless a test has just separated
 * them. Tests that provoke failures set mayLogErrors before the first one.
 */
#include <filesystem>
#include <gmock/gmock.h>

#include "body/selection/selection_manager.h"
#include "collections/notes/note_editor.h"
#include "collections/notes/note_manager.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "engine/system/screen.h"
#include "engine/ui/button.h"
#include "kit/core/app_state.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct NotesTest : RunningApp {
  void SetUp() override {
    Start();
    Select("ST_36");
    Tap("Interface/SelectionBar/Title/Details");
  }
  static AnyInputField& Field() { return *Find<SaveLoadNotes>().inputField; }
  static void Write(const std::string& text) {
    Field().Activate();
    Field().SetText(text);
  }
  static std::string Path(const std::string& below = "ST_points/ST_36_introduction.json") {
    return Note::GetFolder() + "/" + below;
  }
  // Gives "no file" instead of failing, so that a note which is absent can be compared like any
  // text.
  static std::string Stored() {
    return Files::Exists(Path()) ? Note::FromJson(Files::ReadText(Path()))->note : "no file";
  }
  static Note Make(const std::string& point, const std::string& text,
                   NoteCategory page = NoteCategory::introduction) {
    return {*SelectionManager::Get().GetSelectionObjectFromCompleteCleanName(point, true), text,
            page};
  }
  static std::vector<std::string> Index() {
    std::vector<std::string> lines;
    for (const auto& category : NoteManager::Get().GetNotes()->items) {
      for (const auto& note : category.item) lines.push_back(category.category + " " + note->id);
    }
    return lines;
  }
};

}  // namespace

TEST_F(NotesTest, AreSavedASecondAfterTheFirstKeyInTheirOwnForm) {
  Write("First");
  StepFor(0.8);
  // The delay runs from the first key and is not restarted by this one: 0.8 and 0.3 seconds make
  // 1.1, so the file exists then, with the newer text.
  Write("Zú <b>");
  EXPECT_EQ(Stored(), "no file");
  StepFor(0.3);
  EXPECT_TRUE(Path().ends_with("persistent/data/notes/v1/ST_points/ST_36_introduction.json"));
  // The text is compared as a whole because the form of the file counts too: accents and angle
  // brackets stay as typed, and the path is relative to the notes folder.
  EXPECT_EQ(Files::ReadText(Path()), R"({
  "id": "ST_36_introduction",
  "version": "1.0",
  "relativeFilePath": "ST_points/ST_36_introduction.json",
  "title": "",
  "note": "Zú <b>",
  "associatedSelectionObjectCompleteCleanName": "ST_36",
  "category": 1,
  "keywords": []
})");
  EXPECT_THAT(Index(), ElementsAre("Stomach ST_36_introduction"));
  // An emptied note is no note: its file and its entry in the index both go.
  Write("");
  StepFor(1.1);
  EXPECT_EQ(Stored(), "no file");
  EXPECT_THAT(Index(), ElementsAre());
}

TEST_F(NotesTest, AreSavedAtOnceWheneverTheyCouldGetLost) {
  // Each occasion has to save without waiting for the second to pass. The text typed is the name
  // of the occasion, so a file left by the round before can't pass for a new one.
  const std::pair<std::string, std::function<void()>> occasions[] = {
      {"end of editing", [] { Field().Deactivate(); }},
      {"pause", [] { application.SetPaused(true); }},
      {"focus", [] { application.SetFocus(false); }},
      {"question whether to quit", [] { application.Close(); }},
      {"loading", [] { Find<SaveLoadNotes>().LoadNote(); }},
      {"another point", [] { SelectionManager::Get().SearchSelect("LI_4", true); }},
      {"no point", [] { SelectionManager::Get().DeselectCurrentSelection(); }}};
  for (const auto& [name, happen] : occasions) {
    // Some occasions leave ST_36, so each round selects it again.
    Select("ST_36");
    Write(name);
    happen();
    // Only the end of the selection needs time to take effect before the file is read.
    if (name == "no point") Settle();
    EXPECT_EQ(Stored(), name);
    application.SetPaused(false);
  }
  EXPECT_THAT(Index(), ElementsAre("Stomach ST_36_introduction"));
}

TEST_F(NotesTest, FromABackupReplaceWhatAnUntouchedFieldShows) {
  Write("Mine");
  StepFor(1.1);
  // Saved past the field, as a restored backup does it; the field learns of it through the event
  // that follows.
  Make("ST_36", "Restored").Save();
  appEvents.onRestoredDataFromCloud();
  EXPECT_EQ(Field().Text(), "Restored");
  // This time no event follows, so the field still shows "Restored". Leaving the point must not
  // write that older text over the file, since the user has typed nothing.
  Make("ST_36", "Restored again").Save();
  Select("LI_4");
  EXPECT_EQ(Field().Text(), "");
  EXPECT_EQ(Stored(), "Restored again");
  Select("ST_36");
  EXPECT_EQ(Find<SaveLoadNotes>().scrollRect->NormalizedPosition().y, 1);
  NoteManager::Get().DeleteAllNotes();
  EXPECT_EQ(Field().Text(), "");
  EXPECT_EQ(Stored(), "no file");
}

TEST_F(NotesTest, ThatCannotBeReadForAMomentStayInTheirField) {
  mayLogErrors = true;
  Write("Mine");
  Field().Deactivate();
  std::filesystem::rename(Path(), Path("whole"));
  // A link to itself can be seen in the folder but not opened, so reading fails although the note
  // is not gone.
  std::filesystem::create_symlink(Path(), Path());  // leads nowhere but to itself
  NoteManager::OnNoteChanges();
  EXPECT_EQ(Field().Text(), "Mine");
  // The text kept for ST_36 must not turn up at another point.
  Select("LI_4");
  EXPECT_EQ(Field().Text(), "");
  // Renaming replaces the link itself, which brings the whole file back.
  std::filesystem::rename(Path("whole"), Path());
  Select("ST_36");
  EXPECT_EQ(Field().Text(), "Mine");
}

TEST_F(NotesTest, AreListedByMeridianAndPoint) {
  // Saved in another order than expected below, so that the index has to sort: Lung before
  // Bladder, 2 before 10 by number, and introduction before technique.
  Make("BL_10", "a").Save();
  Make("BL_2", "b", NoteCategory::technique).Save();
  Make("BL_2", "c").Save();
  Make("LU_7", "d").Save();
  // The folder belongs to no meridian, so this note is listed as uncategorized although its point
  // is LI_4.
  Files::Write(Path("elsewhere/x.json"), Make("LI_4", "e").ToJson());
  Files::Write(Path("LU_points/blank.json"), " ");
  // Neither the blank file nor this half written one is listed. This one is set aside, and the
  // popup names its new path.
  Files::Write(Path("LU_points/half.json"), "{\"id\":");
  mayLogErrors = true;
  Restart();
  EXPECT_THAT(Index(), ElementsAre("Lung LU_7_introduction", "Bladder BL_2_introduction",
                                   "Bladder BL_2_technique", "Bladder BL_10_introduction",
                                   "uncategorized LI_4_introduction"));
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr(Path("LU_points/half.json.damaged")));
  TapText("OK");

  Tap("Interface/TopBar/Menu/Button");
  Tap("Interface/SideMenu/Pages/Search/Main/Place");
  TapText("My notes");
  // The list is open while the language changes, so its headings have to be translated in place.
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  Settle();
  EXPECT_THAT(Text("Interface/SideMenu/Pages"), HasSubstr("Lunge"));
  EXPECT_THAT(Text("Interface/SideMenu/Pages"), HasSubstr("Meine Notizen"));
  NoteManager::Get().DeleteAllNotes();
  Settle();
  EXPECT_TRUE(IsVisible("Interface/SideMenu/Pages/Search/Main/Lists/NoNotes"));
}

TEST_F(NotesTest, ADamagedFileIsKeptAndNoFileDecidesWhereItIsWritten) {
  mayLogErrors = true;
  Select("LI_4");
  // Written while another point is shown, so the damage is met only when ST_36 is selected again.
  Files::Write(Path(), "{\"note\": \"Half");
  Select("ST_36");
  EXPECT_EQ(Files::ReadText(Path() + ".damaged"), "{\"note\": \"Half");
  TapText("OK");

  Note stray = Make("ST_36", "Stray");
  // From data/notes/v1 three steps up lead to the persistent folder, so the note would land
  // outside its own folder.
  stray.relativeFilePath = "../../../outside.json";
  EXPECT_FALSE(stray.Save());
  // The file lies in the right place, but the path inside it still points outside. A later save
  // has to go by the point, not by that path.
  Files::Write(Path(), stray.ToJson());
  appEvents.onRestoredDataFromCloud();
  Write("At home");
  Field().Deactivate();
  EXPECT_EQ(Stored(), "At home");
  EXPECT_FALSE(Files::Exists(folders.persistent + "/outside.json"));
}

TEST_F(NotesTest, ThatCannotBeWrittenWaitForTheNextTry) {
  mayLogErrors = true;
  Files::Write(Path("ST_points"), "a file where the folder should be");
  Write("Dear to me");
  // Longer than the delay of a second, so one attempt to save has been made and has failed.
  StepFor(1.6);
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("are not saved yet"));
  TapText("OK");
  Write("Dear to me and long");
  StepFor(1.6);
  Select("LI_4");
  // The second failure opens no further popup; the user was told already.
  EXPECT_EQ(Text("Interface/Popups"), "");
  // A note that still waits to be written is listed and can be read like a stored one.
  EXPECT_THAT(Index(), ElementsAre("Stomach ST_36_introduction"));
  Select("ST_36");
  EXPECT_EQ(Field().Text(), "Dear to me and long");
  Select("LI_4");
  Files::Delete(Path("ST_points"));
  // With the obstacle gone, the text that waited reaches its file, even across a new start.
  Restart();
  EXPECT_EQ(Stored(), "Dear to me and long");
}

TEST_F(NotesTest, CanBeReadAndWrittenOnAPageThatDidNotLoad) {
  mayLogErrors = true;
  const std::string page = "Interface/Panel/PointPages/Overview";
  Write("Mine");
  Select("LI_4");
  // Without the shipped content the page has nothing to show and is empty; the former folder is
  // kept for the end of the test.
  const std::string shipped = std::exchange(folders.shipped, scratch / "nothing");
  Select("ST_36");
  ASSERT_TRUE(IsVisible(page + "/Empty"));
  EXPECT_EQ(Field().Text(), "Mine");
  Write("Mine, and");
  // A list without pointers is there but of no use, which leads to the error page instead of the
  // empty one.
  Files::Write(folders.shipped + "/data/selectionData/v1/en/ST_points/ST_36/main_pointerlist.json",
               R"({"textFilePointers": []})");
  Select("LI_4");
  Select("ST_36");
  ASSERT_TRUE(IsVisible(page + "/Error"));
  Write(Field().Text() + " more");
  folders.shipped = shipped;
  // Loading the page again must not drop what was typed on the error page.
  Find(page + "/Error/Content/Message/Button").Get<Button>()->OnClick();
  Settle();
  ASSERT_TRUE(IsVisible(page + "/Page"));
  EXPECT_EQ(Field().Text(), "Mine, and more");
}

TEST_F(NotesTest, ThatAreLongerThanThePanelFollowTheCaret) {
  Write("First" + std::string(30, '\n') + "Last");
  Settle();
  const Rect page = OnScreen::ScreenRect(*Find<SaveLoadNotes>().scrollRect->object);
  // The text has 5 + 30 + 4 = 39 characters, so the caret goes to the very end, to the start and
  // into the empty lines between.
  for (const int place : {39, 0, 20}) {
    Field().SetCaret(place);
    Settle();
    EXPECT_GE(textInput.cursor.y, page.y) << place;
    EXPECT_LE(textInput.cursor.Top(), page.Top()) << place;
  }
}

TEST_F(NotesTest, StayAboveTheKeyboard) {
  Field().Activate();
  screen.keyboardIsVisible = true;
  screen.keyboardHeight = 300;
  Settle();
  EXPECT_EQ(appState.informationLevel, 2);
  // The lower edge of the field rests 14 above the keyboard, which is 300 high.
  EXPECT_NEAR(OnScreen::ScreenRect(*Field().object).y, 314, 1);
  // Four lines make the field taller, but it has to grow upwards: its lower edge stays where it
  // was.
  Type("1\n2\n3\n4");
  EXPECT_NEAR(OnScreen::ScreenRect(*Field().object).y, 314, 1);
}

TEST_F(NotesTest, AreFoundByTheirTextAndComparedByAge) {
  Note note = Make("ST_36", std::string(60, 'a') + " Légs <i>");
  // An empty search matches nothing here, rather than everything.
  EXPECT_FALSE(note.IsMatch({"", ""}));
  EXPECT_FALSE(note.IsMatch({"SP 6", ""}));
  // The point of a note is searched along with its text: by its name without accents, by its
  // Chinese name or by the short form S 36.
  EXPECT_TRUE(note.IsMatch({"zusanli", ""}));
  EXPECT_TRUE(note.IsMatch({"足三", ""}));
  EXPECT_TRUE(note.IsMatch({"S 36", ""}));
  note.HighlightMatches({"足三", ""});
  EXPECT_EQ(note.GetDisplayPoint(), "ST 36 Zúsānlǐ <b><color=red>足三</color></b>里");
  ASSERT_TRUE(note.IsMatch({"LÉG", ""}));
  note.HighlightMatches({"LÉG", ""});
  // The excerpt begins 40 characters before the match, which are 39 letters and a space. The
  // opening bracket in the user's text is escaped, so it can't act as formatting.
  EXPECT_EQ(note.GetDisplayNote(),
            "..." + std::string(39, 'a') + " <b><color=red>Lég</color></b>s <lt>i>");
  const auto read = Note::FromJson(note.ToJson());
  EXPECT_EQ(read->note, note.note);
  EXPECT_LT(Note::Compare(&note, read.get()), 0);
  // A note that is null sorts behind one that exists.
  EXPECT_GT(Note::Compare(nullptr, read.get()), 0);
}

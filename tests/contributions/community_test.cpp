/*
 * Drives a point's community page in the running app against a local server and checks what is
 * shown and what is sent. A test typically sets the server's answers with Serve, Succeed or
 * Refuse, goes to the page with Open, taps on, and then reads the texts on screen or the recorded
 * calls. An answer stays set until another replaces it, and has to be set before the step that
 * loads it. The page loads when opened and when the point, user or language changes, so several
 * tests select another point just to load anew.
 */
#include "body/selection/selection_manager.h"
#include "collections/groups/group_form.h"
#include "contributions/contribution_actions.h"
#include "engine/media/pictures.h"
#include "engine/render/camera.h"
#include "kit/events/composite_events.h"
#include "shell/side_menu_tweening_manager.h"
#include "tests/account/account_test.h"
#include "utilities/text/text.h"

using testing::Not;

namespace {

const std::string tab = "Interface/Panel/PointTabs/Content/Community";
const std::string page = "Interface/Panel/PointPages/Community";
// The thread lies beside the list under the page, so Text(list) leaves the comments out while
// Text(page) covers both.
const std::string list = page + "/Types/Page/List", thread = page + "/Comments/View";
// Canned answers and recorded calls are found by these action names, so they must match what the
// app sends to the letter.
const std::string listing = "getSelelectionContributions", counting = "getContributionTypeCount";

struct Community : AccountTest {
  void SetUp() override {
    Resize(1180, 760);
    Start();
    server.SignIn(mei);
  }
  static void Open() {
    Select("ST_36");
    Tap("Interface/SelectionBar/Title/Details");
    Find(tab).Get<Toggle>()->SetOn(true);
    Settle();
  }
  static void ChooseCombinations() {
    // Index 2 follows the order of the dropdown: Experience, Techniques, Combinations, Questions,
    // History, General.
    Find<ContributionsPageDisplayer>().dropdown->SetIndex(2);
    Settle();
  }
  static ContributionListPageDisplayer& List() {
    return *Find(list).Get<ContributionListPageDisplayer>();
  }
  // The list reuses its row objects while scrolling and has none for an entry out of view. Look a
  // row up again after each MoveTo instead of keeping the reference, which may show another entry
  // by then.
  static ContributionListItemDisplayer& Row(int index) {
    return *Ref(List().recyclingListView->ShownRow(index))
                ->object->Get<ContributionListItemDisplayer>();
  }
  static void TapIn(int row, const std::string& part) {
    Tap(Row(row).object->Child("Area/" + part));
  }
  // Types at the end of what the form already holds: " help" after "Both of them" sends "Both of
  // them help".
  static void Write(const std::string& more) {
    Type(more);
    Tap("Interface/TextForms/Text/Area/Card/Buttons/Done");
  }

  static ContributionData Entry(int id, const std::string& text) {
    ContributionData entry("ST_36", ContributionType::clinical_experience,
                           DefaultContributionContentData{text}.ToJson(), "en");
    entry.id = id;
    // Empty feedback, but present. A test that wants it missing has to reset it.
    entry.associatedFeedbackData.emplace();
    return entry;
  }
  // Only the content becomes that of a group; id 1, the point and the type stay as Entry set them.
  // The tag in "<i>Why" lets a test see whether markup is shown as typed.
  static ContributionData Combination(const std::string& title, std::vector<std::string> points) {
    auto entry = Entry(1, "");
    entry.content = SelectionGroupData(title, "<i>Why", std::move(points), "").ToJson();
    return entry;
  }
  // Enough entries that row 30 is out of view at first. Ids start at 1 and rows at 0, so row 30
  // shows "Text 31".
  static std::vector<ContributionData> Many() {
    std::vector<ContributionData> entries;
    for (int id = 1; id <= 40; ++id) entries.push_back(Entry(id, "Text " + std::to_string(id)));
    return entries;
  }
  void Serve(const std::vector<ContributionData>& entries) { Succeed(listing, WriteJson(entries)); }
  // Reads the latest call of the action, so a test can check after each step without clearing the
  // earlier calls.
  std::string Sent(const std::string& action, const std::string& field) const {
    const auto calls = server.CallsOf(action);
    return LocalServer::FieldOf(calls.at(calls.size() - 1), field);
  }
};

using CommunityWithoutServer = RunningApp;

}  // namespace

// Asks for the tab's own state, so a hidden parent can't make this pass by chance.
TEST_F(CommunityWithoutServer, HasNoTab) { EXPECT_FALSE(Find(tab).IsActiveSelf()); }

TEST_F(CommunityWithoutServer, AGroupingRecordNamesThePointsThatAreThere) {
  const auto part = [](const char* name) { return Find(name).Get<SelectionObject>(); };
  // The missing point is left out rather than kept as a gap, which is why SP_6 is found at index 1
  // and not at 2.
  const PointGroupingContributionData grouping(
      "Legs", {part("Body/Parts/ST_36_L_"), nullptr, part("Body/Parts/SP_6_L_")});
  EXPECT_EQ(grouping.GetPointsAsString(), "ST_36_L_, SP_6_L_");
  EXPECT_EQ(grouping.points.at(1).selectionID, part("Body/Parts/SP_6_L_")->uniqueID);
}

TEST_F(Community, LoadsOnlyWhileShownAndAgainForAnotherPointUserOrLanguage) {
  // The page isn't open yet, so this selection must not ask for any counts.
  Select("LI_4");
  EXPECT_THAT(server.CallsOf(counting), IsEmpty());
  Open();
  EXPECT_THAT(FieldNames(listing),
              ElementsAre("action", "languageISO", "selectionID", "appID", "userID", "type"));
  EXPECT_EQ(Sent(listing, "userID"), std::to_string(Users().userData.id));
  Select("SP_6");
  EXPECT_EQ(Sent(listing, "selectionID"), "SP_6");
  Users().LogoutUserLocally();
  Settle();
  // Without a user the request still has its userID field, with -1 in it.
  EXPECT_EQ(Sent(listing, "userID"), "-1");
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  Settle();
  EXPECT_EQ(Sent(listing, "languageISO"), "de");
  EXPECT_THAT(Text(page), HasSubstr("Erfahrung (0)"));
}

TEST_F(Community, CountsThatCantBeReadAreZeroButRefusedOnesHideTheFormerList) {
  mayLogErrors = true;
  Serve({Entry(1, "About the leg")});
  // "video" is no type of the dropdown and its 9 shows up nowhere, while types without a count get
  // 0. SetDropDownItem then changes the one entry it names, so Techniques goes from 0 to 1.
  Succeed(counting, R"({"general":2,"qa":5,"video":9})");
  Open();
  auto& types = Find<ContributionsPageDisplayer>();
  types.SetDropDownItem(ContributionType::technique, 1);
  EXPECT_THAT(types.dropdown->Options(),
              ElementsAre("Experience (0)", "Techniques (1)", "Combinations (0)", "Questions (5)",
                          "History (0)", "General (2)"));
  // An unreadable count costs just the numbers: the list still loads for SP_6. A refused one makes
  // the whole page an error, and the list of the former point must not remain under the new one.
  Succeed(counting, "{broken");
  Select("SP_6");
  EXPECT_EQ(types.dropdown->Options().back(), "General (0)");
  EXPECT_THAT(Text(page), HasSubstr("About the leg"));
  server.Refuse(counting, "any");
  Select("LI_4");
  EXPECT_THAT(Text(page), AllOf(HasSubstr("did not load"), Not(HasSubstr("About the leg"))));
}

TEST_F(Community, AListThatIsRefusedOrUnreadableIsAnErrorAndAnEmptyOneIsNot) {
  server.Refuse(listing, "any");
  Open();
  // The second "Try again" can be tapped only if the unreadable answer led to the error display as
  // well. The empty list that follows ends in the invitation to write instead.
  Succeed(listing, "[{");
  TapText("Try again");
  Succeed(listing, "[]");
  TapText("Try again");
  EXPECT_THAT(Text(list), HasSubstr("what you saw in practice"));
}

TEST_F(Community, AnEmptyListUnderACountTellsOfTheOtherLanguages) {
  // Three texts are counted but none is listed, which the page explains by other languages.
  // Combinations have a count of 0, so there the plain "Nobody has written" is right.
  Succeed(counting, R"({"clinical_experience":3})");
  Open();
  EXPECT_THAT(Text(list), HasSubstr("Only in other languages"));
  ChooseCombinations();
  EXPECT_THAT(Text(list), HasSubstr("Nobody has written"));
}

TEST_F(Community, BlanksAloneAreNoText) {
  Open();
  TapText("Write");
  // Seven blanks are more than the five characters that the last test finds enough, so it is their
  // being blank that gets them turned down.
  Write("       ");
  EXPECT_THAT(Answer(), HasSubstr("Write a little more"));
  EXPECT_THAT(server.CallsOf("uploadContribution"), IsEmpty());
}

TEST_F(Community, WhatOthersWroteIsShownAsTypedAndWhatIsMissingBreaksNoRow) {
  mayLogErrors = true;
  // One entry has markup in its text and author name. The other has unreadable content, no author
  // and no feedback, and its row has to fill in "unknown", an error text and dashes.
  auto loud = Entry(1, "<size=900%><link=LI_4>Look"), broken = Entry(2, "");
  loud.associatedUserData.emplace().username = "<b>Lin";
  broken.content = "{";
  broken.associatedFeedbackData.reset();
  Serve({loud, broken});
  ContributionCommentData comment("<u>Quite so");
  comment.associatedUserData = loud.associatedUserData;
  Succeed("getComments", WriteJson(std::vector{comment}));
  Open();
  EXPECT_THAT(Text(*Row(0).object),
              AllOf(HasSubstr("<b>Lin"), HasSubstr("<size=900%><link=LI_4>Look")));
  EXPECT_THAT(Text(*Row(1).object),
              AllOf(HasSubstr("unknown"), HasSubstr("error loading data.\n-\n-\n-")));
  TapIn(0, "Actions/Comments");
  EXPECT_THAT(Text(thread), AllOf(HasSubstr("<b>Lin"), HasSubstr("<u>Quite so")));
  Press(Key::Escape);

  // The second point's id is no known one and carries markup itself. It must appear letter by
  // letter and without a link, so SP_6 accounts for the single link counted below. A combination
  // without a title counts as unreadable, even though it has a point.
  Serve({Combination("<u>Legs", {"SP_6", "LI_4>false<size=900%"}), Combination("", {"SP_6"})});
  ChooseCombinations();
  const auto shown = Row(0).contentLabel->Layout();
  EXPECT_THAT(shown->visibleText, testing::StartsWith("<u>Legs\nNot in pregnancy\n<i>Why\n\n"
                                                      "SP 6 Sanyinjiao, LI_4>false<size"));
  EXPECT_EQ(shown->links.size(), 1u);
  EXPECT_EQ(Row(1).contentLabel->Text(), "error loading data.");
}

TEST_F(Community, ALinkSelectsItsPointAndLeavesTheCamera) {
  Serve({Combination("Legs", {"LI_4", "nowhere"})});
  Open();
  ChooseCombinations();
  // Opening selected ST_36, so the camera may still be moving. Wait for it to rest, or the
  // distance at the end would measure that movement.
  StepFor(2);
  const Vec3 before = Camera::Main()->object->GetTransform().Position();
  // A link to a point that doesn't exist does nothing, whereas a known one asks first and selects
  // on "Yes".
  Row(0).clickHandler->OnLinkClicked("nowhere", "", 1);
  EXPECT_FALSE(IsPopupOpen());
  Row(0).clickHandler->OnLinkClicked("LI_4", "", 0);
  EXPECT_THAT(Answer("Yes"), HasSubstr("LI 4 Hégǔ"));
  // Gives a camera flight the time to show itself, had the link started one.
  StepFor(2);
  EXPECT_EQ(Sent(listing, "selectionID"), "LI_4");
  EXPECT_LT(glm::distance(Camera::Main()->object->GetTransform().Position(), before), 0.01f);
}

TEST_F(Community, ALongTextIsCollapsedAndStaysAsTheUserLeftIt) {
  auto entries = Many();
  // Eight lines are the first to be collapsed. At 23 a line plus 112 for the rest of the row,
  // seven need 273 and stay whole, while eight would need 296 and are cut to 290.
  entries[0] = Entry(1, Join(std::vector<std::string>(8, "line"), "\n"));
  entries[1] = Entry(2, Join(std::vector<std::string>(7, "line"), "\n"));
  Serve(entries);
  Open();
  const auto height = [](int row) { return Row(row).object->GetRect()->Height(); };
  EXPECT_EQ(height(0), 290);
  EXPECT_EQ(height(1), 7 * 23 + 112);
  EXPECT_FALSE(Row(1).readMoreToggle->object->IsActiveSelf());
  TapText("Read more");
  // Scrolling away lets other entries use the row. Back at the top, the first must still be open,
  // at 8 * 23 + 112 = 296 plus 30 more for the toggle, 326 in all.
  List().recyclingListView->MoveTo(30);
  EXPECT_EQ(height(30), 23 + 112);
  List().recyclingListView->MoveTo(0);
  EXPECT_EQ(height(0), 8 * 23 + 112 + 30);
  TapText("Show less");
  EXPECT_EQ(height(0), 290);
}

TEST_F(Community, ALateVoteIsCountedForItsContributionWhateverItsRowShowsByThen) {
  Serve(Many());
  // The answer takes 2 seconds, so it arrives after the list has moved to row 30 and the tapped
  // row may show another entry. The 77 must not appear there, but has to be found at row 0 later.
  Succeed("uploadFeedback", R"({"likeCount":77,"userVoteValue":1})", 2);
  Open();
  TapIn(0, "Actions/Like");
  List().recyclingListView->MoveTo(30);
  StepFor(3);
  EXPECT_THAT(Text(list), Not(HasSubstr("77")));
  List().recyclingListView->MoveTo(0);
  EXPECT_EQ(Row(0).nrLikesLabel->Text(), "77");
  EXPECT_TRUE(Row(0).showIfUserLiked->IsActive() && Row(0).showIfUserNotDisLiked->IsActive());
  // The list knows of this vote already, so the refusal is told without loading anew, and the
  // count of listing calls stays at 1. The next test has the opposite case, where the list shown
  // is out of date.
  server.Refuse("uploadFeedback", "userAlreadyLikedDisliked");
  TapIn(0, "Actions/Like");
  EXPECT_THAT(Answer(), HasSubstr("given this vote already"));
  EXPECT_EQ(server.CallsOf(listing).size(), 1u);
}

// It was removed meanwhile, or it has the vote already whose answer got lost.
TEST_F(Community, ATextThatIsNoLongerAsListedIsLoadedAnew) {
  const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
      {"Actions/Like", "uploadFeedback", "notFound", "text has been removed"},
      {"Actions/Like", "uploadFeedback", "userAlreadyLikedDisliked", "given this vote already"},
      {"Options/Report", "reportContribution", "notFound", "text has been removed"}};
  Open();
  for (const auto& [control, action, key, words] : cases) {
    SCOPED_TRACE(std::string(action) + " " + key);
    Serve({Entry(1, "As it was"), Entry(2, "Another")});
    // Loads the old list. The new one is set afterwards, so it can reach the screen only by the
    // reload that follows the refusal.
    Select("SP_6");
    Serve({Entry(2, "As it is")});
    server.Refuse(action, key);
    TapIn(0, control);
    // Reporting asks for confirmation before it sends, and voting doesn't.
    if (std::string(control) == "Options/Report") Answer("Yes");
    EXPECT_THAT(Answer(), HasSubstr(words));
    Settle();
    EXPECT_THAT(Text(list), AllOf(HasSubstr("As it is"), Not(HasSubstr("As it was"))));
    // Leaves SP_6, so that selecting it in the next round is a change and loads again.
    Select("ST_36");
  }
}

TEST_F(Community, CommentsOnARemovedTextCloseAndThoseWithARemovedOneLoadAnew) {
  Serve({Entry(1, "First")});
  ContributionCommentData comment("Gone by now");
  comment.id = 3;
  Succeed("getComments", WriteJson(std::vector{comment}));
  Open();
  TapIn(0, "Actions/Comments");
  // Set before the report is sent, since its refusal makes the thread load anew. An empty answer
  // counts as no comments.
  Succeed("getComments", "");
  server.Refuse("reportComment", "notFound");
  Tap(thread + "/List/Rows/Content/Row/Options/Report");
  Answer("Yes");
  EXPECT_THAT(Answer(), HasSubstr("comment has been removed"));
  Settle();
  EXPECT_THAT(Text(thread), HasSubstr("No comments yet"));

  // Here the text itself is gone, not one comment: the thread closes and the list behind it loads
  // anew, now empty.
  Serve({});
  server.Refuse("uploadComment", "notFound");
  TapText("Add a comment");
  Write("So do I");
  EXPECT_THAT(Answer(), HasSubstr("text has been removed"));
  StepFor(1);
  EXPECT_FALSE(IsVisible(thread));
  EXPECT_THAT(Text(list), Not(HasSubstr("First")));
}

TEST_F(Community, AnAvatarIsFetchedOnceAndNeverLandsInAnotherAuthorsRow) {
  Users()
      .UpdateUserDataServer([] {
        auto user = Users().userData;
        user.avatar = std::make_shared<Texture>(8, 8);
        return user;
      }())
      .Forget();
  // Closes the message about the saved profile, which would otherwise lie over the page.
  Answer();
  auto entries = Many();
  // Two rows share one author, and the single call expected below serves both. The other entries
  // have no author data.
  for (int i : {0, 1}) entries[i].associatedUserData = Users().userData;
  Serve(entries);
  server.calls.clear();
  Open();
  // The downloads of pictures are recorded under an empty action name.
  EXPECT_EQ(server.CallsOf("").size(), 1u);
  const auto isShown = [](int row) {
    return Row(row).avatarDownloadSetup->showOnSucces->IsActive();
  };
  EXPECT_TRUE(isShown(0) && isShown(1));
  auto& rows = *List().recyclingListView;
  server.calls.clear();
  Resize(1180, 500);
  // Laying the rows out again must keep the pictures already there, without a new download.
  List().UpdateListDisplay();
  Settle();
  EXPECT_TRUE(isShown(0));
  EXPECT_THAT(server.CallsOf(""), IsEmpty());

  // With slow answers, a picture asked for at row 0 could arrive when its row shows an entry
  // around 30. The authors with a picture are at rows 0 and 1, so after the last move no visible
  // row may show one.
  server.seconds = 1;
  for (const int row : {30, 0, 30}) rows.MoveTo(row);
  StepFor(2);
  for (int row = 0; row < rows.Count(); ++row) EXPECT_FALSE(rows.ShownRow(row) && isShown(row));
}

TEST_F(Community, AnAvatarThatDidNotComeIsAskedForAgainButNotInEachFrame) {
  mayLogErrors = true;
  // Fails almost at once, so a retry in each frame would show up as many calls. All 40 entries
  // share one address, and at most one call may come of it during the 50 frames.
  server.canned[""] = {.seconds = 0.01, .connectionError = "lost"};
  auto entries = Many();
  for (auto& entry : entries) {
    entry.associatedUserData.emplace().avatarThumbnailImageUrl = "avatars/mei.jpg";
  }
  Serve(entries);
  Open();
  server.calls.clear();
  for (int frame = 0; frame < 50; ++frame) {  // of a resize
    List().UpdateListDisplay();
    StepFrames();
  }
  EXPECT_LE(server.CallsOf("").size(), 1u);
  server.canned[""] = {.body = Pictures::ToJpeg(Texture(8, 8), 90)};
  // Time passes and another point loads the list again, after which the picture has to be asked
  // for once more and shown.
  StepFor(1);
  Select("SP_6");
  EXPECT_TRUE(Row(0).avatarDownloadSetup->showOnSucces->IsActive());
}

TEST_F(Community, AnAvatarLargerThanServersKeepThemIsNotDecoded) {
  mayLogErrors = true;
  // Tiny in area, at 513 by 1 pixels, so its width alone has to keep it from being shown.
  server.canned[""] = {.body = Pictures::ToJpeg(Texture(513, 1), 90)};
  auto entry = Entry(1, "Look at me");
  entry.associatedUserData.emplace().avatarThumbnailImageUrl = "avatars/large.jpg";
  Serve({entry});
  Open();
  EXPECT_FALSE(Row(0).avatarDownloadSetup->showOnSucces->IsActive());
}

TEST_F(Community, WhatTheServerWouldRefuseIsToldBefore) {
  Open();
  ChooseCombinations();
  TapText("Write");
  auto& form = *CreateSelectionObjectGroupPopup::Instance();
  form.OnPointChosen(SelectionObjectReference("SP_6"));
  form.title->SetText("For the legs");
  // 4000 characters are stopped in the form, with a message that says what to shorten. The same
  // form then publishes 3500, so the first attempt has left it open and filled in.
  form.description->SetText(std::string(4000, 'x'));
  TapText("Publish");
  EXPECT_THAT(Answer(), HasSubstr("Shorten the description"));
  form.description->SetText(std::string(3500, 'x'));
  TapText("Publish");
  EXPECT_THAT(Answer(), HasSubstr("is published"));

  Find<ContributionsPageDisplayer>().dropdown->SetIndex(0);
  auto& selection = SelectionManager::Get();
  auto* point = selection.GetSingleSelection();
  const auto parts = world.GetAll<SelectionObject>(false);
  // Selects every part to exceed the limit of 100 points for one text. The current point is then
  // taken out and added again, because the panel follows the latest selection and would otherwise
  // move to another point.
  selection.Select(SelectionObjects(parts.begin(), parts.end()));
  selection.Deselect(point);
  selection.Select(point);  // the panel shows the last
  Settle();
  TapText("Write");
  EXPECT_THAT(Answer(), HasSubstr("at most 100"));
}

// By that the server knows it, if it had it already and only the answer got lost.
TEST_F(Community, ACombinationSentAgainIsWhatItWas) {
  Open();
  ChooseCombinations();
  server.Refuse("uploadContribution", "any");
  TapText("Write");
  auto& form = *CreateSelectionObjectGroupPopup::Instance();
  form.OnPointChosen(SelectionObjectReference("SP_6"));
  form.title->SetText("For the legs");
  TapText("Publish");
  Answer();
  // The whole JSON is compared, so anything made afresh for the second attempt, such as a new id
  // or time, would fail the test.
  const auto first = Sent("uploadContribution", "contributionDataJson");
  server.calls.clear();
  TapText("Write");
  TapText("Publish");
  Answer();
  EXPECT_EQ(Sent("uploadContribution", "contributionDataJson"), first);
}

TEST_F(Community, AnEditedTextKeepsItsPoints) {
  auto own = Entry(1, "Both of them");
  // The text belongs to two points while just ST_36 is selected. Editing must send both in their
  // order, not the current selection. The userID makes the text the user's own.
  own.selectionIDs = {"SP_6", "ST_36"};
  own.userID = Users().userData.id;
  Serve({own});
  Succeed("editContribution", "");
  Open();
  TapIn(0, "Options/Edit");
  Write(" help");
  Answer();
  const auto sent = ReadJson<ContributionData>(Sent("editContribution", "contributionDataJson"));
  EXPECT_EQ(sent.selectionIDs, own.selectionIDs);
  EXPECT_EQ(sent.content, R"({"content":"Both of them help"})");
}

TEST_F(Community, AnUnsentTextComesBackOnlyWhereAndForWhomItWasWritten) {
  // Cancel discards the text of the form it closes, so a second look at the same place finds
  // nothing. The looks at SP_6 and as lin leave mei's text for ST_36 alone.
  const auto inForm = [] {
    TapText("Write");
    const auto text = Find("Interface/TextForms/Text/Area/Card/Fields/Content/Text/Field")
                          .Get<InputField>()
                          ->Text();
    TapText("Cancel");
    return text;
  };
  Open();
  server.Refuse("uploadContribution", "any");
  TapText("Write");
  // The field takes 200 characters, so 30 of these 230 are dropped while typing and 200 come back
  // below.
  Write(std::string(230, 'a'));
  Answer();
  Select("SP_6");
  EXPECT_EQ(inForm(), "");
  Select("ST_36");
  server.SignIn(lin);
  Settle();
  EXPECT_EQ(inForm(), "");
  server.SignIn(mei);
  Settle();
  EXPECT_EQ(inForm(), std::string(200, 'a'));
  EXPECT_EQ(inForm(), "");
}

TEST_F(Community, WithoutALoginOrAYesNothingIsSent) {
  auto own = Entry(1, "My own text");
  own.userID = Users().userData.id;
  Serve({own});
  Open();
  // Deleting is tried while still signed in, so that the "No" is what stops it. The votes and the
  // report come after the logout and end at the request to sign in.
  TapIn(0, "Options/Delete");
  Answer("No");
  Users().LogoutUserLocally();
  Settle();
  for (const auto part : {"Actions/Like", "Actions/Dislike", "Options/Report"}) {
    TapIn(0, part);
    EXPECT_THAT(Answer("Cancel"), HasSubstr("Sign in"));
  }
  for (const auto action : {"deleteContribution", "uploadFeedback", "reportContribution"}) {
    EXPECT_THAT(server.CallsOf(action), IsEmpty());
  }
}

TEST_F(Community, CommentsCloseForAnotherPointAnotherTabAndTheMenu) {
  Serve({Entry(1, "First"), Entry(2, "Second")});
  Open();
  // Each way ends with the community page in view again, because the last check of the round reads
  // its text.
  const std::function<void()> ways[] = {
      [] { Select("SP_6"); },
      [] {
        Find("Interface/Panel/PointTabs/Content/Groups").Get<Toggle>()->SetOn(true);
        Find(tab).Get<Toggle>()->SetOn(true);
      },
      [] {
        SideMenuTweeningManager::Instance()->SetMainMenu(true);
        Settle();
        SideMenuTweeningManager::Instance()->SetMainMenu(false);
      }};
  int row = 0;
  for (const auto& leave : ways) {
    // Alternates between the rows 1, 0 and 1, so each round asks for another contribution (ids 2,
    // 1 and 2), and a call left from the round before can't satisfy the check.
    row = 1 - row;
    TapIn(row, "Actions/Comments");
    ASSERT_TRUE(IsVisible(thread));
    EXPECT_EQ(Sent("getComments", "contributionID"), std::to_string(row + 1));
    leave();
    StepFor(1);
    EXPECT_FALSE(IsVisible(thread));
    EXPECT_THAT(Text(page), HasSubstr("Second"));
  }
}

TEST_F(Community, AThreadOpensAtItsStartAndMovesToTheCommentJustWritten) {
  Serve({Entry(1, "First")});
  // The canned thread stays at 40 comments even after one is written, so its last row remains 39.
  Succeed("getComments", WriteJson(std::vector(40, ContributionCommentData("Quite so"))));
  Succeed("uploadComment", "");
  Open();
  const auto& rows = *Find(thread + "/List/Rows").Get<ListView>();
  TapIn(0, "Actions/Comments");
  EXPECT_TRUE(rows.ShownRow(0));
  TapText("Add a comment");
  Write("So do I");
  StepFor(2);
  EXPECT_TRUE(rows.ShownRow(39));
  for (const auto shown : {"the thread", "the list"}) {
    // Anything still animating would set this again within the second. Escape closes the thread
    // after the first round, and the two seconds let that movement end before the list is judged.
    pictureChanged = false;
    StepFor(1);
    EXPECT_FALSE(pictureChanged) << shown << " at rest asks for no drawing";
    Press(Key::Escape);
    StepFor(2);
  }
}

TEST_F(Community, ThePlainRowsAndTheFormForATextWorkThoughNoPageUsesThem) {
  auto& place =
      SceneObject::Copy(Find("Interface/TextForms/Text/Area/Card/Title"), &Find("Interface"));
  const Ref label = place.Get<Label>();
  auto& plain = place.Add<DisplayContributionDataListElement>();
  plain.label = &place;
  // This row shows the content as stored, JSON and all, with the tag as plain text.
  plain.SetItemData(std::make_shared<ContributionData>(Entry(1, "<b>")));
  EXPECT_EQ(label->Layout()->visibleText, R"({"content":"<b>"})");
  auto& note = place.Add<ContributionListNoteItemDisplayer>();
  note.rectTransform = place.GetRect();
  note.noteLabel = label;
  note.Setup("One\nTwo");
  // Two lines at 24 each plus 10 make 58.
  EXPECT_EQ(place.GetRect()->Height(), 2 * 24 + 10);

  auto& holder = SceneObject::Create("Form");
  auto& original = holder.Add<CreateDefaultContributionDataPopup>();
  original.content =
      Find("Interface/TextForms/Text/Area/Card/Fields/Content/Text/Field").Get<InputField>();
  original.doneEvent = &holder.Add<EmptyMonoEvent>();
  original.contentTooShort = TextOfKey("tooFewCharacters");
  // A copy has its fields by the time that it is created.
  auto& form = *SceneObject::Copy(holder, nullptr).Get<CreateDefaultContributionDataPopup>();
  std::string taken;
  // Four characters are turned down and five are taken. The event is raised directly, in place of
  // a tap on a button.
  form.Open({"abcd"}, [&](const DefaultContributionContentData& data) { taken = data.content; });
  form.doneEvent->NotifyNow();
  EXPECT_THAT(Answer(), HasSubstr("Write a little more"));
  form.content->SetText("abcde");
  form.doneEvent->NotifyNow();
  EXPECT_EQ(taken, "abcde");
}

/*
 * Loads a small test scene and drives the handlers that show results, loading and failures, then
 * reads the labels, switches and pictures they are linked to. Handle and Fail find a handler by
 * its type and pass it a result or an exception, which is why most tests need no setup of their
 * own. Tests on RunningApp build their objects themselves. Many handlers of the scene share the
 * same labels and switches, so the order of the steps within a test matters.
 */
#include <gtest/gtest.h>

#include "body/selection/selection_property.h"
#include "body/wiring/camera_setters.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "interface/media/pointer_list_handlers.h"
#include "interface/media/result_handlers.h"
#include "interface/media/simple_handlers.h"
#include "interface/players/local_media.h"
#include "interface/popups/popups.h"
#include "kit/events/state_events.h"
#include "points/acupuncture_data.h"
#include "tests/support/places.h"
#include "tests/support/running_app.h"
#include "utilities/data/exceptions.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/translation.h"

namespace {

struct Handlers : RunningApp {
  void SetUp() override {
    Start();
    // The loader expects names relative to the app's own scenes, so the path to the test data is
    // expressed from there. The same loading code as in the app can then be used.
    Scenes::Load(
        std::filesystem::relative(TestDataFolder() + "/scenes", DataFolder() + "/assets/scenes") /
        "Handlers");
    StepFrames(3);
    // Files of the page are looked up below this folder, which keeps the test inside its scratch
    // space.
    Find("Page").Get<SetGetPath>()->path = scratch / "cache";
  }
  static bool IsOn(const std::string& path) { return Find("Page/" + path).IsActive(); }
  static std::string Words(const std::string& path) {
    return Find("Page/" + path).Get<Label>()->Text();
  }
  // Finds the handler by its type and waits until it is done, so the checks can follow at once.
  // The empty braces pass a token that nobody cancels.
  template <class Handler>
  static void Handle(auto result) {
    Await(Find<Handler>().HandleResult(result, {}));
  }
  template <class Handler>
  static void Fail(auto failure) {
    // Takes the failure by its concrete type, because make_exception_ptr copies the declared type.
    // Through a reference to a base class the handlers could no longer tell the kinds apart.
    Find<Handler>().HandleException(std::make_exception_ptr(failure));
  }

  // Three of each kind, of which the second has no metadata.
  static PointerListResult List() {
    auto list = std::make_shared<SelectionObjectFilePointerList>();
    for (const std::string id : {"main", "bare", "more"}) {
      list->textFilePointers.push_back(
          std::make_shared<GlobalTextFilePointer>(id, "", id + ".txt"));
      list->imageFilePointers.push_back(
          std::make_shared<GlobalImageFilePointer>(id, "", id + ".png"));
      // Leaves the second entry without metadata, while main and more get a title and a thumbnail.
      // Handlers that need metadata must therefore come to two elements, not three.
      if (id == "bare") continue;
      list->textFilePointers.back()->metadata.emplace().title = "About " + id;
      list->imageFilePointers.back()->metadata.emplace().thumbnailPath = "small.png";
    }
    return list;
  }
};

}  // namespace

TEST_F(Handlers, ATextReachesEveryHandlerOfAList) {
  int got = 0, nothing = 0;
  // The first event on this object stands for a text that came, the second for none. Counting them
  // shows what the list has handed on to its handlers.
  const auto events = Find("Page/Text").GetAll<OnInvokedEvent>();
  events[0]->Notify().Connect(events[0], [&] { ++got; });
  events[1]->Notify().Connect(events[1], [&] { ++nothing; });
  Handle<DataRequestResultHandlerList_string>(" qi ");
  StepFrames(2);
  EXPECT_EQ(Words("Text/Label"), " qi ");
  EXPECT_TRUE(IsOn("Text/Full") && IsOn("Text/Got") && !IsOn("Text/Empty") &&
              log.Has("result:  qi"));
  Handle<DataRequestResultHandlerList_string>("  ");
  // For two blanks the label is emptied and the empty state is shown, yet the event for data is
  // counted as well. Handlers of one list may judge the same text differently.
  EXPECT_TRUE(IsOn("Text/Empty") && Words("Text/Label").empty());
  EXPECT_EQ(got, 2) << "blanks are data";
  Handle<DataRequestResultHandlerList_string>("");
  EXPECT_EQ(nothing, 2);

  Handle<NotesFileResultHandler>("");
  EXPECT_EQ(Words("Notes/Label"), Translate("noDataFound"));
  Handle<NotesFileResultHandler>("<b>qi");
  // Tags in a note are shown as they were typed and must not format the label.
  EXPECT_EQ(Words("Notes/Label"), AsTyped("<b>qi"));
  // The order matters: the first text sets the title, and the second, which isn't JSON, has to
  // leave it in place.
  for (const char* text : {R"({"title": "Hand"})", "<html>"}) {
    Handle<FileMetadataResultHandler_ImageFileMetadata>(text);
    EXPECT_EQ(Words("Metadata"), "Hand");
  }
}

TEST_F(Handlers, APictureIsShownUnlessThereIsNone) {
  std::string heard;
  for (auto* event : Find("Page/Picture").GetAllBelow<OnInvokedEvent>(false)) {
    event->Notify().Connect(event, [&heard, event] { heard += event->object->name + " "; });
  }
  const auto picture = std::make_shared<Texture>(2, 2);
  // The missing picture comes second, so the last check shows that the earlier picture stays on
  // display while the event for nothing is raised.
  Handle<SimpleImageResultHandler_Mono>(picture);
  Handle<SimpleImageResultHandler_Mono>(nullptr);
  EXPECT_EQ(heard, "Got Nothing ");
  EXPECT_EQ(Find("Page/Picture").Get<RawImage>()->GetTexture(), picture.get());
}

TEST_F(Handlers, WhatAResultHasSetAFailureTakesBack) {
  CancellationSource cancelled;
  cancelled.Cancel();
  // Comes first, while the switch is still off: a result whose token is cancelled must set
  // nothing. After a successful result this could no longer be seen.
  Await(Find<UISetterStringResultHandler_Mono>().HandleResult("qi", cancelled.GetToken()));
  EXPECT_FALSE(IsOn("Picture/Shown"));
  Handle<UISetterStringResultHandler_Mono>("qi");
  EXPECT_TRUE(IsOn("Picture/Shown"));
  Fail<ResetResetableExceptionHandler>(Error());
  EXPECT_FALSE(IsOn("Picture/Shown"));
}

TEST_F(Handlers, EachCategoryGetsARowWithItsText) {
  // Joins category and text, so that a single comparison shows whether both have reached the row.
  struct Row : InstantiableCategorizedElement<std::string> {
    void SetupElement() override { shown = _data._currentCategory + ": " + _data._associatedData; }
    std::string shown;
  };
  SceneObject& rows = Find("Page/Pointers/Rows");
  auto& instantiator = rows.Add<CategorizedTextInstantiator>();
  // The row passed in is a pattern outside of the list. Two children for two entries show that it
  // was copied and not moved into the list.
  instantiator.CreateInstances({{"Location", "knee"}, {"Depth", "1 cun"}},
                               &SceneObject::CreateRect("Row").Add<Row>(), &rows);
  ASSERT_EQ(rows.Children().size(), 2u);
  EXPECT_EQ(rows.Children().back()->Get<Row>()->shown, "Depth: 1 cun");
}

TEST_F(Handlers, LoadingAndFailuresShow) {
  CancellationSource cancelled;
  cancelled.Cancel();
  // The two handlers share their switches, so Done is turned off first, or the second round would
  // find it on from the first.
  for (ILoadingHandler* handler : std::initializer_list<ILoadingHandler*>{
           &Find<SimpleShowHideLoadingHandler_Mono>(), &Find<ListShowHideLoadingHandler_Mono>()}) {
    Find("Page/States/Done").SetActive(false);
    Await(handler->OnStartLoading({}));
    EXPECT_TRUE(IsOn("States/Busy"));
    // The end of loading has to take effect even with a cancelled token, or the busy sign would
    // stay for good.
    Await(handler->OnEndLoading(cancelled.GetToken()));
    EXPECT_TRUE(IsOn("States/Done") && !IsOn("States/Busy"));
  }
  Await(Find<TweenableLoadingHandler_Mono>().OnStartLoading({}));
  EXPECT_EQ(Find("Page/States").Get<CanvasGroup>()->Alpha(), 1);
  Await(Find<TweenableLoadingHandler_Mono>().OnEndLoading({}));
  EXPECT_EQ(Find("Page/States").Get<CanvasGroup>()->Alpha(), 0);
  // Unlike the ends of loading above, this start gives up with an exception when its token is
  // cancelled already.
  EXPECT_THROW(Await(Find<SimpleTextLoadingHandler_Mono>().OnStartLoading(cancelled.GetToken())),
               OperationCancelled);

  // A missing file has its own switch and must not turn on the general one. Other errors go to
  // Failed.
  Fail<SimpleShowHideExceptionHandlerFileMissingAdded_Mono>(FileNotFound());
  EXPECT_TRUE(IsOn("States/Missing") && !IsOn("States/Failed"));
  Fail<SimpleShowHideExceptionHandler_Mono>(Error());
  EXPECT_TRUE(IsOn("States/Failed"));
  // One handler's reset takes back what another has shown, as both are linked to the same switch.
  Find<Default_ShowHide_ExceptionHandler>().ResetExceptionState();
  EXPECT_FALSE(IsOn("States/Failed"));
  Fail<Default_ShowHide_ExceptionHandler>(Error());
  EXPECT_TRUE(IsOn("States/Failed"));
  Find<SimpleShowHideExceptionHandlerFileMissingAdded_Mono>().ResetExceptionState();
  EXPECT_FALSE(IsOn("States/Failed") || IsOn("States/Missing"));
  Fail<LocalTextExceptionHandler_Mono>(FileNotFound());
  // A cancellation is no failure to tell of here, so the label keeps the words for the missing
  // file.
  Fail<SimpleTextExceptionHandler_Mono>(TaskCancelled());
  EXPECT_EQ(Words("States/Label"), Translate("noDataFound"));
  Find<NetworkTextExceptionHandler_Mono>().ResetExceptionState();
  // The network handler does have words for a cancellation. It must also show the label again,
  // which its reset has just hidden.
  Fail<NetworkTextExceptionHandler_Mono>(TaskCancelled());
  EXPECT_EQ(Words("States/Label"), Translate("close"));
  EXPECT_TRUE(IsOn("States/Label")) << "the reset had hidden it";
}

TEST_F(Handlers, ListsHandOnLoadingAndFailuresByTheirKind) {
  std::string heard;
  for (const auto& child : Find("Page/Lists").Children()) {
    auto* event = child->Get<IEvent>();
    if (event)
      event->Notify().Connect(child.get(), [&heard, name = child->name] { heard += name + " "; });
  }
  Await(Find<LoadingHandlerList>().OnStartLoading({}));
  Await(Find<LoadingHandlerList>().OnEndLoading({}));
  // Reads the names heard so far and empties the text in one step, so that the next check starts
  // afresh. Any is heard once for the whole loading, after End.
  EXPECT_EQ(std::exchange(heard, ""), "Start End Any ");
  Fail<ExceptionHandlerList>(UrlDestinationNotFound("gone"));
  EXPECT_EQ(std::exchange(heard, ""), "Missing Any ");
  EXPECT_EQ(Words("Lists/Message"), "gone");
  // This kind has no child of its own for Missing, so the default one answers, together with the
  // one for the network. Any follows in both cases.
  Fail<ExceptionHandlerList>(NoInternetConnectionException());
  EXPECT_EQ(heard, "Default Network Any ");
}

// Three popup handlers get the same text. Each must stay silent for a cancelled task and open a
// popup for an HTTP error; the tap on OK closes it, so that the next handler starts without one.
TEST_F(RunningApp, PopupsTellOfFailuresButNotOfCancellations) {
  SceneObject& object = SceneObject::Create("Handlers");
  auto& plain = object.Add<ExceptionHandlerPopup>();
  auto& simple = object.Add<SimplePopupExceptionHandler_Mono>();
  auto& network = object.Add<NetworkPopupExceptionHandler_Mono>();
  plain.popupMessageDefault = simple.popupMessage = network.OnHttpErrorException =
      TextOfKey("pageNotLoaded");
  for (IExceptionHandler* handler :
       std::initializer_list<IExceptionHandler*>{&plain, &simple, &network}) {
    handler->HandleException(std::make_exception_ptr(TaskCancelled()));
    Settle();
    EXPECT_FALSE(Popup::IsAnyOpen());
    handler->HandleException(std::make_exception_ptr(HTTPErrorException()));
    Settle();
    EXPECT_TRUE(Popup::IsAnyOpen());
    TapText("OK");
  }
}

TEST_F(RunningApp, TheCameraLeavesOutALayerAndTakesItBack) {
  auto& setter = SceneObject::Create("Setter").Add<SetCameraRenderLayer>();
  // The value works as a bit mask and not as an index from zero: 1 clears the lowest bit, so
  // layers 0b111 become 0b110. Taking the layer back gives the old value only if the camera had it
  // before.
  setter.layerToModify = 1;
  const uint32_t before = Camera::Main()->layers;
  setter.RemoveLayer();
  EXPECT_EQ(Camera::Main()->layers.Get(), before & ~1u);
  setter.AddLayer();
  EXPECT_EQ(Camera::Main()->layers.Get(), before);
}

TEST_F(Handlers, PointersWithMetadataGetElements) {
  Handle<FilePointerListsResultHandler_InstantiateTextButtons>(List());
  Handle<FilePointerListsResultHandler_InstantiateThumbnailGallery>(List());
  EXPECT_EQ(Find("Page/Pointers/Thumbnails").Children().size(), 2u);
  // Without a list the two handlers differ: the text buttons leave the two rows standing, while
  // the gallery removes its thumbnails.
  Handle<FilePointerListsResultHandler_InstantiateTextButtons>(nullptr);
  Handle<FilePointerListsResultHandler_InstantiateThumbnailGallery>(nullptr);
  EXPECT_EQ(Find("Page/Pointers/Rows").Children().size(), 2u);
  EXPECT_EQ(Find("Page/Pointers/Thumbnails").Children().size(), 0u);

  // A reference, so the checks below see what each handler writes. The first takes the file of
  // main, the second that of more.
  const auto& shown = Find("Page/Pointers/Text").Get<SetGetPath>()->path;
  Handle<FilePointerListsResultHandler_SetTextButtons>(List());
  EXPECT_EQ(shown, "main.txt");
  Handle<FilePointerListsResultHandler_SetupByPointerID>(List());
  EXPECT_EQ(shown, "more.txt");
  Handle<FilePointerListsResultHandler_SetThumbnailGallery>(List());
  // The second picture gets more and not bare, since the entry without metadata is passed over.
  EXPECT_EQ(Find("Page/Pointers/Picture2").Get<SetupImageFilePointerDataOnUI>()->GetValue()->ID,
            "more");
  Handle<FilePointerListsResultHandler_SetThumbnailGallery>(nullptr);
  EXPECT_FALSE(IsOn("Pointers/Picture1"));
}

TEST_F(Handlers, PagesFetchTheirFilesFromInsideTheirFolder) {
  mayLogErrors = true;
  Files::Write(scratch / "cache/main.txt", "The main text");
  // Lies one folder above the cache, where a path with ".." would reach it.
  Files::Write(scratch / "secret.txt", "secret");
  Handle<mainFilePointerListResultHandler>(List());
  Settle();
  EXPECT_EQ(Words("Files/Text"), "The main text");
  EXPECT_TRUE(IsOn("Files/Some") && IsOn("Files/NoSound") && !IsOn("Files/None"));

  const auto leaving = List();
  // The list comes from outside, so its path may not lead out of the folder. The download has to
  // end as if there were no text, and the secret must not appear.
  leaving->textFilePointers[0]->filePath = "../secret.txt";
  Handle<wikiTextFilesPointerListResultHandler>(leaving);
  EXPECT_EQ(Words("Files/Button"), "About main");
  // Setting up the button shows its title but loads nothing; the file is asked for on this call.
  Find<TextDownloadButtonSetup>().DownloadAssociatedTextFile();
  Settle();
  EXPECT_NE(Words("Files/Text"), "secret");
  EXPECT_TRUE(IsOn("Files/NoText"));

  Handle<imageGalleryFilesPointerListResultHandler>(List());
  EXPECT_EQ(Words("Files/Count"), Translate("close") + ": 1");
  Handle<mainFilePointerListResultHandler>(nullptr);
  EXPECT_TRUE(IsOn("Files/None") && !IsOn("Files/Some"));
}

TEST_F(Handlers, BuiltInPicturesOpenTheirGallery) {
  auto& feeder = Find<DisplayLocalImageGallery>();
  const auto items = feeder.GetGalleryImageData();
  ASSERT_EQ(items.size(), 2u);
  feeder.DisplayGallery(items[1]);
  Settle();
  // Position and caption are read together: the second of two pictures with its words. The gallery
  // must open at the chosen picture and not at the first.
  EXPECT_EQ(Words("Media/Count") + Words("Media/Words"), "2/2second");

  auto& first = Find<DisplayLocalImage>();
  // Gets its own picture and the whole list, so that it can open the gallery at its place, 1 of 2.
  first.Setup(items[0], items);
  first.OpenImageGallery();
  Settle();
  EXPECT_EQ(Words("Media/Count"), "1/2");
  EXPECT_EQ(Find("Page/Media").Get<RawImage>()->GetTexture(), items[0].image.Get());
  // Has no picture to show and must hide itself instead of leaving an empty frame.
  Find("Page/Media/Without").Get<DisplayLocalImage>()->Display();
  EXPECT_FALSE(IsOn("Media/Without"));
  Find<DisplayLocalVideo>().Display();
  EXPECT_EQ(Words("Media/Words"), "a clip");
}

TEST_F(RunningApp, APropertyLinksEachPartOnce) {
  SelectionObjectStringProperty property("Cools the blood");
  property.AddSelectionObject("SP_10");
  // Adds the same part a second time, now as an object and not by name. The column must still list
  // it once.
  property.AddSelectionObject(*property.GetAssociatedSelectionObjects().at(0));
  EXPECT_EQ(property.GetColumns(), std::vector<std::vector<std::string>>{{"*SP_10"}});
  // The search ignores case, and an empty word matches nothing. The highlighted title keeps its
  // own letters, so BLOOD marks "blood".
  EXPECT_TRUE(property.IsMatch({"BLOOD"}));
  EXPECT_FALSE(property.IsMatch({""}));
  property.HighlightMatches({"BLOOD"});
  EXPECT_EQ(property.HighlightedTitle(), "Cools the <b><color=red>blood</color></b>");
  auto read = SelectionObjectStringProperty::FromJson(property.ToJson());
  EXPECT_EQ(read->GetTitle(), "Cools the blood");
  EXPECT_EQ(read->GetID(), "");

  const SelectionObjectLocalizeableStringProperty translated(TextOfKey("close"));
  EXPECT_EQ(translated.FromJson(translated.ToJson())->GetTitle(), Translate("close"));
}

// A section whose data takes two seconds, so that a test can change the selection while it loads.
// It records what it has shown and how many loads came to their end.
struct SlowSection : DisplayAcupunctureData {
  Task<DisplayAcupunctureDataRequestStatus> GetAndDisplayData(CancellationToken token) override {
    // Read before the wait, because the selection may have changed by the time it is over.
    const std::string name = currentSelectionObjectToDisplayFor->completeCleanName;
    // A cancelled token is meant to end the load here, before anything is recorded.
    co_await Seconds{2, token};
    shown = name;
    ++loads;
    co_return DisplayAcupunctureDataRequestStatus::Success;
  }
  std::string shown;
  int loads = 0;
};

TEST_F(RunningApp, ASectionShowsOnlyTheSelectedPoint) {
  SceneObject& root = SceneObject::CreateRect("Section");
  // Switched off while its fields are filled in, so that the section doesn't become active with
  // half of them missing.
  root.SetActive(false);
  auto& section = root.Add<SlowSection>();
  section.informationModeTweeningManager = &Find<InformationTweeningManager>();
  section.toggle = &root.Add<Toggle>();
  section.toggle->SetOn(true);
  section.activatedParent = section.deactivatedParent = &root;
  section.displayPage = &SceneObject::Create("Page", &root);
  section.showOnSucces = &SceneObject::Create("Success", &root);
  section.showOnError = &SceneObject::Create("Error", &root);
  root.SetActive(true);
  section.Display();
  EXPECT_TRUE(section.showOnError->IsActive()) << "nothing is selected";

  Select("ST_36");
  StepFor(3);
  // Displaying the same point again must use what is loaded already, so the count stays at 1.
  section.Display();
  EXPECT_TRUE(section.showOnSucces->IsActive());
  EXPECT_EQ(section.loads, 1);
  // LI_4 is replaced long before its two seconds are over, and after three more seconds the
  // section must show ST_36.
  Select("LI_4");
  Select("ST_36");
  StepFor(3);
  EXPECT_EQ(section.shown, "ST_36");
  section.toggle->SetOn(false);
  EXPECT_FALSE(section.displayPage->IsActive());
}

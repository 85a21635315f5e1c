/*
 * Checks the download components against a test server, from the request to what is shown. A
 * component is set up with an address and told to download, and frames run until no request is
 * open. Then the test reads which of the state objects is active and which text, sound or picture
 * has arrived; pictures are told apart by their width. The galleries build on the same components:
 * a thumbnail leads to a viewer that steps through the full pictures and their descriptions. At
 * the end, failures are sorted to the objects that stand for them.
 */
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "interface/media/download_galleries.h"
#include "interface/media/request_handlers.h"
#include "tests/content/content_test.h"
#include "tests/support/places.h"
#include "utilities/data/exceptions.h"

namespace {

struct Downloads : ContentTest {
  // A component with an object for each state.
  template <class Setup>
  static Setup& AddSetup(SceneObject* parent = nullptr) {
    auto& setup = Add<Setup>(parent);
    const auto child = [&](const char* name) {
      return &SceneObject::CreateRect(name, &*setup.object);
    };
    setup.showWhileLoading = child("loading");
    setup.showOnError = child("error");
    setup.showOnFileNotFoundOrEmpty = child("empty");
    setup.showOnSucces = child("success");
    return setup;
  }
  static TextDownloadSetup& AddText() {
    auto& setup = AddSetup<TextDownloadSetup>();
    setup.textField = &*Add<Label>().object;
    return setup;
  }
  static ImageDownloadSetup& AddImage(SceneObject* parent = nullptr) {
    auto& setup = AddSetup<ImageDownloadSetup>(parent);
    setup.displayResultOnRawImage = &Add<RawImage>();
    return setup;
  }
  // The names of the active states run together, so a second one left on spoils the comparison,
  // for instance as "loadingerror". Only the flag of the child itself counts, even if a parent is
  // hidden.
  static std::string Shown(const DownloadSetup& setup) {
    std::string names;
    for (const auto& child : setup.object->Children()) {
      if (child->IsActiveSelf()) names += child->name;
    }
    return names;
  }
  static std::string TextOf(const TextDownloadSetup& setup) {
    return setup.textField->Get<Label>()->Text();
  }
  static void Wait() {
    Frame();
    // A busy frame sets the count back to 0, so this ends after five idle frames in a row. A
    // request that starts shortly after another has ended is waited for too.
    for (int idleFrames = 0; idleFrames < 5; idleFrames = IsHttpBusy() ? 0 : idleFrames + 1)
      Frame();
  }
  void ServePicture(const std::string& path, int width) {
    Serve(path, {.body = Pictures::ToPng(Texture(width, 2))});
  }
  std::shared_ptr<GlobalImageFilePointer> Point(const std::string& name, int width) {
    ServePicture("data/selectionData/v1/" + name + ".png", width);
    // The thumbnail is 1 wide and the tests give the picture more, so the width tells which
    // picture is shown and that it is not the thumbnail.
    ServePicture("data/selectionData/v1/" + name + "_thumbnail.png", 1);
    return std::make_shared<GlobalImageFilePointer>(name, name + ".json", name + ".png");
  }
};

}  // namespace

TEST_F(Downloads, OneObjectTellsWhatBecameOfIt) {
  Serve("text", {.body = "text"});
  Serve("nothing", {.body = ""});
  Serve("broken", {.status = 500});
  // Nothing is served under "missing". It ends like an empty answer, while a failure of the server
  // is an error.
  for (const auto& [path, shown] : std::map<std::string, std::string>{
           {"text", "success"}, {"nothing", "empty"}, {"missing", "empty"}, {"broken", "error"}}) {
    auto& text = AddText();
    text.Setup(At(path));
    text.DownloadText();
    EXPECT_EQ(Shown(text), "loading");
    Wait();
    EXPECT_EQ(Shown(text), shown) << path;
  }
  auto& image = AddImage();
  image.SetupImage(At("broken"));
  image.DownloadImage();
  Wait();
  EXPECT_EQ(Shown(image), "empty") << "pictures are there or not";
}

TEST_F(Downloads, WhatCannotBeShownIsAnError) {
  ServePicture("picture.png", 2);
  auto& image = AddImage();
  // The picture can be fetched, but there is nothing to show it on, which counts as an error and
  // not as empty.
  image.displayResultOnRawImage = nullptr;
  image.Setup(At("picture.png"));
  image.DownloadImage();
  Wait();
  EXPECT_EQ(Shown(image), "error");
  EXPECT_EQ(image.currentDownloadState, DownloadState::error);
}

TEST_F(Downloads, AByteThatIsNotUtf8IsReplaced) {
  // In UTF-8 the byte B0 can only continue a character, so alone it is invalid and becomes U+FFFD.
  // The second round asks for the same address and must give the same text.
  Serve("text", {.body = "At 45\xB0, never deep."});
  for (const char* from : {"the server", "the cache"}) {
    auto& text = AddText();
    text.Setup(At("text"));
    text.DownloadText();
    Wait();
    EXPECT_EQ(TextOf(text), "At 45\uFFFD, never deep.") << from;
  }
}

TEST_F(Downloads, ARecordingIsNeverThatOfAnotherAndIsTriedAgainByATap) {
  const std::string tone = Files::ReadBytes(ProjectFolder() + "/tests/engine/data/tone.mp3");
  auto& speaker = AddSetup<AudioDownloadSetup>();
  speaker.audioSourcePlayer = &Add<SoundPlayer>();
  const auto show = [&](const std::string& path) {
    speaker.Setup(At(path));
    speaker.DownloadAudio();
    Wait();
  };
  Serve("first", {.body = tone});
  show("first");
  speaker.PlayAudio();
  EXPECT_TRUE(speaker.audioSourcePlayer->IsPlaying());

  show("second");
  // In the first round the recording is still missing: the tap tries again, finds nothing and must
  // not play the first one instead. In the second round a tap alone loads and plays it.
  for (const bool isThere : {false, true}) {
    if (isThere) Serve("second", {.body = tone});
    speaker.PlayAudio();
    Wait();
    EXPECT_EQ(speaker.audioSourcePlayer->IsPlaying(), isThere);
    EXPECT_EQ(Shown(speaker), isThere ? "success" : "empty");
  }

  show("third");
  // This tap asks for a recording that is not there. The wish to play has to end with it, or
  // "first" would start as soon as it is loaded.
  speaker.PlayAudio();
  Wait();
  show("first");
  EXPECT_FALSE(speaker.audioSourcePlayer->IsPlaying()) << "the tap was for another one";
}

TEST_F(Downloads, TheLatestOneWins) {
  Serve("slow", {.body = "slow", .seconds = 0.2});
  Serve("quick", {.body = "quick"});
  auto& text = AddText();
  text.Setup(At("slow"));
  text.DownloadText();
  // One frame lets the slow request get under way before the quick one replaces it.
  Frame();
  text.Setup(At("quick"));
  text.DownloadText();
  Wait();
  EXPECT_EQ(TextOf(text), "quick");
  text.Setup(At("slow"));
  text.DownloadText();
  Frame();
  text.Cancel();
  Wait();
  EXPECT_EQ(TextOf(text), "quick");
  // Cancelling leaves the former text and the loading state as they are.
  EXPECT_EQ(Shown(text), "loading");
  text.DownloadText();
  text.object->Destroy();
  Wait();  // and nothing is touched that is gone
}

TEST_F(Downloads, AGalleryShowsWhatItHasPlaceFor) {
  auto& gallery = Add<ImageDownloadGallery>();
  gallery.thumbnailDisplayers = {&AddImage(), &AddImage()};
  gallery.noImagesFound = &SceneObject::CreateRect("None");
  auto& viewer = Add<StepableGlobalImageFilePointerGallery>();
  viewer.imageDownloadSetup = &AddImage();
  viewer.countLabel = &*Add<Label>().object;
  gallery.stepableGallery = &viewer;
  gallery.OnCreate();
  int clicked = -1;
  gallery.OnClicked.Connect(&gallery, [&](int index) { clicked = index; });

  LogRecorder log;
  // Three pictures for two displayers: the third gets no thumbnail but still counts in the viewer,
  // hence "2/3" below.
  gallery.Setup({Point("a", 5), Point("b", 6), Point("c", 7)});
  gallery.Download();
  Wait();
  EXPECT_TRUE(log.Has("need more image displayers to display all data"));
  EXPECT_EQ(Shown(*gallery.thumbnailDisplayers[1]), "success");
  EXPECT_FALSE(gallery.noImagesFound->IsActiveSelf());

  gallery.thumbnailDisplayers[1]->OnClickedImage();
  Wait();
  EXPECT_EQ(clicked, 1);
  EXPECT_EQ(viewer.countLabel->Get<Label>()->Text(), "2/3");
  // The full picture of "b" is 6 wide, so the click on index 1 opened the second picture and not
  // its thumbnail.
  EXPECT_EQ(viewer.imageDownloadSetup->displayResultOnRawImage->GetTexture()->Width(), 6);

  gallery.Reset();
  // With nothing left to load, the notice appears without waiting and the displayers are put away.
  gallery.Download();
  EXPECT_TRUE(gallery.noImagesFound->IsActiveSelf());
  EXPECT_FALSE(gallery.thumbnailDisplayers[0]->object->IsActiveSelf());
}

TEST_F(Downloads, AStepThatComesLateChangesNothing) {
  auto& viewer = Add<StepableGlobalImageFilePointerGallery>();
  viewer.imageDownloadSetup = &AddImage();
  viewer.imageLongDescriptionLabel = &*Add<Label>().object;
  viewer.descriptionParent = &SceneObject::CreateRect("Description");
  const auto describe = [&](const std::string& name, double seconds) {
    Serve("data/selectionData/v1/" + name + ".json",
          {.body = R"({"dataDescription": {"description_long": ")" + name + "\"}}",
           .seconds = seconds});
  };
  describe("slow", 0.2);
  describe("quick", 0);
  viewer.Setup({Point("slow", 5), Point("quick", 6)});
  viewer.RunCurrentStepVoid();
  // The first step has to begin before the next is taken, so that the description of "slow", held
  // back for 0.2 seconds, could arrive when the viewer has already moved on.
  Frame();
  viewer.NextStepVoid();
  Wait();
  Wait();
  EXPECT_EQ(viewer.imageLongDescriptionLabel->Get<Label>()->Text(), "quick");
  EXPECT_EQ(viewer.imageDownloadSetup->displayResultOnRawImage->GetTexture()->Width(), 6);
}

TEST_F(Downloads, AButtonOpensAllPicturesAtItsOwn) {
  auto& button = Add<ImageDownloadButtonSetup>();
  auto& viewer = Add<StepableImageGallery>();
  viewer.imageDownloadSetup = &AddImage();
  viewer.imageLongDescriptionLabel = &*Add<Label>().object;
  button.stepableImageGallery = &viewer;
  auto& folder = Add<SetGetPath>();
  folder.path = server.Address("/app/data/selectionData/v1");
  button.serverBasePath = &folder;
  const auto own = Point("own", 8);
  own->SetMetadataFromJson(R"({"dataDescription": {"description_short": "short"}})");
  // The null entry is left out, so "own" is at step 1 and not 2. It has only a short description,
  // which then stands in for the long one.
  button.Setup(own, {Point("other", 5), nullptr, own}, "", "", "");
  button.OpenImageGallery();
  viewer.Display();
  Wait();
  EXPECT_EQ(viewer.GetCurrentStepNr(), 1);
  EXPECT_EQ(viewer.imageLongDescriptionLabel->Get<Label>()->Text(), "short");
  EXPECT_EQ(viewer.imageDownloadSetup->displayResultOnRawImage->GetTexture()->Width(), 8);
}

TEST_F(Downloads, OnePictureCanFollowAnother) {
  ServePicture("a", 4);
  auto& syncer = Add<ImageDownloadSetupSyncer>();
  auto& source = AddImage();
  auto& target = AddImage();
  syncer.imageDownloadSetupToSyncFrom = &source;
  syncer.imageDownloadSetupToSyncTo = &target;
  syncer.Sync();
  // The target takes over the state of the source at once, before anything has been downloaded.
  EXPECT_EQ(Shown(target), "loading");
  source.SetupImage(At("a"));
  source.DownloadImage();
  Wait();
  EXPECT_EQ(Shown(target), "success");
  // Both show the very same texture object, not two pictures that look alike.
  EXPECT_EQ(target.displayResultOnRawImage->GetTexture(),
            source.displayResultOnRawImage->GetTexture());
  syncer.Unsync();
  source.SetLoadingUI();
  EXPECT_EQ(Shown(target), "success");
}

TEST_F(Downloads, FailuresGoToTheirKind) {
  auto& handler = Add<ExceptionHandler_ShowHide>();
  const auto add = [&](const char* name) {
    auto& object = SceneObject::CreateRect(name, &*handler.object);
    object.SetActive(false);
    return &object;
  };
  handler.defaultSceneObject = add("default");
  handler.onFileNotFoundOrEmptySceneObject = add("missing");
  handler.onNetworkingErrorsSceneObject = add("network");
  handler.onHttpErrorsSceneObject = add("http");
  const auto shownFor = [&](const std::exception_ptr& failure) {
    // Only the default is hidden by hand. The handler has to put away the others itself, or the
    // third failure would give "missingnetwork".
    handler.defaultSceneObject->SetActive(false);
    handler.HandleException(failure);
    std::string names;
    for (const auto& child : handler.object->Children()) {
      if (child->IsActiveSelf()) names += child->name;
    }
    return names;
  };
  EXPECT_EQ(shownFor(std::make_exception_ptr(UrlDestinationNotFound())), "missing");
  EXPECT_EQ(shownFor(std::make_exception_ptr(FileNotFound())), "missing");
  EXPECT_EQ(shownFor(std::make_exception_ptr(NoInternetConnectionException())), "network");
  EXPECT_EQ(shownFor(std::make_exception_ptr(MalformedAddress())), "http");
  EXPECT_EQ(shownFor(std::make_exception_ptr(TimedOut())), "default");
  EXPECT_EQ(shownFor(std::make_exception_ptr(TaskCancelled())), "default") << "it has no target";
  EXPECT_EQ(shownFor(nullptr), "default");
}

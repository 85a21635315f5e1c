// Pictures and sounds that a page fetches: while they load, when they are there, and when they
// can't be had.
#include "app/start.h"
#include "content/transfer/shipped_files.h"
#include "engine/media/pictures.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/media/download_galleries.h"
#include "interface/screen/color_themes.h"
#include "localization/localization_manager.h"
#include "tests/support/frames.h"
#include "tests/support/picture_test.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace {

struct DownloadPictures : PictureTest {
  void SetUp() override {
    PictureTest::SetUp();
    AddAppClasses();
    folders.shipped = DataFolder() + "/content";
    // Whatever is stored goes to the scratch folder, while the content is read from the shipped
    // one.
    folders.persistent = scratch.path;
    Await(StreamingAssetFilesManager::Get().Initialize());
    Await(LocalizationManager::Get().LoadLanguage("English(en)"));
  }

  // A picture in the cache: a disc on a background.
  std::shared_ptr<GlobalImageFilePointer> Store(const std::string& name, int width, int height) {
    // Paints the picture and puts it where the pointer expects its local files, so a gallery finds
    // it there without a transfer.
    Texture picture(width, height);
    for (int y = 0; y < height; ++y) {
      for (int x = 0; x < width; ++x) {
        const Vec2 fromMiddle(x - width / 2, y - height / 2);
        // The radius is 0.45 of the shorter side, so for 900 by 600 pixels it is 270 and the disc
        // never touches the border. A stretched or cropped picture is easy to tell by it.
        const bool inDisc = glm::length(fromMiddle) < 0.45f * std::min(width, height);
        // Runs from 0.6 in row 0 to almost 1 in the last row, which makes a picture that is upside
        // down visible.
        const float light = 0.6f + 0.4f * static_cast<float>(y) / height;
        picture.SetPixel(x, y,
                         inDisc ? Color(0.84f * light, 0.7f * light, 0.6f * light, 1)
                                : Color(0.95f * light, 0.92f * light, 0.88f * light, 1));
      }
    }
    const auto pointer =
        std::make_shared<GlobalImageFilePointer>(name, name + ".json", name + ".png");
    // The thumbnail is a file of its own, here with the same content in full size.
    for (const auto& path : {pointer->GetLocalFilePath(),
                             pointer->GetAbsoluteUniversalThumbnailFilePath().localPath}) {
      Files::Write(path, Pictures::ToPng(picture));
    }
    ImageFileMetadata metadata({"The point lies in a hollow that the finger finds.", ""});
    metadata.caption = name;
    metadata.SaveToFile(pointer->GetAbsoluteUniversalMetadataFilePath().localPath);
    return pointer;
  }
  SceneObject& Show(const std::string& name, SceneObject& canvas, const Rect& place) {
    SceneObject& element = Use(name, canvas, {});
    PlaceFromTopLeft(element, place);
    return element;
  }

  ScratchFolder scratch;
};

}  // namespace

TEST_F(DownloadPictures, InAPage) {
  for (const std::string theme : {"light", "dark"}) {
    // Clears away the elements of the theme before, so that each picture holds one theme only.
    world.Clear();
    UIColorManager::Get().SetTheme(theme);
    SceneObject& canvas = Start(400, 800);
    auto& gallery =
        *Show("picture-gallery", canvas, {16, 16, 368, 200}).Get<ImageDownloadGallery>();
    const auto missing = Store("Back", 10, 10);
    // Its thumbnail is gone although the pointer remains, so the third place of the gallery shows
    // a picture that can't be had.
    Files::Delete(missing->GetAbsoluteUniversalThumbnailFilePath().localPath);
    gallery.Setup({Store("Front", 900, 600), Store("From the side", 500, 800), missing});
    gallery.Download();

    // Gets no pointer and no call, so it is drawn in the state in which it was created.
    Show("download-picture", canvas, {16, 650, 180, 110});
    const std::string point = folders.shipped + "/data/selectionData/v1/en/ST_points/ST_36/_files/";
    auto& speaker = *Show("speaker-button", canvas, {212, 650, 44, 44}).Get<AudioDownloadSetup>();
    speaker.Setup("", "", point + "pronunciation.mp3");
    speaker.DownloadAudio();
    // The three speakers show three states side by side: the first plays a file that is there,
    // this one is held in its loading look, and the last is asked to download without having been
    // given a source.
    Show("speaker-button", canvas, {272, 650, 44, 44}).Get<AudioDownloadSetup>()->SetLoadingUI();
    Show("speaker-button", canvas, {332, 650, 44, 44}).Get<AudioDownloadSetup>()->DownloadAudio();
    Draw("downloads-" + theme);
    EXPECT_TRUE(speaker.audioSourcePlayer->IsPlaying());
  }
}

TEST_F(DownloadPictures, OneAtATime) {
  for (const Vec2 size : {Vec2(400, 800), Vec2(1180, 760)}) {
    world.Clear();
    SceneObject& canvas = Start(static_cast<int>(size.x), static_cast<int>(size.y));
    SceneObject& viewer = Show("picture-viewer", canvas, {0, 0, size.x, size.y});
    auto& gallery = *viewer.Get<StepableGlobalImageFilePointerGallery>();
    gallery.Setup({Store("Front", 900, 600), Store("From the side", 500, 800)});
    // Not awaited, because its progress depends on the frames stepped below.
    gallery.SetToStep(1, false).Forget();
    gallery.Display();
    // Runs 20 frames of 0.05 s, which is one second, each in the order world, layout, end of
    // frame. Without them the picture would be taken before the step and the loading are done.
    for (int i = 0; i < 20; ++i) {
      world.Step(0.05);
      Layout::Run();
      world.StepEndOfFrame();
    }
    Draw("viewer-" + std::to_string(static_cast<int>(size.x)));
    // The drawing alone would not tell a finished picture from one that is still loading.
    EXPECT_EQ(gallery.imageDownloadSetup->currentDownloadState, DownloadState::succes);
  }
}

/*
 * Checks the pointers that stand for texts, pictures, videos, sounds and models, and the lists
 * that hold them. A pointer turns its relative path into a local, a shipped and a server address
 * below one root folder, and loading goes through these places. The tests fill some of the places,
 * load through the pointer and then compare the result and the number of requests. Lists are also
 * read from JSON, written back, merged and changed entry by entry.
 */
#include "content/pointers/file_pointers.h"

#include "content/pointers/file_pointer_components.h"
#include "content/transfer/request_processors.h"
#include "engine/core/errors.h"
#include "engine/media/pictures.h"
#include "engine/render/model_bundle.h"
#include "engine/system/device.h"
#include "kit/core/app_state.h"
#include "tests/content/content_test.h"
#include "tests/support/places.h"

namespace {

using List = SelectionObjectFilePointerList;

struct FilePointersTest : ContentTest {
  // appState is global, so a language set by one test would otherwise still be there in the next.
  void TearDown() override {
    ContentTest::TearDown();
    appState = {};
  }
  const std::string root = "data/selectionData/v1/";
};

}  // namespace

TEST_F(FilePointersTest, AListIsReadWithWhatItHas) {
  // The unknown key is skipped and the empty metadata is accepted; neither makes the list invalid.
  const List list(
      R"({"unknown": 1, "imageFilePointers": [{"ID": "a", "filePath": "en/a.png", "metadata": {}}]})");
  ASSERT_EQ(list.imageFilePointers.size(), 1u);
  EXPECT_TRUE(list.textFilePointers.empty());
  const auto& image = *list.imageFilePointers[0];
  EXPECT_EQ(image.GetServerFilePath(), paths->appServerPath + "/" + root + "en/a.png");
  const auto thumbnail = image.GetAbsoluteUniversalThumbnailFilePath();
  // The suffix goes in front of the extension: en/a.png becomes en/a_thumbnail.png.
  EXPECT_EQ(thumbnail.streamingPath, folders.shipped + "/" + root + "en/a_thumbnail.png");

  EXPECT_EQ(List("{}").ToJson(false), List().ToJson(false));
  // The constructor throws on broken JSON, while FromJson reports the same input with an empty
  // result.
  EXPECT_THROW(List("[1"), InvalidData);
  EXPECT_FALSE(List::FromJson("[1"));
  const std::string written = list.ToJson(false);
  // The closing quote is part of the search, so only a key or value ending in this word would be
  // found. The empty metadata must not be written.
  EXPECT_EQ(written.find("metadata\""), std::string::npos);
  EXPECT_EQ(List(written).ToJson(false), written);
}

TEST_F(FilePointersTest, NoPathLeavesTheContentsFolder) {
  // The root has three folders, data, selectionData and v1, so three steps up from it lead exactly
  // to this file. It exists, which means that an empty result comes from the refused path and not
  // from a file that isn't there.
  Files::Write(folders.persistent + "/secret.txt", "secret");
  const auto pointer = std::make_shared<GlobalTextFilePointer>("", "../../../secret.txt");
  EXPECT_EQ(pointer->GetLocalFilePath(), "");
  EXPECT_EQ(pointer->GetServerFilePath(), "");
  EXPECT_EQ(Await(pointer->LoadFile({})), "");
}

TEST_F(FilePointersTest, TextsAndMetadataAreLoadedOnce) {
  Serve(root + "a.txt", {.body = "text"});
  Serve(root + "a.json",
        {.body = R"({"title": "Title", "dataDescription": {"description_short": "short"}})"});
  const auto pointer = std::make_shared<GlobalTextFilePointer>("a.json", "a.txt");
  EXPECT_EQ(Await(pointer->LoadFile({})), "text");
  EXPECT_EQ(Await(pointer->LoadMetadata({}))->dataDescription.description_short, "short");
  // With the saved copies gone, a second load could only come from the server or from what the
  // pointer holds. The sum of 2 is one request for each file, so the pointer holds both.
  Files::Delete(folders.persistent);
  Await(pointer->LoadFile({}));
  Await(pointer->LoadMetadata({}));
  EXPECT_EQ(requests[root + "a.txt"] + requests[root + "a.json"], 2);
}

TEST_F(FilePointersTest, ADamagedAnswerIsAskedForAgain) {
  std::string answer;
  // The reply is built from answer by reference, so each assignment below changes what the server
  // says next.
  server.Answer("/app/" + root + "list.json",
                [&](const auto&) { return TestServer::Reply{.body = answer}; });
  const auto path = paths->GetAbsoluteSelectionObjectPathFromRelativePathUniversal("list.json");
  // One note is no JSON at all, the other is valid JSON without any key of a list. Both have to be
  // refused by the list.
  for (const auto* note : {"Back soon", R"({"message": "Back soon"})"}) {
    answer = note;
    EXPECT_THROW(Await(List::Load(path, {})), InvalidData);
    // Metadata is more lenient than a list: this load must end without an exception. It must not
    // keep the note either, or the title would be missing two lines further down.
    Await(GlobalTextFilePointer("list.json", "").LoadMetadata({}));
    answer = R"({"title": "Title", "textFilePointers": [{"ID": "main"}]})";
    EXPECT_EQ(Await(GlobalTextFilePointer("list.json", "").LoadMetadata({}))->title, "Title");
    EXPECT_EQ(Await(List::Load(path, {}))->textFilePointers.at(0)->ID, "main");
    // The good answer is now saved locally and would hide the next note from the loader.
    Files::Delete(path.localPath);
  }
  // These have no pointers but are still lists, unlike the note with only a message.
  for (const auto* list : {"{}", R"({"lastUpdated": "2026-01-02"})"}) {
    answer = list;
    EXPECT_TRUE(Await(List::Load(path, {}))->textFilePointers.empty())
        << "nothing is wrong with it";
    Files::Delete(path.localPath);
  }
}

TEST_F(FilePointersTest, PointersAreAddedReplacedAndRemovedByIdOrPath) {
  const auto make = [](const std::string& id, const std::string& path) {
    return std::make_shared<GlobalTextFilePointer>(id, "", path);
  };
  List list;
  list.AddOrUpdateTextPointer(make("a", "a.txt"), false);
  const auto updated = list.lastUpdated;
  EXPECT_NE(updated, DateTime());
  // The new clock reads later than the first stamp, so any change that sets lastUpdated again
  // becomes visible.
  systemTime = [] { return SystemTime() + 1000; };
  // Neither of these two calls changes the list. The first finds the ID "a" but may not replace
  // it; the second may replace, but its path a.txt already belongs to "a", so "b" is not added.
  list.AddOrUpdateTextPointer(make("a", "new.txt"), false);
  list.AddOrUpdateTextPointer(make("b", "a.txt"), true);
  EXPECT_EQ(list.textFilePointers.at(0)->filePath, "a.txt");
  EXPECT_EQ(list.lastUpdated, updated);
  // The same ID with another path and leave to replace: the entry is swapped in its position and
  // the list gets a new time stamp.
  list.AddOrUpdateTextPointer(make("a", "new.txt"), true);
  EXPECT_EQ(list.textFilePointers.at(0)->filePath, "new.txt");
  EXPECT_GT(list.lastUpdated, updated);

  EXPECT_FALSE(list.RemoveTextPointer("b", "b.txt"));
  // Either match is enough to remove an entry. No pointer has the ID "b", but new.txt is the path
  // of "a".
  EXPECT_TRUE(list.RemoveTextPointer("b", "new.txt"));
  EXPECT_TRUE(list.textFilePointers.empty());
}

TEST_F(FilePointersTest, ModelsDifferByPlatform) {
  const auto model = std::make_shared<GlobalAssetBundleFilePointer>("", "knee");
  device.platform = "Android";
  // Without metadata the universal file is chosen even on Android; once metadata is set, the
  // platform decides. Linux gets the universal file in spite of the metadata. The server path
  // stays the plain name throughout.
  EXPECT_EQ(model->GetFilePath(), "knee-_universal");
  model->SetMetadataFromJson("{}");
  EXPECT_EQ(model->GetFilePath(), "knee-_android");
  EXPECT_TRUE(model->GetServerFilePath().ends_with("/knee"));
  EXPECT_THROW(Await(model->LoadFile({})), NotSupported);
  device.platform = "Linux";
  EXPECT_EQ(model->GetFilePath(), "knee-_universal");
}

TEST_F(FilePointersTest, TextsOfSeveralLanguagesGiveTheirPart) {
  // A part ends at a line break as well as at the next tag, so the German one is "Hand" without
  // the second line. A language with an empty part gets the empty text, and "nl", which has no
  // part, still gets "Hand". A text without a part that fits, such as "[de]Hand" for "en", is
  // returned whole with its tag.
  const std::string texts = "[en] Hand [de]Hand\nfläche[zh-CN]手[fr]";
  struct Case {
    const char *language, *text, *part;
  };
  for (const Case& test : {Case{"zh-CN", texts.c_str(), "手"}, Case{"nl", texts.c_str(), "Hand"},
                           Case{"de", texts.c_str(), "Hand"}, Case{"fr", texts.c_str(), ""},
                           Case{"en", "[de]Hand", "[de]Hand"}, Case{"", "plain", "plain"}}) {
    appState.languageISO = test.language;
    EXPECT_EQ(Metadata::GetLocalizedText(test.text), test.part) << test.language;
  }
}

TEST_F(FilePointersTest, PicturesAreKeptAndVideosOnlyFetched) {
  Serve(root + "a.png", {.body = Pictures::ToPng(Texture(3, 2))});
  Serve(root + "a.mp4", {.body = "frames"});
  const auto picture = std::make_shared<GlobalImageFilePointer>("", "a.png");
  const auto video = std::make_shared<GlobalVideoFilePointer>("", "a.mp4");
  // Both pointers live through both turns, so the counts show the difference: the picture is asked
  // for once, the video in each turn.
  for (int turn = 0; turn < 2; ++turn) {
    EXPECT_EQ(Await(picture->LoadFile({}))->Width(), 3);
    EXPECT_EQ(Await(video->LoadFile({})), "frames");
  }
  EXPECT_EQ(requests[root + "a.png"], 1);
  EXPECT_EQ(requests[root + "a.mp4"], 2);
}

TEST_F(FilePointersTest, ASavedListIsReadAgainAndAddedTo) {
  const std::string path = folders.persistent + "/lists/main.json";
  EXPECT_FALSE(List::LoadFromFile(path));
  List(R"({"audioFilePointers": [{"ID": "first"}]})").SaveToFile(path);
  List list = List::LoadFromFile(path).value();
  list.LoadFromJson(R"({"audioFilePointers": [{"ID": "second"}]})");
  // The JSON breaks off, so nothing of it is added and no exception comes out; the two earlier
  // sounds remain.
  list.LoadFromJson(R"({"audioFilePointers": [{"ID": "cut off")");
  ASSERT_EQ(list.audioFilePointers.size(), 2u);
  EXPECT_EQ(list.audioFilePointers.back()->ID, "second");
  EXPECT_NE(list.lastUpdated, DateTime());
}

TEST_F(FilePointersTest, ASoundIsKeptByItsPointerAndOnlyFetchedByItsAddress) {
  const std::string bytes = Files::ReadBytes(DataFolder() + "/assets/sounds/passed.wav");
  Serve(root + "a.wav", {.body = bytes});
  const auto pointer = std::make_shared<GlobalAudioFilePointer>("", "a.wav");
  // This processor takes only an address and saves nothing, so its request is the first of two.
  // The pointer makes the second in its first turn and none in the next.
  const auto [clip, fetched] =
      Await(GetAudioFromUrlProcessor(pointer->GetServerFilePath()).ProcessRequest({}));
  ASSERT_TRUE(clip);
  EXPECT_TRUE(fetched == bytes);
  for (int turn = 0; turn < 2; ++turn) {
    const auto loaded = Await(pointer->LoadFile({}));
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->Length(), clip->Length());
  }
  EXPECT_EQ(requests[root + "a.wav"], 2);
}

TEST_F(FilePointersTest, TheRowsOfPicturesAreCounted) {
  using Pointer = std::shared_ptr<GlobalImageFilePointer>;
  struct Row : InstantiableElementMono<Pointer> {
    void Setup(Pointer) override {}
  };
  auto& count = Add<GetableStringValue_ImageFilePointerInstantiatorElementsCount>();
  // Without a container the value is an empty string, not "0".
  EXPECT_EQ(count.GetValue(), "");
  auto& rows = Add<ImageFilePointerInstantiator>();
  count.instantiatorContainer = &rows;
  const auto picture = std::make_shared<GlobalImageFilePointer>("", "a.png");
  // The null entry gets no row, so three entries count as 2.
  rows.CreateInstances({picture, nullptr, picture}, &Add<Row>(), rows.object.Get());
  EXPECT_EQ(count.GetValue(), "2");
}

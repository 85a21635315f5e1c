// Files as a failing disk, a broken download or another program may leave them.
#include <fstream>
#include <gtest/gtest.h>
#include <random>

#include "app/start.h"
#include "body/model/body_model.h"
#include "collections/groups/selection_group.h"
#include "collections/store/stored_records.h"
#include "content/pointers/file_pointers.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/media/video_decoder.h"
#include "engine/render/texture.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_data.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "kit/core/server_reply.h"
#include "points/text_pages.h"
#include "services/catalogue/app_data.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"
#include "utilities/system/compression.h"
#include "utilities/text/text.h"

namespace {

// Harms the bytes in one of four ways chosen by the generator: cut off, a stretch zeroed, a
// stretch overwritten by another, or single bytes changed. The bytes must not be empty, because
// their size is used as a divisor. The result may be empty, or even unchanged when the length
// comes out as 0.
std::string Damage(std::string bytes, std::mt19937& random) {
  const size_t place = random() % bytes.size(), other = random() % bytes.size();
  // Measured from the later of the two places so that both stretches end within the bytes. With
  // 1000 bytes and places 950 and 200, the length is at most 50.
  const size_t length = std::min<size_t>(random() % 100, bytes.size() - std::max(place, other));
  switch (random() % 4) {
    case 0:
      return bytes.substr(0, place);
    case 1:
      return bytes.replace(place, length, length, '\0');
    case 2:
      // Source and target have the same length, so the size stays as it was and only the content
      // is wrong.
      return bytes.replace(place, length, bytes.substr(other, length));
    default:
      for (size_t i = 0; i < 5; ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
      return bytes;
  }
}

std::string Shipped(const std::string& path) { return Files::ReadBytes(DataFolder() + "/" + path); }

// Jumps once and then only moves forwards, up to the very end. A picture is drawn only when the
// decoder reports that it has moved on to one.
void PlayThrough(const std::string& path) {
  VideoDecoder video(Files::ReadBytes(path));
  Texture picture(video.Width(), video.Height());
  video.Seek(0.5);
  for (const double seconds : {0.5, 1.5, video.Length()}) {
    if (video.MoveOnTo(seconds)) video.Draw(picture);
  }
}

constexpr const char* view =
    R"({"position":[0,84.2,-3.2],"rotation":[0,0,0],"frustum":[98.7,227.3],"distance":0})";
// Each VIEW stands for the text above and is filled in before use. The lower-case keys "view" and
// "views" are not touched by that.
constexpr const char* bodyTable =
    R"({"body":{"front":VIEW},"regions":[{"key":"leg","views":{"front":VIEW}}],
    "parts":[{"name":"ST_36_L_","key":"ST_36","category":"ST_points","tag":"acupoint",
    "regions":["leg"],"view":VIEW,"position":[9,40,2],"normal":[0,0,1]}]})";

// "sound" holds the undamaged bytes, whatever the kind of file. "name" is a path below the scratch
// folder, and it has to match what "read" looks for when that ignores the path it is given.
struct FileKind {
  const char* name;
  std::string sound;
  std::function<void(const std::string& path)> read;
};

struct DamagedFiles : testing::Test {
  void SetUp() override {
    // Folders and assets both point to the scratch folder, so the readers that go by a name, like
    // those of the scene and the body table, find the damaged file there.
    folders = Folders::Below(scratch.path);
    Assets::SetFolder(scratch.path);
  }
  void TearDown() override {
    Engine::Stop();
    ResetSystem();
  }

  std::string Archive() const {
    // The long run of one letter packs well, while the short text brings letters of more than one
    // byte.
    Files::Write(scratch / "folder/a.txt", std::string(3000, 'a'));
    Files::Write(scratch / "folder/b.txt", "Zúsānlǐ");
    return CompressionUtilities::PackFolders({scratch / "folder"}, scratch / "folder");
  }

  ScratchFolder scratch;
};

}  // namespace

// Each is read as far as it makes sense, or refused with an Error.
TEST_F(DamagedFiles, AreReadOrRefused) {
  AddAppClasses();
  Texture texture(40, 30);
  // Only the lowest 8 bits are kept, so byte 20 becomes 400 - 256 = 144. The uneven pattern gives
  // the encoders something to store, which an even area would not.
  for (size_t i = 0; i < texture.Pixels().size(); ++i) texture.Pixels()[i] = i * i;
  const std::string point = "content/data/selectionData/v1/en/ST_points/ST_36/";
  const FileKind kinds[] = {
      {"picture.png", Pictures::ToPng(texture), [](auto& path) { Pictures::Read(path); }},
      {"picture.jpg", Pictures::ToJpeg(texture, 80), [](auto& path) { Pictures::Read(path); }},
      {"sound.mp3", Shipped(point + "_files/pronunciation.mp3"),
       [](auto& path) { SoundClip::Read(path); }},
      {"video.mp4", Files::ReadBytes(ProjectFolder() + "/tests/engine/data/steps.mp4"),
       PlayThrough},
      {"archive.zip", Archive(),
       [&](auto& path) {
         CompressionUtilities::DecompressZipToFolder(path, scratch / "unpacked");
       }},
      {"scenes/Loading.json", Shipped("assets/scenes/Loading.json"),
       [](auto&) { SceneBuilder::OfScene("Loading").Step(1e9); }},
      {"body/parts.json", ReplaceAll(bodyTable, "VIEW", view),
       [](auto&) { BodyTable::Load("parts"); }},
      {"list.json", Shipped(point + "main_pointerlist.json"),
       [](auto& path) {
         // A list that could be read is also changed afterwards, since damage may show only when
         // its entries are used.
         SelectionObjectFilePointerList list(Files::ReadText(path));
         list.AddOrUpdateTextPointer(std::make_shared<GlobalTextFilePointer>("main", "", "a"),
                                     true);
         list.RemoveAudioPointer("", "b");
       }},
      {"main.txt", Shipped(point + "_files/main.txt"),
       [](auto& path) {
         // Both readers get the same text, but the second one is reached only if the first did not
         // refuse it.
         const std::string text = Files::ReadText(path);
         PointTechniqueData technique(text);
         PointLocationData location(text);
       }},
      {"reply.json",
       R"({"succes":true,"payload":"[{\"appID\":\"a\",\"appData\":{\"appID\":\"a\"}}]"})",
       [](auto& path) {
         // The payload is JSON written as a text within JSON, so damage can strike the outer reply
         // or the records inside it.
         const PHPRequestResult reply(Files::ReadText(path));
         JsonUtilities::FromJson<AppDataCollection>(JsonUtilities::FixJsonArray(reply.payload));
       }},
  };
  const LogRecorder log;
  for (const auto& kind : kinds) {
    // Every kind starts from the same seed. A failure can therefore be repeated from its number,
    // and adding a kind does not change the damage done to the others.
    std::mt19937 random(1);
    const std::string path = scratch / kind.name;
    Files::Write(path, kind.sound);
    // The whole file comes first, or a reader that refuses everything would pass.
    EXPECT_NO_THROW(kind.read(path)) << kind.name;
    for (int i = 0; i < 100; ++i) {
      // The stream is a temporary that closes at the end of this statement, so the bytes are on
      // disk before they are read.
      std::ofstream(path) << Damage(kind.sound, random);
      try {
        kind.read(path);
      } catch (const Error&) {
      } catch (const std::exception& error) {
        // Reported without leaving the loop, so one run shows every damage that ends in another
        // exception than Error.
        ADD_FAILURE() << kind.name << " " << i << ": " << error.what();
      }
    }
  }
}

// The next save must not replace what could not be read.
TEST_F(DamagedFiles, OfTheUserAreKept) {
  const std::string text = R"({"categories":[],"uncategorized":"Zúsānlǐ"})";
  const std::string settings = folders.preferences + "/preferences.json";
  const std::string groups = scratch / "groups.json";
  const LogRecorder log;
  // The object is closed by its last character alone, so every one of these beginnings is
  // incomplete. Some cuts also fall inside the two-byte letters ú, ā and ǐ.
  for (size_t size = 1; size < text.size(); ++size) {
    const std::string half = text.substr(0, size);
    Files::Write(settings, half);
    Preferences::Reload();
    // Gives the save something new to write over the damaged settings.
    Preferences::SetText("language", "English(en)");
    Preferences::Save();
    EXPECT_EQ(Files::ReadBytes(settings + ".damaged"), half);
    Files::Write(groups, half);
    // Broken preferences are passed over without an exception, while broken groups are refused; in
    // both cases the bytes have to survive beside the file.
    EXPECT_THROW(ReadStoredRecords<SelectionGroups>({groups, "yourGroups"}), Error);
    EXPECT_EQ(Files::ReadBytes(groups + ".damaged"), half);
    // Removed so that the next round can't be satisfied by a copy from this one.
    Files::Delete(settings + ".damaged");
    Files::Delete(groups + ".damaged");
  }
}

// Pages whose files only a server has, and what else may come in their place.
#include <filesystem>
#include <gmock/gmock.h>

#include "content/transfer/shipped_files.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "tests/support/running_app_with_server.h"
#include "utilities/data/json.h"

using testing::HasSubstr;

namespace {

// Begins and ends with a slash, as it is appended directly to the folders below.
const std::string pointFiles = "/data/selectionData/v1/en/ST_points/ST_36/";

struct ServedPages : RunningAppWithServer {
  // The app comes without the files of ST 36.
  void SetUp() override {
    const std::string shipped = folders.shipped, served = server.folder + "/public/app";
    // From here on the app's content is a copy in the scratch folder, so that moving files away
    // does not touch the real one.
    folders.shipped = scratch / "shipped";
    std::filesystem::copy(shipped, folders.shipped, std::filesystem::copy_options::recursive);
    std::filesystem::create_directories(served + pointFiles + "..");
    std::filesystem::rename(folders.shipped + pointFiles, served + pointFiles);
    // The list of shipped files is made anew after the move and before the start, or it would
    // still name those of ST 36.
    StreamingAssetFilesManager().CreateFileListFile();
    Start();
  }
};

TEST_F(ServedPages, ShowWhatWasAskedForAsSoonAsTheServerHasItAgain) {
  mayLogErrors = true;
  const std::string folder = server.folder + "/public/app" + pointFiles;
  const std::string list = folder + "main_pointerlist.json";
  // The path of the point's text stands in its list, relative to the folder of this version.
  const std::string text =
      server.folder + "/public/app/data/selectionData/v1/" +
      Json::parse(Files::ReadText(list))["textFilePointers"][0]["filePath"].get<std::string>();
  Select("LI_4");
  Tap("Interface/SelectionBar/Title/Details");
  // Five answers that arrive but are not the file: a page instead of the list, JSON without a
  // list, a list without the right text, and two notes in place of the text.
  for (const auto& [file, note] : std::vector<std::pair<std::string, std::string>>{
           {list, "<!DOCTYPE html><html><body>Please sign in</body></html>"},
           {list, R"({"message": "Back soon"})"},
           {list, R"({"textFilePointers": [{"ID": "other", "filePath": "en/other.txt"}]})"},
           {text, "\n<HTML><!-- -- --><body>Back soon</body></HTML>"},
           {text, "Back soon"}}) {
    SCOPED_TRACE(note);
    const std::string sound = Files::ReadText(file);
    Files::Write(file, note);
    Select("ST_36");
    EXPECT_THAT(Text("Interface/Panel"), HasSubstr("Try again"));
    Files::Write(file, sound);
    TapText("Try again");
    EXPECT_THAT(Text("Interface/Panel"), HasSubstr("Zúsānlǐ"));
    Select("LI_4");
    // Whatever was fetched has to go, and another point be selected, so that the next round asks
    // the server again.
    Files::Delete(folders.persistent + "/data/selectionData");
  }
}

}  // namespace

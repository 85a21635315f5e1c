/*
 * Builds a small catalogue in memory and puts it, with the files it names, where the app will look
 * for them. App fills in what the entries have in common, and Shipped reads the pictures and the
 * film from the app's own content. Publish takes any catalogue but writes the same sample files
 * each time. Both steps read global paths, so folders have to be set up first.
 */
#include "tests/support/sample_catalogue.h"

#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "utilities/data/json.h"

namespace {

AppDataCollection App(const std::string& id, const std::string& name) {
  return {.appID = id,
          .appData = {.appID = id,
                      .appName = name,
                      .appleAppID = "1" + id,
                      .appServerPath = PathManager::Get().appServerPath,
                      .supportedPlatforms = R"(["iOS", "Android"])",
                      .isVisible = true}};
}

std::string Shipped(const std::string& path) {
  return Files::ReadBytes(folders.shipped + "/data/selectionData/v1/en/" + path);
}

}  // namespace

std::vector<AppDataCollection> SampleCatalogue() {
  auto herbs = App("herbs", "Herbs");
  // " EN" has a space and capitals, so it equals "en" only after trimming and lowering.
  herbs.appData.supportedLanguages = R"([" EN", "de", "fr"])";
  // The screenshots name near.jpg twice: three entries, two different files.
  herbs.appData.content = {.icon = "near_thumbnail.jpg",
                           .trailer = "film.mp4",
                           .screenshots = R"(["near.jpg", "wide.jpg", "near.jpg"])",
                           .description = "Three hundred herbs and the formulas made of them.",
                           .website = "https://herbs.example.org"};
  auto own = App("acupuncture-viewer", "Acupuncture Viewer");
  own.appData.content.icon = "wide_thumbnail.jpg";
  // The list's order isn't that of sortOrder: 3 comes first, then an empty entry, then 1.
  own.tutorials = {AppTutorial{.title = "Finding a point",
                               .description = "By its name, its code or its place on the body",
                               .videoPath = "film.mp4",
                               .previewImage = "wide.jpg",
                               .sortOrder = 3},
                   std::nullopt,
                   AppTutorial{.title = "Taking a quiz", .videoPath = "film.mp4", .sortOrder = 1}};
  auto hidden = App("hidden", "Hidden"), unsold = App("unsold", "Unsold");
  hidden.appData.isVisible = false;
  unsold.appData.appleAppID.clear();
  return {herbs, own, hidden, unsold, App("pulse", "Pulse <b>")};
}

void Publish(const LocalServer& server, const std::vector<AppDataCollection>& catalogue) {
  Files::Write(server.folder + "/public/catalogue.json", WriteJson(catalogue));
  // "near" is read from location_near.jpg and served as app/near.jpg.
  for (const std::string name : {"near", "near_thumbnail", "wide", "wide_thumbnail"}) {
    Files::Write(server.folder + "/public/app/" + name + ".jpg",
                 Shipped("ST_points/ST_36/_files/location_" + name + ".jpg"));
  }
  // Each app has a folder named after its id, so the same film is written twice.
  for (const std::string app : {"herbs", "acupuncture-viewer"}) {
    Files::Write(folders.persistent + "/" + app + "/film.mp4",
                 Shipped("DU_line/DU/_files/points.mp4"));
  }
}

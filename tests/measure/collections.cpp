// What 2,000 notes and 200 saved views cost at the start and in the searches.
#include <fstream>
#include <set>

#include "body/selection/selection_manager.h"
#include "collections/notes/note_manager.h"
#include "collections/views/game_state_manager.h"
#include "tests/measure/measuring.h"
#include "tests/tours/driver/tour.h"

namespace measuring {
namespace {

// The search for "e legs" relies on this text, which has it in "the legs feel heavy".
const std::string words =
    "Try together with SP 6 for tired legs. Start with the stick for ten minutes, and ask how warm "
    "the foot feels. Good after long walks, when the legs feel heavy. Zúsānlǐ 足三里 ";

// Without waiting for the disk after each file, as the app does.
void Put(const std::string& path, const std::string& content) {
  Files::CreateFolders(path.substr(0, path.rfind('/')));
  std::ofstream(path) << content;
}

// Writes up to six notes for each object, one for each category from 0 to 5, until there are
// enough: 2,000 need at least 334 objects. If the objects run out first, there are fewer.
void WriteNotes(size_t count) {
  std::set<std::string> written;
  for (const auto& point : SelectionManager::Get().allSelectionObjects) {
    for (int page = 0; page < 6 && written.size() < count; ++page) {
      const Note note(*point, words + point->completeCleanName, static_cast<NoteCategory>(page));
      // A note whose id has been used already is neither written nor counted, so the set's size is
      // the number of files.
      if (written.insert(note.id).second) Put(note.GetFullFilePath(), note.ToJson());
    }
  }
}

// They have the thumbnail of a real one, and no data: those are read only when a view is loaded.
void WriteViews(tours::Tour& tour, int count) {
  GameStateManager& manager = GameStateManager::Get();
  // The first view is saved through the interface, since that makes a real thumbnail to copy.
  tour.Run(R"([tap: Interface/TopBar/Menu/Button, wait: 0.5, tap: Interface/SideMenu/Tabs/Views,
    wait: 0.5, tap: {text: Save this view}, wait: 0.5, type: Body, key: Tab, type: Front,
    tap: {text: Save}, wait: 1])");
  const auto real = manager.categorizedGameStatePointers->GetAllItems().at(0);
  const std::string thumbnail =
      Files::ReadBytes(real->GetLocalPointerFilePath(real->metadata->thumbnailPath));
  // Begins at 1 because the view saved above counts too: 200 means that one and 199 copies.
  for (int i = 1; i < count; ++i) {
    const std::string name = std::to_string(i);
    const auto view =
        std::make_shared<GameStateFilePointer>(name, name + "/metadata.json", name + "/data.json");
    GameStateMetaData metadata = manager.NewMetadata(name, DateTime::Now());
    metadata.title = "Lesson " + name;
    metadata.fileDescriptionMetadata.description_long = words;
    Put(view->GetLocalPointerFilePath(view->metadataFilePath), metadata.ToJson(true));
    Put(view->GetLocalPointerFilePath(metadata.thumbnailPath), thumbnail);
    // The first digit chooses the category, so 17 goes to "Week 1" with 1, 10 to 19 and 100 to
    // 199. That one gets 111 views and the weeks 2 to 9 get 11 each.
    manager.categorizedGameStatePointers->AddItemToCategory("Week " + name.substr(0, 1), view,
                                                            true);
  }
  // Saved once, after all the views are in the list, rather than after each.
  manager.SaveCategorizedGameStateList();
}

double LongestKey(tours::Tour& tour, const std::string& field, const std::string& text) {
  tour.Run("[wait: 0.6, tap: " + field + "]");
  // Set back after the tap, so that only the work caused by typing counts. The result is the
  // slowest moment of the whole text, not an average.
  tour.longestWork = 0;
  tour.Run("[type: " + text + "]");
  return tour.longestWork;
}

void MeasureCollections() {
  tours::Tour tour({});  // in a large window, where thumbnails are the largest
  tour.Run("[wait: ready, wait: 0.5]");
  WriteNotes(2000);
  WriteViews(tour, 200);
  // The app is running already, so this initializes the managers a second time, now with the new
  // files on the disk.
  Report("the start with 2,000 notes, ms more",
         TimeOf([] { NoteManager::Get().Initialize().Value(); }));
  Report("the start with 200 views, ms more",
         TimeOf([] { GameStateManager::Get().Initialize().Value(); }));

  const std::string search = "Interface/SideMenu/Pages/Search/Main/";
  // The searches are measured in an app that has started with the notes and views in place.
  tour.Run("[restart: , wait: ready, wait: 0.5, tap: Interface/TopBar/Menu/Button, wait: 0.5]");
  // The first text is the label that is tapped to choose where to search, so it must match the
  // interface word for word. The second is what is typed.
  for (const auto& [place, text] : {std::pair<std::string, std::string>{"All points", "san"},
                                    {"Indications", "ea pain"},
                                    {"My notes", "e legs"}}) {
    tour.Run("[tap: " + search + "Place, wait: 0.3, tap: {text: " + place + "}]");
    Report("a key in the search, " + place + ", ms",
           LongestKey(tour, search + "Search/Field", text));
  }
  tour.Run("[tap: Interface/SideMenu/Tabs/Views]");
  // Eleven of the titles contain this text, apart from the capital: Lesson 17 and Lesson 170 to
  // 179.
  Report("a key in the search of 200 views, ms",
         LongestKey(tour, "Interface/SideMenu/Pages/Views/Search/Field", "lesson 17"));
}

// The constructor enters the function in the table of measurements before main runs, and main
// finds it there by this name.
const Measurement measurement("collections", MeasureCollections);

}  // namespace
}  // namespace measuring

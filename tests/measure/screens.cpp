// Visits the screens ten times over: memory must not grow, and a screen at rest must not be drawn.
#include <iostream>

#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "tests/measure/measuring.h"
#include "tests/tours/driver/tour.h"

namespace measuring {
namespace {

// Each script leads from the screen before it to the next.
std::vector<std::string> Round() {
  std::vector<std::string> scripts{"tap: Interface/TopBar/Search", "key: Escape", "select: ST_36",
                                   "tap: Interface/SelectionBar/Title/Details"};
  for (const std::string name :
       {"Location", "Technique", "Functions", "Indications", "Groups", "Community", "Overview"}) {
    const std::string tab = "Interface/Panel/PointTabs/Content/" + name;
    scripts.push_back("scroll-to: " + tab + ", tap: " + tab);
  }
  scripts.insert(scripts.end(),
                 {"select: ST", "tap: Interface/Panel/MeridianTabs/Content/Course",
                  "tap: Interface/SelectionBar/Title/Close", "tap: Interface/TopBar/Menu/Button"});
  for (const std::string name : {"Quiz", "Views", "Profile", "Settings", "Help"}) {
    scripts.push_back("tap: Interface/SideMenu/Tabs/" + name);
  }
  scripts.insert(scripts.end(), {"tap: Interface/SideMenu/Exit",
                                 "tap: Interface/ViewPill/Buttons/Draw", "key: Escape"});
  return scripts;
}

void MeasureScreens() {
  tours::Tour tour({.size = {1180, 760}});
  tour.Run("[server: on, wait: ready, sign-in: mei@example.org, wait: 1]");
  int restless = 0;
  for (int round = 1; round <= 10; ++round) {
    for (const std::string& script : Round()) {
      tour.Run("[" + script + ", wait: 1.5]");
      Engine::Draw(tour.window);
      if (round > 1) continue;
      tour.Frames(9);  // a caret blinks for ten seconds
      const auto changes = pictureChanges;
      tour.Frames(2);
      if (pictureChanges == changes) continue;
      ++restless;
      std::cerr << "drawn at rest after " << script << '\n';
    }
    if (round == 2) Report("memory after two rounds of the screens, MB", MemoryInUse());
  }
  Report("memory after ten rounds, MB", MemoryInUse());
  Report("screens that are drawn at rest", restless);
}

const Measurement measurement("screens", MeasureScreens);

}  // namespace
}  // namespace measuring

// Popups, notices, loading screens and page states as the app ships them, on phones, tablets and
// desktops, in both themes and all languages: nothing is cut off or outside the window.
#include <gmock/gmock.h>
#include <set>

#include "app/start.h"
#include "content/transfer/shipped_files.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "engine/ui/scroll_view.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/notifications.h"
#include "interface/screen/color_themes.h"
#include "localization/localization_manager.h"
#include "tests/support/frames.h"
#include "tests/support/picture_test.h"
#include "tests/support/places.h"
#include "utilities/text/translation.h"

namespace {

// Opens each kind of popup, loading screen and page state in several windows, draws it and
// measures its labels. For each look, Start() builds a fresh scene with the shipped templates, the
// test opens one popup in it, and Check() lets it settle, draws it and compares each label with
// its own height and the window. Start() has to come before each popup, since Check() looks at all
// labels in the world. A separate test compares the colour roles of each theme with the manager's
// list.
struct Look {
  std::string theme, language;
  int width, height;
};
// Four looks cover both themes, three languages and four windows, where all combinations would be
// 24. The widths differ, and Check() relies on that for the names of its pictures.
const std::vector<Look> looks{{"light", "English(en)", 400, 800},
                              {"dark", "German(de)", 348, 640},
                              {"dark", "Chinese Simplified(zh-CN)", 1180, 760},
                              {"light", "German(de)", 800, 400}};

struct PopupPictures : PictureTest {
  void SetUp() override {
    PictureTest::SetUp();
    AddAppClasses();
    // Set before the manager is initialized, so that it starts out with the shipped content.
    folders.shipped = DataFolder() + "/content";
    Await(StreamingAssetFilesManager::Get().Initialize());
  }

  // An empty scene with everything that popups need.
  SceneObject& Start(const Look& look) {
    // Removes the popup and managers of the look before, whose labels would otherwise be measured
    // again.
    world.Clear();
    UIColorManager::Get().SetTheme(look.theme);
    // Awaited before anything is built, because the tests call Translate() right after Start() and
    // need this language.
    Await(LocalizationManager::Get().LoadLanguage(look.language));
    SceneObject& canvas = PictureTest::Start(look.width, look.height);
    SceneObject& area = SceneObject::Create("Area", &canvas);
    // Anchors in opposite corners and no extra size make the area as large as the canvas, whatever
    // the window.
    area.GetRect()->SetAnchorMin({0, 0});
    area.GetRect()->SetAnchorMax({1, 1});
    area.GetRect()->SetSizeDelta({0, 0});
    auto& manager = area.Add<NotificationManager>();
    manager.defaultStringNotification = Template<StringNotificationPopup>("question");
    manager.deleteNotification = Template<StringNotificationPopup>("delete-question");
    manager.quickNotification = Template<QuickNotificationPopup>("notice");
    area.Add<LoadingScreenManager>().defaultStringLoadingScreen =
        Template<StringLoadingScreen>("loading-screen");
    return canvas;
  }
  template <class T>
  static T* Template(const std::string& name) {
    return Assets::Find<SceneObject>("template:" + name)->Get<T>();
  }

  void Check(const std::string& name, const Look& look) {
    SCOPED_TRACE(name + " " + look.language);
    // 20 steps of 0.05 seconds make one second, in which an opening popup can come to rest.
    StepFrames(20, 0.05);
    Draw(name + "-" + look.theme + "-" + std::to_string(look.width));
    for (const Label* label : world.GetAll<Label>(false)) {
      const RectTransform& rect = label->GetRect();
      if (label->Text().empty()) continue;
      // Half a unit is allowed for rounding: a label 39.6 high whose text needs 40 passes, one of
      // 39.4 fails.
      EXPECT_GE(rect.Height() + 0.5f, label->PreferredHeight()) << label->Text();
      // A label in a scroll view may rightly lie outside the window until it is scrolled to, so
      // the view has to fit in its place.
      const auto* view = label->object->GetAbove<ScrollView>();
      const auto corners = (view ? *view->object->GetRect() : rect).WorldCorners();
      EXPECT_TRUE(corners[0].x >= 0 && corners[0].y >= 0 &&
                  corners[2].x <= static_cast<float>(screen.width) &&
                  corners[2].y <= static_cast<float>(screen.height))
          << label->Text();
    }
  }
};

}  // namespace

TEST_F(PopupPictures, FitEveryWindowInEveryLanguage) {
  // Asks for the instance each time, since every Start() clears the world and adds a new manager;
  // a pointer kept from before would point to a destroyed one.
  const auto manager = [] { return NotificationManager::Instance(); };
  for (const Look& look : looks) {
    Start(look);
    manager()->deleteNotification->Open("Delete this group? The group Tired legs will be removed.",
                                        {"Delete", PopupButtons::Cancel()});
    Check("question", look);

    Start(look);
    manager()->defaultStringNotification->Open(
        Translate("sureResetScene"),
        {PopupButtons::Yes(), PopupButtons::RemindMeLater(), PopupButtons::DontAskAgain()});
    Check("choices", look);

    Start(look);
    std::string text = Translate("ErrorOcuredCouldNOtLoadDataTryAgain") + " ";
    // Each pass doubles the text, so five passes make 32 copies, more than a small window can hold
    // without scrolling.
    for (int i = 0; i < 5; ++i) text += text;
    manager()->defaultStringNotification->Open(text, {PopupButtons::Ok()});
    Check("long", look);

    Start(look);
    manager()->quickNotification->Open(Translate("checkConnection"));
    Check("notice", look);

    Start(look);
    // Kept in a variable because the progress is reported through its value, after half a second
    // of steps for the screen to open.
    const auto cover = LoadingScreenManager::Cover(Translate("loadingResettingScene"));
    StepFrames(10, 0.05);
    cover.Value()->Report(0.64f);
    Check("loading", look);

    for (const std::string state : {"page-loading", "page-empty", "page-error"}) {
      SceneObject::Copy(*Assets::Find<SceneObject>("template:" + state), &Start(look));
      Check(state, look);
    }
  }
}

TEST_F(PopupPictures, EveryThemeHasEveryRoleOfColours) {
  const auto& manager = UIColorManager::Get();
  for (const auto& theme : manager.themes) {
    std::set<std::string> missing, own;
    for (const UIColor& role : theme->themeUIColors) own.insert(role.colorAsset->name);
    for (const UIColor& role : manager.uiColors) {
      // Each role found is struck from the theme's own, so what remains there is unknown to the
      // manager. With a and b in the manager and b and c in the theme, a is missing and c is left
      // over. A role that the manager listed twice would count as missing the second time.
      if (own.erase(role.colorAsset->name) == 0) missing.insert(role.colorAsset->name);
    }
    EXPECT_THAT(missing, testing::IsEmpty()) << theme->name;
    EXPECT_THAT(own, testing::IsEmpty()) << theme->name << " has what the manager doesn't list";
  }
}

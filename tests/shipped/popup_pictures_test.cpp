// Popups, notices, loading screens and page states as the app ships them, on a phone and on a
// desktop, in both themes.
#include "app/start.h"
#include "content/streaming_asset_files_manager.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "interface/color_themes.h"
#include "interface/loading_screens.h"
#include "interface/notifications.h"
#include "localization/localization_manager.h"
#include "tests/engine/gallery.h"
#include "utilities/translation.h"

namespace {

struct Look {
  std::string theme, language;
  int width, height;
  std::string Name() const {
    return theme + "-" + std::to_string(width) + "x" + std::to_string(height);
  }
};
const std::vector<Look> looks{{"light", "English(en)", 400, 800},
                              {"dark", "German(de)", 348, 640},
                              {"dark", "Chinese Simplified(zh-CN)", 1180, 760},
                              {"light", "German(de)", 800, 400}};

struct PopupPictures : PictureTest {
  void SetUp() override {
    PictureTest::SetUp();
    AddAppClasses();
    folders.shipped = DATA_FOLDER "/content";
    const auto files = StreamingAssetFilesManager::Instance()->Initialize();
    while (!files.IsDone()) world.Step(0.1);
  }
  void TearDown() override {
    PictureTest::TearDown();
    ResetSystem();
  }

  // The canvas of a scene with everything that popups need.
  SceneObject& Start(const Look& look) {
    world.Clear();
    UIColorManager::Instance()->SetTheme(look.theme);
    const auto load = LocalizationManager::Instance()->LoadLanguage(look.language);
    while (!load.IsDone()) world.Step(0.1);
    SceneObject& canvas = PictureTest::Start(look.width, look.height);
    SceneObject& notices = SceneObject::Create("Notices", &canvas);
    notices.GetRect()->SetAnchorMin({0, 0});
    notices.GetRect()->SetAnchorMax({1, 1});
    notices.GetRect()->SetSizeDelta({0, 0});
    auto& manager = notices.Add<NotificationManager>();
    manager.defaultStringNotification = Template<StringNotificationPopup>("question");
    manager.deleteNotification = Template<StringNotificationPopup>("delete-question");
    manager.quickNotification = Template<QuickNotificationPopup>("notice");
    notices.Add<LoadingScreenManager>().defaultStringLoadingScreen =
        Template<StringLoadingScreen>("loading-screen");
    return canvas;
  }
  template <class T>
  static T* Template(const std::string& name) {
    return Assets::Find<SceneObject>("template:" + name)->Get<T>();
  }
  static void Steps(int count) {
    for (int i = 0; i < count; ++i) {
      world.Step(0.05);
      Layout::Run();
    }
  }
  void Picture(const std::string& name, const Look& look) {
    Steps(10);
    Draw(name + "-" + look.Name());
  }
};

}  // namespace

TEST_F(PopupPictures, AllLooks) {
  for (const Look& look : looks) {
    Start(look);
    auto& manager = *NotificationManager::Instance();
    manager.deleteNotification->Open("Delete this group? The group Tired legs will be removed.",
                                     {"Delete", PopupButtons::Cancel()});
    Picture("question", look);
    Start(look);
    NotificationManager::Instance()->defaultStringNotification->Open(
        Translate("sureResetScene"),
        {Translate("yesSure"), Translate("maybeLater"), PopupButtons::DontAskAgain()});
    Picture("choices", look);
    Start(look);
    std::string text = Translate("ErrorOcuredCouldNOtLoadDataTryAgain");
    for (int i = 0; i < 5; ++i) text += text;
    NotificationManager::Instance()->defaultStringNotification->Open(text, {PopupButtons::Ok()});
    Picture("long", look);
    Start(look);
    NotificationManager::Instance()->quickNotification->Open("Added to favourites");
    Picture("notice", look);
    Start(look);
    NotificationManager::Instance()->quickNotification->Open(
        Translate("checkConnection") + Translate("checkConnection"), "Saved");
    Picture("notice-long", look);
    Start(look);
    const auto cover = LoadingScreenManager::Cover("Loading the model");
    Steps(10);
    cover.Value()->Report(0.64f);
    Picture("loading", look);
    for (const std::string state : {"page-loading", "page-empty", "page-error"}) {
      SceneObject& canvas = Start(look);
      SceneObject::Copy(*Assets::Find<SceneObject>("template:" + state), &canvas);
      Picture(state, look);
    }
  }
}

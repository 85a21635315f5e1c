/*
 * Checks that settings act on the app, are stored, and come back at the next start. A fixture
 * holds a settings manager, the tests add settings to it, and Start() plays an app start in which
 * the manager applies the stored choice or else a default. Tests change the affected values by
 * hand between Set() and Start(), so that a restored value can only come from the preferences. The
 * later tests cover failures, the marker of the active choice and the components that connect
 * settings to a scene.
 */
#include "body/camera/navigation.h"
#include "engine/core/errors.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/preferences.h"
#include "interface/popups/notifications.h"
#include "interface/screen/color_themes.h"
#include "interface/screen/gui_scale.h"
#include "settings/camera_settings.h"
#include "settings/graphics_settings.h"
#include "settings/interface_settings.h"
#include "tests/support/kit_test.h"
#include "utilities/scene/rendering.h"

namespace {

struct Settings : KitTest {
  Settings() { manager = &AddManager<SettingsManager>(); }
  ~Settings() override {
    // Settings write into global state, which outlives the fixture and would reach the next test.
    graphicsSettings = {};
    ResetSystem();
  }
  template <class T>
  T& AddSetting() {
    const auto setting = std::make_shared<T>();
    // The key counts up with the list (value:0, value:1), so a second setting does not replace the
    // first. Assets gets the shared pointer, while the manager gets the bare one.
    Assets::Put("value:" + std::to_string(manager->settings.size()), setting);
    manager->settings.emplace_back(setting.get());
    return *setting;
  }
  void Start() const { manager->Initialize().Value(); }

  SettingsManager* manager = nullptr;
};

std::string NameOf(const Setting& setting) { return ClassName(typeid(setting)); }

// Derives from the frame rate setting so that it uses the same preference key, "fpsSetting". The
// test can then look whether that key was written.
struct Broken : SetFPSSetting {
  void Apply() override { throw Error("broken"); }
};

}  // namespace

TEST_F(Settings, TheLastChoiceComesBackAndElseTheDefault) {
  auto& slow = AddSetting<SetFPSSetting>();
  auto& fast = AddSetting<SetFPSSetting>();
  slow.setToFPS = 30;
  slow.isDefaultAndroid = true;
  fast.setToFPS = 90;
  fast.isDefaultWindows = true;

  // Nothing is stored yet, so the default for the platform is applied: 90.
  Start();
  EXPECT_TRUE(fast.GetCurrentState()) << "an unknown desktop takes the defaults of Windows";
  device.platform = "Android";
  // The default of Android, 30, can win here because applying the Windows default above did not
  // store it as a choice.
  Start();
  EXPECT_TRUE(slow.GetCurrentState());
  fast.Set();
  // 60 belongs to neither setting. The 90 that follows must therefore come from the stored choice,
  // which also wins over Android's default of 30.
  application.targetFrameRate = 60;
  Start();
  EXPECT_EQ(application.targetFrameRate, 90);
  // A stored 45 matches neither 30 nor 90. The frame rate stays at 60, so the default does not
  // step in either.
  Preferences::SetInt("fpsSetting", 45);
  application.targetFrameRate = 60;
  Start();
  EXPECT_EQ(application.targetFrameRate, 60) << "no choice has the stored value";
}

TEST_F(Settings, EachKindActsOnItsPartAndKnowsWhetherItIsInForce) {
  // The settings below need something to act on: a light, a silhouette target, the interface scale
  // and a theme with the name the setting asks for.
  auto& light = Add<Light>();
  auto& silhouette = Add<SilhouetteSettingTarget>();
  auto& size = AddSetting<SetUISizeSetting>();
  auto& theme = AddSetting<SetColorThemeSetting>();
  auto& shadows = AddSetting<SetShadowSettingPipeline>();
  size.UISizeMultiplier = 1.11f;
  theme.colorThemeToLoad = "dark";
  shadows.lightShadows = 2;
  AddSetting<SetAmbientOcclusionSetting>().enable = false;
  AddSetting<SetAntiAliasingSetting>().setToAliasing = 1;
  AddSetting<SetShadowSetting>().shadowResolution = 3;
  AddSetting<TextureQualitySetting>().globalTextureMipmapLimit = 2;
  AddSetting<SilhouetteSetting>().silhouetteOn = false;

  auto& scale = Add<DynamicGUIScale>();
  auto& themes = AddManager<UIColorManager>();
  const auto dark = std::make_shared<UIColorTheme>();
  dark->name = "dark";
  themes.themes = {dark.get()};

  // Each setting must first be out of force, or the check after Set() would pass without it having
  // done anything.
  for (const auto& setting : manager->settings) {
    EXPECT_FALSE(setting->GetCurrentState()) << NameOf(*setting);
    setting->Set();
    EXPECT_TRUE(setting->GetCurrentState()) << NameOf(*setting);
  }
  EXPECT_EQ(light.shadowType, 2);
  EXPECT_EQ(graphicsSettings.samples, 1);
  EXPECT_FALSE(silhouette.object->IsActive());

  // The next start finds all of it again.
  graphicsSettings = {};
  // The effects are taken back by hand and the preferences stay as they are.
  light.shadowType = 0;
  scale.multiplier = 1;
  themes.currentTheme = nullptr;
  silhouette.SetState(true);
  RendererUtilities::GetRendererFeature("Occlusion")->isActive = true;
  Start();
  for (const auto& setting : manager->settings) {
    EXPECT_TRUE(setting->GetCurrentState()) << NameOf(*setting);
  }
  // The feature is looked up by name and not created by this test, so it is switched on again for
  // whoever uses it next.
  RendererUtilities::GetRendererFeature("Occlusion")->isActive = true;
}

TEST_F(Settings, OfTheCameraActOnTheSceneThatHasOne) {
  auto& speed = AddSetting<CameraRotationSpeedSetting>();
  auto& reversed = AddSetting<ScrolldirectionSetting>();
  auto& undo = AddSetting<SetCamNavigationUndosSetting>();
  speed.rotationSpeed = 32;
  // Without a camera in the scene no camera setting is in force, and asking must not fail.
  for (const auto& setting : manager->settings) EXPECT_FALSE(setting->GetCurrentState());

  auto& camera = Add<CamNavigation>();
  // This start applies the one default among the three: reversed scrolling. The rotation speed
  // waits for a choice.
  Start();
  EXPECT_TRUE(reversed.GetCurrentState()) << "without a choice scrolling is reversed";
  EXPECT_FALSE(speed.GetCurrentState());
  speed.Set();
  EXPECT_EQ(camera.rotationSpeed, 32);
  undo.Set();
  EXPECT_FALSE(camera.addChangesAsUndo);
  // Set back by hand, so that the false after the next start comes from the stored choice.
  camera.addChangesAsUndo = true;
  Start();
  EXPECT_FALSE(camera.addChangesAsUndo);
}

TEST_F(Settings, AFailingOneIsNotStoredAndLeavesNoLoadingScreen) {
  auto& screens = Add<LoadingScreenManager>();
  auto& screen = SceneObject::CreateRect("Template").Add<StringLoadingScreen>();
  screens.defaultStringLoadingScreen = &screen;
  auto& broken = AddSetting<Broken>();
  // Counts the announcements of a changed setting. A setting that throws must announce nothing.
  const Counter changes(Setting::OnSettingsChange);
  // Value() passes on the error of the task. The loading screen shown meanwhile has to be gone
  // afterwards, which is why the manager's object may have no children.
  EXPECT_THROW(broken.SetAndSave().Value(), Error);
  EXPECT_EQ(changes.count, 0);
  EXPECT_TRUE(screens.object->Children().empty());
  EXPECT_FALSE(Preferences::Has("fpsSetting"));
}

TEST_F(Settings, TheMarkerShowsTheChoiceInForce) {
  // Records the last call it got. Both ResetNow() and Reverse() count as off, so the test does not
  // depend on which of them the setter uses.
  struct Marker : MonoEventListenerSetResetReverse {
    void Set() override { isOn = true; }
    void ResetNow() override { isOn = false; }
    void Reverse() override { isOn = false; }
    bool isOn = false;
  };
  std::vector<SettingSetter*> choices;
  for (const int rate : {30, 60}) {
    auto& choice = Add<SettingSetter>();
    auto& setting = AddSetting<SetFPSSetting>();
    setting.setToFPS = rate;
    choice.setting = &setting;
    choice.SetAndSaveEvent = &choice.object->Add<PlainEvent>();
    choice.showHide_ifActive = &choice.object->Add<Marker>();
    // Enabled after its setting, event and marker are assigned, because the marker is expected to
    // be right from then on.
    Enable(choice);
    choices.push_back(&choice);
  }
  const auto isOn = [&](int index) { return choices[index]->object->Get<Marker>()->isOn; };
  // The second is on without being chosen, because 60 is the frame rate already in force.
  EXPECT_TRUE(!isOn(0) && isOn(1));
  // Choosing 30 must turn off the marker of 60 as well, so a setter also follows changes made by
  // another.
  choices[0]->SetAndSaveEvent->NotifyNow();
  EXPECT_TRUE(isOn(0) && !isOn(1));
}

TEST_F(Settings, ALanguageThatTheServerCannotGiveWaitsForTheNextStart) {
  auto& language = AddManager<LocalizationManager>();
  language.currentLanguage = "English(en)";
  auto& german = AddSetting<SetLanguageSetting>();
  german.languageToLoad = "German(de)";
  std::string asked;
  // Takes the place of the server and refuses at once. It receives the code between the brackets:
  // "German(de)" becomes "de".
  SetLanguageSetting::getAllAppsData = [&](const std::string& code) {
    asked = code;
    TaskSource<bool> answer;
    answer.SetResult(false);
    return answer.GetTask();
  };
  auto& popup = SceneObject::CreateRect("Template").Add<StringNotificationPopup>();
  auto& notifications = Add<NotificationManager>();
  notifications.defaultStringNotification = &popup;
  german.Set();
  EXPECT_EQ(asked, "de");
  EXPECT_EQ(notifications.object->Children().size(), 1u) << "the user is told";
  EXPECT_EQ(language.currentLanguage, "English(en)");
  // The wish is stored although the language could not be loaded, while the current language stays
  // English.
  EXPECT_EQ(Preferences::GetText("user_set_language"), "German(de)");
}

TEST_F(Settings, SceneDataSetsOneAndHearsOfIt) {
  auto& scale = Add<DynamicGUIScale>();
  auto& large = AddSetting<SetUISizeSetting>();
  large.UISizeMultiplier = 0.8f;
  auto& isLarge = Add<IfSettingIsActive>();
  isLarge.settingToCheck = &large;
  auto& setter = Add<SetAndSaveSetting>();
  setter.setting = &large;
  auto &seen = Add<OnUISizeChanges>(), &hidden = Add<OnUISizeChanges>();
  // The counters are connected before the change, so that they miss no announcement.
  const Counter changes(Add<OnSettingsChangedEvent>().Notify());
  const Counter sizes(seen.Notify()), missedSizes(hidden.Notify());
  // Switched off during the change. It still has to report the new size once after it is enabled
  // below.
  hidden.SetEnabled(false);

  EXPECT_FALSE(isLarge.GetConditionalState());
  setter.OnEventTriggered();
  EXPECT_TRUE(isLarge.GetConditionalState());
  EXPECT_EQ(scale.multiplier, 0.8f);
  EXPECT_EQ(changes.count, 1);
  Enable(seen);
  Enable(hidden);
  // Enabling must not add a second notice for the same change.
  EXPECT_EQ(sizes.count, 1);
  EXPECT_EQ(missedSizes.count, 1);
}

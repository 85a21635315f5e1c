/*
 * Runs the localization manager and the components that depend on it against small tables, which
 * the fixture writes into a scratch folder for each test. SetUp adds the manager but does not
 * initialize it, so a test can first put labels, event counters or a preferred language in place
 * and then call Start. Load changes the language after that. Both helpers wait for the manager's
 * task and then step once, so that components can respond before anything is checked.
 */
#include <fmt/format.h>

#include "content/transfer/shipped_files.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/classes.h"
#include "localization/classes.h"
#include "localization/localization_components.h"
#include "localization/localizeable_keys.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"
#include "utilities/text/translation.h"

namespace {

// The managers of a small app that speaks English and German.
struct Localization : KitTest {
  void SetUp() override {
    ResetSystem();
    folders.shipped = folder / "shipped";
    AddLocalizationClasses();
    translator = LocalizationManager::LocalizeIfThere;
    // The table holds the irregular input that the parser must bear: a byte order mark, spaces
    // within and around the headings, a column without a code in parentheses, an empty line, two
    // kinds of line end, a key with spaces around it and a row without texts. Of the two rows for
    // "close" the first counts, so the expected text is "Close" and not "Never".
    Ship("interface.csv",
         "\uFEFFk e y; English(en) ;German(de);Broken\n"
         "\n"
         "close;Close;Schließen\r\n"
         "close;Never;Nie\r\n"
         " hours ago ;h ago;Std. her\n"
         "short\n");
    // Here the later of two rows with the same key counts, unlike in the interface table: the
    // tests expect "St 36", not "ST 36". The last row has an empty key.
    Ship("selectionobjects/acupoints_point_code.csv",
         "key;English(en);German(de)\nST_36;ST 36;Ma 36\nST_36;St 36;Ma 36\n;x;y\n");
    Ship("selectionobjects/acupoints_translated_name.csv",
         "key;English(en);German(de)\nST_36;Leg three miles;Drei Meilen am Bein\n");
    // The tables are written before the list of shipped files is made, and that manager is ready
    // before the one that reads the tables is added.
    auto& shipped = AddManager<StreamingAssetFilesManager>();
    shipped.CreateFileListFile();
    Await(shipped.Initialize());
    manager = &AddManager<LocalizationManager>();
    manager->translationFilePath = "/localization/interface.csv";
    manager->availableLanguages = {"English(en)", "German(de)"};
  }

  static void Ship(const std::string& name, const std::string& text) {
    Files::Write(folders.shipped + "/localization/" + name, text);
  }
  void Load(const std::string& language) const {
    Await(manager->LoadLanguage(language));
    Step();
  }
  void Start() const {
    Await(manager->Initialize());
    Step();
  }
  // The key is set before Enable, so the localizer has it from the moment it is enabled.
  static Label& AddLabel(const std::string& key) {
    auto& label = Add<Label>();
    auto& localizer = label.object->Add<LocalizeLabel>();
    localizer.localizeValue = TextOfKey(key);
    Enable(localizer);
    return label;
  }

  const ScratchFolder folder;
  LocalizationManager* manager = nullptr;
};

using enum selectionObjectLocalizationFiles;

}  // namespace

TEST_F(Localization, TextsAreFoundByKeyInThePresentLanguage) {
  // Before Start no language is loaded, and the key itself comes back.
  EXPECT_EQ(Translate("close"), "close");
  Start();
  EXPECT_EQ(manager->currentLanguage, "English(en)");
  EXPECT_EQ(manager->Localize(" close "), "Close");
  EXPECT_EQ(LocalizeableKeys::misc::hours_ago(), "h ago");
  const LogRecorder log;
  // Spaces around a key do not matter when it is found, but an unknown key comes back exactly as
  // given, with its leading space, and is logged.
  EXPECT_EQ(manager->Localize(" unknown"), " unknown");
  EXPECT_TRUE(log.Has("Key ' unknown' not found in UI dictionary"));
  Load("German(de)");
  EXPECT_EQ(LocalizeableKeys::buttons::close(), "Schließen");
  // The code is the part in parentheses: "German(de)" gives "de".
  EXPECT_EQ(manager->GetCurrentLanguageISO(), "de");
}

// The names come in the order of the tables asked for, one for each. A table that lacks the key,
// or was not shipped, as acupoints_pinyin_tone here, gives the key in its place.
TEST_F(Localization, PartsHaveANameInEachTable) {
  Start();
  const LocalizationManager::Tables tables = {acupoints_translated_name, acupoints_pinyin_tone,
                                              acupoints_point_code};
  using Names = LocalizationManager::Names;
  EXPECT_EQ(manager->LocalizeSelectionObject("ST_36", tables),
            Names({"Leg three miles", "ST_36", "St 36"}));
  EXPECT_EQ(manager->LocalizeSelectionObject("ST_99", {acupoints_point_code}), Names({"ST_99"}));
  struct Part {
    // The template needs no more of a part than this field.
    std::string completeCleanName;
  };
  // For a null part the result keeps its length but the names are empty: three tables give three,
  // and a call without tables gives one.
  EXPECT_EQ(manager->LocalizeSelectionObject<Part>(nullptr, tables), Names(3));
  EXPECT_EQ(manager->LocalizeSelectionObject<Part>(nullptr), Names(1));
  Load("German(de)");
  EXPECT_EQ(manager->LocalizeSelectionObject("ST_36", tables).front(), "Drei Meilen am Bein");
}

TEST_F(Localization, ALanguageThatCannotBeReadLeavesTheOldOneWhole) {
  Start();
  // Counting begins after Start, so whatever the first load raised is left out.
  const Counter loads(manager->OnNewLanguageLoaded);
  const LogRecorder log;
  Load("Dutch(nl)");
  EXPECT_TRUE(log.Has("failed to load language: Language column not found!"));
  EXPECT_EQ(loads.count, 0);
  EXPECT_EQ(manager->currentLanguage, "English(en)");
  EXPECT_EQ(manager->Localize("close"), "Close");
  // The tables of the parts must survive the failed load as well as those of the interface, or the
  // two would be in different languages.
  EXPECT_EQ(manager->LocalizeSelectionObject("ST_36", {acupoints_point_code}).front(), "St 36");
}

TEST_F(Localization, TheStartFallsBackToTheDefaultLanguage) {
  manager->SetInitializationLanguage("Dutch(nl)");
  // The event must come once although the first choice, for which there is no column, fails before
  // the default is loaded.
  const Counter ready(manager->OnInitializedLocalationManager);
  Start();
  EXPECT_EQ(manager->currentLanguage, "English(en)");
  EXPECT_TRUE(manager->IsInitialized());
  EXPECT_EQ(ready.count, 1);
}

TEST_F(Localization, TheLastChoiceWinsOverALoadUnderWay) {
  Start();
  device.platform = "Android";  // where reading takes its time
  const Counter loads(manager->OnNewLanguageLoaded);
  const auto german = manager->LoadLanguage("German(de)");
  EXPECT_FALSE(german.IsDone());
  Load("English(en)");
  // At most 100 steps of 0.01 seconds, so a load that never ends fails the test instead of hanging
  // it.
  for (int i = 0; i < 100 && !german.IsDone(); ++i) Engine::Step(0.01);
  EXPECT_TRUE(german.IsDone());
  EXPECT_EQ(manager->Localize("close"), "Close");
  // Neither request raises the event: the German one was overtaken, and English was the present
  // language already.
  EXPECT_EQ(loads.count, 0);
}

TEST_F(Localization, LabelsFollowTheLanguage) {
  Label& shown = AddLabel("close");
  Label& hidden = AddLabel("close");
  Start();
  EXPECT_EQ(shown.Text(), "Close");
  // Ends the frame of the first language before counting, so that only the change to German is
  // counted.
  world.StepEndOfFrame();
  const Counter localized(shown.object->Get<LocalizeUI>()->OnLocalized);
  hidden.object->SetActive(false);
  Load("German(de)");
  world.StepEndOfFrame();
  EXPECT_EQ(localized.count, 1);
  EXPECT_EQ(shown.Text(), "Schließen");
  EXPECT_EQ(hidden.Text(), "Close");
  hidden.object->SetActive(true);
  // An inactive label keeps its old text through the change and catches up as soon as it is active
  // again, without another step.
  EXPECT_EQ(hidden.Text(), "Schließen");
}

TEST_F(Localization, EventsTellOfEachChangeOnce) {
  Start();
  auto& late = Add<OnLanguageChangedEvent>();
  auto& once = Add<OnAllLocalizationDependentChangesEvent>();
  auto& changed = Add<ifLanguageChanged>();
  const Counter lateOnes(late.Notify()), onces(once.Notify());
  EXPECT_TRUE(changed.GetConditionalState());
  // Asking uses up the change: the condition holds once for each new language and is false until
  // the next.
  EXPECT_FALSE(changed.GetConditionalState());
  late.object->SetActive(false);
  Load("German(de)");
  EXPECT_EQ(lateOnes.count, 0);
  late.object->SetActive(true);
  Enable(late);
  Enable(once);
  // The change made while the object was inactive is told afterwards, and one time only, though
  // both the activation and Enable come after it.
  EXPECT_EQ(lateOnes.count, 1);
  EXPECT_EQ(onces.count, 1);
  EXPECT_TRUE(changed.GetConditionalState());
}

TEST_F(Localization, SceneDataWithAnIncompleteTextIsReported) {
  Engine::Start();
  Assets::SetFolder(folder.path);
  // Both labels have a key, but "close it" is in no row of the table. The "@" entry gives the
  // place that begins the message, so the error points to page.yaml:4.
  Files::Write(folder / "scenes/page.json", R"({"Page": {"rect": {}, "children": {
      "Good": {"@": "page.yaml:3", "Label": {}, "LocalizeLabel": {"key": "close"}},
      "Bad": {"Label": {}, "LocalizeLabel": {"@": "page.yaml:4", "key": "close it"}}}}})");
  // On only while the scene is loaded and stepped.
  reportMissingTexts = true;
  const LogRecorder log;
  Scenes::Load("page");
  Scenes::Step();
  reportMissingTexts = false;
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  EXPECT_TRUE(
      log.Has("page.yaml:4: Page/Bad#LocalizeLabel: key: \"close it\" has no text in "
              "English(en)"));
}

TEST_F(Localization, WhatDiffersByLanguageHasAnItemForEach) {
  Start();
  PathLocalizer path;
  EXPECT_EQ(path.GetPath(), "");
  path.languages = {"English(en)"};
  // Items belong to languages by position: the first item is for the first language.
  path.localizedItems = {"en/index.txt"};
  UrlLocalizerWithPrefix address;
  address.languages = path.languages;
  address.localizedItems = path.localizedItems;
  address.prefix.constantValue = "https://";
  EXPECT_EQ(path.GetPath(), "en/index.txt");
  EXPECT_EQ(address.GetLocalizedValue(), "https://en/index.txt");
  Load("German(de)");
  EXPECT_EQ(path.GetPath() + address.GetLocalizedValue(), "");
}

TEST_F(Localization, PicturesAndTextsOfSceneDataFollowTheLanguage) {
  auto& isReady = Add<ifLocalizationManagerInitialized>();
  const Counter starts(Add<OnInitializedLocalizationManager>().Notify());
  Texture english(1, 1), german(1, 1);
  Texture2DLocalizer flags;
  flags.languages = manager->availableLanguages;
  flags.localizedItems = {&english, &german};
  auto& picture = Add<RawImage>();
  auto& localizer = picture.object->Add<LocalizeImageWithTexture>();
  localizer.UI_image.typeLocalizer = &flags;
  auto& localized = Add<OnLocalizedUI>();
  localized.uiLocalizer = &localizer;
  Enable(localized);
  auto& label = Add<Label>();
  auto& setter = Add<LocalizeLabelSetable>();
  setter.localizeValue = TextOfKey("close");
  setter.label = label.object;
  // The label hangs at the end of a chain: the picture's localizer tells the OnLocalizedUI
  // component, which triggers the setter, which writes the text into the label.
  setter.triggerEvent = &localized;
  Enable(setter);

  EXPECT_FALSE(isReady.GetConditionalState());
  Start();
  EXPECT_TRUE(isReady.GetConditionalState());
  EXPECT_EQ(picture.GetTexture(), &english);
  Load("German(de)");
  EXPECT_EQ(picture.GetTexture(), &german);
  // The picture has changed by the end of Load, but the text that follows its event is checked
  // only after the end of the frame.
  world.StepEndOfFrame();
  EXPECT_EQ(label.Text(), "Schließen");
  EXPECT_EQ(starts.count, 1);
}

TEST_F(Localization, ASpriteFollowsTheLanguage) {
  Texture texture(1, 1);
  // Both sprites show the same texture, so only their addresses tell them apart. These two
  // variables must stay until the end, for the localizer holds plain pointers.
  const auto english = Sprite::Of(texture), german = Sprite::Of(texture);
  SpriteLocalizer flags;
  flags.languages = manager->availableLanguages;
  flags.localizedItems = {english.get(), german.get()};
  auto& image = Add<Image>();
  image.object->Add<LocalizeImageWithSprite>().UI_image.typeLocalizer = &flags;
  Start();
  EXPECT_EQ(image.GetSprite(), english.get());
  Load("German(de)");
  EXPECT_EQ(image.GetSprite(), german.get());
}

/*
 * Checks the shipped texts and settings without running the whole app: the fixture registers the
 * classes and points assets and content at the data folder, and the managers then load from there.
 * Keys used by the code are gathered from the header's source and looked up in all languages.
 * Elsewhere a log recorder serves as the judge, so it has to exist before the loading it watches.
 */
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

#include "app/start.h"
#include "content/transfer/shipped_files.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "localization/type_localizers.h"
#include "settings/setting.h"
#include "tests/support/frames.h"
#include "tests/support/places.h"

namespace {

// The managers as they are shipped.
struct InterfaceTexts : testing::Test {
  InterfaceTexts() {
    AddAppClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    folders.shipped = DataFolder() + "/content";
  }
  ~InterfaceTexts() override {
    Assets::UnloadAll();
    ResetSystem();
  }
};

}  // namespace

TEST_F(InterfaceTexts, OfCodeAreThereInEveryLanguage) {
  std::ifstream header(ProjectFolder() + "/src/localization/localizeable_keys.h");
  std::string code{std::istreambuf_iterator<char>(header), {}};
  // Drops what stands before the struct, so that nothing there is counted as a key.
  code.erase(0, code.find("struct LocalizeableKeys"));
  const std::regex pattern(R"re( TEXT(?:_AS)?\((\w+)(?:, "(.+?)")?\))re");
  int count = 0;
  for (std::sregex_iterator found(code.begin(), code.end(), pattern), end; found != end; ++found) {
    // TEXT(name) uses the name itself as the key, while a quoted second part, as in TEXT_AS(name,
    // "other"), takes its place.
    const std::string key = (*found)[2].matched ? (*found)[2] : (*found)[1];
    const auto missing = LocalizationManager::Get().LanguagesWithoutText(key);
    EXPECT_TRUE(missing.empty()) << key << " has no text in " << missing.front();
    ++count;
  }
  // Guards the pattern: if it stopped matching some lines, their keys would go unchecked without
  // notice. The number has to follow when keys are added or removed.
  EXPECT_EQ(count, 337);
}

TEST_F(InterfaceTexts, OfSettingsAreThereAndAllChoicesLoad) {
  const LogRecorder log;
  // Switched on only while the settings are fetched, so that texts missing there are reported to
  // the log.
  reportMissingTexts = true;
  const auto* manager = SettingsManager::Instance();
  reportMissingTexts = false;
  ASSERT_TRUE(manager);
  EXPECT_GT(manager->settings.size(), 0u);
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(InterfaceTexts, EveryOfferedLanguageLoadsWithTheNamesOfPoints) {
  Await(StreamingAssetFilesManager::Get().Initialize());
  auto& manager = LocalizationManager::Get();
  const LogRecorder log;
  std::set<std::string> names;
  for (const auto& language : manager.availableLanguages) {
    Await(manager.LoadLanguage(language));
    using enum selectionObjectLocalizationFiles;
    // A set drops duplicates, so a language that merely repeats another's name for this point
    // makes the count too small.
    names.insert(manager.LocalizeSelectionObject("ST_36", {acupoints_translated_name}).front());
  }
  EXPECT_EQ(names.size(), manager.availableLanguages.size());
  EXPECT_EQ(log.Count(LogLevel::Warning) + log.Count(LogLevel::Error), 0);
}

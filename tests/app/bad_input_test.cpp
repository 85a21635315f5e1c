/*
 * Feeds damaged, extreme or unusual input to preferences, lists, pictures and start texts, and
 * expects the app to go on or to fail with a clear error.
 */
#include <gtest/gtest.h>

#include "app/start_texts.h"
#include "content/pointers/file_pointers.h"
#include "engine/core/errors.h"
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "localization/localization_manager.h"
#include "tests/support/running_app.h"

struct BadInput : RunningApp {};

TEST_F(BadInput, PreferencesNestedWithoutEndAreSetAside) {
  mayLogErrors = true;
  const std::string file = folders.preferences + "/preferences.json";
  // Well-formed, but 200,000 lists deep, which could exhaust the stack of a parser that calls
  // itself for each level.
  Files::Write(file, "{\"a\":" + std::string(200'000, '[') + std::string(200'000, ']') + "}");
  Preferences::Reload();
  Restart();
  EXPECT_TRUE(Files::Exists(file + ".damaged"));
  EXPECT_TRUE(IsVisible("Interface/TopBar"));
}

TEST_F(BadInput, ASettingIsOnTheDiskAFrameLater) {
  Preferences::SetText("colorThemeSetting", "dark");
  Settle();
  Preferences::Reload();  // all that a killed app keeps
  EXPECT_EQ(Preferences::GetText("colorThemeSetting", ""), "dark");
}

TEST(BadLists, ANullOrAnOddDateSpoilsNothingElse) {
  const SelectionObjectFilePointerList list(
      R"({"lastUpdated": "last week", "textFilePointers": [null, {}]})");
  // The null is dropped, the empty object becomes an entry, and the unreadable date costs neither.
  ASSERT_EQ(list.textFilePointers.size(), 1u);
  EXPECT_NE(list.textFilePointers[0], nullptr);
}

TEST(BadPictures, ASmallFileCannotClaimAHugePicture) {
  std::string bytes = Pictures::ToJpeg(Texture(8, 8), 50);
  // In a JPEG frame header, height and width follow the two marker bytes, two length bytes and one
  // precision byte, hence the offset 5. 0x1B58 is 7000.
  bytes.replace(bytes.find("\xFF\xC0") + 5, 4, "\x1B\x58\x1B\x58");  // 7000 by 7000
  Texture texture(1, 1);
  try {
    Pictures::Decode(bytes, texture);
    FAIL();
  } catch (const InvalidData& error) {
    EXPECT_STREQ(error.what(), "unreadable picture: the picture is too large");
  }
}

TEST_F(BadInput, AFailedStartSpeaksTheChosenLanguageElseTheSystems) {
  // With no stored choice the system's language counts. The later choice of Chinese must win over
  // German.
  Preferences::Delete(LocalizationManager::Get().userSetLanguageKey);
  EXPECT_EQ(GetStartTexts().close, "Close");
  SetSystemLanguage("de-AT");
  EXPECT_EQ(GetStartTexts().close, "Schließen");
  LocalizationManager::Get().SetInitializationLanguage("Chinese Simplified(zh-CN)");
  EXPECT_EQ(GetStartTexts().close, "关闭 Close");
}

/*
 * Checks what is derived from the device, its screen and the stored preferences: platform, kind of
 * device, performance tier, installation id and the text of a mail. Tests write plain values into
 * the global device and screen and then ask the helpers, which need no real hardware for it. The
 * fixture resets these globals after each test. The last tests check mail addresses, bundle names
 * and cancellation, which depend on none of them.
 */
#include "utilities/system/platform.h"

#include <gtest/gtest.h>

#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "tests/support/scratch_folder.h"
#include "utilities/system/bundle_names.h"
#include "utilities/system/device_facts.h"
#include "utilities/system/mail.h"
#include "utilities/system/threading.h"

using namespace PlatformUtilities;

namespace {

class PlatformTest : public testing::Test {
 protected:
  void TearDown() override { ResetSystem(); }
};

}  // namespace

TEST_F(PlatformTest, AmazonComesBeforeAndroid) {
  // The model matters only on Android: "AFTBxx" makes it an Amazon device, but "amazon" on Linux
  // changes nothing. An unknown platform counts as a desktop and still gets the Android suffix.
  // Both Windows players are one platform but use different bundles.
  const struct {
    const char* platform;
    const char* model;
    Platform expected;
    const char* code;
    bool isDesktop;
    const char* bundleSuffix;
  } cases[] = {
      {"Android", "AFTBxx", Platform::amazon, "Amazon", false, "-_android"},
      {"Android", "Pixel", Platform::android, "Android", false, "-_android"},
      {"IPhonePlayer", "", Platform::ios, "iOS", false, "-_ios"},
      {"OSXPlayer", "", Platform::osx, "macOS", true, "-_osx"},
      {"WindowsPlayer", "", Platform::windows, "Windows", true, "-_win64"},
      {"WSAPlayerARM", "", Platform::windows, "Windows", true, "-_wsa"},
      {"Linux", "amazon", Platform::unknown, "Unknown", true, "-_android"},
  };
  for (const auto& c : cases) {
    device.platform = c.platform;
    device.model = c.model;
    EXPECT_EQ(GetCurrentPlatform(), c.expected) << c.platform;
    EXPECT_EQ(GetCurrentPlatformDatabaseCode(), c.code);
    EXPECT_EQ(IsDesktop(), c.isDesktop);
    EXPECT_EQ(AssetBundleUtilities::GetCurrentPlatformSpecificFileNameSuffix(), c.bundleSuffix);
  }
}

TEST_F(PlatformTest, ATabletIsLargeAndHeldSideways) {
  device.kind = DeviceKind::Handheld;
  const auto typeOf = [](int width, int height, float density) {
    screen.Resize(width, height);
    screen.dotsPerInch = density;
    return DeviceUtilities::GetDeviceType();
  };
  // The diagonal is 3019 pixels, and at 300 per inch that is 10.06 inches. The same screen held
  // upright counts as a phone.
  EXPECT_EQ(typeOf(2560, 1600, 300), DeviceTypeExtended::Tablet);
  EXPECT_EQ(typeOf(1600, 2560, 300), DeviceTypeExtended::Phone);
  EXPECT_EQ(typeOf(2560, 1600, 0), DeviceTypeExtended::Tablet);  // 326: 9.26 inches
  // Without a known density 326 is assumed: the diagonal of 2884 pixels is then 8.85 inches, too
  // small for a tablet.
  EXPECT_EQ(typeOf(2400, 1600, 0), DeviceTypeExtended::Phone);
  // The last screen stays set; a kind that is neither a desktop nor handheld ends up as a phone.
  device.kind = DeviceKind::Console;
  EXPECT_EQ(DeviceUtilities::GetDeviceType(), DeviceTypeExtended::Phone);
}

TEST_F(PlatformTest, TiersFollowTheWeakestPart) {
  using enum DeviceHardwarePerformance;
  // Each step below changes one value and keeps the earlier ones, so the order of the steps
  // matters.
  device.kind = DeviceKind::Desktop;
  device.processors = 4;
  device.processorFrequency = 2201;
  device.memory = 8000;
  device.graphicsMemory = 4000;
  device.shaderLevel = 50;
  EXPECT_EQ(DeviceUtilities::GetHardwarePerformance(), highend);
  // The clock has to be above 2200, not equal to it, for the highest tier. This one value lowers
  // the result although all others are unchanged.
  device.processorFrequency = 2200;
  EXPECT_EQ(DeviceUtilities::GetHardwarePerformance(), medium);
  device.memory = 4999;
  EXPECT_EQ(DeviceUtilities::GetHardwarePerformance(), low);
  device.kind = DeviceKind::Handheld;  // a phone needs less
  EXPECT_EQ(DeviceUtilities::GetHardwarePerformance(), medium);
  // The same values rate lower on Android than on another handheld system.
  device.operatingSystem = "Android OS 14";
  EXPECT_EQ(DeviceUtilities::GetHardwarePerformance(), low);
}

TEST_F(PlatformTest, AnInstallationKeepsItsId) {
  const ScratchFolder folder;
  folders = Folders::Below(folder.path);
  // The preferences are read again after the folders have moved, so that the id is stored in the
  // scratch folder.
  Preferences::Reload();
  const auto id = DeviceUtilities::GetInstallUUID();
  EXPECT_EQ(id.size(), 36u);
  // Reading the store again shows that the id was saved and not just remembered. Its 36 characters
  // are 32 hex digits and four hyphens. Once the preferences are deleted, a new id is made.
  Preferences::Reload();
  EXPECT_EQ(DeviceUtilities::GetInstallUUID(), id);
  Preferences::DeleteAll();
  EXPECT_NE(DeviceUtilities::GetInstallUUID(), id);
}

TEST_F(PlatformTest, MailShowsTheMessageAsItWasTyped) {
  device.name = "my phone";
  const auto mail =
      EmailUtilities::GetEmailMessageWithApplicationInformation("a < b & c\n<img src=x>");
  // The typed text comes last, after the facts about the device. Its special characters are
  // escaped and its line break becomes a tag, so the image tag is shown as text and not loaded.
  EXPECT_TRUE(mail.ends_with(" <br><br>a &lt; b &amp; c<br>&lt;img src=x&gt;")) << mail;
  EXPECT_NE(mail.find("<b>device: </b>my phone <br>"), std::string::npos);
  const auto metadata = DeviceUtilities::CreateDeviceMetadata();
  EXPECT_TRUE(metadata.ToJson().starts_with(R"({"Device":"my phone","Platform":)"));
  // The text form stands in for a comparison of all the fields after the way through JSON and
  // back.
  EXPECT_EQ(DeviceMetadata::FromJson(metadata.ToJson()).ToString(), metadata.ToString());
}

TEST(EmailUtilities, TellsAddresses) {
  using EmailUtilities::IsValidMailAdress;
  // A space is allowed only inside a quoted name, and a numeric address only in square brackets.
  for (const auto* good : {"a@bc.nl", "first.last+tag@mail.example.com", "\"any one\"@ex.org",
                           "a@[127.0.0.1]", "a_b@ex-am.museum"}) {
    EXPECT_TRUE(IsValidMailAdress(good)) << good;
  }
  // The domain needs a dot and an ending of more than one letter. The line break at the end is
  // listed because some patterns let an end anchor match before it.
  for (const auto* bad : {"", "a", "a@b", "a..b@ex.com", ".a@ex.com", "a.@ex.com", "a b@ex.com",
                          "a@ex.com\n", "a@-ex.com", "a@ex.c", "a@ex..com"}) {
    EXPECT_FALSE(IsValidMailAdress(bad)) << bad;
  }
}

TEST(AssetBundleUtilities, NameEndsAtTheFirstUnderscore) {
  // Only the last part of the path is searched: the underscore in "my_models" would otherwise end
  // the name too early.
  EXPECT_EQ(AssetBundleUtilities::GetAssetBundleNameFromPath("my_models/heart_android.b"), "heart");
  EXPECT_EQ(AssetBundleUtilities::GetAssetBundleNameFromPath("models/heart"), "heart");
}

TEST(ThreadingUtilities, ANewSourceReplacesACancelledOne) {
  CancellationSource source;
  // The token is taken before the source is overwritten, as it is the only way left to see that
  // the old source was cancelled.
  const auto token = source.GetToken();
  source = ThreadingUtilities::CancelDisposeAndReturnNewTKS(source);
  EXPECT_TRUE(token.IsCancelled());
  EXPECT_FALSE(source.IsCancelled());
}

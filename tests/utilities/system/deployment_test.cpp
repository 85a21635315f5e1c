/*
 * Checks where a deployment setting is looked up. The files are added from the lowest rank to the
 * highest, so each step shows the new one taking over from the one before. A setting found nowhere
 * gives an empty text.
 */
#include "utilities/system/deployment.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "tests/support/scratch_folder.h"

TEST(DeploymentSetting, ComesFromTheNamedFileElseTheUsersElseTheInstalledOne) {
  const ScratchFolder folder;
  folders = Folders::Below(folder.path);
  folders.installed = folder / "installed";
  EXPECT_EQ(DeploymentSetting("app"), "");
  Files::Write(folders.installed + "/deployment.json", R"({"app": "installed"})");
  EXPECT_EQ(DeploymentSetting("app"), "installed");
  const auto own = folders.persistent + "/deployment.json";
  Files::Write(own, R"({"app": "own"})");
  EXPECT_EQ(DeploymentSetting("app"), "own");
  EXPECT_EQ(DeploymentSetting("maker"), "");

  // A broken file is not passed over in favour of the installed one; the error names it, so that
  // it can be found.
  Files::Write(own, R"({"app": )");
  EXPECT_THAT([] { DeploymentSetting("app"); },
              testing::ThrowsMessage<InvalidData>(testing::HasSubstr(own)));
  deploymentFile = folder / "named.json";
  Files::Write(deploymentFile, R"({"app": "named"})");
  EXPECT_EQ(DeploymentSetting("app"), "named");
  // The name of the file is global, so it is cleared here to keep it from deciding settings in
  // later tests.
  deploymentFile.clear();
  ResetSystem();
}

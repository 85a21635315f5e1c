/*
 * Checks how an app starts, changes scene and hears of being paused. The start-up tests hide an
 * interface object, let a manager take one frame to initialize and look at what is shown before
 * and after, for success and for failure. The other two hold back a loaded scene until it is
 * activated, and make sure that a second publisher of app events removes itself.
 */
#include "kit/lifecycle/start_up.h"

#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "kit/lifecycle/app_lifecycle.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

namespace {

struct Service : SingletonAsset<Service> {
  bool fails = false;
  // Waits a frame before it succeeds or fails, so that a test can look at the state in between.
  Task<> Initialize() override {
    co_await NextFrame{};
    if (fails) throw Error("broken");
    IsInitialized() = true;
  }
  void DeInitialize() override { IsInitialized() = false; }
};

struct StartUp : KitTest {
  void SetUp() override {
    service = &AddManager<Service>();
    start = &Add<InitializeAssetsCatelogue>();
    start->singletonCatelogue = catalogue.get();
    start->hideOnStartup = {&SceneObject::Create("Interface")};
    start->showOnFailure = &SceneObject::Create("Failure");
    // Objects are created active, so this one has to be off for its appearance to mean anything.
    start->showOnFailure->SetActive(false);
  }
  bool IsShown() const { return start->hideOnStartup.front()->IsActive(); }
  Service* service = nullptr;
  InitializeAssetsCatelogue* start = nullptr;
};

}  // namespace

TEST_F(StartUp, TheInterfaceWaitsForTheManagersAndTheyGoWithTheScene) {
  const Counter ready(start->OnInitialized());
  start->Initialize().Forget();
  EXPECT_FALSE(IsShown());
  Step();
  EXPECT_TRUE(IsShown() && service->IsInitialized());
  EXPECT_EQ(ready.count, 1);
  // The manager outlives the scene object that started it, so it has to be told to stop; otherwise
  // it would stay initialized.
  start->object->DestroyNow();
  EXPECT_FALSE(service->IsInitialized());
}

TEST_F(StartUp, AFailureIsShownInPlaceOfABlankScreen) {
  service->fails = true;
  // The task is kept because the error is stored in it: Value throws it again below. The interface
  // stays hidden and the failure object takes its place.
  const auto task = start->Initialize();
  Step();
  EXPECT_THROW(task.Value(), Error);
  EXPECT_TRUE(!IsShown() && start->showOnFailure->IsActive());
}

TEST_F(KitTest, TheNextSceneWaitsUntilItIsActivated) {
  const ScratchFolder folder;
  Assets::SetFolder(folder.path);
  Files::Write(folder / "scenes/next.json", R"({"Next": {}})");
  auto& loader = Add<LoadScene>();
  loader.sceneToLoad = "next";
  loader.progressLabel = &Add<Label>();
  loader.autoActivateSceneIfLoaded = false;
  const Counter starts(loader.OnSceneLoadStart), ends(loader.OnSceneLoadEnd);
  // Scenes and world step in turn, as loading needs both.
  const auto step = [](int frames) {
    for (int i = 0; i < frames; ++i) {
      Scenes::Step();
      Step();
    }
  };
  loader.Load();
  step(20);
  EXPECT_EQ(starts.count + ends.count, 2);
  EXPECT_EQ(loader.progressLabel->Text(), "100%");
  // Start, end and 100% are all told while the scene is still held back. It enters the world in
  // the step after its activation.
  EXPECT_FALSE(world.Find("Next"));
  loader.activateScene();
  step(1);
  EXPECT_TRUE(world.Find("Next"));
}

TEST_F(KitTest, OnlyOneObjectRepublishesTheTurnsOfTheAppsLife) {
  Add<AppLifecycleEvents>();
  // A Ref turns empty when its object is destroyed, so it can be asked after the frame in which
  // the second one goes.
  const Ref<SceneObject> second = Add<AppLifecycleEvents>().object;
  int heard = 0;
  const Object listener;
  AppLifecycleEvents::OnApplicationPauseEvent.Connect(&listener, [&](bool) { ++heard; });
  Step();
  EXPECT_FALSE(second);
  // Two publishers would make this 2.
  application.SetPaused(true);
  EXPECT_EQ(heard, 1);
  // The event is static and the listener stays connected, but with the last publisher gone nobody
  // passes the change on.
  world.Clear();
  application.SetPaused(false);
  EXPECT_EQ(heard, 1);
}

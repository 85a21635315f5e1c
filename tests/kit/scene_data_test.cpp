/*
 * Writes values, managers and a scene as JSON into a scratch folder, loads them, and checks the
 * links between them. It first reads the fields that the data set, then fires one event and
 * watches what it sets in motion.
 */
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/system/files.h"
#include "kit/classes.h"
#include "kit/commands/command_manager.h"
#include "kit/events/composite_events.h"
#include "kit/tweens/property_tweens.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

// Components wired in data alone: an event opens a panel, at the speed of a shared value, and a
// manager is found through the catalogue.
TEST_F(KitTest, ScenesAndManagersComeFromData) {
  const ScratchFolder folder;
  Engine::Start();
  // The data name components by their class, so the classes have to be registered before anything
  // is read.
  AddKitClasses();
  Assets::SetFolder(folder.path);
  Files::Write(folder.path + "/values/all.json", R"({"quick": {"FloatAsset": {"value": 5}}})");
  Files::Write(folder.path + "/managers/all.json", R"({
    "singletonSoCateogue": {"SingletonAssetsCatelogue": {"singletonAssets": ["manager:commands"]}},
    "commands": {"CommandManager": {"initializeIndex": 3}}})");
  // References take several forms: ".#EmptyMonoEvent" is a component on the same object, "../Open"
  // a neighbour, and "value:quick" an entry of the values file. A speed can also be a plain
  // number, as in "Bar".
  Files::Write(folder.path + "/scenes/main.json",
               R"({"Canvas": {"rect": {"anchors": "fill"}, "children": {
    "Open": {"EmptyMonoEvent": {}, "OnEvent": {"eventContainer": ".#EmptyMonoEvent"}},
    "Panel": {"TweenInOutRectTransformScale": {"target": [1, 1, 1],
      "speed": "value:quick", "tweenInEvent": "../Open", "hardSetStartState": true}},
    "Bar": {"TweenInOutRectTransformScale": {"speed": 2.5}}}}})");

  const LogRecorder log;
  Scenes::Load("main");
  // The scene is there after this step, not after Load.
  Scenes::Step();
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
  EXPECT_EQ(CommandManager::Get().initializeIndex, 3);

  const auto tweenOf = [](const std::string& path) {
    return world.Find(path)->Get<TweenableBase>();
  };
  const auto& panel = *world.Find("Canvas/Panel")->GetRect();
  // The hard start state puts the panel at scale 0 before anything moves it.
  EXPECT_EQ(panel.LocalScale(), Vec3(0));
  EXPECT_FLOAT_EQ(tweenOf("Canvas/Panel")->speed.Value(), 5);
  EXPECT_FLOAT_EQ(tweenOf("Canvas/Bar")->speed.Value(), 2.5f);
  const Counter passedOn(world.Find("Canvas/Open")->Get<OnEvent>()->Notify());
  // One event has two effects: the panel tweens to its target, and OnEvent, on the same object,
  // passes it on to the counter.
  world.Find("Canvas/Open")->Get<MonoEvent>()->NotifyNow();
  Step(4);
  EXPECT_EQ(panel.LocalScale(), Vec3(1));
  EXPECT_EQ(passedOn.count, 1);
}

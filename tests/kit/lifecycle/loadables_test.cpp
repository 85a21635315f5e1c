/*
 * Checks things that load over time: a list that loads its entries in turn, a label text kept
 * under a key, and a scene chosen by its number. The list test writes "(" and ")" around a load
 * and "!" when the list is done, so two loads that overlap would show as "((".
 */
#include "kit/lifecycle/loadables.h"

#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/ui/label.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

namespace {

std::string calls;

struct SlowLoadable : Component, virtual ILoadable {
  Task<> Load() override {
    calls += "(";
    for (int i = 0; i < frames; ++i) co_await NextFrame{};
    calls += ")";
  }
  // With 0 the load ends within the call itself.
  int frames = 0;
};

}  // namespace

TEST_F(KitTest, LoadablesAreLoadedOneAfterTheOther) {
  calls = "";
  auto& list = Add<LoadLoadables>();
  auto& loaded = Add<PlainEvent>();
  list.OnLoadedList = &loaded;
  loaded.Notify().Connect(&loaded, [] { calls += "!"; });
  // A list without entries is done at once and still tells so, which gives the first "!" below.
  EXPECT_TRUE(list.Load().IsDone());
  auto &slow = Add<SlowLoadable>(), &quick = Add<SlowLoadable>();
  slow.frames = 2;
  list.loadableContainers = std::vector<ILoadableContainer>{&slow, {}, &quick};
  list.Load().Forget();
  // The slow one waits for its frames, and the quick one hasn't begun although it could finish at
  // once. The empty entry between them is skipped.
  EXPECT_EQ(calls, "!(");
  Step(3);
  EXPECT_EQ(calls, "!()()!");
}

TEST_F(KitTest, ATextIsKeptAsAPreference) {
  auto& label = Add<Label>();
  auto& preference = Add<Preference_UILabel>();
  preference.label = label.object;
  preference.preferenceKey = "answer";
  label.SetText("42");
  preference.Save();
  label.SetText("lost");
  // Set before the first frame, in which the saved text replaces "lost".
  preference.LoadOnStart = true;
  Step();
  EXPECT_EQ(label.Text(), "42");
  preference.preferenceKey = "unknown";
  // A key that was never saved empties the label; it doesn't keep the old text.
  preference.Load().Forget();
  EXPECT_EQ(label.Text(), "");
  ResetSystem();
}

TEST_F(KitTest, ASceneIsLoadedByItsNumber) {
  const ScratchFolder folder;
  Engine::Start();
  Assets::SetFolder(folder.path);
  for (const std::string name : {"first", "second"}) {
    Files::Write(folder.path + "/scenes/" + name + ".json", R"({"Canvas": {}})");
  }
  // Numbers begin at 0, so 1 is the second scene.
  const Task<> load = SceneLoader(1).Load();
  // The scenes and the world both have to step for the load to go on. The limit makes a load that
  // never ends fail the test and not hang it.
  for (int i = 0; i < 10 && !load.IsDone(); ++i) {
    Scenes::Step();
    Step();
  }
  EXPECT_TRUE(load.IsDone());
  EXPECT_EQ(Scenes::ActiveName(), "second");
}

/*
 * Drives the scene system through the global world: life-cycle hooks, coroutines, references,
 * rectangles and parents, then scenes and templates read from JSON. Witness writes its hooks to
 * the shared list hooks, except for OnFrame, which it counts; a test clears the list after its
 * preparations and then compares the order. Frames pass when a test calls world.Step, and loading
 * moves on with Scenes::Step. The SceneFiles fixture registers the component classes and writes a
 * small set of files to its own folder before each test; faults in the data are looked up in a
 * LogRecorder.
 */
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_data.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "engine/scene/world.h"
#include "engine/ui/classes.h"
#include "engine/ui/layout.h"

namespace {

std::vector<std::string> hooks;

struct AnyWitness : Component {};
struct Witness : AnyWitness {
  FIELDS(Component, label, other, own)
  std::string label;
  Ref<Witness> other;
  // The tests don't set this one: it is found on the component's own object, also in a copy.
  OwnRef<RectTransform> own;
  int frames = 0;

  void OnCreate() override { hooks.push_back("create " + label); }
  void OnEnable() override { hooks.push_back("enable " + label); }
  void OnStart() override { hooks.push_back("start " + label); }
  void OnFrame() override { ++frames; }
  void OnDisable() override { hooks.push_back("disable " + label); }
  void OnDestroy() override { hooks.push_back("destroy " + label); }

  Task<int> WaitAndRead() {
    co_await NextFrame{};
    co_return frames;
  }
  // Counts before it waits, so steps is 1 as soon as the routine has started.
  Routine Count(int* steps) {
    for (;;) {
      ++*steps;
      co_await NextFrame{};
    }
  }
};

struct Scene : testing::Test {
  void SetUp() override { hooks.clear(); }
  void TearDown() override {
    world.Clear();
    Assets::UnloadAll();
  }
  // The create and enable hooks run within Add, before a test can set the label, so their entries
  // carry an empty one.
  static Witness& Add(const std::string& name, SceneObject* parent = nullptr) {
    return SceneObject::CreateRect(name, parent).Add<Witness>();
  }
};

using Hooks = std::vector<std::string>;

}  // namespace

TEST_F(Scene, HooksRunInOrderAndDisablingComesBeforeDestroying) {
  Witness& witness = Add("A");
  witness.label = "a";
  hooks.clear();
  world.Step(0.02);
  witness.object->SetActive(false);
  world.Step(0.02);
  witness.object->SetActive(true);
  // Destroy waits for the next step, so the reference still holds until then. That step disables
  // the component before it destroys it, and enabling it again brought no second start.
  witness.object->Destroy();
  const Ref<Witness> reference = &witness;
  EXPECT_TRUE(reference);
  world.Step(0.02);
  EXPECT_FALSE(reference);
  EXPECT_EQ(hooks, (Hooks{"start a", "disable a", "enable a", "disable a", "destroy a"}));
}

// Also where another component stumbled over it.
TEST_F(Scene, AFailureNamesTheFieldThatIsUnsetAndStopsNobodyElse) {
  struct Reader : Component {
    Ref<Witness> witness;
    // The Title's other is unset, so following it fails here, in the reader's hook. The log has to
    // name Page/Title, whose field it is, and not Page, which read it.
    void OnRectChanged() override { ++witness->other->frames; }
  };
  const LogRecorder log;
  SceneObject& page = SceneObject::CreateRect("Page");
  page.Add<Reader>().witness = &Add("Title", &page);
  Layout::Run(page);
  ASSERT_EQ(log.lines.size(), 1);
  EXPECT_THAT(log.lines[0].text, testing::HasSubstr("Page/Title#"));
  EXPECT_THAT(log.lines[0].text, testing::HasSubstr(": other: a reference to "));
}

TEST_F(Scene, ACopyHasItsOwnPartsAndItsHooksHaveRun) {
  Witness& parent = Add("Parent");
  Witness& child = Add("Child", &*parent.object);
  Witness& outside = Add("Outside");
  parent.label = "p";
  child.label = "c";
  parent.other = &child;
  child.other = &outside;
  parent.object->GetRect()->SetAnchoredPosition({3, 4});
  hooks.clear();
  SceneObject& copy = SceneObject::Copy(*parent.object);
  // The labels are in place when the hooks run, so the fields are copied first. Both parts are
  // created, the parent before the child, before either is enabled.
  EXPECT_EQ(hooks, (Hooks{"create p", "create c", "enable p", "enable c"}));
  const auto witnesses = copy.GetAllBelow<Witness>();
  // A reference to a part of the original leads to the same part of the copy, while one to an
  // object outside is kept.
  EXPECT_EQ(witnesses[0]->other.Get(), witnesses[1]);
  EXPECT_EQ(witnesses[1]->other.Get(), &outside);
  EXPECT_EQ(witnesses[0]->own.Get(), copy.GetRect());
  EXPECT_EQ(copy.GetRect()->AnchoredPosition(), Vec2(3, 4));
}

TEST_F(Scene, TasksOutliveTheirComponentAndRoutinesDoNot) {
  Witness& witness = Add("A");
  int steps = 0;
  witness.StartRoutine(witness.Count(&steps));
  const auto task = witness.WaitAndRead();
  // Disabling doesn't stop the routine: 1 from its start and 1 from the step make 2.
  witness.SetEnabled(false);
  world.Step(0.02);
  EXPECT_EQ(steps, 2);
  const auto late = witness.WaitAndRead();
  // The routine ends with its component, so the next step adds nothing, while the task late still
  // comes to its end.
  witness.object->DestroyNow();
  world.Step(0.02);
  EXPECT_EQ(steps, 2);
  EXPECT_TRUE(late.IsDone());
}

TEST_F(Scene, RoutinesRunAgainWhenTheirObjectComesBack) {
  struct Plain : Component {  // without frame hooks
    Routine Count(int* steps) {
      for (;; ++*steps) co_await NextFrame{};
    }
  };
  auto& component = SceneObject::Create("A").Add<Plain>();
  int steps = 0;
  component.StartRoutine(component.Count(&steps));
  component.object->SetActive(false);
  world.Step(0.02);
  component.object->SetActive(true);
  component.StartRoutine(component.Count(&steps));
  world.Step(0.02);
  // Counting follows the wait here, so a start adds nothing. The inactive object ended its first
  // routine for good; had that been merely paused, both would count and give 2.
  EXPECT_EQ(steps, 1);
}

TEST_F(Scene, RectanglesFollowTheirAnchorsAndKeepTheirOffsets) {
  RectTransform& parent = *SceneObject::CreateRect("Parent").GetRect();
  parent.SetSizeDelta({400, 800});
  RectTransform& rect = *SceneObject::Create("Child", &*parent.object).GetRect();
  rect.SetAnchorMin({0, 0});
  rect.SetAnchorMax({1, 0});
  rect.SetPivot({0.5f, 0});
  rect.SetSizeDelta({-24, 64});
  // The width is the span of the anchors plus the size delta, 400 - 24 = 376. The pivot sits on
  // the parent's lower edge, 400 below its middle.
  EXPECT_EQ(rect.Size(), Vec2(376, 64));
  EXPECT_EQ(rect.LocalPosition(), Vec3(0, -400, 0));
  // Moves the lower left corner alone: the upper right one keeps its offset (-12, 64), so the size
  // becomes 400 - 20 - 12 = 368 by 64 - 10 = 54.
  rect.SetOffsetMin({20, 10});
  EXPECT_EQ(rect.OffsetMax(), Vec2(-12, 64));
  EXPECT_EQ(rect.Size(), Vec2(368, 54));
  parent.SetHeight(600);
  // The parent's lower left corner is now (-200, -300), and the offset (20, 10) is added to it.
  EXPECT_EQ(rect.WorldCorners()[0], Vec3(-180, -290, 0));
}

TEST_F(Scene, MovesOfTheInterfaceLeaveThePictureOfTheBodyAlone) {
  SceneObject& bar = SceneObject::CreateRect("Bar");
  Transform& body = SceneObject::Create("Body").GetTransform();
  const uint64_t before = sceneChanges;
  bar.GetRect()->SetSizeDelta({400, 64});
  bar.SetActive(false);
  EXPECT_EQ(sceneChanges, before);
  body.SetLocalPosition({0, 1, 0});
  EXPECT_NE(sceneChanges, before);
}

TEST_F(Scene, ReparentingKeepsThePlaceInTheWorld) {
  SceneObject& first = SceneObject::Create("First");
  first.GetTransform().SetLocalPosition({1, 2, 3});
  first.GetTransform().SetLocalAngles({0, 90, 0});
  SceneObject& second = SceneObject::Create("Second");
  SceneObject& child = SceneObject::Create("Child", &first);
  child.GetTransform().SetLocalPosition({0, 0, 5});
  const Vec3 place = child.GetTransform().Position();
  EXPECT_NEAR(place.x, 6, 1e-5);  // turned right: forward is now x
  child.SetParent(&second);
  EXPECT_NEAR(glm::length(child.GetTransform().Position() - place), 0, 1e-5);
}

namespace {

struct SceneFiles : Scene {
  // The process number keeps test runs that go on side by side out of each other's folder.
  std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("scene-" + std::to_string(::getpid()));
  void SetUp() override {
    Scene::SetUp();
    CLASS(Witness);
    BASE_CLASS(AnyWitness);
    AddInterfaceElementClasses();
    Assets::SetFolder(folder);
    // An "@" entry holds the place in the source that messages are to name; it is no field of the
    // component.
    Write("scenes/main.json", R"({
      "Canvas": {"rect": {"anchors": "fill"}, "children": {
        "First": {"template": "witness", "Witness": {"label": "first", "other": "../Second"}},
        "Second": {"template": "witness", "Witness": {"@": "main.yaml:9", "color": 1}}}}})");
    Write("templates/all.json", R"({"witness": {"rect": {"anchors": "bottom", "height": 64},
      "Witness": {"label": "plain"}}})");
    Write("values/all.json", R"({"accent": {"ColorAsset": {"color": "#0C6656"}}})");
  }
  void TearDown() override {
    Scene::TearDown();
    std::filesystem::remove_all(folder);
  }
  void Write(const std::string& name, const std::string& text) const {
    std::filesystem::create_directories((folder / name).parent_path());
    std::ofstream(folder / name) << text;
  }
};

}  // namespace

TEST_F(SceneFiles, ASceneIsBuiltFromTemplatesAndFaultsNameTheirPlace) {
  LogRecorder log;
  Witness& old = Add("Old");
  old.label = "old";
  hooks.clear();
  Scenes::Load("main");
  Scenes::Step();
  // The old scene is taken down before the first hook of the new one runs.
  EXPECT_EQ(hooks.front(), "disable old");
  EXPECT_EQ(hooks[1], "destroy old");
  Witness* first = world.Find("Canvas/First")->Get<Witness>();
  EXPECT_EQ(first->label, "first");
  // The path "../Second" starts at First and leads to its sibling, which was built in spite of its
  // unknown field.
  EXPECT_EQ(first->other->label, "plain");
  EXPECT_EQ(first->own->SizeDelta(), Vec2(0, 64));
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  EXPECT_TRUE(log.Has("main.yaml:9: Canvas/Second#Witness: there is no field \"color\""));
}

TEST_F(SceneFiles, HeldActivationKeepsTheOldSceneAtNineTenths) {
  const auto load = Scenes::LoadAsync("main", true);
  for (int i = 0; i < 100; ++i) Scenes::Step();
  // Held back, loading stops here however many steps follow, and the new scene stays out of the
  // world until activation is allowed.
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_FALSE(world.Find("Canvas"));
  load->AllowActivation();
  Scenes::Step();
  EXPECT_TRUE(load->IsDone());
  EXPECT_TRUE(world.Find("Canvas"));
}

TEST_F(SceneFiles, AColourFollowsItsSharedAsset) {
  const Tint tint(Assets::Find<ColorAsset>("value:accent"), 0.5f);
  Assets::Find<ColorAsset>("value:accent")->color = white;
  // The Tint was made before the colour changed, so it has to look the asset up when asked; its
  // own 0.5 gives the alpha.
  EXPECT_EQ(tint.Get(), (Color{1, 1, 1, 0.5f}));
}

namespace {

// The delimiter json is needed because "$given(hint)" holds the characters that would end a plain
// raw string. "$(code)Name" needs its brackets, as letters follow, while "$code_name" ends at the
// underscore; "$$" stands for one dollar sign.
const char* const rowTemplates = R"json({
  "text": {"parameters": {"key": null, "size": 15},
    "Label": {"size": "$size"}, "Localize": {"@": "t:2", "key": "$key"}},
  "heading": {"template": "text", "with": {"size": 22}},
  "row": {"parameters": {"code": "required", "hint": null}, "children": {
    "$(code)Name": {"template": "heading", "with": {"key": "$code_name"}},
    "Hint": {"active": "$given(hint)", "Price": {"text": "$$5"}}}},
  "faulty": {"Label": {"@": "t:7", "text": "$typo"}},
  "endless": {"children": {"Again": {"template": "endless"}}}})json";

}  // namespace

TEST_F(SceneFiles, TemplatesTakeParametersAndKeysDescend) {
  Write("templates/rows.json", rowTemplates);
  // In the first case key is null, so Localize falls away as a whole. The template heading
  // declares no parameters and hands on what it gets to text. The place of use wins over a
  // template: LUName gets size 9 instead of heading's 22. In the last case "A", "A/B/C" and "A/E"
  // merge into one child.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"template": "text"})", R"({"Label": {"size": 15}})"},
      {R"({"template": "heading", "with": {"@": "use:1", "key": "a"}})",
       R"({"Label": {"size": 22}, "Localize": {"@": "use:1 over t:2", "key": "a"}})"},
      {R"({"template": "row", "with": {"code": "LU"}, "children": {"LUName": {"with": {"size": 9}}}})",
       R"({"children": {"LUName": {"Label": {"size": 9}, "Localize": {"@": "t:2", "key": "LU_name"}},
           "Hint": {"active": false, "Price": {"text": "$5"}}}})"},
      {R"({"children": {"A/B/C": {"template": "text"}, "D": null,
           "A": {"tag": "a", "children": {"B": null}}, "A/E": {"rect": null, "Image": null}}})",
       R"({"children": {"A": {"children": {"B": {"children": {"C": {"Label": {"size": 15}}}},
           "E": {"rect": null, "Image": null}}, "tag": "a"}, "D": {}}})"}};
  const LogRecorder log;
  for (const auto& [use, expanded] : cases) {
    EXPECT_EQ(ExpandTemplates(Json::parse(use)).dump(), Json::parse(expanded).dump());
  }
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(SceneFiles, FaultsOfParametersAndPathsNameTheirPlace) {
  Write("templates/rows.json", rowTemplates);
  // The fault with "kee" names text, since the parameters are declared there and not in heading. A
  // path may create its last step from a template, but the steps before it have to exist: B did in
  // the test above, Crd doesn't.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"@": "use:1", "template": "row"})", R"(use:1: "row" needs the parameter "code")"},
      {R"({"@": "use:1", "template": "heading", "with": {"kee": 1}})",
       R"(use:1: "text" has no parameter "kee")"},
      {R"({"@": "use:1", "with": {"key": 1}})", "use:1: an object without a template has no"},
      {R"({"template": "faulty"})", R"(t:7: "faulty" declares no parameter "typo")"},
      {R"({"children": {"A": null, "A/Icn": {"@": "use:2", "Icon": {"color": "accent"}}}})",
       R"(use:2: "A/Icn" leads nowhere: there is no "Icn")"},
      {R"({"children": {"A": null, "A/Icn": {"@": "use:2", "rect": {"width": 9}}}})",
       R"(use:2: "A/Icn" leads nowhere)"},
      {R"({"@": "use:1", "children": {"A": null, "A/Crd/Title": {"template": "text"}}})",
       R"(use:1: "A/Crd/Title" leads nowhere: there is no "Crd")"}};
  for (const auto& [use, fault] : cases) {
    // A new recorder for each case, so that a fault logged by an earlier one can't be found.
    LogRecorder log;
    ExpandTemplates(Json::parse(use));
    EXPECT_TRUE(log.Has(fault)) << fault;
  }
  // A template that contains itself can't be expanded to an end, so this throws where the faults
  // above are logged.
  EXPECT_THROW(ExpandTemplates({{"template", "endless"}}), InvalidData);
}

TEST_F(SceneFiles, TheNameOfABaseClassMeansTheDerivedComponent) {
  Write("templates/more.json", R"({
    "filled": {"Witness": {"label": "own"}, "AnyWitness": {"label": "base", "other": ".#AnyWitness"}},
    "alone": {"@": "more:2", "AnyWitness": null}})");
  LogRecorder log;
  const auto* filled = Assets::Find<SceneObject>("template:filled");
  // Both names mean the one Witness, and where both set the label, its own class name wins over
  // the base's.
  EXPECT_EQ(filled->Get<Witness>()->label, "own");
  EXPECT_EQ(filled->Get<Witness>()->other.Get(), filled->Get<Witness>());
  Assets::Find("template:alone");
  EXPECT_TRUE(log.Has("more:2: alone: no component is derived from \"AnyWitness\""));
}

TEST_F(SceneFiles, ANameThatStandsTwiceIsAFaultWithBothPlaces) {
  Write("values/a.json", R"({"twin": {"@": "a.yaml:3"}})");
  Write("values/b.json", R"({"twin": {"@": "b.yaml:5"}})");
  LogRecorder log;
  SceneData::Names("values");
  EXPECT_TRUE(log.Has("a.yaml:3") && log.Has("b.yaml:5"));
  // SetUp has registered the class already, so doing it from this line too throws, with both
  // places in the message.
  EXPECT_THAT([] { CLASS(Witness); },
              testing::ThrowsMessage<Error>(testing::ContainsRegex(
                  "scene_test.cpp:[0-9]+: .*Witness.* at .*scene_test.cpp:[0-9]+")));
}

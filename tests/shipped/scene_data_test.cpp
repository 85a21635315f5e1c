// Everything authored, read in the way in which the app reads it.
#include "engine/scene/scene_data.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>
#include <set>

#include "app/start.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/scene/classes.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "engine/text/fonts.h"
#include "kit/core/event_kit.h"
#include "localization/type_localizers.h"
#include "settings/interface_settings.h"
#include "settings/tag_settings.h"
#include "tests/support/places.h"
#include "tests/support/running_app.h"

using testing::HasSubstr;
using testing::UnorderedElementsAre;
namespace fs = std::filesystem;

namespace {

// Code makes these, looks for them or derives from them; the data has no need to name them.
const std::set<std::string> onlyInCode{"Control",
                                       "CurrentlySelectedQuizable",
                                       "EventListenerList",
                                       "EventTrigger",
                                       "GetableSelectionObjectList_FromChildren",
                                       "JsonQuizable",
                                       "MarkerRenderer",
                                       "MeshCollider",
                                       "ModelExtras",
                                       "PartLooks",
                                       "PlainDropdown",
                                       "PlainInputField",
                                       "QuizMediaDisplayer",
                                       "QuizMetadataAsset",
                                       "Reparent_pageDisplayerOption",
                                       "RichTextInputField_autoActivationDeactivationDisables",
                                       "SelectionCategoryReference",
                                       "SetLayout",
                                       "SetToCamNavData",
                                       "SimpleTableDisplayer",
                                       "StringLocalizer",
                                       "TableDisplayer",
                                       "TagLineSimple"};

// Listeners that other components start, through a reference or an interface.
const std::set<std::string> startedByOthers{
    "InvokeSetable", "Reparent_SetterResetter", "SetPersistantSelectionOption",
    "SetToRect_SetterResetter", "ShowHideSceneObjects_SetableResetableReversable"};

// The classes that data names, each with a place.
using NamedClasses = std::map<std::string, std::string>;

// Where templates are named: what takes one in becomes a part of it, what has its address copies
// it.
struct Uses {
  std::set<std::string> takenIn, copied, handedOver;
};

std::string Read(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

void CheckIcon(const Json& icon) {
  for (const std::string field : {"name", "selectedName"}) {
    const std::string name = icon.value(field, "");
    const TextStyle style{.font = "Icons", .wrap = false, .richText = false};
    if (name.empty() || Fonts::Layout(name, style, 0)->glyphs.size() == 1) continue;
    Log::Error(SceneData::PlaceOf(icon) + "there is no icon \"" + name + "\"");
  }
}

void SearchUses(const Json& data, Uses& uses) {
  if (data.is_string()) {
    const auto text = data.get<std::string>();
    if (text.starts_with("template:")) uses.copied.insert(text.substr(9));
  }
  if (!data.is_structured()) return;
  for (const auto& [key, value] : data.items()) {
    if (key == "template") uses.takenIn.insert(value.get<std::string>());
    // A parameter may hand over the name of a template.
    if (key == "with" || key == "parameters") {
      for (const Json& argument : value) {
        if (argument.is_string()) uses.handedOver.insert(argument.get<std::string>());
      }
    }
    SearchUses(value, uses);
  }
}

void CheckGrowing(const Json& object) {
  for (const Json& component : object) {
    if (!component.is_object() || !component.contains("grow")) continue;
    const std::string child = component["grow"];
    if (child == "all" || object.value("children", Json::object()).contains(child)) continue;
    Log::Error(SceneData::PlaceOf(component) + "there is no child \"" + child + "\" to grow");
  }
}

// What the list of a group forgot doesn't follow the others: a page would stay beside them.
void CheckGroup(const Json& object, const char* group, const char* list, const std::string& folder,
                const char* member) {
  const auto found = object.find(group);
  if (found == object.end()) return;
  const auto listed = found->value(list, std::vector<std::string>());
  const Json::json_pointer place(folder.empty() ? "/children"
                                                : "/children/" + folder + "/children");
  const Json members = object.value(place, Json::object());
  for (const auto& [name, child] : members.items()) {
    const std::string address = folder.empty() ? name : folder + "/" + name;
    if (!child.contains(member) || std::ranges::count(listed, address) > 0) continue;
    Log::Error(SceneData::PlaceOf(child) + "\"" + address + "\" is missing in the " + list +
               " of its " + group);
  }
}

// A listener without an event does nothing, and nobody is told. Its object may name it elsewhere,
// as for a callback.
void CheckListener(const std::string& name, const Json& object, const Json& fields,
                   const std::string& place) {
  const ClassInfo* info = Classes::Find(name);
  if (!info || startedByOthers.contains(name)) return;
  const auto made = info->Create();
  const char* event = dynamic_cast<MonoEventListener*>(made.get())      ? "triggerEvent"
                      : dynamic_cast<MonoEventListenerSet*>(made.get()) ? "setEvent"
                                                                        : nullptr;
  if (!event || fields.contains(event) || object.dump().find("#" + name) != std::string::npos)
    return;
  Log::Error(place + name + " lacks its " + event);
}

void CheckObject(const Json& object, NamedClasses& classes) {
  if (!object.is_object()) return;
  for (const auto& [key, value] : object.items()) {
    const std::string name = key.substr(0, key.find('~'));
    std::string place = SceneData::PlaceOf(value);
    if (place.empty()) place = SceneData::PlaceOf(object);
    classes.emplace(name, place);
    CheckListener(name, object, value, place);
  }
  CheckGrowing(object);
  CheckGroup(object, "PageSwitchManager", "pageSwitchers", "", "PageSwitchItem");
  CheckGroup(object, "CenterToggledChildItem", "toggles", "Content", "Toggle");
  if (const auto icon = object.find("Icon"); icon != object.end() && icon->is_object())
    CheckIcon(*icon);
  if (!object.contains("children")) return;
  for (const Json& child : object["children"]) CheckObject(child, classes);
}

// Loads all scenes, values, managers and templates of a folder, and gives what is wrong with them.
std::set<std::string> FaultsOf(const std::string& folder, NamedClasses& classes) {
  const LogRecorder log;
  Uses uses;
  for (const std::string kind : {"scenes", "templates", "values", "managers"}) {
    for (const auto& file : fs::recursive_directory_iterator(folder + "/" + kind)) {
      if (file.is_regular_file()) SearchUses(Json::parse(Read(file.path())), uses);
    }
  }
  Assets::SetFolder(folder);
  reportMissingTexts = true;
  for (const std::string& scene : Scenes::Names()) {
    SceneBuilder::OfScene(scene).Step(1e9);
    for (const Json& root : Json::parse(Read(folder + "/scenes/" + scene + ".json"))) {
      const Json object = ExpandTemplates(root);
      SearchUses(object, uses);  // a parameter may have completed the address of a template
      CheckObject(object, classes);
    }
  }
  for (const std::string kind : {"value", "manager"}) {
    for (const auto& name : SceneData::Names(kind + "s")) {
      Assets::Find(kind + ":" + name);
      CheckObject(*SceneData::Find(kind + "s", name), classes);
    }
  }
  for (const auto& name : SceneData::Names("templates")) {
    // What others take in may refer to what is around it there, and was checked there.
    const bool isTakenIn = uses.takenIn.contains(name) || uses.handedOver.contains(name);
    if (isTakenIn && !uses.copied.contains(name)) continue;
    Assets::Find("template:" + name);
    CheckObject(ExpandTemplates({{"template", name}}), classes);
    if (uses.copied.contains(name)) continue;
    Log::Error(SceneData::PlaceOf(*SceneData::Find("templates", name)) + "nothing uses \"" + name +
               "\"");
  }
  reportMissingTexts = false;
  std::set<std::string> faults;
  for (const LogLine& line : log.lines) {
    if (line.level == LogLevel::Error) faults.insert(line.text);
  }
  return faults;
}

struct AuthoredData : testing::Test {
  AuthoredData() {
    AddAppClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    Fonts::Layout("close", {.font = "Icons"}, 0);  // reads the fonts, which damaged data lacks
    folders.shipped = DataFolder() + "/content";
  }
  ~AuthoredData() override {
    world.Clear();
    Assets::UnloadAll();
    ResetSystem();
  }
};

// A reference that scene data forgot shows only when somebody uses it. The error in the log, with
// the object's path, fails the test.
struct AuthoredDataAtWork : RunningApp {};

}  // namespace

TEST_F(AuthoredDataAtWork, StartsTheMainScene) { EXPECT_TRUE(IsVisible("Interface/TopBar")); }

TEST_F(AuthoredData, IsWithoutFaults) {
  NamedClasses classes;
  EXPECT_THAT(FaultsOf(DataFolder() + "/assets", classes), testing::IsEmpty());
  for (const std::string& name : Classes::Names()) {
    const ClassInfo& info = *Classes::Find(name);
    const bool isNamed = classes.contains(name);
    if (info.isOffered && isNamed) {
      ADD_FAILURE() << classes[name] << "uses " << name << ", which is only offered at "
                    << info.place << ": move that line up and write CLASS";
    } else if (!info.isOffered && !isNamed && !onlyInCode.contains(name)) {
      ADD_FAILURE() << info.place << ": no shipped data uses " << name
                    << ": move this line down and write OFFERED, or add it to onlyInCode";
    }
  }
}

TEST_F(AuthoredData, FaultsAreFoundWithTheirPlaces) {
  NamedClasses classes;
  EXPECT_THAT(
      FaultsOf(TestDataFolder() + "/damaged", classes),
      UnorderedElementsAre(
          HasSubstr("scenes/Main.yaml:6: Class: there is no class \"Imagee\""),
          HasSubstr("scenes/Main.yaml:7: Canvas/Field#Image: there is no field \"colour\""),
          HasSubstr("scenes/Main.yaml:8: Canvas/Reference#LoadScene: progressLabel: nothing that "
                    "fits stands at \"../Nowhere\""),
          HasSubstr("scenes/Main.yaml:9: Canvas/Operation#Button: calls: there is no operation"),
          HasSubstr("scenes/Main.yaml:10: there is no template \"text-heading\""),
          HasSubstr("cannot load value:rainbow: there is no such asset"),
          HasSubstr("scenes/Main.yaml:11: Canvas/Color#Image: color: there is no colour"),
          HasSubstr("scenes/Main.yaml:12: there is no icon \"no_such_icon\""),
          HasSubstr("scenes/Main.yaml:13: Canvas/Text#LocalizeLabel: key: \"no such text\" has no "
                    "text in English(en)"),
          HasSubstr("scenes/Main.yaml:19: there is no child \"Nobody\" to grow"),
          HasSubstr("scenes/Main.yaml:20: SetUndoLastCommand lacks its triggerEvent"),
          HasSubstr("scenes/Main.yaml:25: \"Second\" is missing in the pageSwitchers"),
          HasSubstr("templates/all.yaml:4: Canvas/Row#LoadScene: progressLabel: nothing that fits"),
          HasSubstr("templates/all.yaml:6: nothing uses \"forgotten\""),
          HasSubstr("values/all.yaml:3: there is no field \"colour\""),
          HasSubstr("cannot load manager:Missing: there is no such asset"),
          HasSubstr("managers/all.yaml:7: singletonAssets: nothing that fits stands at")));
}

// One that isn't listed would be forgotten at the next start. Languages and tags come back by
// themselves.
TEST_F(AuthoredData, TheManagerListsEverySetting) {
  const auto& listed = SettingsManager::Get().settings;
  for (const auto& name : SceneData::Names("values")) {
    const auto* setting = Assets::Find<Setting>("value:" + name);
    if (!setting || dynamic_cast<const SetLanguageSetting*>(setting) ||
        dynamic_cast<const TagSetting*>(setting)) {
      continue;
    }
    EXPECT_TRUE(std::ranges::any_of(listed, [&](const auto& it) { return it.Get() == setting; }))
        << "value:" << name << " is missing in assets/managers/settings.yaml";
  }
}

// The choices of a setting are of one class. Two settings with one key would change each other, and
// without a default a new user would find none of the choices in force. Languages are the business
// of the LocalizationManager.
TEST_F(AuthoredDataAtWork, EverySettingHasAKeyOfItsOwnAndADefault) {
  std::map<std::string, std::vector<Setting*>> settings;
  for (const auto& name : SceneData::Names("values")) {
    auto* choice = Assets::Find<Setting>("value:" + name);
    if (!choice || dynamic_cast<SetLanguageSetting*>(choice)) continue;
    for (const auto& [key, fields] : SceneData::Find("values", name)->items()) {
      if (key != "@") settings[key].push_back(choice);
    }
  }
  std::map<std::string, std::string> owners;
  for (const auto& [setting, choices] : settings) {
    for (const char* platform : {"Android", "IPhonePlayer", "OSXPlayer", "Linux"}) {
      device.platform = platform;
      const auto defaults = std::ranges::count_if(choices, &Setting::IsDefault);
      EXPECT_TRUE(defaults == 1 || choices.size() == 1)
          << setting << " in assets/values/settings.yaml has " << defaults << " defaults for "
          << platform;
    }
    Preferences::DeleteAll();
    for (Setting* choice : choices) choice->Save();
    Preferences::Save();
    const Json stored = Json::parse(Read(folders.preferences + "/preferences.json"));
    for (const auto& [key, value] : stored.items()) {
      const auto& owner = owners.emplace(key, setting).first->second;
      EXPECT_EQ(owner, setting) << "both are stored as \"" << key << "\"";
    }
  }
}

// What needs a reference that isn't set says so in the log; it must not end the app.
TEST_F(AuthoredData, NoClassCrashesWithoutItsReferences) {
  for (const std::string& name : Classes::Names()) {
    SCOPED_TRACE(name);
    const ClassInfo& info = *Classes::Find(name);
    const auto made = info.Create();
    std::set<std::string> fields;
    for (const auto& field : FieldsOf([&](FieldVisitor& visit) { made->VisitFields(visit); })) {
      EXPECT_TRUE(fields.insert(field.name).second) << field.name << " stands twice";
    }
    if (!dynamic_cast<Component*>(made.get())) continue;
    SceneObject& object = SceneObject::CreateRect(name);
    object.Add(info);
    application.failure.clear();  // without a body the app can't go on
    for (int i = 0; i < 3; ++i) Engine::Step(0.1);
    Engine::Layout();
    object.Destroy();
    Engine::Step(0.1);
  }
}

TEST_F(AuthoredData, AForgottenReferenceIsToldWithItsTypeAndTheObject) {
  const LogRecorder log;
  SceneObject::CreateRect("Alone").Add(*Classes::Find("ScreenFrame"));
  ASSERT_FALSE(log.lines.empty());
  EXPECT_THAT(log.lines.front().text,
              HasSubstr("Alone#ScreenFrame: topBar: a reference to RectTransform is unset"));
}

// The small classes that scenes are wired from, a row for each: made from data, beside a few
// elements that they can work on.
#include <filesystem>
#include <fmt/format.h>

#include "engine/core/errors.h"
#include "engine/engine.h"
#include "engine/scene/addresses.h"
#include "engine/scene/scenes.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "kit/classes.h"
#include "kit/commands/commands.h"
#include "kit/displays/displayables.h"
#include "kit/displays/sequences.h"
#include "kit/events/composite_events.h"
#include "kit/events/conditionals.h"
#include "kit/events/input_events.h"
#include "kit/events/state_events.h"
#include "kit/lifecycle/app_lifecycle.h"
#include "kit/values/text_values.h"
#include "tests/support/kit_test.h"
#include "tests/support/on_screen.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

namespace {

// Can be the target of anything, and writes down what it is asked.
struct Spy : Component,
             virtual IInitializeDeinitializeable,
             virtual ILoadable,
             virtual ISaveable,
             virtual IUISetterResetter,
             virtual IReversable,
             virtual IInvokeable,
             virtual ICommand,
             virtual IDisplayer,
             virtual IDisplayable<std::string>,
             virtual ISetupable<std::vector<Ref<Toggle>>> {
  // Note returns nothing, so it can stand in the co_return. The call is written down as the body
  // runs.
  Task<> Initialize() override { co_return Note("Initialize"); }
  void DeInitialize() override { Note("DeInitialize"); }
  Task<> Load() override { co_return Note("Load"); }
  void Save() override { Note("Save"); }
  void Set() override { Note("Set"); }
  void ResetNow() override { Note("Reset"); }
  void Reverse() override { Note("Reverse"); }
  void InvokeNow() override { Note("Invoke"); }
  void Do() override { Note("Do"); }
  void Undo() override { Note("Undo"); }
  void Display() override { Note("Display"); }
  void Display(std::string text) override { Note(text); }
  // Writes down how many toggles arrive, which is enough to see that a group was gathered.
  void Setup(std::vector<Ref<Toggle>> toggles) override { Note(std::to_string(toggles.size())); }
  // Calls are joined by spaces in the order they come, so a row can check order and repetition, as
  // in "Set Set".
  void Note(const std::string& call) { calls += (calls.empty() ? "" : " ") + call; }
  std::string calls;
};

// The inside of a JSON object without its outer braces, which Make adds together with "It". Echo
// turns a notification into a Set on the Spy, so events can be checked through the Spy's calls
// too. Paths with a slash start at the root of the scene, and "." is the object itself.
constexpr const char* elements = R"(
  "Spy": {"Spy": {}},
  "Source": {"EmptyMonoEvent": {}},
  "Echo": {"EmptyMonoEvent": {}, "InvokeSetable": {"triggerEvent": ".", "setable": "/Spy"}},
  "Answer": {"ConditionalBoolean": {}},
  "Word": {"SetableGetableStringValue": {"value": "qi"}},
  "Steps": {"StepablePaths": {}},
  "Undoable": {"SetSetResetableCommandReference": {"setterResetter": "/Spy"}},
  "Events": {"EventSystem": {}},
  "Page": {"rect": {}, "Canvas": {}, "children": {
    "Label": {"Label": {"text": "Spleen"}},
    "Field": {"InputField": {"text": "typed"}},
    "Choice": {"Dropdown": {"options": ["a", "b"]}},
    "Button": {"QuillaryButton": {}},
    "Picture": {"RawImage": {}, "Texture2DTypeDisplayer": {"imgGoToDislayOn": "."}},
    "Panel": {"TweenInOutRectTransformScale": {"hardSetStartState": true}},
    "Frame": {"AspectFitter": {}},
    "Group": {"ToggleGroup": {"allowNone": true}, "GetableToggleListValue_FromChildren": {},
      "children": {"On": {"Toggle": {"on": true}}, "Off": {"Toggle": {}}}}}})";

template <class T>
T& At(const std::string& path) {
  // Looked up anew each time, because Make loads a new scene and a reference kept from an earlier
  // row would belong to the old one.
  return *Ref(world.Find(path)->Get<T>());
}
Spy& TheSpy() { return At<Spy>("Spy"); }
StepablePaths& Steps() { return At<StepablePaths>("Steps"); }
TweenableBase& Panel() { return At<TweenableBase>("Page/Panel"); }
InputField& Field() { return At<InputField>("Page/Field"); }
QuillaryButton& TheButton() { return At<QuillaryButton>("Page/Button"); }
Toggle& ToggleAt(const std::string& name) { return At<Toggle>("Page/Group/" + name); }
// The asset comes from values/all.json, not from the scene, so its value lasts from one Make to
// the next within a test.
intAssetCountable& Count() { return *Assets::Find<intAssetCountable>("value:count"); }
void FireSource() { At<MonoEvent>("Source").NotifyNow(); }
void RecordOne() { CommandManager::Get().AddCommand(AsCommand(TheSpy()), ""); }
// Leaves one undone command behind, which is what a redo needs.
void RecordAndUndo() {
  RecordOne();
  CommandManager::Get().UndoLastCommand("");
}

struct Wiring : KitTest {
  void SetUp() override {
    // The classes must be known before a scene names them, and the folder must be set before
    // values or scenes are looked up in it. The fonts are linked in since the scratch folder
    // starts without them.
    Engine::Start();
    AddKitClasses();
    CLASS(Spy);
    std::filesystem::create_directory_symlink(DataFolder() + "/assets/fonts", folder / "fonts");
    Assets::SetFolder(folder.path);
    Files::Write(folder.path + "/values/all.json",
                 R"({"count": {"intAssetCountable": {"value": 3}}, "bell": {"ActionAsset": {}}})");
    AddManager<CommandManager>();
  }
  void TearDown() override {
    // Every test here also fails on a logged error. The recorder is a member, so it is there
    // before SetUp runs.
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
    KitTest::TearDown();
  }

  // A new scene with the elements and one component of this class, on the object "It".
  Component& Make(const std::string& name, const std::string& fields) {
    ResetSystem();
    // Clears what an earlier row did to the manager: recorded commands would spoil the counts, and
    // after DisableAddingCommands nothing more could be added.
    Await(CommandManager::Get().Initialize());
    // Doubled braces are literal ones. For the name "SetableList" and the field "list": [], the
    // end reads "It": {"SetableList": {"list": []}}, and with no fields the component gets an
    // empty object.
    Files::Write(folder.path + "/scenes/main.json",
                 fmt::format(R"({{{}, "It": {{"{}": {{{}}}}}}})", elements, name, fields));
    Scenes::Load("main");
    Scenes::Step();
    // The sequence exists only once the scene is loaded. It starts at the middle of three steps,
    // so that a row can go both back and on.
    Steps().Setup({"a", "b", "c"}, 1);
    Step();
    return *Ref(FindComponent(*world.Find("It"), name));
  }

  ScratchFolder folder;
  LogRecorder log;
};

// By whichever way it offers.
void Trigger(Component& component) {
  // The order matters for a component that offers several ways: listening wins over setting, and
  // setting over invoking. If it offers none, the cast to a reference throws and the test fails.
  if (auto* listener = dynamic_cast<IEventListener*>(&component)) {
    listener->OnEventTriggered();
  } else if (auto* setter = dynamic_cast<IUISetter*>(&component)) {
    setter->Set();
  } else {
    dynamic_cast<IInvokeable&>(component).InvokeNow();
  }
}

}  // namespace

TEST_F(Wiring, InvokersAndListsCallTheirTargets) {
  // Each row gives a class, its fields and the calls the Spy should get. Targets that are events
  // go through Echo and show up as "Set". The two DEInitializeDeinitializeables rows differ just
  // in whether Echo fires before or after, which the order of calls tells. InvokeReversible
  // without fields shows that an unset target is left alone. Answer starts out false, so OnFalse
  // fires and OnTrue doesn't.
  const struct {
    const char *name, *fields, *calls;
  } rows[] = {
      {"InvokeDisplayer", R"("displayer": "/Spy")", "Display"},
      {"InvokeInitializeable", R"("initializeable": "/Spy")", "Initialize"},
      {"InvokeDeInitializeable", R"("deInitializeable": "/Spy")", "DeInitialize"},
      {"InvokeLoadable", R"("loadable": "/Spy")", "Load"},
      {"InvokeSaveable", R"("saveable": "/Spy")", "Save"},
      {"InvokeResetable", R"("resetable": "/Spy")", "Reset"},
      {"InvokeReversible", R"("reversable": "/Spy")", "Reverse"},
      {"InvokeReversible", "", ""},
      {"InvokeDoCommand", R"("commandContainer": "/Spy")", "Do"},
      {"InvokeUndoCommand", R"("commandContainer": "/Spy")", "Undo"},
      {"InvokeInitializeables", R"("initializeables": ["/Spy"])", "Initialize"},
      {"InvokeDeInitializeables", R"("Deinitializeables": ["/Spy"])", "DeInitialize"},
      {"InvokeResetables", R"("resetables": ["/Spy", "/Spy"])", "Reset Reset"},
      {"InvokeSetupableToggleList", R"("setupable": "/Spy", "value": "/Page/Group")", "2"},
      {"InvokeMonoEvent", R"("monoEvent": "/Echo")", "Set"},
      {"SetableList", R"("list": ["/Spy", "/Spy"])", "Set Set"},
      {"ResetableList", R"("list": ["/Spy"])", "Reset"},
      {"SetDeinitializeable", R"("deinitializeable": "/Spy")", "DeInitialize"},
      {"DEInitializeDeinitializeables",
       R"("DeInitializeables": ["/Spy"], "OnBeforeDeInitialization": "/Echo")", "Set DeInitialize"},
      {"DEInitializeDeinitializeables",
       R"("DeInitializeables": ["/Spy"], "OnAfterDeInitialization": "/Echo")", "DeInitialize Set"},
      {"SetDisplayableStringWithGetStringValueMono",
       R"("stringValue": "/Word", "stringValueDisplayer": "/Spy")", "qi"},
      {"CreateConditionalEventsMono", R"("Conditional": "/Answer", "OnFalse": "/Echo")", "Set"},
      {"CreateConditionalEventsMono", R"("Conditional": "/Answer", "OnTrue": "/Echo")", ""},
      {"RunConfiguredEvent",
       R"("run": [{"object": "/Echo#EmptyMonoEvent", "operation": "NotifyNow"}])", "Set"}};
  for (const auto& [name, fields, calls] : rows) {
    // Make brings a new Spy, so its calls are those of this row alone.
    Trigger(Make(name, fields));
    EXPECT_EQ(TheSpy().calls, calls) << name;
  }
}

TEST_F(Wiring, SettersChangeWhatTheyName) {
  // Each row has a check that is asked before and after the trigger. The lambdas capture nothing,
  // as they must to become plain function pointers, so they find their elements through the
  // helpers above.
  const struct {
    const char *name, *fields;
    bool (*isDone)();
  } rows[] = {
      {"ResetRichTextInputField", R"("inputfield": "/Page/Field")",
       [] { return Field().Text().empty(); }},
      {"SetAsLastSibling", R"("transformToSet": "/Page/Label")",
       [] { return world.Find("Page")->Children().back()->name == "Label"; }},
      {"SetAspectRatio", R"("aspectRatioFitter": "/Page/Frame", "aspectRatioToSet": 2)",
       [] { return At<AspectFitter>("Page/Frame").Aspect() == 2; }},
      {"SetAsLastSibling_Reversable", R"("transformToSet": "/Page/Label")",
       [] { return world.Find("Page")->Children().back()->name == "Label"; }},
      {"SetSortOrder", R"("canvasToSet": "/Page", "sortOrder": 7)",
       [] { return At<Canvas>("Page").sortingOrder == 7; }},
      {"SetToggleGroupAllOff", R"("toggleGroup": "/Page/Group")",
       [] { return !ToggleAt("On").IsOn(); }},
      {"SetToggleListState", R"("toggles": ["/Page/Group/Off"], "state": true)",
       [] { return ToggleAt("Off").IsOn(); }},
      {"SetEventSystemFocus", R"("SetSelected": "/Page/Button")",
       [] { return EventSystem::Current()->Selected() == TheButton().object.Get(); }},
      {"SetSleepTimeOut", R"("timeOutToSet": "never")", [] { return application.keepsScreenOn; }},
      {"HardSetToTweenInState", R"("tweenable": "/Page/Panel")",
       [] { return Panel().IsTweenedIn(); }},
      {"SetToCurrentStep", R"("steppable": "/Steps", "addAsCommand": true)",
       [] { return CommandManager::Get().GetNrOfCommands("") == 1 && Steps().currentStep == 1; }},
      {"DisableAddingCommands", "", [] { return !CommandManager::Get().addingCommandsEnabled; }},
      {"RunConfiguredEvent",
       R"("run": [{"object": "value:count", "operation": "Add", "argument": 2}])",
       [] { return Count().value == 5; }},
      {"SetCommandReference", R"("commandReference": "/Undoable", "context": "own")", [] {
         // The command must both have run, which gives "Set", and be recorded under its own
         // context instead of the empty one.
         return CommandManager::Get().GetNrOfCommands("own") == 1 && TheSpy().calls == "Set";
       }}};
  for (const auto& [name, fields, isDone] : rows) {
    Component& setter = Make(name, fields);
    // Without this a row could pass because the scene already started in the wanted state.
    EXPECT_FALSE(isDone()) << name;
    Trigger(setter);
    EXPECT_TRUE(isDone()) << name;
  }
}

TEST_F(Wiring, ConditionalsFollowWhatTheyAskAbout) {
  constexpr const char *steps = R"("steppable": "/Steps")",
                       *panel = R"("tweenable": "/Page/Panel")",
                       *group = R"("toggleGroup": "/Page/Group")",
                       *toggle = R"("toggle": "/Page/Group/On")", *label = R"("go": "/Page/Label")";
  const auto stepBack = [] { Steps().PreviousStepVoid(); };
  // The move has just begun when the answer is asked, as no step is run. The two tween
  // conditionals already go by the new direction, while IsTweenedIn is still false at that moment,
  // as the test of HardSetTweenable shows.
  const auto moveIn = [] { Panel().TweenInVoid(); };
  // On is the one toggle that starts switched on, so this turns the whole group off, which the
  // group permits through allowNone.
  const auto switchOff = [] { ToggleAt("On").SetOn(false); };
  // Hides the parent and not the label, so the answer has to take the objects above into account.
  const auto hidePage = [] { world.Find("Page")->SetActive(false); };
  const auto agree = [] { At<ConditionalBoolean>("Answer").Set(); };
  // The order of the two IntAssetConditional rows matters, since the asset keeps its value between
  // them. The first starts at 3, which isn't above 3, and adds 1 to get true. The second starts at
  // that 4 and goes back to 3, which is false again.
  const struct {
    const char *name, *fields;
    void (*change)();
    bool answerAfter;
  } rows[] = {
      {"ReverseConditional", R"("conditional": "/Answer")", agree, false},
      {"MustBeTrueConditional", R"("mustBeTrueConditional": "/Answer", "conditional": "/Answer")",
       agree, true},
      {"ConditionalSeppableAtStepNr", steps, stepBack, true},
      {"ConditionalStepableBelowStepNr", steps, stepBack, true},
      {"conditionalStepableAboveStepNr", steps, stepBack, false},
      {"ConditionalTweenerTweenedIn", panel, moveIn, true},
      {"ConditionalTweenerTweenedOut", panel, moveIn, false},
      {"ConditionalIfAnyToggleOfGroupIsOn", group, switchOff, true},
      {"ifAllTogglesInToggleGroupAreOFF", group, switchOff, true},
      {"ToggleStateConditional", toggle, switchOff, true},
      {"ToggleIsOnConditional", toggle, switchOff, false},
      {"SceneObjectVisibileConditional", label, hidePage, false},
      {"SceneObjectInvisibleConditional", label, hidePage, true},
      {"ifDropDownIsNrConditional", R"("dropDown": "/Page/Choice", "ifIsNr": 1)",
       [] { At<Dropdown>("Page/Choice").SetIndex(1); }, true},
      {"ifSetResetableIsSet", R"("setResetable": "/Spy")", [] { TheSpy().IsSet() = true; }, true},
      {"IfPlatform", R"("platformToCheckFor": "android")", [] { device.platform = "Android"; },
       true},
      {"IfDeviceType", R"("deviceTypeToCheck": "Desktop")",
       [] { device.kind = DeviceKind::Handheld; }, false},
      {"IntAssetConditional", R"("intAsset": "value:count", "intTrueAbove": 3)",
       [] { Count().Add(1); }, true},
      {"IntAssetConditional", R"("intAsset": "value:count", "intTrueAbove": 3)",
       [] { Count().Subtract(1); }, false},
      {"Conditional_GotNrOfRedoCommands", "", RecordAndUndo, true}};
  for (const auto& [name, fields, change, answerAfter] : rows) {
    auto& conditional = dynamic_cast<MonoConditional&>(Make(name, fields));
    // The answer must be the opposite beforehand, so a conditional that gives the same answer all
    // the time fails its row.
    EXPECT_NE(conditional.GetConditionalState(), answerAfter) << name;
    change();
    EXPECT_EQ(conditional.GetConditionalState(), answerAfter) << name;
  }
}

TEST_F(Wiring, EventsFireForWhatTheyHear) {
  constexpr const char *steps = R"("steppableContainer": "/Steps")",
                       *panel = R"("tweenable": "/Page/Panel")",
                       *field = R"("richTextInputField": "/Page/Field")";
  const auto backTwiceAndOn = [] {
    // From step 1 the sequence goes to 0, to 2 and to 1: two moves back and one forward, hence 2
    // for the previous event and 1 for the next.
    for (const int step : {0, 2, 1}) Steps().SetToStep(step, true).Forget();
  };
  const auto moveInAndOut = [] {
    // Each move is awaited, so the end of the tween has been told before the count is compared.
    Await(Panel().TweenInAsync());
    Await(Panel().TweenOutAsync());
  };
  // The number of undos goes 1, 2, 1, 0. It leaves zero once and comes back to zero once, so each
  // of the two events fires a single time.
  const auto recordTwoAndUndo = [] {
    RecordOne();
    RecordAndUndo();
    CommandManager::Get().UndoLastCommand("");
  };
  // Selecting the field starts the input, the two texts are two changes, and selecting nothing
  // ends the edit.
  const auto write = [] {
    EventSystem::Current()->Select(Field().object.Get());
    Field().SetText("a");
    Field().SetText("ab");
    EventSystem::Current()->Select(nullptr);
  };
  // A cause has an effect at once, later or both, and later is 0 where a row leaves it out. Rows
  // that expect 0 for both check that an event keeps still.
  const struct {
    const char *name, *fields;
    void (*cause)();
    int atOnce, later = 0;
  } rows[] = {
      {"EventList", R"("eventList": ["/Source", "/Echo"])", FireSource, 1},
      {"DelayEventEndOfFrame", R"("eventContainer": "/Source")", FireSource, 0, 1},
      {"DelayEventByTabEventCheckTime", R"("triggerEvent": "/Source")", FireSource, 0, 1},
      {"OnUpdateEvent", "", [] { Step(3), At<MonoEvent>("It").SetEnabled(false); }, 3},
      {"OnClickedOutsideRectEvent", R"("rectsToUse": ["/Page/Label"])",
       [] {
         const Rect label = OnScreen::ScreenRect(*world.Find("Page/Label"));
         // One touch in the middle of the label and one 5 to the left of its edge. Just the second
         // is outside, so the row expects 1.
         for (const Vec2 place : {label.Center(), Vec2(label.x - 5, label.y)}) {
           // A click needs a whole touch from beginning to end, with a step for each phase so that
           // it is noticed.
           for (const auto phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
             input.touches = {{0, place, phase}};
             Step();
           }
         }
         input.touches.clear();
       },
       1},
      {"OnDisableEvent", "", [] { world.Find("It")->SetActive(false); }, 1},
      {"OnApplicationBecameActive", "",
       [] {
         // One round of leaving and coming back, each told as both pause and focus. The row
         // expects two notifications for it.
         for (const bool isAway : {true, false}) {
           application.SetPaused(isAway);
           application.SetFocus(!isAway);
         }
       },
       2},
      {"OnPlatformEvent", R"("platform": "unknown")", [] { Enable(At<MonoEvent>("It")); }, 1},
      {"OnPlatformEvent", R"("platform": "ios")", [] { Enable(At<MonoEvent>("It")); }, 0},
      {"OnInitializedInitializable", R"("initializeable": "/Spy")",
       [] { TheSpy().OnInitialized()(); }, 1},
      {"OnNextStepSteppableEvent", steps, backTwiceAndOn, 1},
      {"OnPreviousStepSteppableEvent", steps, backTwiceAndOn, 2},
      {"OnTweenOutStartEvent", panel, moveInAndOut, 1},
      {"OnTweenOutEndEvent", panel, moveInAndOut, 1},
      {"OnCommandGotUndosEvent", "", recordTwoAndUndo, 1},
      {"OnCommandGotNoMoreUndosLeftEvent", "", recordTwoAndUndo, 1},
      {"OnActivateInputRichTextInputField", field, write, 1},
      {"OnValueChangedRichTextInputFieldEvent", field, write, 2},
      {"OnEndEditRichTextInputFieldEvent", field, write, 1},
      {"OnQuillaryButtonMutliClickEvent", R"("quillaryButton": "/Page/Button")",
       [] {
         // Of a double and a triple click, the event with its default fields answers just one.
         for (const int count : {2, 3}) TheButton().OnMultiClick(count);
       },
       1},
      {"OnPointerDownTimeEvent", R"("timeToTriggerSecs": 0.3)",
       [] { At<IPressHandler>("It").OnPointerDown({}); }, 0, 1},
      {"OnPointerDownTimeEvent", R"("timeToTriggerSecs": 0.3)",
       [] {
         At<IPressHandler>("It").OnPointerDown({});
         // The finger is lifted before the 0.3 seconds are over, so nothing may come later either.
         At<IPressHandler>("It").OnPointerUp({});
       },
       0}};
  for (const auto& [name, fields, cause, atOnce, later] : rows) {
    // Counting starts after the scene is loaded and stepped, so what the event told by then isn't
    // included.
    const Counter counter(dynamic_cast<IEvent&>(Make(name, fields)).Notify());
    cause();
    EXPECT_EQ(counter.count, atOnce) << name;
    // Longer than the 0.3 seconds a press has to last. The end of the frame is stepped separately,
    // for the event that waits for it. OnUpdateEvent has switched itself off by now, or these
    // steps would add to its 3.
    StepFor(0.5);
    world.StepEndOfFrame();
    EXPECT_EQ(counter.count, atOnce + later) << name;
  }
}

TEST_F(Wiring, RelaysReachTheEventsBehindThem) {
  Make("ConnectMonoEvents", R"("fromEvent": "/Source", "toEvent": "/Echo")");
  FireSource();
  EXPECT_EQ(TheSpy().calls, "Set");

  auto& list =
      dynamic_cast<MonoEvent&>(Make("EmptyMonoEventList", R"("events": ["/Echo", "/Echo"])"));
  // The list passes the notification on to its two events but doesn't tell its own listeners.
  const Counter own(list.Notify());
  list.NotifyNow();
  EXPECT_EQ(TheSpy().calls, "Set Set");
  EXPECT_EQ(own.count, 0);

  Make("ConfiguredEvent_BasedOnActionEvent", R"("actionEventContainers": ["value:bell"],
    "configuredEvent": [{"object": "/Echo#EmptyMonoEvent", "operation": "NotifyNow"}])");
  // The asset lives outside the scene, and raising it has to reach the component through the name
  // "value:bell".
  Assets::Find<ActionAsset>("value:bell")->Raise();
  EXPECT_EQ(TheSpy().calls, "Set");

  Component& presser =
      Make("TriggerQuillaryButtonOnClickEvent", R"("QuillaryButton": "/Page/Button")");
  // Attached before the trigger, to see that the button's own OnClick is raised from outside.
  const Counter clicks(TheButton().OnClick);
  Trigger(presser);
  EXPECT_EQ(clicks.count, 1);
}

TEST_F(Wiring, TextsAreReadFromElementsAndShownOnThem) {
  const auto read = [this](const char* name, const char* fields) {
    return dynamic_cast<IGetableValue<std::string>&>(Make(name, fields)).GetValue();
  };
  EXPECT_EQ(read("GetableStringValue_FromRichTextLabel", R"("label": "/Page/Label")"), "Spleen");
  EXPECT_EQ(read("GetableStringValue_FromRichTextInputFIeld", R"("inputfield": "/Page/Field")"),
            "typed");
  // Without an input field the text is empty rather than an error.
  EXPECT_EQ(read("GetableStringValue_FromRichTextInputFIeld", ""), "");

  const auto show = [this](const char* name, const char* fields) {
    dynamic_cast<IDisplayable<std::string>&>(Make(name, fields)).Display("shown");
  };
  show("DisplayableStringList", R"("list": ["/Spy", "/Spy"])");
  EXPECT_EQ(TheSpy().calls, "shown shown");
  show(
      "DisplayableString_RichTextInputfield",
      R"("inputField": "/Page/Field", "invokeAfterDisplayed": "/Spy", "eventAfterDisplayed": "/Echo")");
  EXPECT_EQ(Field().Text(), "shown");
  // The text is in the field, then the invokeable runs, and the event comes last.
  EXPECT_EQ(TheSpy().calls, "Invoke Set");
}

TEST_F(Wiring, CommandsAreMadeOfOtherComponents) {
  const auto gather = [this](const char* fields) {
    return dynamic_cast<CommandReferenceList&>(Make("CommandReferenceList", fields)).GetValue();
  };
  // An empty list gives no command at all, so callers have to allow for null.
  EXPECT_EQ(gather(""), nullptr);
  // Both references become one command: a single undo resets the two of them, after both were set.
  RunCommand(gather(R"("commandReferences": ["/Undoable", "/Undoable"])"), true);
  CommandManager::Get().UndoLastCommand("");
  EXPECT_EQ(TheSpy().calls, "Set Set Reset Reset");

  SceneObject& label = *world.Find("Page/Label");
  RunCommand(std::make_shared<SetSceneObjectVisibilityStateCommand>(&label, false), true);
  EXPECT_FALSE(label.IsActive());
  CommandManager::Get().UndoLastCommand("");
  EXPECT_TRUE(label.IsActive());

  // It can still be undone when its object is gone.
  Make("InvokeableCommand", R"("invokeableOnDo": "/Spy", "invokeableOnUndo": "/Echo")");
  // The command is taken from the component before its object is destroyed. The Spy and Echo are
  // other objects and live on, so the undo still reaches Echo.
  RunCommand(AsCommand(At<InvokeableCommand>("It")), true);
  world.Find("It")->DestroyNow();
  CommandManager::Get().UndoLastCommand("");
  EXPECT_EQ(TheSpy().calls, "Invoke Set");
}

TEST_F(Wiring, APictureOfASequenceIsShownOnlyWhenItsStepRuns) {
  auto& steps = dynamic_cast<Texture2DStepable&>(
      Make("Texture2DStepable", R"("textureTypeDisplayable": "/Page/Picture")"));
  auto& image = At<RawImage>("Page/Picture");
  const auto picture = std::make_shared<Texture>(1, 1);
  steps.Setup({picture});
  // Neither filling the sequence nor going to a step with false shows anything. The picture
  // appears with Display.
  Await(steps.SetToStep(0, false));
  EXPECT_EQ(image.GetTexture(), nullptr);
  steps.Display();
  EXPECT_EQ(image.GetTexture(), picture.get());

  auto& destroyer = Add<DestroyTexture2D_RawImage>();
  destroyer.rawImage = &image;
  Trigger(destroyer);
  // The test still holds a shared pointer, so the texture object exists, but it no longer counts
  // as alive.
  EXPECT_FALSE(picture->IsAlive());
}

TEST_F(Wiring, AClickOnALinkCountsIfItsWordsAreTheWantedOnes) {
  // The wanted text is compared with the words of the link, regardless of case, and not with its
  // id: "spleen" matches "Spleen", while "id" doesn't. "ALL" accepts any link.
  for (const auto& [wanted, calls] : {std::pair{"ALL", "Set"}, {"spleen", "Set"}, {"id", ""}}) {
    auto& event = dynamic_cast<IClickHandler&>(
        Make("OnClickedLinkedTextEvent",
             fmt::format(
                 R"("textTouse": "/Page/Label", "NotifyEvent": "/Echo", "runOnlyIfLinkIDIs": "{}")",
                 wanted)));
    auto& label = At<Label>("Page/Label");
    label.SetText("<link=\"id\">Spleen</link>");
    // The text has to be laid out before a position can be matched to a link.
    StepFrames();
    const Rect place = OnScreen::ScreenRect(*label.object);
    PointerEvent beside, on;
    beside.position = place.Center();
    // Just inside the upper left corner, where the text begins. The center of the label is beside
    // the text, so two clicks give one "Set".
    on.position = {place.x + 8, place.Top() - 8};
    event.OnPointerClick(beside);
    event.OnPointerClick(on);
    EXPECT_EQ(TheSpy().calls, calls) << wanted;
  }
}

TEST_F(Wiring, ALongTextComesFromAShippedFileOrIsEmpty) {
  // Shipped files are now looked up in the scratch folder.
  folders.shipped = folder.path;
  Files::Write(folder / "about.txt", "words");
  const auto read = [](const char* path) {
    return TextValue{.textFilePath = path, .index = 3}.Value();
  };
  EXPECT_EQ(read("about.txt"), "words");
  // An absent file and an empty path both read as empty, and neither logs an error, which TearDown
  // would report.
  EXPECT_EQ(read("missing.txt") + read(""), "");
}

TEST_F(Wiring, AnAnimationIsPlayedByItsClip) {
  AnimationClip rest, wave;
  rest.name = "rest";
  wave.name = "wave";
  auto& animator = Add<Animator>();
  // The animator has rest as its first state, so ending up in wave shows that the player found the
  // state by its clip.
  animator.states = {{&rest}, {&wave}};
  auto& player = Add<PlayAnimation>();
  player.animator = &animator;
  player.animClip = &wave;
  Step();
  Trigger(player);
  EXPECT_EQ(animator.PresentState(), "wave");
  EXPECT_EQ(animator.GetNumber("AnimationSpeed"), 1);
}

TEST_F(Wiring, AMoveIsCutShortAndALayoutMadeAtOnce) {
  Component& snap = Make("HardSetTweenable", R"("tweenable": "/Page/Panel")");
  Panel().TweenInVoid();
  // Stops the test if the move were already over, as the snap would then prove nothing.
  ASSERT_FALSE(Panel().IsTweenedIn());
  Trigger(snap);
  EXPECT_TRUE(Panel().IsTweenedIn());

  Component& rebuild = Make("SetForceRebuildLayout", R"("forceRebuildOn": "/Page/Group")");
  world.Find("Page/Group")->Add<Stack>();
  // Gives both toggles the same anchors and size, so they lie on top of each other until the new
  // Stack arranges them.
  for (const char* name : {"On", "Off"}) {
    RectTransform& rect = *ToggleAt(name).object->GetRect();
    rect.SetAnchorMax({0, 0});
    rect.SetSizeDelta({20, 20});
  }
  const auto overlap = [] {
    return OnScreen::ScreenRect(*ToggleAt("On").object) ==
           OnScreen::ScreenRect(*ToggleAt("Off").object);
  };
  ASSERT_TRUE(overlap());
  // No step is run in between, so the rebuild itself must have moved them apart.
  Trigger(rebuild);
  EXPECT_FALSE(overlap());
}

TEST_F(Wiring, AListOfCountablesRefusesToCount) {
  auto& list = dynamic_cast<ICountable&>(Make("CountableList", R"("list": ["value:count"])"));
  EXPECT_THROW(list.Add(1), NotSupported);
  EXPECT_THROW(list.GetCurrentCount(), NotSupported);
  // The refused Add must not have reached the asset before it threw.
  EXPECT_EQ(Count().value, 3);
}

TEST_F(Wiring, AnAssetHearsItsEventWhileItIsLoaded) {
  struct Ear : AssetEventListener {
    void OnEventTriggered() override { ++count; }
    int count = 0;
  } ear;
  auto& event = Add<PlainEvent>();
  ear.eventContainer = IEventContainer(&event);
  // The listener hears the event from OnLoad until OnUnload, so of the two notifications it counts
  // the first.
  ear.OnLoad();
  event.NotifyNow();
  ear.OnUnload();
  event.NotifyNow();
  EXPECT_EQ(ear.count, 1);
}

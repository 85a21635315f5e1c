/*
 * Drives the running app in drawing mode through touches, taps on its bars and typed keys, then
 * reads the outcome from the drawing layer, the texts, the list of commands, the files and the
 * captured picture. The fixture enters drawing mode before each test, and its helpers build
 * strokes, taps and written texts out of single touches with frames stepped in between. The tests
 * share the app's singletons and the global input and screen. The app moves on as frames are
 * stepped, so checks of places and bars mostly follow Settle().
 */
#include "body/selection/selection_manager.h"
#include "drawing/draw_tweening_manager.h"
#include "drawing/drawing_controls.h"
#include "drawing/save_screenshot.h"
#include "drawing/text_annotation.h"
#include "engine/core/redraw.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/screen.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

namespace {

// The first ends in a slash, so that the name of a bar can be put behind it; the second is the
// object that holds the texts.
const std::string bars = "Interface/Drawing/Frame/Bars/", texts = "Interface/Drawing/Texts";

struct Drawing : RunningApp {
  void SetUp() override {
    Start();
    Tap("Interface/ViewPill/Buttons/Draw");
  }
  static DrawOverScreen& Layer() { return *DrawOverScreen::Instance; }
  // Counts the commands under the name of drawing, so steps of other parts of the app don't
  // disturb the numbers.
  static int Steps() { return CommandManager::Get().GetNrOfCommands("drawing"); }
  // Puts one finger in place of whatever touched before. The list is emptied after the frames of
  // an ended touch, not before them, since the app must see that phase once; after the other
  // phases the finger stays down for the next call.
  static void Touch(Vec2 place, TouchPhase phase) {
    input.touches = {{.position = place, .phase = phase}};
    StepFrames();
    if (phase == TouchPhase::Ended) input.touches.clear();
  }
  // What is given as meanwhile runs with the finger still down, between the move and the end,
  // which is how a test interrupts a shape halfway.
  static void Drag(Vec2 from, Vec2 to, const std::function<void()>& meanwhile = [] {}) {
    Touch(from, TouchPhase::Began);
    Touch(to, TouchPhase::Moved);
    meanwhile();
    Touch(to, TouchPhase::Ended);
    Settle();
  }
  static void Stroke() { Drag({100, 500}, {200, 500}); }
  // A drag of no length is a tap. It falls on the spot where Write() puts its text, and the next
  // helper taps on an empty spot away from it.
  static void TapPicture() { Drag({200, 500}, {200, 500}); }
  static void TapBeside() { Drag({60, 400}, {60, 400}); }
  // The tap in text mode creates a text and opens it for editing, so currentEdited is the new one.
  // With an empty argument it stays open with nothing typed. Editing goes on after the return; the
  // caller ends it.
  static SetupTextAnnotation& Write(const std::string& text) {
    Tap(bars + "Tools/Modes/Text");
    TapPicture();
    if (!text.empty()) Type(text);
    return *SetupTextAnnotation::currentEdited;
  }
};

TEST_F(Drawing, AStrokeIsOneStepOfTwoFilesThatGoWithTheDrawing) {
  // A drag that begins on a tool must not paint, though it ends on the picture.
  Drag(OnScreen::PlaceOf(Find(bars + "Tools/Modes/Pen")), {200, 500});
  EXPECT_EQ(Steps(), 0);
  Stroke();
  const auto painted = Layer().drawTexture->Pixels();
  // The file of the state after the first stroke holds the plain bytes of the texture, so it can
  // be compared with the pixels directly.
  const std::string after = DrawOverScreen::temporaryFolder() + "/drawingState_2.raw";
  EXPECT_TRUE(Files::ReadBytes(after) == std::string(painted.begin(), painted.end()));
  EXPECT_EQ(Layer().drawTexture->GetPixel(150, 501), Layer().currentColor);
  Tap(bars + "Actions/Undo");
  EXPECT_FALSE(Layer().GotActiveDrawing());
  Tap(bars + "Actions/Redo");
  EXPECT_TRUE(Layer().drawTexture->Pixels() == painted);
  Tap(bars + "Actions/Clear");
  // Clearing takes the picture, the file and the steps together; if one of the three is left, the
  // check fails.
  EXPECT_FALSE(Layer().GotActiveDrawing() || Files::Exists(after) || Steps() > 0);
  Press(Key::Escape);
  EXPECT_FALSE(appState.drawingModeIsOn || SelectionManager::Get().disableSelectionChanges);
}

TEST_F(Drawing, AStrokePassesAllPlacesOfALongFrame) {
  Touch({100, 500}, TouchPhase::Began);
  // The finger moves and lifts within one frame, so this touch is written by hand to fill its list
  // of passed places. A straight line from start to end would stay near y = 500 and never reach
  // the pixel checked at 601.
  input.touches[0] = {
      .position = {200, 500}, .phase = TouchPhase::Ended, .passed = {{100, 500}, {150, 600}}};
  StepFrames();
  EXPECT_EQ(Layer().drawTexture->GetPixel(150, 601), Layer().currentColor);
}

TEST_F(Drawing, AnInterruptedShapeIsNeverCommitted) {
  Tap(bars + "Tools/Modes/Box");
  // The first drag is interrupted by a refresh, the second by a change of tool. The finger still
  // moves to its end and lifts afterwards, and that late end must not commit the box.
  Drag({100, 500}, {200, 600}, [] { Layer().RefreshDrawing(); });
  Drag({100, 500}, {200, 600}, [] { Layer().SetDrawMode(DrawingMode::line); });
  Tap(bars + "Tools/Modes/Box");
  EXPECT_FALSE(Layer().GotActiveDrawing() || Steps() > 0);
  // The preview is a texture of its own, so an empty drawing alone would not show that the
  // half-made box is gone.
  EXPECT_TRUE(Texture2DUtilities::IsTextureEmpty(*Layer().previewDrawTexture));
}

TEST_F(Drawing, AStrokeThatCannotBeWrittenStaysAndFailsOnce) {
  mayLogErrors = true;
  // A file that bears the folder's name keeps anything from being written below it.
  Files::Write(DrawOverScreen::temporaryFolder(), "in the way");
  Stroke();
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  // The stroke stays visible but gives no step.
  EXPECT_TRUE(Layer().GotActiveDrawing() && Steps() == 0);
}

TEST_F(Drawing, ATurnedScreenGetsNewTexturesOrKeepsTheStrokeUnderTheHand) {
  Resize(800, 400);
  Settle();
  // With nothing drawn the textures are made anew to fit the turned screen. With a stroke on them,
  // the second turn must keep them, so this width still holds after it.
  const int width = Layer().drawTexture->Width();
  EXPECT_NEAR(width, Layer().drawingImage->GetRect().Width(), 0.5);
  Drag({100, 200}, {200, 200});
  Resize(400, 800);
  Settle();
  TapText("OK");
  // On a screen 400 wide, x = 100 is a quarter of the way, so it must fall on a quarter of the
  // kept texture's width.
  EXPECT_NEAR(Layer().ConvertScreenPositionToTexture({100, 400}).x, width / 4.0, 0.1);
}

TEST_F(Drawing, APassOfEditingIsOneStepAndAnEmptiedTextComesBackWhole) {
  SetupTextAnnotation& text = Write("abc");
  const float lowPlate = text.object->GetRect()->Height();
  // Italic is switched on and off again, so bold and underline remain. Size makes the plate
  // higher.
  for (const char* option : {"Bold", "Italic", "Underline", "Italic", "Size"}) {
    Tap(bars + "TextOptions/" + option);
  }
  EXPECT_GT(text.object->GetRect()->Height(), lowPlate);
  Tap(bars + "Tools/Colors/Blue");
  Type("d");
  TapBeside();
  // Five options, a colour and a typed letter went into this pass, yet ending it adds a single
  // step.
  EXPECT_EQ(Steps(), 1);
  EXPECT_EQ(text.inputField->GetLabel().StyleBits(), TextBold | TextUnderline);
  EXPECT_EQ(text.inputField->GetLabel().GetColor().Get(), Layer().currentColor);
  // Two quick taps open the text again. They are sent as bare touches, because Drag() would let
  // the app settle between them.
  for (const auto phase :
       {TouchPhase::Began, TouchPhase::Ended, TouchPhase::Began, TouchPhase::Ended})
    Touch({200, 500}, phase);
  ASSERT_TRUE(text.isInEditMode);
  // A text of blanks counts as emptied. Its object is switched off and not destroyed, so the first
  // undo can bring it back with "abcd" and the reference used here stays valid; the second undo
  // takes back the writing itself.
  text.inputField->SetText(" ");
  TapBeside();
  EXPECT_FALSE(text.object->IsActive());
  Tap(bars + "Actions/Undo");
  EXPECT_TRUE(text.object->IsActive());
  EXPECT_EQ(text.inputField->Text(), "abcd");
  Tap(bars + "Actions/Undo");
  EXPECT_FALSE(text.object->IsActive());
}

TEST_F(Drawing, DraggingATextEndsItsEditingAndCanBeUndone) {
  Tap(bars + "Tools/Modes/Text");
  // So low on the screen, the text would lie under the bars; while edited it is lifted above 240.
  Drag({200, 215}, {200, 215});
  const SetupTextAnnotation& text = *SetupTextAnnotation::currentEdited;
  Type("abc");
  const Vec2 lifted = OnScreen::PlaceOf(*text.object);
  EXPECT_GT(lifted.y, 240);
  Drag(lifted, {200, 600});
  EXPECT_TRUE(text.isSelected && !text.isInEditMode);
  EXPECT_NEAR(OnScreen::PlaceOf(*text.object).y, 600, 1);
  Tap(bars + "Actions/Undo");
  // Undo leads back to the 215 of the tap, not to the lifted place from which the drag began.
  EXPECT_NEAR(OnScreen::PlaceOf(*text.object).y, 215, 1);
}

TEST_F(Drawing, ATextUnderTheToolsCanStillBeTakenHoldOf) {
  SetupTextAnnotation& text = Write("abc");
  const Vec2 tools = OnScreen::PlaceOf(Find(bars + "Tools"));
  Drag({200, 500}, tools);
  // Corner 1 is the upper left one, so its y is the top edge. More than 20 units of the text must
  // rise above the tools to leave something to hold.
  const auto edge = [](const SceneObject& part) { return part.GetRect()->WorldCorners()[1].y; };
  EXPECT_GT(edge(*text.object), edge(Find(bars + "Tools")) + 20);
}

TEST_F(Drawing, AColourIsForTheSelectedTextToo) {
  SetupTextAnnotation& text = Write("abc");
  // The drag ends the editing and leaves the text selected, so the colour has to reach a text that
  // is not being edited.
  Drag({200, 500}, {200, 600});
  const Color before = text.inputField->GetLabel().GetColor().Get();
  Tap(bars + "Tools/Colors/Blue");
  EXPECT_EQ(text.inputField->GetLabel().GetColor().Get(), Layer().currentColor);
  EXPECT_NE(Layer().currentColor, before);
  Tap(bars + "Actions/Undo");
  EXPECT_EQ(text.inputField->GetLabel().GetColor().Get(), before);
}

TEST_F(Drawing, TextsThatGoWhileEditedLeaveNoStepAndNoBar) {
  // Deleting a text that was never filled removes its object, while hiding one in the middle of
  // editing must also close its options and give up the keyboard input.
  Tap(Write("").object->Child("Selected/Delete"));
  EXPECT_TRUE(Find(texts).Children().empty());
  Write("abc").Hide();
  Settle();
  EXPECT_EQ(Steps(), 0);
  EXPECT_FALSE(IsVisible(bars + "TextOptions") || textInput.isWanted);
  EXPECT_TRUE(IsVisible(bars + "Done"));
}

TEST_F(Drawing, TheLastOfQuickSwitchesHolds) {
  DrawTweeningManager& manager = *DrawTweeningManager::Instance;
  // No frame passes between these three calls, so each begins before the one before it could
  // finish. The bars and the lock on selection must both follow the last call.
  manager.ExitDrawMode();
  manager.EnterDrawMode();
  manager.EnterDrawMode();
  Settle();
  EXPECT_TRUE(IsVisible(bars + "Tools") && SelectionManager::Get().disableSelectionChanges);
  Tap(bars + "Done/Button");
  manager.EnterDrawMode();
  manager.ExitDrawMode();
  Settle();
  EXPECT_FALSE(IsVisible(bars + "Tools") || SelectionManager::Get().disableSelectionChanges);
  EXPECT_TRUE(IsVisible("Interface/TopBar"));
}

TEST_F(Drawing, ThePictureHasWhatWasUploadedStrokeByStrokeAndNoTools) {
  auto& saver = Find<SaveScreenshotWithPopup>();
  // A capture of the blank picture comes first, so the second one has to show what was painted
  // since.
  Await(saver.TakeScreenshot());
  Stroke();
  // This stroke runs down to where the tools stand. Finding its colour at y = 100 shows that the
  // tools were left out of the picture.
  Drag({100, 600}, {100, 60});
  const auto picture = Await(saver.TakeScreenshot());
  EXPECT_EQ(picture->GetPixel(151, 501), Layer().currentColor);
  EXPECT_EQ(picture->GetPixel(101, 100), Layer().currentColor);
  saver.ShowPopup();
  Settle();
  TapText("Save picture");
  EXPECT_EQ(Files::ListFiles(folders.pictures, Files::Depth::AllLevels).size(), 1u);
}

TEST_F(Drawing, ThePictureThatCannotBeWrittenIsToldAndTheToolsComeBack) {
  mayLogErrors = true;
  // Plain files stand where saving and sharing need folders, so both fail at writing.
  Files::Write(folders.pictures + "/Acupuncture Viewer", "in the way");
  Files::Write(folders.persistent + "/sharing", "in the way");
  const auto& saver = Find<SaveScreenshotWithPopup>();
  for (const auto& [button, message] : {std::pair{"Save", saver.failedToSaveMessage},
                                        std::pair{"Share", saver.failedToShareMessage}}) {
    Tap(bars + "Actions/" + button);
    const std::string told = message.Value();
    // The message is compared up to its first line break tag; without such a tag, find() gives
    // npos and substr() takes it whole.
    EXPECT_TRUE(Text("Interface/Popups").starts_with(told.substr(0, told.find("<br>")))) << button;
    TapText("OK");
    EXPECT_TRUE(IsVisible(bars + "Tools"));
  }
}

TEST_F(Drawing, AFailedCaptureIsToldAndTheToolsComeBack) {
  auto& saver = Find<SaveScreenshotWithPopup>();
  saver.SaveScreenshot();
  EXPECT_FALSE(IsVisible(bars + "Tools"));
  // The capture happens at the end of the frame, so the width is wrong just for that moment and is
  // put back before the app lays itself out again.
  const int width = std::exchange(screen.width, -1);  // no picture can be that wide
  world.StepEndOfFrame();
  screen.width = width;
  Settle();
  const std::string told = saver.failedToSaveMessage.Value();
  EXPECT_TRUE(Text("Interface/Popups").starts_with(told.substr(0, told.find("<br>"))));
  TapText("OK");
  EXPECT_TRUE(IsVisible(bars + "Tools"));
}

TEST_F(Drawing, ALongTextWrapsToTheScreenAlsoWhenThatIsTurned) {
  Resize(800, 400);
  Settle();
  Tap(bars + "Tools/Modes/Text");
  Drag({400, 250}, {400, 250});
  const SetupTextAnnotation& text = *SetupTextAnnotation::currentEdited;
  Type("Press here with the thumb for two minutes, then go on");
  Press(Key::Return);
  const Label& label = text.inputField->GetLabel();
  EXPECT_FALSE(text.isInEditMode);
  // The same text needs one line in a window 800 wide and two at 400. The label must grow with it,
  // and its plate must keep clear of both sides.
  EXPECT_EQ(label.Layout()->lines.size(), 1u);
  Resize(400, 800);
  Settle();
  EXPECT_EQ(label.Layout()->lines.size(), 2u);
  EXPECT_GE(label.GetRect().Height(), label.PreferredHeight());
  const Rect plate = OnScreen::ScreenRect(*text.object);
  EXPECT_TRUE(plate.x > 0 && plate.Right() < 400);
}

TEST_F(Drawing, AFailedStartGivesTheBodyBack) {
  mayLogErrors = true;
  Tap(bars + "Done/Button");
  // Without its slider the layer can't start. The failed start has to undo what it had already
  // done: the mode, the lock on selection, the bars and the textures. Once the slider is back,
  // drawing must work as usual.
  const auto slider = std::exchange(Layer().brushSizeSlider, nullptr);
  Tap("Interface/ViewPill/Buttons/Draw");
  EXPECT_TRUE(log.Has("drawing could not start"));
  EXPECT_FALSE(appState.drawingModeIsOn || SelectionManager::Get().disableSelectionChanges);
  EXPECT_FALSE(IsVisible(bars + "Tools") || Layer().drawTexture);
  Layer().brushSizeSlider = slider;
  Tap("Interface/ViewPill/Buttons/Draw");
  Stroke();
  EXPECT_EQ(Steps(), 1);
}

TEST_F(Drawing, TheEditedTextAndItsOptionsStayAboveTheKeyboard) {
  const SceneObject& text = *Write("abc").object;
  screen.keyboardIsVisible = true;
  screen.keyboardHeight = 520;
  Settle();
  const Rect options = OnScreen::ScreenRect(Find(bars + "TextOptions"));
  // The options stand on top of the keyboard's 520, and the text 12 above the options. When the
  // keyboard goes, the text returns to the 500 where it was tapped.
  EXPECT_GT(options.y, 520);
  EXPECT_NEAR(OnScreen::ScreenRect(text).y, options.Top() + 12, 1);
  screen.keyboardIsVisible = false;
  Settle();
  EXPECT_NEAR(OnScreen::PlaceOf(text).y, 500, 1);
}

TEST_F(Drawing, TheOtherTextsKeepTheirPlacesWhileOneIsLifted) {
  Tap(bars + "Tools/Modes/Text");
  Drag({60, 600}, {60, 600});
  const SceneObject& other = *SetupTextAnnotation::currentEdited->object;
  Type("ab");
  Press(Key::Return);
  Settle();
  const Vec2 place = OnScreen::PlaceOf(other);
  TapBeside();
  // A second text low on the screen is lifted above a keyboard of 400. Once it has come down
  // again, the first must stand exactly where it stood, hence the comparison without a tolerance.
  Drag({200, 215}, {200, 215});
  screen.keyboardIsVisible = true;
  screen.keyboardHeight = 400;
  Type("cd");
  Press(Key::Return);
  screen.keyboardIsVisible = false;
  Settle();
  EXPECT_EQ(OnScreen::PlaceOf(other), place);
}

TEST_F(Drawing, NoBarCoversWhatIsBeingTyped) {
  const auto expectFree = [](const Rect& text) {
    for (const char* bar : {"TextOptions", "Tools"}) {
      const Rect rect = OnScreen::ScreenRect(Find(bars + bar));
      // A text is free of a bar if it lies wholly to its left or right, or begins at its top edge
      // or higher. Lying below a bar doesn't count.
      const bool isBeside = text.x >= rect.Right() || text.Right() <= rect.x;
      EXPECT_TRUE(isBeside || text.y >= rect.Top()) << bar << " at " << rect.Top();
    }
  };
  Tap(bars + "Tools/Modes/Text");
  for (const auto& [width, height] : {std::pair(400, 800), {360, 640}, {800, 400}, {800, 1200}}) {
    Resize(width, height);
    Settle();
    // The tools change their height with the window, so the taps are measured from their top edge
    // after each resize.
    const float top = OnScreen::ScreenRect(Find(bars + "Tools")).Top();
    for (const float x : {30.f, width / 2.f, width - 30.f}) {
      for (const float above : {3.f, 50.f, 90.f}) {
        SCOPED_TRACE(std::to_string(width) + ": " + std::to_string(x) + ", " +
                     std::to_string(above));
        Drag({x, top + above}, {x, top + above});
        const SetupTextAnnotation& text = *SetupTextAnnotation::currentEdited;
        expectFree(OnScreen::ScreenRect(*text.object));
        Type("Press here with the thumb for two minutes, then let go");
        StepFor(0.3);
        // The check is made twice, since the long text makes the plate grow after the tap has
        // placed it.
        expectFree(OnScreen::ScreenRect(*text.object));
        Press(Key::Return);
        Settle();
        // Lifting moves the common parent of the texts, so it must be back at zero once editing
        // ends. The texts are then deleted, or the next tap might hit one of them.
        EXPECT_EQ(Find(texts).GetRect()->AnchoredPosition(), Vec2(0));
        Layer().DeleteTextAnnotations();
        Settle();
      }
    }
  }
}

TEST_F(Drawing, TheActionsLeaveDoneFreeInANarrowWindow) {
  Resize(300, 640);
  Settle();
  const Rect actions = OnScreen::ScreenRect(Find(bars + "Actions"));
  // At a width of 300 the actions must begin to the right of Done, and their last button must
  // still reach the right edge of their bar.
  EXPECT_LT(OnScreen::ScreenRect(Find(bars + "Done")).Right(), actions.x);
  EXPECT_NEAR(OnScreen::ScreenRect(Find(bars + "Actions/Share")).Right(), actions.Right(), 1);
}

TEST_F(Drawing, InALowWindowTheToolsAreOneRowAndComeToRest) {
  for (const int width : {800, 560}) {
    Resize(width, 320);
    Settle();
    const Rect tools = OnScreen::ScreenRect(Find(bars + "Tools"));
    EXPECT_LT(tools.height, 80) << width;
    EXPECT_GT(OnScreen::ScreenRect(Find(bars + "Tools/Brush/Size")).width, 40) << width;
    // A layout that keeps correcting itself would go on changing the picture, so the count must
    // stand still for half a second after settling.
    const auto changes = pictureChanges;
    StepFor(0.5);
    EXPECT_EQ(pictureChanges, changes) << width;
  }
}

// Adds the components that scene data may use, and writes down which of the events fire.
struct DrawingWiring : Drawing {
  // The holder is inactive while the component is added and its references are set, so it doesn't
  // become active without them. Each reference is filled in only if this kind of component has
  // such a field.
  template <class Kind>
  Kind& Add() {
    SceneObject& holder = SceneObject::Create("Wiring");
    holder.SetActive(false);
    Kind& made = holder.Add<Kind>();
    if constexpr (requires { made.textAnnotation; }) made.textAnnotation = annotation;
    if constexpr (requires { made.DrawOverScreen.Get(); }) made.DrawOverScreen = &Layer();
    holder.SetActive(true);
    return made;
  }
  // Words are given with a space at their end, so that the collected text shows which events fired
  // and in what order.
  template <class Kind>
  void Hear(const char* word) {
    Kind& event = Add<Kind>();
    event.Notify().Connect(&event, [this, word] { heard += word; });
  }
  // Settles first to let late events arrive, then empties the record, so the next check sees only
  // what came after this one.
  std::string Heard() {
    Settle();
    return std::exchange(heard, "");
  }
  // Has to be set before Add() or Hear() is used for a component that needs a text.
  Ref<SetupTextAnnotation> annotation;
  std::string heard;
};

TEST_F(DrawingWiring, ListenersDriveATextAndItsEventsTell) {
  annotation = &Write("abc");
  TapBeside();
  Hear<OnSelectionModeActivated>("selected ");
  Hear<OnExitSelectionMode>("deselected ");
  Hear<OnAnyTextAnnotationBecameEditable>("any ");
  Hear<OnEditModeActivated>("edited ");
  Hear<OnExitEditMode>("ended ");
  Hear<OnAllTextAnnotationsBecomeOutOfEditMode>("none ");
  Add<SelectTextAnnotation>().OnEventTriggered();
  Add<EnterEditModeTextAnnotation>().OnEventTriggered();
  // Entering the editing of a text tells the listeners for any text before those of this one;
  // leaving tells this one first and then that none is left.
  EXPECT_EQ(Heard(), "selected any edited ");
  Add<ExitEditModeTextAnnotation>().OnEventTriggered();
  Add<DeselectTextAnnotation>().OnEventTriggered();
  EXPECT_EQ(Heard(), "ended none deselected ");
}

TEST_F(DrawingWiring, ColoursAndToolsCanBeStepsToUndo) {
  Hear<OnColorChanges>("colour ");
  Hear<OnDrawModeChanges>("tool ");
  const Color former = Layer().currentColor;
  Add<SetDrawColor>().OnEventTriggered();
  auto& tool = Add<SetDrawMode>();
  tool.drawingModeToSet = DrawingMode::box;
  tool.OnEventTriggered();
  EXPECT_EQ(Heard(), "colour tool ");
  Tap(bars + "Actions/Undo");
  Tap(bars + "Actions/Undo");
  // The undone steps fire the same events, the latest step first.
  EXPECT_EQ(Heard(), "tool colour ");
  EXPECT_TRUE(Layer().currentColor == former && Layer().drawingMode == DrawingMode::freeform);

  Stroke();
  auto& reset = Add<ResetDrawImage>();
  reset.drawOverScreen = &Layer();
  reset.OnEventTriggered();
  EXPECT_FALSE(Layer().GotActiveDrawing());
  auto& isOutside = Add<ConditionalIfDrawingActiveState>();
  // As it is set up by default, the condition holds outside drawing mode, so it turns true after
  // Done.
  EXPECT_FALSE(isOutside.GetConditionalState());
  Tap(bars + "Done/Button");
  EXPECT_TRUE(isOutside.GetConditionalState());
}

}  // namespace

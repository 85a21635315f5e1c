/*
 * Turns the movement of a finger or the mouse into strokes, shapes and texts over the screen.
 * OnFrame follows one press: StepDrag paints freehand strokes straight into drawTexture but shapes
 * into previewDrawTexture first, and FinishDrag settles the drag, saves the pixels from before and
 * after it, and records an undo command that names both files. Without drawTexture OnFrame does
 * nothing, so input counts only between RefreshDrawing, which makes the textures, and Discard,
 * which drops them. The undo history and the snapshot files have to be cleared together, because
 * the commands read those files.
 */
#include "drawing/draw_over_screen.h"

#include <algorithm>
#include <cmath>

#include "drawing/text_annotation.h"
#include "engine/core/busy.h"
#include "engine/core/log.h"
#include "engine/core/redraw.h"
#include "engine/system/files.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"
#include "interface/popups/questions.h"
#include "interface/screen/screen_events.h"
#include "utilities/media/textures.h"
#include "utilities/system/files.h"

using drawing::Brush;
using drawing::Texel;

namespace {

using ShapePainter = drawing::Patch (Brush::*)(Texture&, Texel, Texel) const;

// Nothing for the tools that follow the hand.
ShapePainter PainterOf(DrawingMode mode) {
  // Freeform, erase and text have no entry. The null result tells StepDrag to paint directly, and
  // FinishDrag that there is no shape left to paint.
  constexpr std::pair<DrawingMode, ShapePainter> painters[] = {
      {DrawingMode::line, &Brush::DrawLine},
      {DrawingMode::arrow, &Brush::DrawArrow},
      {DrawingMode::box, &Brush::DrawBox},
      {DrawingMode::circle, &Brush::DrawEllipse}};
  for (const auto& [shape, painter] : painters) {
    if (shape == mode) return painter;
  }
  return nullptr;
}

// The first finger, or else the mouse.
struct Hand {
  Vec2 position;
  // This is a view of the positions held by the input state, so a Hand is read anew each frame and
  // not kept.
  std::span<const Vec2> passed;
  bool isHeld, wentDown, wentUp;
};
Hand ReadHand() {
  if (input.touches.empty()) {
    return {input.mousePosition, input.mousePassed, input.buttonHeld[0], input.buttonDown[0],
            input.buttonUp[0]};
  }
  const Touch& touch = input.touches.front();
  // A touch is held even in the frame in which it ends, so OnFrame has to ask for wentUp before
  // isHeld.
  return {touch.position, touch.passed, true, touch.phase == TouchPhase::Began,
          touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled};
}

// The second click of a double click on the pen, for example, leaves no dot.
bool IsLostTap() {
  const EventSystem* events = EventSystem::Current();
  return events && events->IsLostTap();
}

int Rounded(float value) { return static_cast<int>(std::nearbyint(value)); }
Vec2 WindowSize() { return {screen.width, screen.height}; }

}  // namespace

void DrawOverScreen::OnCreate() {
  if (!Instance) Instance = this;
  // There are no textures yet, so this switches both images off.
  ShowTextures();
  ListenForLife<&DrawOverScreen::NoteScreenChange>(ScreenEvents::OnAllScreenChanges);
}

void DrawOverScreen::OnEnable() {
  if (refreshDrawingEvent) {
    ListenWhileEnabled<&DrawOverScreen::RefreshDrawing>(refreshDrawingEvent->Notify());
  }
  ListenWhileEnabled<&DrawOverScreen::UpdateBrushSize>(brushSizeSlider->OnValueChanged);
  UpdateBrushSize(brushSizeSlider->Value());
}

void DrawOverScreen::OnDestroy() {
  // The flag is static and would outlive this object, so it is lowered here. If it was down
  // already, there are no snapshots of a running drawing to delete.
  if (std::exchange(active, false)) Files::Delete(temporaryFolder());
}

Task<> DrawOverScreen::InitializeDrawing() {
  active = true;
  for (const auto& button : drawingModeButtons) button->Setup(this);
  ShowMode();
  co_await NextFrame{};
  // During the frame of waiting the object may have gone, or DeinitializeDrawing may have lowered
  // the flag. Going on would make textures for a drawing that has already ended.
  if (!IsAlive() || !active) co_return;
  SetDrawMode(initializeWithDrawingMode);
  RefreshDrawing();
  OnEnterDrawMode();
}

Task<> DrawOverScreen::DeinitializeDrawing() {
  Log::Debug("deinit drawing!");
  // Lowered before the waits below, so that a RefreshDrawing in the meantime returns at once and
  // makes no new textures.
  active = false;
  Discard();
  undoRedoManager->ClearAllCommands(true);
  Files::Delete(temporaryFolder());
  co_await NextFrame{};
  co_await Milliseconds(100);
  if (IsAlive()) OnExitDrawMode();
}

void DrawOverScreen::RefreshDrawing() {
  if (!active) return;  // its button can still be hit while the tools leave
  Discard();
  undoRedoManager->ClearAllCommands(false);
  Files::Delete(temporaryFolder());
  // An image of 1920 by 1080 units with a factor of 2 gets 960 by 540 texels. The lower limit of 2
  // keeps a collapsed image from asking for a texture without area.
  const Vec2 size = drawingImage->GetRect().Size() / drawingTextureScaleFactor;
  for (auto* texture : {&drawTexture, &previewDrawTexture}) {
    *texture =
        std::make_shared<Texture>(std::max(2, Rounded(size.x)), std::max(2, Rounded(size.y)));
  }
  beforePixels_ = drawTexture->Pixels();
  ShowTextures();
  UpdateBrushSize(brushSizeSlider->Value());
  drawingStateIndex_ = 0;
  originalWindowSize_ = WindowSize();
  OnRefreshCanvas();
}

void DrawOverScreen::Discard() {
  // This has to come first, because it still clears the preview and paints into drawTexture.
  CancelDrag();
  DeleteTextAnnotations();
  drawTexture = previewDrawTexture = nullptr;
  beforePixels_ = std::vector<uint8_t>();
  ShowTextures();
}

void DrawOverScreen::ShowTextures() const {
  // The images are handed plain pointers, which don't keep a texture alive. So this has to run
  // after each change of the two shared pointers.
  drawingImage->SetTexture(drawTexture.get());
  previewDrawingImage->SetTexture(previewDrawTexture.get());
  for (const auto& image : {drawingImage, previewDrawingImage}) {
    image->SetEnabled(drawTexture != nullptr);
  }
}

void DrawOverScreen::DeleteTextAnnotations() {
  // The list is emptied before the first text is destroyed, so code that runs on the way finds no
  // half-deleted list. Entries whose text has already gone are passed over.
  for (const auto& annotation : std::exchange(textAnnotationInstances, {})) {
    if (annotation) Ref(annotation->Get<SetupTextAnnotation>())->DestroyTextAnnotation();
  }
}

bool DrawOverScreen::GotActiveDrawing() const {
  const auto exists = [](const Ref<SceneObject>& each) { return static_cast<bool>(each); };
  // The pixels are looked through only if no text is left, as that takes longer.
  return std::ranges::any_of(textAnnotationInstances, exists) ||
         (drawTexture && !Texture2DUtilities::IsTextureEmpty(*drawTexture));
}

void DrawOverScreen::SetDrawColor(Color color) {
  currentColor = color;
  UpdateBrushColor(color);
  OnColorChanges();
}

void DrawOverScreen::SetDrawMode(DrawingMode mode) {
  // FinishDrag finds its painter by the current mode, so a drag that outlived the change would be
  // settled with the wrong tool.
  CancelDrag();
  drawingMode = mode;
  // The press that chose the tool counts as used, or it could go on to make a text.
  inputProcessed_ = true;
  if (mode != DrawingMode::text) SetupTextAnnotation::LetGoOfAll();
  UpdateBrushColor(currentColor);
  ShowMode();
  OnDrawModeChanges();
}

void DrawOverScreen::ShowMode() const {
  for (const auto& button : drawingModeButtons)
    button->SetState(button->drawingMode == drawingMode);
}

void DrawOverScreen::UpdateBrushSize(float size) {
  // The slider counts in whole units: 12.7 becomes 12, which is 6 texels at a factor of 2. The
  // brush itself raises anything below 1 to 1.
  brush_.SetSize(Rounded(std::trunc(size) / drawingTextureScaleFactor));
}

void DrawOverScreen::UpdateBrushColor(Color color) {
  // The brush replaces texels instead of blending with them, so a colour of all zeros erases. That
  // is why SetDrawMode has to set the colour again.
  brush_.SetColor(drawingMode == DrawingMode::erase ? Color{0, 0, 0, 0} : color);
}

// By the image's present size, so that a stroke stays under the hand on a stretched drawing.
Vec2 DrawOverScreen::ConvertScreenPositionToTexture(Vec2 position) const {
  const RectTransform& rect = drawingImage->GetRect();
  Vec2 local{0};
  ScreenToLocal(rect, position, local);
  const Vec2 scale = Vec2(drawTexture->Width(), drawTexture->Height()) / rect.Size();
  // Adding the pivot's share moves the origin to the lower left corner. In an image 800 wide with
  // its pivot in the middle, a local x of 200 becomes 600, which is texel 300 in a texture 400
  // wide. The result may lie outside the texture; the brush leaves such texels out.
  return (local + rect.Size() * rect.Pivot()) * scale;
}

bool DrawOverScreen::IsPointerOverDrawingImage(Vec2 position) const {
  const SceneObject* hit = EventSystem::TopmostElementAt(position);
  return (hit && hit->Get<DraggableUI>()) ||
         IsPointerOverDrawingImageAndNotOverTextAnnotation(position);
}

bool DrawOverScreen::IsPointerOverDrawingImageAndNotOverTextAnnotation(Vec2 position) const {
  const SceneObject* hit = EventSystem::TopmostElementAt(position);
  return hit == drawingImage->object.Get() || hit == previewDrawingImage->object.Get();
}

void DrawOverScreen::OnFrame() {
  if (!drawTexture) return;
  const Hand hand = ReadHand();
  const bool isText = drawingMode == DrawingMode::text;
  if (hand.wentDown) {
    // The place where a press begins decides for its whole length: one that starts on a button
    // stays blocked when it moves onto the drawing. For the text tool an existing text blocks as
    // well, so that it can be handled itself.
    blockedByUI_ = isText ? !IsPointerOverDrawingImageAndNotOverTextAnnotation(hand.position)
                          : !IsPointerOverDrawingImage(hand.position);
    inputProcessed_ = false;
    pressPosition_ = hand.position;
  }
  // A new press or another finger never goes on with the former stroke.
  if (drag_ && (drag_->isReleased || !(hand.isHeld || hand.wentUp))) FinishDrag();
  if (hand.wentUp) {
    blockedByUI_ = false;
    pressPosition_.reset();
    if (!drag_) return;
    // The way of the last frame still counts, so the stroke ends where the hand let go.
    StepDrag(hand.position, hand.passed);
    drag_->isReleased = true;
    RequestDraw();  // the loop doesn't rest before the next frame has finished it
  } else if (hand.isHeld && !blockedByUI_ && !IsLostTap()) {
    isText ? StepText(hand.position) : StepDrag(hand.position, hand.passed);
  }
}

void DrawOverScreen::StepDrag(Vec2 position, std::span<const Vec2> passed) {
  if (!drag_) {
    // A press can be held up for some frames by IsLostTap, yet the stroke begins where the press
    // did.
    const Vec2 from = pressPosition_.value_or(position);
    if (!IsPointerOverDrawingImage(from)) return;
    const Texel start(ConvertScreenPositionToTexture(from));
    drag_ = Drag{start, start, {}};
    // Taken before the first texel is painted, since both CancelDrag and the undo file need the
    // picture without this stroke.
    beforePixels_ = drawTexture->Pixels();
    return;
  }
  const Texel texel(ConvertScreenPositionToTexture(position));
  const ShapePainter paint = PainterOf(drawingMode);
  if (!paint) {
    for (const Vec2 place : passed) {
      // The hand may have passed several places since the last frame. Joining each to the one
      // before keeps a quick curve round; the exchange yields the old end for the line and stores
      // the new one.
      const Texel between(ConvertScreenPositionToTexture(place));
      brush_.DrawLine(*drawTexture, std::exchange(drag_->last, between), between);
    }
    brush_.DrawLine(*drawTexture, drag_->last, texel);
  } else if (texel != drag_->last || drag_->preview.IsEmpty()) {
    // Only the block of the former preview is wiped, then the shape is painted anew from its
    // start. While the hand rests on one texel nothing is repainted, but an empty preview is tried
    // even then, so that a press without movement shows something.
    drag_->preview.Clear(*previewDrawTexture);
    drag_->preview = (brush_.*paint)(*previewDrawTexture, drag_->start, texel);
  }
  drag_->last = texel;
}

// The drag is over before the files are written, which may fail.
void DrawOverScreen::FinishDrag() {
  const Drag drag = *std::exchange(drag_, std::nullopt);
  // A shape leaves the preview and is painted for good with the same two ends. A freehand stroke
  // is in drawTexture already, and its empty preview makes Clear return at once.
  drag.preview.Clear(*previewDrawTexture);
  if (const auto paint = PainterOf(drawingMode))
    (brush_.*paint)(*drawTexture, drag.start, drag.last);
  const std::string before = SaveDrawingState(beforePixels_);
  const std::string after = SaveDrawingState(drawTexture->Pixels());
  // The command holds two paths and no pixels, so a long history takes up disk space rather than
  // memory.
  undoRedoManager->AddCommand(std::make_shared<DrawingStateCommand>(before, after, this));
}

// Nothing of it stays, and the rest of its press paints nothing.
void DrawOverScreen::CancelDrag() {
  if (!drag_) return;
  std::exchange(drag_, std::nullopt)->preview.Clear(*previewDrawTexture);
  // These pixels were copied when the drag began, so freehand paint goes too, not just the
  // preview.
  ShowPixels(beforePixels_);
  blockedByUI_ = true;
}

void DrawOverScreen::StepText(Vec2 position) {
  // A press lasts for many frames but may act only once, which the flag takes care of.
  if (inputProcessed_ || !IsPointerOverDrawingImageAndNotOverTextAnnotation(position)) return;
  inputProcessed_ = true;
  // While a text is edited or selected, a press beside it only lets go of it. A new text takes
  // another press.
  if (SetupTextAnnotation::currentEdited || SetupTextAnnotation::currentSelected) {
    SetupTextAnnotation::LetGoOfAll();
  } else {
    CreateTextAnnotation(position);
  }
}

void DrawOverScreen::CreateTextAnnotation(Vec2 position) {
  const RectTransform& area = *textAnnotationSceneParent->GetRect();
  Vec2 local{0};
  ScreenToLocal(area, position, local);
  SceneObject& copy = SceneObject::Copy(*textAnnotationTemplate, textAnnotationSceneParent.Get());
  // It is anchored where it is made, so that it goes along when the drawing is stretched.
  const Vec2 anchor = local / area.Size() + area.Pivot();
  // With both anchors at one point the text keeps its size and only its place follows the area. In
  // an area 800 wide with its pivot in the middle, a local x of 200 gives 200 / 800 + 0.5 = 0.75.
  copy.GetRect()->SetAnchorMin(anchor);
  copy.GetRect()->SetAnchorMax(anchor);
  Ref(copy.Get<SetupTextAnnotation>())->undoRedoManager = undoRedoManager;
  textAnnotationInstances.emplace_back(&copy);
  // The template is inactive, so its copy is switched on last, when the anchors and the undo
  // manager are set.
  copy.SetActive(true);
}

std::string DrawOverScreen::temporaryFolder() {
  return IOUtilities::CombinePaths(
      {IOUtilities::GetPathFromEnum(DefaultBasePaths::PersistantDatapath), "temp/drawing"});
}

std::string DrawOverScreen::SaveDrawingState(const std::vector<uint8_t>& pixels) {
  // The number rises with each snapshot, so no file that a command still needs is overwritten.
  // RefreshDrawing starts it again at 0 after it has cleared the commands and deleted the files.
  const std::string name = "drawingState_" + std::to_string(++drawingStateIndex_) + ".raw";
  const std::string path = IOUtilities::CombinePaths({temporaryFolder(), name});
  ColorUtilities::SaveColor32Data(path, pixels);
  return path;
}

void DrawOverScreen::ResetDrawingState(const std::string& path) {
  const auto pixels =
      ColorUtilities::LoadColor32Data(path, drawTexture->Width(), drawTexture->Height());
  // The file is loaded before this, so a failure to read it leaves drag and picture as they were.
  // The drag must end before the new pixels are shown, because cancelling puts its own old ones
  // back.
  CancelDrag();
  ShowPixels(pixels);
}

void DrawOverScreen::ShowPixels(const std::vector<uint8_t>& pixels) {
  // There have to be as many pixels as the texture holds, since the whole of it is uploaded from
  // them.
  drawTexture->Pixels() = pixels;
  drawTexture->ApplyBlock(0, 0, drawTexture->Width(), drawTexture->Height());
}

Task<> DrawOverScreen::OnScreenChanges() {
  if (!drawTexture || isFollowingScreen_) co_return;
  const Busy busy(isFollowingScreen_);
  co_await NextFrame{};  // then the canvas has its new scale
  if (!IsAlive()) co_return;
  // An empty drawing is simply fitted to the new size, while one with content stays stretched and
  // the user is told. If the drawing mode ended during the wait, nothing is found here and
  // RefreshDrawing returns at once.
  if (!GotActiveDrawing()) co_return RefreshDrawing();
  // A window that is back at the size the drawing was made for needs no notice.
  if (WindowSize() != originalWindowSize_) {
    co_await TellAsync(sizeChangesStretchingPopupMessage.Value());
  }
}

void DrawingModeButton::OnEnable() {
  ListenWhileEnabled<&DrawingModeButton::Set>(SetDrawingModeEvent->Notify());
}

void DrawingModeButton::SetState(bool active) const {
  activeUI->SetActive(active);
  inActiveUI->SetActive(!active);
}

// It is recorded last, since leaving the text tool may record a step of its own.
void DrawingModeButton::Set() {
  // The command is made before the switch, while the layer still has the mode that undo has to
  // return to.
  const auto change = std::make_shared<DrawingModeCommand>(drawManager_->drawingMode, drawingMode);
  change->Do();
  if (undoRedoManager) undoRedoManager->AddCommand(change);
}

/*
 * Runs the life of a text on the drawing: selecting, editing, recording for undo, and fitting its
 * plate. A new annotation selects itself and starts editing; EnterEditTextMode notes its contents,
 * and ExitEditTextMode compares them with the present ones and records the difference as one step.
 * The static currentSelected and currentEdited are shared by all annotations, and each lets go of
 * the others before it takes over. Changes of text, style or size end in a layout pass, in which
 * the plate sizes and colours itself.
 */
#include "drawing/text_annotation.h"

#include <algorithm>

#include "drawing/draw_over_screen.h"
#include "engine/core/log.h"
#include "engine/ui/event_system.h"
#include "utilities/text/text.h"

namespace {

bool IsTextTool() { return DrawOverScreen::Instance->drawingMode == DrawingMode::text; }

// A finger that is merely held or moving doesn't count, only a touch in its Began phase.
bool IsAnyPressNew() {
  const auto begins = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
  return input.buttonDown[0] || std::ranges::any_of(input.touches, begins);
}

}  // namespace

// What is pressed decides whether the editing ends: the drawing and the other tools end it.
void TextAnnotationField::OnDeselect() {
  // Selecting the field again keeps the typing going after a press elsewhere.
  if (IsTyping() && IsAnyPressNew()) return EventSystem::Current()->Select(object.Get());
  InputField::OnDeselect();
}

void SetupTextAnnotation::OnEnable() {
  using This = SetupTextAnnotation;
  ListenWhileEnabled<&This::OnMultiClick>(quillaryButton->OnMultiClick);
  ListenWhileEnabled<&This::Relayout>(inputField->OnValueChanged);
  ListenWhileEnabled<&This::OnEndEdit>(inputField->OnEndEdit);
  ListenWhileEnabled<&This::Select>(draggableUI->OnPointerDownAction);
  ListenWhileEnabled<&This::OnDragging>(draggableUI->OnBeginDragAction);
  ListenWhileEnabled<&This::OnDragging>(draggableUI->OnDraggingAction);
  ListenWhileEnabled<&This::Relayout>(draggableUI->OnEndDraggingAction);
  ListenWhileEnabled<&This::FitToScreen>(ScreenEvents::OnAllScreenChanges);
  ListenWhileEnabled<&This::OnDrawColorChanges>(DrawOverScreen::Instance->OnColorChanges);
  if (!undoRedoManager) return;
  // Undo commands work on the label directly and bypass the setters here, so the plate has to be
  // fitted again.
  ListenWhileEnabled<&This::Relayout>(undoRedoManager->OnUndo);
  ListenWhileEnabled<&This::Relayout>(undoRedoManager->OnRedo);
}

void SetupTextAnnotation::OnStart() {
  if (isRedo) return;
  TakeDrawColor();
  Select();
  EnterEditTextMode();
}

void SetupTextAnnotation::OnDisable() {
  // Only EndEditing, not ExitEditTextMode: being disabled leaves no step in the history.
  if (isInEditMode) EndEditing();
  Deselect();
}

void SetupTextAnnotation::OnMultiClick(int count) {
  if (count == 2) EnterEditTextMode();
}

// A field also ends its editing when it is hidden, which is no step to undo.
void SetupTextAnnotation::OnEndEdit() {
  if (inputField->IsActiveAndEnabled()) ExitEditTextMode();
}

void SetupTextAnnotation::OnDragging() {
  Select();
  ExitEditTextMode();
}

void SetupTextAnnotation::LetGoOfAll() {
  // Editing ends first, since that may hide an emptied annotation, and OnDisable then deselects
  // it. The selection is therefore looked at only afterwards.
  if (currentEdited) currentEdited->ExitEditTextMode();
  if (currentSelected) currentSelected->Deselect();
}

void SetupTextAnnotation::LetGoOfOthers() const {
  if (currentSelected && currentSelected.Get() != this) currentSelected->Deselect();
  if (currentEdited && currentEdited.Get() != this) currentEdited->ExitEditTextMode();
}

void SetupTextAnnotation::Select() {
  // This comes before the check, so the others are let go of even if this one is already selected
  // or another tool is in use.
  LetGoOfOthers();
  if (isSelected || !IsTextTool()) return;
  Log::Debug("select: " + object->name);
  showHide_selected->Set();
  currentSelected = this;
  OnEnterSelectionMode();
  isSelected = true;
}

void SetupTextAnnotation::Deselect() {
  if (!isSelected) return;
  Log::Debug("DEselect: " + object->name);
  showHide_selected->Reverse();
  currentSelected = nullptr;
  isSelected = false;
  OnExitSelectionMode();
}

void SetupTextAnnotation::EnterEditTextMode() {
  LetGoOfOthers();
  if (isInEditMode || !IsTextTool()) return;
  OnAnyEnterEditMode();  // the one that was edited before has told that none is
  // Undo returns to these contents, and the style controls start from them, so they are read
  // before anything can change.
  atEntry_ = ReadContents();
  showHide_Editing->Set();
  isInEditMode = true;
  currentEdited = this;
  OnEnterEditMode();
  AttachStyleControls();
  inputField->EnableInteraction(true);
  inputField->Activate();
}

void SetupTextAnnotation::AttachStyleControls() {
  using This = SetupTextAnnotation;
  // The controls are shared by all annotations. They are set to this one's values before its
  // handlers are connected, so that setting them isn't taken for a change by the user.
  boldToggle->SetOn(atEntry_.styles & TextBold);
  italicToggle->SetOn(atEntry_.styles & TextItalic);
  underlineToggle->SetOn(atEntry_.styles & TextUnderline);
  fontSizeSlider->SetValue(atEntry_.size);
  whileEdited_ = {boldToggle->OnValueChanged.Connect<&This::SetBoldTextStyle>(this),
                  italicToggle->OnValueChanged.Connect<&This::SetItalicStyle>(this),
                  underlineToggle->OnValueChanged.Connect<&This::SetUnderlineStyle>(this),
                  fontSizeSlider->OnValueChanged.Connect<&This::SetFontSize>(this)};
}

void SetupTextAnnotation::ExitEditTextMode() {
  if (!isInEditMode) return;
  Log::Debug("exit edit mode: " + object->name);
  // Editing ends before the pass is recorded. RecordPass may hide the object, and OnDisable would
  // otherwise end the editing a second time.
  EndEditing();
  RecordPass();
  isNewlyCreated = false;
}

void SetupTextAnnotation::EndEditing() {
  showHide_Editing->Reverse();
  for (const auto& disconnect : std::exchange(whileEdited_, {})) disconnect();
  // Cleared before the field is deactivated: if that raises OnEndEdit, ExitEditTextMode returns at
  // once instead of recording twice.
  isInEditMode = false;
  OnExitEditMode();
  inputField->Deactivate();
  inputField->EnableInteraction(false);
  currentEdited = nullptr;
  OnAllExitEditMode();
}

// Makes one step of the whole pass. If "Note" in size 20 became "Notes" in size 24, the list holds
// both changes, along with the unchanged styles and colour, and a single undo takes back all of
// it. A new annotation left without text is destroyed and leaves no step.
void SetupTextAnnotation::RecordPass() {
  const Contents present = ReadContents();
  const bool isEmpty = Trim(present.text).empty();
  if (isEmpty && isNewlyCreated) {
    Log::Info("destroy newly reated without iput text");
    return DestroyTextAnnotation();
  }
  Label* label = &GetLabel();
  const auto hide = std::make_shared<HideTextAnnotationCommand>(Ref(this));
  Commands steps{
      std::make_shared<InputFieldTextCommand>(atEntry_.text, present.text, inputField.Get()),
      std::make_shared<RichTextFontStylesCommand>(atEntry_.styles, present.styles, label),
      std::make_shared<RichTextFontSizeCommand>(atEntry_.size, present.size, label),
      std::make_shared<RichTextColorCommand>(atEntry_.color, present.color, label)};
  if (isEmpty) {
    Log::Info("emptied annotation, hide (so can show with undo later)");
    steps.insert(steps.begin(), hide);
  } else if (isNewlyCreated) {
    Log::Info("newly created with text, show (so can reverse with undo later)");
    // Hiding in reverse: doing the step shows the annotation, and undoing it hides it.
    steps.insert(steps.begin(), std::make_shared<CommandReversed>(hide));
  }
  const auto pass = std::make_shared<CommandList>(std::move(steps));
  // Typed text and chosen styles are already on the label, so such a pass is only recorded. An
  // emptied annotation is still visible and has to be hidden by doing the pass.
  if (isEmpty || !undoRedoManager) pass->Do();
  if (undoRedoManager) undoRedoManager->AddCommand(pass);
}

SetupTextAnnotation::Contents SetupTextAnnotation::ReadContents() const {
  const Label& label = GetLabel();
  return {inputField->Text(), label.StyleBits(), label.FontSize(), label.GetColor()};
}

void SetupTextAnnotation::SetStyle(int bit, bool on) {
  const int bits = GetLabel().StyleBits();
  // Changes this one bit and keeps the rest, so bold, italic and underline combine.
  GetLabel().SetStyleBits(on ? bits | bit : bits & ~bit);
  Relayout();
}

void SetupTextAnnotation::SetFontSize(float size) {
  GetLabel().SetFontSize(size);
  Relayout();
}

void SetupTextAnnotation::TakeDrawColor() {
  GetLabel().SetColor(DrawOverScreen::Instance->currentColor);
  Relayout();
}

// While it is only selected, that is a step of its own.
void SetupTextAnnotation::OnDrawColorChanges() {
  if (isInEditMode) return TakeDrawColor();
  // Choosing the colour it already has would otherwise record an empty step.
  if (!isSelected || GetLabel().GetColor().Get() == DrawOverScreen::Instance->currentColor) return;
  // Read before the new colour is taken, so that the step leads from the old one to the new.
  atEntry_ = ReadContents();
  TakeDrawColor();
  RecordPass();
}

void SetupTextAnnotation::DestroyTextAnnotation() {
  Hide();  // at once: the object lasts until the frame ends
  object->Destroy();
}

void TextAnnotationPlate::SetSize() {
  constexpr float caretRoom = 3, leastWidth = 24;
  constexpr float edge = 14;  // room for the disc on its corner
  RectTransform& rect = *object->GetRect();
  // The label is smaller than the plate by its margins, so its size delta is negative. In a parent
  // 400 wide, room is 400 - 28 = 372. With margins of 16, a text 100 wide gives 103 for the label
  // and 119 for the plate; one 500 wide is held to 356 and wraps.
  const Vec2 room = rect.ParentRect()->Size() - 2 * edge, margins = -label->GetRect().SizeDelta();
  const float width =
      std::min(std::max(label->PreferredWidth() + caretRoom, leastWidth), room.x - margins.x);
  // An empty text is still as high as one line with an "A".
  const float height = std::max(label->PreferredSize(width).y, label->PreferredHeight("A"));
  const Vec2 size = glm::min(Vec2(width, height) + margins, room);
  rect.SetSizeDelta(size);
  // Half of the space left over on each side: a plate 119 wide in a room of 372 may move 126.5
  // either way from the middle.
  const Vec2 reach = (room - size) / 2.f;
  rect.SetLocalPosition(Vec3(glm::clamp(Vec2(rect.LocalPosition()), -reach, reach), 0));
  Tinge();
}

// The colours of a drawing are the same in both themes, and so is what they are read against.
void TextAnnotationPlate::Tinge() const {
  constexpr Color paper{1, 0.99f, 0.98f, 1}, slate{0.14f, 0.125f, 0.11f, 1};
  const Color ink = label->GetColor();
  // Weighs the channels by how bright they look. Pure red gives 0.3 and gets the light ground;
  // pure green gives 0.59, above 0.55, and gets the dark one.
  const Color ground = 0.3f * ink.r + 0.59f * ink.g + 0.11f * ink.b > 0.55f ? slate : paper;
  plate->SetColor(ground.WithAlpha(0.9f));
  for (const auto& graphic : inTextColor) graphic->SetColor(ink);
  for (const auto& graphic : inPlateColor) graphic->SetColor(ground);
}

Task<> DeleteTextAnnotation::DestroyLater() {
  co_await EndOfFrame{};
  if (IsAlive()) Destroy();
}

void DeleteTextAnnotation::Destroy() {
  // Ends the editing first, so that what was typed is a step of its own and undoing the deletion
  // brings the finished text back.
  textAnnotation->ExitEditTextMode();
  if (!textAnnotation->object->IsActiveSelf()) return;  // it was empty, and is gone for that
  CommandManager::Get().AddAndInvokeCommand(
      std::make_shared<HideTextAnnotationCommand>(textAnnotation), DrawOverScreen::commandContext);
}

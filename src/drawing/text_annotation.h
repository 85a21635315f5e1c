#pragma once
#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "interface/layout/layout_pass.h"
#include "interface/screen/screen_events.h"
#include "interface/widgets/input_fields.h"
#include "interface/widgets/movable_rects.h"
#include "kit/commands/show_hide.h"
#include "kit/commands/undo_redo.h"
#include "kit/events/quillary_button.h"

// The field of an annotation. It is typed into only on request, keeps the keyboard while the user
// presses a style or a colour, and leaves drags to the annotation. Its text wraps, but Return ends
// it.
class TextAnnotationField : public RichTextInputField_autoActivationDeactivationDisables {
 public:
  void OnDeselect() override;
  void OnSubmit() override { Deactivate(); }
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent&) override {}
  void OnEndDrag(const PointerEvent&) override {}
};

// A text on the drawing, which the user types, styles, drags and deletes. At most one is selected
// and at most one is edited, and each pass of editing is one step to undo.
class SetupTextAnnotation : public Component {
 public:
  FIELDS(Component, inputField, boldToggle, italicToggle, underlineToggle, fontSizeSlider,
         undoRedoManager, draggableUI, quillaryButton, showHide_selected, showHide_Editing,
         setLayout, isRedo)
  OwnRef<TextAnnotationField> inputField;
  Ref<Toggle> boldToggle, italicToggle, underlineToggle;  // all annotations share these
  Ref<Slider> fontSizeSlider;
  Ref<UndoRedoManager> undoRedoManager;
  OwnRef<DraggableUI> draggableUI;
  OwnRef<QuillaryButton> quillaryButton;
  Ref<ShowHideSceneObjects_SetableResetableReversable> showHide_selected, showHide_Editing;
  OwnRef<LayoutSetter> setLayout;
  bool isRedo = false;  // it doesn't start selected and edited

  bool isInEditMode = false, isSelected = false;
  bool isNewlyCreated = true;  // until the first pass ends

  inline static Ref<SetupTextAnnotation> currentSelected, currentEdited;
  inline static Event<> OnAnyEnterEditMode, OnAllExitEditMode;  // the first one, and the last
  Event<> OnEnterEditMode, OnExitEditMode, OnEnterSelectionMode, OnExitSelectionMode;

  void Select();  // only with the text tool, like editing
  void Deselect();
  void EnterEditTextMode();
  void ExitEditTextMode();
  static void LetGoOfAll();  // none is edited or selected afterwards

  void SetBoldTextStyle(bool on) { SetStyle(TextBold, on); }
  void SetItalicStyle(bool on) { SetStyle(TextItalic, on); }
  void SetUnderlineStyle(bool on) { SetStyle(TextUnderline, on); }
  void SetFontSize(float size);

  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  void DestroyTextAnnotation();

  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  struct Contents {
    std::string text;
    int styles = 0;
    float size = 0;
    Tint color;
  };
  Label& GetLabel() const { return inputField->GetLabel(); }
  Contents ReadContents() const;
  void SetStyle(int bit, bool on);
  void TakeDrawColor();
  void OnDrawColorChanges();
  void Relayout() { setLayout->SetNow(); }
  void FitToScreen() { setLayout->Set(); }  // in the next frame, when the canvas has its new scale
  void LetGoOfOthers() const;
  void AttachStyleControls();
  void EndEditing();
  void RecordPass();

  void OnMultiClick(int count);
  void OnEndEdit();
  void OnDragging();

  Contents atEntry_;
  std::vector<Disconnect> whileEdited_;
};

using HideTextAnnotationCommand =
    OperationCommand<Ref<SetupTextAnnotation>, &SetupTextAnnotation::Hide,
                     &SetupTextAnnotation::Show>;

// Fits an annotation's plate to its text, in size and colour, and keeps it on the screen.
class TextAnnotationPlate : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, label, plate, inTextColor, inPlateColor)
  Ref<Label> label;  // it fills the plate, but for margins
  OwnRef<Image> plate;
  std::vector<Ref<Graphic>> inTextColor, inPlateColor;

  void SetSize() override;

 private:
  void Tinge() const;
};

// Through these, scene data hears of an annotation and drives it.

using OnAnyTextAnnotationBecameEditable = StaticEvent<SetupTextAnnotation::OnAnyEnterEditMode>;
using OnAllTextAnnotationsBecomeOutOfEditMode = StaticEvent<SetupTextAnnotation::OnAllExitEditMode>;

class TextAnnotationEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, textAnnotation)
  Ref<SetupTextAnnotation> textAnnotation;
  SetupTextAnnotation* Source() const { return textAnnotation.Get(); }
};
using OnEditModeActivated =
    ForwardedEvent<TextAnnotationEvent, &SetupTextAnnotation::OnEnterEditMode>;
using OnExitEditMode = ForwardedEvent<TextAnnotationEvent, &SetupTextAnnotation::OnExitEditMode>;
using OnSelectionModeActivated =
    ForwardedEvent<TextAnnotationEvent, &SetupTextAnnotation::OnEnterSelectionMode>;
using OnExitSelectionMode =
    ForwardedEvent<TextAnnotationEvent, &SetupTextAnnotation::OnExitSelectionMode>;

class TextAnnotationListener : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, textAnnotation)
  Ref<SetupTextAnnotation> textAnnotation;
};
class SelectTextAnnotation : public TextAnnotationListener {
 public:
  void Select() { textAnnotation->Select(); }
  void OnEventTriggered() override { Select(); }
};
class DeselectTextAnnotation : public TextAnnotationListener {
 public:
  void Deselect() { textAnnotation->Deselect(); }
  void OnEventTriggered() override { Deselect(); }
};
class EnterEditModeTextAnnotation : public TextAnnotationListener {
 public:
  void ExitEditMode() { textAnnotation->EnterEditTextMode(); }
  void OnEventTriggered() override { ExitEditMode(); }
};
class ExitEditModeTextAnnotation : public TextAnnotationListener {
 public:
  void ExitEditMode() { textAnnotation->ExitEditTextMode(); }
  void OnEventTriggered() override { ExitEditMode(); }
};
// Hides it, as a step that can be undone.
class DeleteTextAnnotation : public TextAnnotationListener {
 public:
  void Destroy();
  void OnEventTriggered() override { DestroyLater().Forget(); }

 private:
  Task<> DestroyLater();
};

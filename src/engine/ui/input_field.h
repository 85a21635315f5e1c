#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/system/input.h"
#include "engine/ui/control.h"
#include "engine/ui/label.h"

// Text that the user writes. It stands in a label, which scrolls inside the field so that the caret
// is always seen. Places in the text are bytes and always lie between two characters.
class AnyInputField : public Control,
                      public virtual IClickHandler,
                      public virtual IDragHandler,
                      public virtual IScrollHandler,
                      public virtual ISubmitHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Control, SetText, Activate, Deactivate)

  const std::string& Text() const { return text_; }
  void SetText(const std::string& text);
  void SetTextSilently(const std::string& text);

  // Ready to be written into, with the on-screen keyboard open. Being selected activates it, too.
  void Activate();
  void Deactivate();
  bool IsTyping() const override { return isTyping_; }
  bool OnArrowKey(Vec2 direction) override { return isTyping_ && (keepsKeys || direction.x != 0); }

  int Caret() const { return selectionEnd_; }
  void SetCaret(int place) { SelectText(place, place); }
  void SelectText(int start, int end);  // the caret is at the end, which may lie before the start
  std::string SelectedText() const;

  AnyLabel& TextLabel() const { return *label_; }
  // Of the text alone. Empty lines at its end don't count.
  float PreferredWidth() const { return label_->PreferredWidth(); }
  float PreferredHeight() const { return label_->PreferredHeight(); }

  // Each tells the text.
  Event<const std::string&> OnValueChanged;  // by whomever
  Event<const std::string&> OnSelected, OnDeselected;
  Event<const std::string&> OnEndEdit;
  Event<const std::string&> OnEntered;  // with Return, in a field of one line
  Event<const std::string&> OnTextSelected;

  // Gets the text, the place and the new character; returns the one to insert, or 0 to refuse it.
  std::function<char32_t(const std::string& text, int place, char32_t character)> validate;
  bool multiLine = false;
  bool isPassword = false;
  bool grows = false;  // its height follows the text, never below the authored one
  // Escape only ends the editing, and the arrows up and down only move the caret. Else Escape is
  // also heard by what lies below, and the arrows lead to the list that belongs to the field.
  bool keepsKeys = true;
  int characterLimit = 0;  // of what is typed, in UTF-16 units; 0 or less: none

  void OnCreate() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnRectChanged() override { ShowText(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnSubmit() override;

 protected:
  virtual AnyLabel& AddLabel(SceneObject& owner) const = 0;

 private:
  enum class DragKind { None, Select, Scroll, Outside };
  enum class Edit { None, Typing, Erasing };
  struct Version {
    std::string text;
    int caret;
  };

  void MakeLabel();
  void ReplaceSelection(const std::string& added);
  void Type(const std::string& typed);
  std::string Fitting(const std::string& added) const;

  // Control+Z takes back what has been written since the field got the keyboard, a word at a time.
  void Remember(Edit edit, bool beginsStep);
  void Recall(std::vector<Version>& from, std::vector<Version>& to);
  void ForgetVersions();

  void StepKeys();
  bool StepCommands();
  void Erase(Key towards);
  int PlaceFor(Key key, float column) const;
  int PlaceBeside(int step) const;
  int PlaceAt(Vec2 screenPosition) const;
  void Press(Vec2 screenPosition);
  void SelectByHolding();

  // What the label shows differs in passwords and while an input method composes.
  std::string ShownText() const;
  int ToShown(int place) const;
  int FromShown(int place) const;
  void ShowText();

  Rect CaretRect() const;                // y runs down from the label's origin
  Rect InLabel(const Rect& rect) const;  // the same in the label's own coordinates
  bool IsNearCaret(Vec2 screenPosition) const;
  float TextHeight() const;
  bool CanScroll() const;
  void ScrollBy(Vec2 movement);
  void RevealCaret();
  void RevealCaretOnPage();
  void Grow();
  void Blink();
  void PaintSelection(Painter& painter) const;
  void ShowPlaceToSystem() const;

  Ref<AnyLabel> label_, placeholder_;
  Tint selectionColor_ = Color{0.05f, 0.4f, 0.34f, 0.25f};
  std::string text_, composing_;
  int selectionStart_ = 0, selectionEnd_ = 0;
  bool isTyping_ = false;
  long activationFrame_ = -1;
  float column_ = -1;  // that the caret keeps while it moves from line to line
  std::vector<Version> earlier_, later_;
  Edit lastEdit_ = Edit::None;  // none once the caret has been moved

  Vec2 labelPlace_{0}, scroll_{0};
  float leastHeight_ = 0;
  DragKind drag_ = DragKind::None;
  Ref<IDragHandler> outerDrag_;
  int pressCount_ = 0;
  double pressTime_ = -1, changeTime_ = 0, revealedChangeTime_ = 0;
  Vec2 pressPlace_{0};
  bool caretIsShown_ = false;
};

class InputField : public AnyInputField {
 public:
  Label& GetLabel() const { return dynamic_cast<Label&>(TextLabel()); }

 protected:
  AnyLabel& AddLabel(SceneObject& owner) const override;
};

// With a plain label.
class PlainInputField : public AnyInputField {
 protected:
  AnyLabel& AddLabel(SceneObject& owner) const override;
};

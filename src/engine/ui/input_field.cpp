/*
 * Lets text be written, selected and scrolled in an interface element. The text is UTF-8, and
 * places in it are byte offsets. The label shows a derived string, with dots for a password or
 * with the unfinished text of an input method inserted, so places pass through ToShown and
 * FromShown on the way to the layout and back. Once activated, the field takes typed characters
 * and keys each frame, while pointer events move the selection. Changes end in ShowText, which
 * renews label, size and scroll position.
 */
#include "engine/ui/input_field.h"

#include <algorithm>
#include <cmath>
#include <unicode/utf8.h>

#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/core/utf8.h"
#include "engine/render/painter.h"
#include "engine/scene/scene_object.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/text/markup.h"
#include "engine/text/words.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"
#include "engine/ui/scroll_view.h"

namespace {

constexpr std::string_view dot = "•";
constexpr float caretWidth = 1.5f;
constexpr float farAside = 100'000;  // of every line

bool IsEitherHeld(Key left, Key right) { return input.IsHeld(left) || input.IsHeld(right); }
bool IsShiftHeld() { return IsEitherHeld(Key::LeftShift, Key::RightShift); }
bool IsCommandHeld() {
  return IsEitherHeld(Key::LeftControl, Key::RightControl) ||
         IsEitherHeld(Key::LeftCommand, Key::RightCommand);
}

bool BeginsCharacter(char byte) { return !U8_IS_TRAIL(byte); }

int CountCharacters(std::string_view text) {
  return static_cast<int>(std::ranges::count_if(text, BeginsCharacter));
}

// Only characters beyond U+FFFF need two units, and their UTF-8 form begins with 0xF0 or more. A
// letter and an emoji are two characters but count 3.
int CountUtf16(std::string_view text) {
  const auto needsTwo = [](char byte) { return static_cast<unsigned char>(byte) >= 0xF0; };
  return CountCharacters(text) + static_cast<int>(std::ranges::count_if(text, needsTwo));
}

// The next place between two characters.
int Snap(const std::string& text, int place) {
  // Clamping first admits places kept from a longer text. Then it steps off trail bytes: place 1,
  // inside a two-byte é, becomes 2.
  place = std::clamp(place, 0, static_cast<int>(text.size()));
  while (place < static_cast<int>(text.size()) && !BeginsCharacter(text[place])) ++place;
  return place;
}

// As much of a text as fits, in whole characters.
std::string CutToUtf16(const std::string& text, int room) {
  const int size = static_cast<int>(text.size());
  int end = 0;
  // The end moves on only after a character is paid for, so one that doesn't fit is left out
  // whole. Four bytes cost 2 units: room 3 takes one of two emoji. A negative room gives an empty
  // text. The macro checks nothing, so the text must be valid UTF-8.
  for (int next = 0; next < size; end = next) {
    U8_FWD_1_UNSAFE(text.data(), next);
    room -= next - end == 4 ? 2 : 1;
    if (room < 0) break;
  }
  return text.substr(0, end);
}

// A value that is no valid character, such as a lone surrogate, gives an empty string.
std::string ToUtf8(char32_t character) {
  char bytes[U8_MAX_LENGTH];
  int size = 0;
  UBool isError = false;
  U8_APPEND(bytes, size, U8_MAX_LENGTH, static_cast<UChar32>(character), isError);
  return isError ? "" : std::string(bytes, size);
}

}  // namespace

void AnyInputField::VisitFields(FieldVisitor& visit) {
  Control::VisitFields(visit);
  visit("label", label_);
  visit("placeholder", placeholder_);
  visit("text", text_);
  visit("multiLine", multiLine);
  visit("isPassword", isPassword);
  visit("grows", grows);
  visit("keepsKeys", keepsKeys);
  visit("characterLimit", characterLimit);
  visit("selectionColor", selectionColor_);
}

void AnyInputField::OnCreate() {
  if (!label_) MakeLabel();
  TextStyle style = label_->Style();
  // Typed markup has to appear as it is; if it were parsed, places in the label would no longer
  // match places in the text.
  style.richText = false;
  label_->SetStyle(style);
  label_->paintBehind = [field = Ref(this)](Painter& painter) {
    if (field) field->PaintSelection(painter);
  };
  // Scrolling moves the label from this place, and a growing field never gets lower than this
  // height.
  labelPlace_ = label_->GetRect().AnchoredPosition();
  leastHeight_ = object->GetRect()->Height();
  ShowText();
}

// The measures of a text field; its mask lets the caret stand at the edges of the text.
void AnyInputField::MakeLabel() {
  constexpr Vec2 margin(12, 10);
  SceneObject& owner = SceneObject::CreateRect("Text", &*object);
  RectTransform& rect = *owner.GetRect();
  rect.SetAnchorMin(Vec2(0));
  rect.SetAnchorMax(Vec2(1));
  rect.SetOffsetMin(margin);
  rect.SetOffsetMax(-margin);
  label_ = &AddLabel(owner);
  // The text has a margin of 12 and the mask one of 10, which leaves 2 units for a caret 1.5 wide.
  object->GetOrAdd<RectMask>().SetPadding({margin.x - 2, 2, margin.x - 2, 2});
}

void AnyInputField::SetText(const std::string& text) {
  const std::string before = text_;
  SetTextSilently(text);
  // A copy, since a handler may change the text while it still reads its argument.
  if (text_ != before) OnValueChanged(std::string(text_));
}

void AnyInputField::SetTextSilently(const std::string& text) {
  if (text != text_) ForgetVersions();
  text_ = RepairUtf8(text);
  const int end = static_cast<int>(text_.size());
  // While someone types, the selection stays as far as the new text allows; otherwise the caret
  // goes to the end.
  selectionStart_ = isTyping_ ? Snap(text_, selectionStart_) : end;
  selectionEnd_ = isTyping_ ? Snap(text_, selectionEnd_) : end;
  ShowText();
}

void AnyInputField::SelectText(int start, int end) {
  start = Snap(text_, start);
  end = Snap(text_, end);
  if (start == selectionStart_ && end == selectionEnd_) return;
  selectionStart_ = start;
  selectionEnd_ = end;
  // Ends the running undo step, so what is typed at the new place is taken back separately.
  lastEdit_ = Edit::None;
  changeTime_ = now.real;
  ShowText();
  if (start != end) OnTextSelected(std::string(text_));
}

std::string AnyInputField::SelectedText() const {
  const auto [begin, end] = std::minmax(selectionStart_, selectionEnd_);
  return text_.substr(begin, end - begin);
}

void AnyInputField::Activate() {
  if (isTyping_ || !IsActiveAndEnabled() || !IsInteractable()) return;
  // Set before the selecting below, which can lead to OnSelect and so to Activate again; that call
  // must return at once.
  isTyping_ = true;
  activationFrame_ = now.frame;
  changeTime_ = now.real;
  // Whoever has been written into so far closes the keyboard when it hears of this.
  if (auto* events = EventSystem::Current()) events->Select(&*object);
  // Only after the selecting, because the other field's Deactivate resets textInput as a whole.
  textInput.isWanted = true;
  ShowText();
}

void AnyInputField::Deactivate() {
  if (!isTyping_) return;
  // composing_ is emptied before Type runs, or ShownText would insert it beside the text that it
  // has just become.
  Type(std::exchange(composing_, {}));  // what an input method hasn't finished isn't lost
  isTyping_ = false;
  ForgetVersions();
  textInput = {};
  ShowText();
  OnEndEdit(std::string(text_));
}

void AnyInputField::OnDisable() {
  drag_ = DragKind::None;
  outerDrag_ = nullptr;
  Deactivate();
  Control::OnDisable();
}

void AnyInputField::OnSelect() {
  Control::OnSelect();
  OnSelected(std::string(text_));
  // A finger may only want to scroll: then its click decides.
  const bool isTouched = std::ranges::any_of(
      input.touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
  if (!isTouched) Activate();
}

void AnyInputField::OnDeselect() {
  // Comes first, so OnEndEdit is heard before OnDeselected.
  Deactivate();
  Control::OnDeselect();
  OnDeselected(std::string(text_));
}

void AnyInputField::OnSubmit() {
  if (!isTyping_) {
    Activate();
  } else if (!multiLine) {
    // Whoever sends with a real keyboard goes on with it, also in the popup that answers.
    if (auto* events = EventSystem::Current(); events && !screen.keyboardIsVisible) {
      events->Focus(*this);
    }
    // Before OnEntered, so that a handler which activates the field again isn't undone by this.
    Deactivate();
    OnEntered(text_);
  }
}

// Replaces the selection, or inserts at the caret if nothing is selected. Putting the same text
// over itself only moves the caret: neither the undo list nor the handlers hear of it.
void AnyInputField::ReplaceSelection(const std::string& added) {
  const auto [begin, end] = std::minmax(selectionStart_, selectionEnd_);
  const bool isNews = text_.compare(begin, end - begin, added) != 0;
  // Must run before the text changes, as it stores the old one. A space or line break begins a new
  // step: after typing "ab cd", one undo leaves "ab".
  if (isNews) Remember(added.empty() ? Edit::Erasing : Edit::Typing, added == " " || added == "\n");
  text_.replace(begin, end - begin, added);
  selectionStart_ = selectionEnd_ = begin + static_cast<int>(added.size());
  changeTime_ = now.real;
  ShowText();
  if (isNews) OnValueChanged(std::string(text_));
}

void AnyInputField::Remember(Edit edit, bool beginsStep) {
  constexpr size_t mostSteps = 200;
  // After a new edit, the versions that were undone no longer follow from the text, so there is no
  // redo.
  later_.clear();
  // Passwords keep no versions. Otherwise edits of the same kind share the step that the first of
  // them stored, until something sets lastEdit_ to None.
  if (isPassword || (std::exchange(lastEdit_, edit) == edit && !beginsStep)) return;
  if (earlier_.size() == mostSteps) earlier_.erase(earlier_.begin());
  earlier_.push_back({text_, std::max(selectionStart_, selectionEnd_)});
}

// Undo and redo are one operation with the lists swapped: the present text goes onto one, and the
// last of the other replaces it. Typing afterwards begins a new step.
void AnyInputField::Recall(std::vector<Version>& from, std::vector<Version>& to) {
  if (from.empty()) return;
  to.push_back({std::exchange(text_, from.back().text), selectionEnd_});
  selectionStart_ = selectionEnd_ = from.back().caret;
  from.pop_back();
  lastEdit_ = Edit::None;
  changeTime_ = now.real;
  ShowText();
  OnValueChanged(std::string(text_));
}

void AnyInputField::ForgetVersions() {
  earlier_.clear();
  later_.clear();
  lastEdit_ = Edit::None;
}

// What of it may stand in this field at all.
std::string AnyInputField::Fitting(const std::string& added) const {
  std::string fitting;
  for (const char c : RepairUtf8(added)) {
    const bool isFeed = c == '\n';
    if (isFeed && !multiLine) {
      fitting += ' ';
    } else if (isFeed || c == '\t' || static_cast<unsigned char>(c) >= 0x20) {
      fitting += c;
    }
  }
  if (characterLimit <= 0) return fitting;
  // The selection is about to be replaced, so its units are free again: with limit 10, a text of
  // 10 and 3 selected, there is room for 3.
  return CutToUtf16(fitting, characterLimit - CountUtf16(text_) + CountUtf16(SelectedText()));
}

void AnyInputField::Type(const std::string& typed) {
  const std::string added = Fitting(typed);
  if (added.empty()) return;
  if (!validate) return ReplaceSelection(added);
  for (int i = 0; i < static_cast<int>(added.size());) {
    UChar32 character = 0;
    U8_NEXT_UNSAFE(added.data(), i, character);
    // Read anew for each character, because the one before may have moved the caret. The validator
    // sees the text without the selection; it may return another character, or 0 to refuse.
    const auto [begin, end] = std::minmax(selectionStart_, selectionEnd_);
    const std::string rest = std::string(text_).erase(begin, end - begin);
    const char32_t accepted = validate(rest, begin, static_cast<char32_t>(character));
    if (accepted != 0) ReplaceSelection(ToUtf8(accepted));
  }
}

void AnyInputField::OnFrame() {
  SelectByHolding();
  if (!isTyping_) return;
  if (!IsInteractable()) return Deactivate();
  // Input from the frame of activation is skipped, so the key that opened the field doesn't also
  // write into it.
  if (activationFrame_ != now.frame) {
    if (!input.typed.empty()) Type(input.typed);
    StepKeys();
  }
  // Typing handlers or Escape may have ended the writing just now.
  if (!isTyping_) return;
  if (composing_ != input.composing) {
    composing_ = input.composing;
    changeTime_ = now.real;
    ShowText();
  }
  if (grows) RevealCaretOnPage();
  Blink();
  ShowPlaceToSystem();
}

// A finger that rests on a word selects it.
void AnyInputField::SelectByHolding() {
  const bool isHeld = IsPressed() && !input.touches.empty() && drag_ == DragKind::None;
  if (!isHeld || pressCount_ != 1 || now.real - pressTime_ < 0.5) return;
  // Makes Press act as for a second press and keeps this from running again during the same hold.
  pressCount_ = 2;
  Activate();
  if (isTyping_) Press(pressPlace_);
}

void AnyInputField::StepKeys() {
  // composing_ still holds the last frame's state here. Asking both keeps the key that ends a
  // composition from also editing the text.
  const bool isComposing = !composing_.empty() || !input.composing.empty();
  if (isComposing) return;  // the keys belong to the input method
  // A combination that is no command goes on, so Control with an arrow still reaches the loop
  // below.
  if (IsCommandHeld() && StepCommands()) return;
  if (input.IsStruck(Key::Escape)) {
    if (keepsKeys) input.Use(Key::Escape);
    return Deactivate();
  }
  if (input.IsStruck(Key::Backspace)) Erase(Key::Left);
  if (input.IsStruck(Key::Delete)) Erase(Key::Right);
  if (multiLine && (input.IsStruck(Key::Return) || input.IsStruck(Key::KeypadEnter))) Type("\n");
  for (const Key key : {Key::Left, Key::Right, Key::Home, Key::End, Key::Up, Key::Down}) {
    if (!input.IsStruck(key)) continue;
    const bool isVertical = key == Key::Up || key == Key::Down;
    // Up and Down keep the column they started from, so crossing a short line doesn't pull the
    // caret aside for good.
    const float column = isVertical && column_ >= 0 ? column_ : CaretRect().x;
    const int place = PlaceFor(key, column);
    // The start is the fixed end of the selection and selectionEnd_ the caret; Shift moves only
    // the caret.
    SelectText(IsShiftHeld() ? selectionStart_ : place, place);
    // Stored after SelectText, since ShowText resets it to -1.
    column_ = isVertical ? column : -1;
  }
}

bool AnyInputField::StepCommands() {
  const auto isStruck = [](char letter) { return input.IsStruck(static_cast<Key>(letter)); };
  if (isStruck('A')) {
    SelectText(0, static_cast<int>(text_.size()));
  } else if (isStruck('V')) {
    // A paste doesn't join the undo step of the typing before it.
    lastEdit_ = Edit::None;
    Type(Clipboard::Get());
  } else if (isStruck('C') || isStruck('X')) {
    // Nothing is copied from a password, but the keys still count as handled.
    if (isPassword || selectionStart_ == selectionEnd_) return true;
    Clipboard::Set(SelectedText());
    if (isStruck('X')) ReplaceSelection("");
  } else if (isStruck('Z')) {
    input.Use(static_cast<Key>('Z'));  // what lies behind isn't meant
    IsShiftHeld() ? Recall(later_, earlier_) : Recall(earlier_, later_);
  } else {
    return false;
  }
  return true;
}

void AnyInputField::Erase(Key towards) {
  // Without a selection, it takes what the arrow key would pass, so with Control a whole word
  // goes. At the edge of the text nothing is selected, and ReplaceSelection finds no news.
  if (selectionStart_ == selectionEnd_) selectionStart_ = PlaceFor(towards, 0);
  ReplaceSelection("");
}

// Where a key moves the caret: by characters or lines, with Control by words or to the ends.
int AnyInputField::PlaceFor(Key key, float column) const {
  const bool isFar = IsCommandHeld() || IsEitherHeld(Key::LeftAlt, Key::RightAlt);
  const bool isForward = key == Key::Right || key == Key::End || key == Key::Down;
  if (key == Key::Left || key == Key::Right) {
    const auto [begin, end] = std::minmax(selectionStart_, selectionEnd_);
    // An arrow without Shift first collapses the selection to its edge on that side and goes no
    // further.
    if (begin != end && !IsShiftHeld()) return isForward ? end : begin;
    if (!isFar) return PlaceBeside(isForward ? 1 : -1);
    return isForward ? NextWordEnd(text_, selectionEnd_) : PreviousWordBegin(text_, selectionEnd_);
  }
  const int edge = isForward ? static_cast<int>(text_.size()) : 0;
  if (isFar) return edge;
  const auto layout = label_->Layout();
  int line = layout->carets[layout->CaretBeforeByte(ToShown(selectionEnd_))].line;
  if (key == Key::Up || key == Key::Down) {
    line += isForward ? 1 : -1;
    // Up from the first line goes to the beginning of the text, Down from the last one to its end.
    if (line < 0 || line == static_cast<int>(layout->lines.size())) return edge;
  } else {
    column = isForward ? farAside : -farAside;
  }
  // Aims at the middle of the line's height, so that the neighbouring lines aren't hit.
  const Vec2 point(column, layout->lines[line].top + layout->lines[line].height / 2);
  return FromShown(layout->carets[layout->CaretAt(point)].byte);
}

int AnyInputField::PlaceBeside(int step) const {
  // Steps through the carets of the layout, not through bytes, so it lands only where a caret can
  // stand. At either end it stays.
  const auto layout = label_->Layout();
  const int caret = layout->CaretBeforeByte(ToShown(selectionEnd_)) + step;
  const int last = static_cast<int>(layout->carets.size()) - 1;
  return FromShown(layout->carets[std::clamp(caret, 0, last)].byte);
}

int AnyInputField::PlaceAt(Vec2 screenPosition) const {
  Vec2 local;
  if (!ScreenToLocal(label_->GetRect(), screenPosition, local)) return selectionEnd_;
  const Vec2 origin = label_->Origin();
  const auto layout = label_->Layout();
  // The layout measures y downwards from the label's origin, the rectangle upwards.
  const int caret = layout->CaretAt({local.x - origin.x, origin.y - local.y});
  return FromShown(layout->carets[caret].byte);
}

void AnyInputField::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  const float reach = EventSystem::DragDistance();
  // Compares with the press before, so it has to come before pressTime_ and pressPlace_ are
  // overwritten. SelectByHolding needs both too.
  const bool isRepeated =
      now.real - pressTime_ < 0.4 && glm::distance(event.position, pressPlace_) < reach;
  pressCount_ = isRepeated ? pressCount_ + 1 : 1;
  pressTime_ = now.real;
  pressPlace_ = event.position;
  // The mouse sets the caret at once, so a drag can select from there. A finger may still want to
  // scroll and waits for its click.
  if (isTyping_ && !event.IsTouch()) Press(event.position);
}

// The mouse begins the writing by selecting the field, unless that still is selected from last
// time.
void AnyInputField::OnPointerClick(const PointerEvent& event) {
  if (!event.IsTouch() && isTyping_) return;
  Activate();
  if (isTyping_) Press(event.position);
}

// Once for a place, twice for a word, three times for everything.
void AnyInputField::Press(Vec2 screenPosition) {
  const int place = PlaceAt(screenPosition);
  // A password is selected as a whole even at the second press; a single word would tell where its
  // words end.
  if (pressCount_ == 2 && !isPassword) {
    const WordRange word = WordAt(text_, place);
    SelectText(word.begin, word.end);
  } else if (pressCount_ >= 2) {
    SelectText(0, static_cast<int>(text_.size()));
  } else {
    SelectText(IsShiftHeld() ? selectionStart_ : place, place);
  }
}

// The mouse selects, and so does a finger that takes hold of the caret. Otherwise a finger scrolls:
// the text, or what the field stands in.
void AnyInputField::OnBeginDrag(const PointerEvent& event) {
  // Stays so if nobody above takes the drag. Any kind but None also stops SelectByHolding.
  drag_ = DragKind::Outside;
  // Asks for the place of the press, since the finger has already moved away when a drag begins.
  if (isTyping_ && (!event.IsTouch() || IsNearCaret(event.pressPosition))) {
    drag_ = DragKind::Select;
  } else if (event.IsTouch() && CanScroll()) {
    drag_ = DragKind::Scroll;
  } else if (SceneObject* parent = object->Parent()) {
    // The search starts at the parent, or the field could find itself and pass the drag on in a
    // circle.
    outerDrag_ = parent->GetAbove<IDragHandler>();
    EndPress();
    if (outerDrag_) outerDrag_->OnBeginDrag(event);
  }
}

void AnyInputField::OnDrag(const PointerEvent& event) {
  if (drag_ == DragKind::Select) SelectText(selectionStart_, PlaceAt(event.position));
  // The movement is in pixels and the scroll position in units: 30 pixels at 2 pixels per unit
  // make 15.
  if (drag_ == DragKind::Scroll) ScrollBy({0, event.movement.y / label_->PixelsPerUnit()});
  if (outerDrag_) outerDrag_->OnDrag(event);
}

void AnyInputField::OnEndDrag(const PointerEvent& event) {
  if (outerDrag_) outerDrag_->OnEndDrag(event);
  outerDrag_ = nullptr;
  drag_ = DragKind::None;
}

void AnyInputField::OnScroll(const PointerEvent& event) {
  constexpr float unitsPerNotch = 40, notch = 0.1f;
  // The wheel gives 0.1 per notch, negative towards the end of the text: -0.2 scrolls 80 units
  // down.
  if (CanScroll()) return ScrollBy({0, -event.wheel / notch * unitsPerNotch});
  SceneObject* parent = object->Parent();
  auto* outer = parent ? parent->GetAbove<IScrollHandler>() : nullptr;
  if (outer) outer->OnScroll(event);
}

std::string AnyInputField::ShownText() const {
  if (isPassword) {
    std::string dots;
    for (int i = CountCharacters(text_); i > 0; --i) dots += dot;
    return dots;
  }
  return std::string(text_).insert(selectionEnd_, composing_);
}

// A dot has 3 bytes, so the place behind two characters of a password becomes 6. Otherwise, places
// from the caret on move behind the unfinished text: with the caret at 3 and 2 bytes composing, 3
// becomes 5 and 2 stays 2.
int AnyInputField::ToShown(int place) const {
  if (isPassword) return CountCharacters(text_.substr(0, place)) * static_cast<int>(dot.size());
  return place < selectionEnd_ ? place : place + static_cast<int>(composing_.size());
}

int AnyInputField::FromShown(int place) const {
  if (isPassword) {
    int byte = 0;
    U8_FWD_N(text_.data(), byte, static_cast<int>(text_.size()),
             place / static_cast<int>(dot.size()));
    return byte;
  }
  // Places inside the unfinished text lead back to the caret: with the caret at 3 and 4 bytes
  // composing, 5 becomes 3 and 9 becomes 5.
  return place <= selectionEnd_
             ? place
             : std::max(selectionEnd_, place - static_cast<int>(composing_.size()));
}

Rect AnyInputField::CaretRect() const {
  const auto layout = label_->Layout();
  const auto& caret = layout->carets[layout->CaretBeforeByte(ToShown(selectionEnd_))];
  const auto& line = layout->lines[caret.line];
  // A tall line doesn't stretch the caret: at font size 16 it is at most 20 high, in the middle of
  // the line.
  const float height = std::min(line.height, label_->FontSize() * 1.25f);
  return {caret.x, line.top + (line.height - height) / 2, caretWidth, height};
}

void AnyInputField::ShowText() {
  column_ = -1;
  // The text may be set before OnCreate has found or made a label.
  if (!label_) return;
  TextStyle style = label_->Style();
  style.wrap = multiLine;
  style.maxLines = multiLine || isTyping_ ? 0 : 1;  // "…" tells that there is more
  label_->SetStyle(style);
  label_->SetVerticalAlignment(multiLine ? VerticalAlignment::Top : VerticalAlignment::Middle);
  // Style and text come first, then the size, then the scroll position, because Grow and
  // RevealCaret measure the new layout.
  label_->SetText(ShownText());
  if (placeholder_) placeholder_->SetEnabled(label_->Text().empty());
  if (grows) Grow();
  RevealCaret();
  RequestDraw();
}

AnyLabel& InputField::AddLabel(SceneObject& owner) const { return owner.Add<Label>(); }
AnyLabel& PlainInputField::AddLabel(SceneObject& owner) const { return owner.Add<PlainLabel>(); }

// Also of the empty lines at the end, where the caret may stand.
float AnyInputField::TextHeight() const {
  // Needs at least one line in the layout, also for an empty text.
  const auto& last = label_->Layout()->lines.back();
  return last.top + last.height;
}

bool AnyInputField::CanScroll() const {
  // The extra unit absorbs rounding: 100.5 units of text in a height of 100 don't scroll.
  return multiLine && TextHeight() > label_->GetRect().Height() + 1;
}

void AnyInputField::Grow() {
  RectTransform& rect = *object->GetRect();
  // What the field has around its label stays the same: a field of 40 with a label of 20 needs 80
  // for a text of 60.
  const float margins = rect.Height() - label_->GetRect().Height();
  const float height = std::max(leastHeight_, TextHeight() + margins);
  if (height != rect.Height()) rect.SetHeight(height);
}

void AnyInputField::RevealCaret() {
  const Rect caret = CaretRect();
  const Vec2 view = label_->GetRect().Size();
  const auto reveal = [](float scroll, float from, float to, float room) {
    // Moves no further than needed. In a room of 100, a caret from 130 to 131.5 turns scroll 0
    // into 31.5; a caret at 10 then brings it back to 10.
    return std::min(std::max(scroll, to - room), from);
  };
  // A field that is left shows the beginning of its line again, but keeps its vertical position.
  scroll_.x = isTyping_ ? reveal(scroll_.x, caret.x, caret.Right(), view.x) : 0;
  if (isTyping_) scroll_.y = reveal(scroll_.y, caret.y, caret.Top(), view.y);
  ScrollBy(Vec2(0));
}

// A field that grows has nothing to scroll by itself. Its page has the new height a frame later.
void AnyInputField::RevealCaretOnPage() {
  // Waits out the frame of the change, then reveals once per change, so that the user can scroll
  // the page away afterwards.
  if (changeTime_ == now.real || std::exchange(revealedChangeTime_, changeTime_) == changeTime_) {
    return;
  }
  auto* page = object->GetAbove<ScrollView>();
  if (page) page->Reveal(label_->GetRect(), InLabel(CaretRect()));
}

void AnyInputField::ScrollBy(Vec2 movement) {
  const auto layout = label_->Layout();
  const Vec2 view = label_->GetRect().Size();
  const float left = std::min(0.f, layout->lines.front().left);
  // The last caret may stand beyond the measured text, and its own width needs room too.
  const float right = std::max(layout->size.x + left, layout->carets.back().x) + caretWidth;
  const Vec2 least(left, 0);
  const Vec2 most(std::max(left, right - view.x), std::max(0.f, TextHeight() - view.y));
  // Several lines scroll only vertically, a single one only sideways.
  scroll_ = glm::clamp(scroll_ + movement, least, multiLine ? Vec2(0, most.y) : Vec2(most.x, 0));
  label_->GetRect().SetAnchoredPosition(labelPlace_ + Vec2(-scroll_.x, scroll_.y));
}

bool AnyInputField::IsNearCaret(Vec2 screenPosition) const {
  constexpr float reach = 22;
  Vec2 local;
  if (!ScreenToLocal(label_->GetRect(), screenPosition, local)) return false;
  const Vec2 distance = glm::abs(local - InLabel(CaretRect()).Center());
  return distance.x < reach && distance.y < reach;
}

Rect AnyInputField::InLabel(const Rect& rect) const {
  const Vec2 origin = label_->Origin();
  // Turns y around, and subtracts the height because y then names the lower edge: with the origin
  // at 50, a top of 10 and a height of 20 give 20.
  return {origin.x + rect.x, origin.y - rect.y - rect.height, rect.width, rect.height};
}

// The caret goes out now and then, but not for ever: the app shall come to rest.
void AnyInputField::Blink() {
  constexpr double period = 1.06, restsAfter = 10;
  const double time = now.real - changeTime_;
  // Each edit or move renews changeTime_, so the caret is visible right after it, for 0.53
  // seconds, and stays on after ten seconds of rest.
  const bool isShown = time > restsAfter || std::fmod(time, period) < period / 2;
  if (std::exchange(caretIsShown_, isShown) != isShown) RequestDraw();
}

// Where an input method may open its window, and what the on-screen keyboard must not cover.
void AnyInputField::ShowPlaceToSystem() const {
  const RectTransform& rect = label_->GetRect();
  const Mat4 toScreen = WorldToScreen(*object) * rect.ToWorld();
  const Rect caret = InLabel(CaretRect());
  const auto onScreen = [&](float x, float y) {
    const Vec4 point = toScreen * Vec4(x, y, 0, 1);
    // Under perspective w isn't 1, and the point is wrong without this division.
    return Vec2(point) / point.w;
  };
  const Vec2 low = onScreen(caret.x, caret.y), high = onScreen(caret.Right(), caret.Top());
  textInput.cursor = {low.x, low.y, high.x - low.x, high.y - low.y};
}

void AnyInputField::PaintSelection(Painter& painter) const {
  if (!isTyping_) return;
  const auto layout = label_->Layout();
  const auto [begin, end] = std::minmax(selectionStart_, selectionEnd_);
  for (const Rect& rect : layout->RectsOf(ToShown(begin), ToShown(end)))
    painter.Box(InLabel(rect), {.fill = selectionColor_});
  const Color color = label_->ShownColor();
  // In plain text, ToShown puts the caret behind the unfinished text, which therefore is the last
  // composing_.size() bytes before it.
  const int composingEnd = ToShown(selectionEnd_);
  for (Rect rect :
       layout->RectsOf(composingEnd - static_cast<int>(composing_.size()), composingEnd)) {
    rect.y += rect.height - 1;
    rect.height = 1;
    painter.Box(InLabel(rect), {.fill = color});
  }
  if (caretIsShown_) painter.Box(InLabel(CaretRect()), {.fill = color});
}

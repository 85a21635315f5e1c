#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/text/text_layout.h"
#include "engine/ui/graphic.h"

ENUMERATORS(TextAlignment, "left", "center", "right", "justified");
ENUMERATORS(VerticalAlignment, "top", "middle", "bottom");

// Text in a rectangle. Its measures are right as soon as the text is set.
class AnyLabel : public Graphic {
 public:
  void VisitFields(FieldVisitor& visit) override;  // text, verticalAlignment and the style's fields
  OPERATIONS(Graphic, SetText)

  const std::string& Text() const { return text_; }
  void SetText(const std::string& text);

  const TextStyle& Style() const { return style_; }
  void SetStyle(const TextStyle& style);
  int StyleBits() const { return style_.bits; }  // TextBold, TextItalic, TextUnderline
  void SetStyleBits(int bits);
  float FontSize() const { return style_.size; }  // the line height keeps its share of it
  void SetFontSize(float size);
  VerticalAlignment GetVerticalAlignment() const { return verticalAlignment_; }
  void SetVerticalAlignment(VerticalAlignment alignment);

  // The width without line breaks of its own making; the height for the present width.
  float PreferredWidth() const;
  float PreferredHeight() const { return PreferredHeight(text_); }
  float PreferredHeight(const std::string& text) const;  // of any text in its place
  Vec2 PreferredSize(float width) const override;
  float LineHeight() const;      // that of its font at its size
  float LastLineHeight() const;  // as laid out
  float PixelsPerUnit() const;

  // Lines, links with id and text, and the place of each character. Coordinates run right and down
  // from Origin(), which lies in the coordinates of its rectangle.
  std::shared_ptr<const TextLayout> Layout() const;
  Vec2 Origin() const;
  int LinkAt(Vec2 screenPosition) const;  // index into the layout's links; -1: none

  void Paint(Painter& painter) override;
  // Paints behind the text, for whoever lets the user write into it.
  std::function<void(Painter&)> paintBehind;

 protected:
  explicit AnyLabel(bool readsMarkup) { style_.richText = readsMarkup; }

 private:
  std::string text_;
  TextStyle style_;
  VerticalAlignment verticalAlignment_ = VerticalAlignment::Top;
};

// Reads markup.
class Label : public AnyLabel {
 public:
  Label() : AnyLabel(true) {}
};

// Shows every character as it is.
class PlainLabel : public AnyLabel {
 public:
  PlainLabel() : AnyLabel(false) {}
};

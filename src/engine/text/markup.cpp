/*
 * Turns text with tags into plain text and spans, each of which holds the look of the text from
 * its first byte to the start of the next. MarkupReader has a stack for each kind of tag. Opening
 * or closing a tag only changes the stacks and sets changed_; the next piece of text then starts a
 * span made from what is open. Whatever isn't a valid tag stays in the text as it was written.
 * Named styles and colours come from MarkupSheet, and the tags of a style run through the same
 * Read.
 */
#include "engine/text/markup.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>
#include <string_view>
#include <unicode/utf8.h>

namespace {

// The order counts: ReadTag turns a place in kindNames into a Kind, and the kinds from Colored on
// are those that take a value.
enum Kind { Bold, Italic, Underlined, Unbroken, Colored, Sized, Marked, Linked, Styled, KindCount };
constexpr std::array<std::string_view, KindCount> kindNames{"b",    "i",    "u",    "nobr", "color",
                                                            "size", "mark", "link", "style"};
constexpr std::string_view lineFeedTag = "br", lessThanTag = "lt", alphaTag = "alpha";

std::optional<Color> ReadColor(std::string_view value) {
  if (const auto color = ColorFromHex(value)) return color;
  const auto& named = MarkupSheet().colors;
  const auto found = named.find(value);
  return found == named.end() ? std::nullopt : std::optional(found->second);
}

// A share of the label's size, within what can still be read.
std::optional<float> ReadPercent(std::string_view value) {
  int percent = 0;
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), percent);
  // Nothing but the percent sign may follow the number: "150%" is 1.5 and "5%" is raised to 0.1,
  // while "150" and "1.5%" are refused.
  if (error != std::errc() || std::string_view(end, value.data() + value.size()) != "%") return {};
  return static_cast<float>(std::clamp(percent, 10, 1000)) / 100;
}

std::string_view WithoutQuotes(std::string_view value) {
  const bool quoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
  return quoted ? value.substr(1, value.size() - 2) : value;
}

class MarkupReader {
 public:
  // The first span is made at once, so even an empty text has one, and the line breaker can rely
  // on it.
  explicit MarkupReader(const TextStyle& style) : style_(style) { AddSpan(); }

  void Read(std::string_view text) {
    size_t begin = 0;
    while (begin < text.size()) {
      const size_t open = std::min(text.find('<', begin), text.size());
      AddText(text.substr(begin, open - begin));
      if (open == text.size()) return;
      // Stops at the next "<" as well, so that in "a < b <i>c" the first one is plain text and the
      // tag still works.
      const size_t close = text.find_first_of("<>", open + 1);
      const bool isTag = close != std::string_view::npos && text[close] == '>' &&
                         ReadTag(text.substr(open + 1, close - open - 1));
      // Only the bracket is added; reading goes on right after it, and the rest of the refused tag
      // follows as text.
      if (!isTag) AddText("<");
      begin = isTag ? close + 1 : open + 1;
    }
  }

  void AddText(std::string_view text) {
    if (text.empty()) return;
    if (changed_) AddSpan();
    result_.text += text;
  }

  MarkedText Take() { return std::move(result_); }

 private:
  struct Value {
    Color color;
    float number = 0;
    std::vector<Kind> opened;  // by a style, which closes them again
  };

  void AddSpan() {
    changed_ = false;
    const int bits = style_.bits;
    TextSpan span{.begin = static_cast<int>(result_.text.size()), .size = style_.size};
    span.weight = Has(Linked) ? std::max(style_.weight, 500) : style_.weight;
    // Bold is relative to the style: 400 becomes 600, and 600 becomes 700.
    if (Has(Bold) || bits & TextBold) span.weight = style_.weight < 600 ? 600 : 700;
    span.slanted = Has(Italic) || bits & TextItalic;
    span.underlined = Has(Underlined) || bits & TextUnderline;
    // Sizes don't multiply; the innermost counts. 150% inside 200% makes 24 of a size of 16.
    if (Has(Sized)) span.size *= open_[Sized].back().number;
    if (Has(Colored)) span.color = open_[Colored].back().color;
    if (Has(Marked)) span.mark = open_[Marked].back().color;
    if (Has(Linked)) span.link = static_cast<int>(open_[Linked].back().number);
    // The outermost one counts, so a nested tag doesn't split the unbroken stretch.
    if (Has(Unbroken)) span.unbroken = static_cast<int>(open_[Unbroken].front().number);
    span.alpha = alpha_;
    auto& spans = result_.spans;
    // A span that got no text is replaced, such as the first one when the text starts with a tag.
    if (!spans.empty() && spans.back().begin == span.begin) spans.pop_back();
    spans.push_back(span);
  }

  bool Has(Kind kind) const { return !open_[kind].empty(); }

  bool ReadTag(std::string_view tag) {
    if (tag == lineFeedTag || tag == lessThanTag) {
      AddText(tag == lineFeedTag ? "\n" : "<");
      return true;
    }
    const bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    const size_t equals = std::min(tag.find('='), tag.size());
    const std::string_view name = tag.substr(0, equals);
    const std::string_view value = tag.substr(std::min(equals + 1, tag.size()));
    // A closing alpha tag is swallowed without effect.
    if (name == alphaTag) return closes || SetAlpha(value);
    const auto known = std::ranges::find(kindNames, name);
    if (known == kindNames.end()) return false;
    const Kind kind = static_cast<Kind>(known - kindNames.begin());
    if (closes) {
      // Closing what isn't open changes nothing, but the tag still vanishes from the text.
      Close(kind);
      return true;
    }
    const bool takesValue = kind >= Colored;
    // A value where none belongs, or a missing one, makes the tag plain text, as with <b=1> or
    // <color>.
    return takesValue == (equals < tag.size()) && Open(kind, WithoutQuotes(value));
  }

  // It holds until the colour changes.
  bool SetAlpha(std::string_view value) {
    // The two digits are put behind a full colour so that ColorFromHex can read them: "#80"
    // becomes "#00000080".
    const auto color = ColorFromHex("#000000" + std::string(value.substr(!value.empty())));
    if (!value.starts_with('#') || !color || value.size() != 3) return false;
    alpha_ = color->a;
    changed_ = true;
    return true;
  }

  bool Open(Kind kind, std::string_view text) {
    Value value;
    if (kind == Unbroken) {
      value.number = static_cast<float>(++unbrokenCount_);
    } else if (kind == Colored || kind == Marked) {
      const auto color = ReadColor(text);
      if (!color) return false;
      value.color = *color;
      if (kind == Colored) alpha_ = 1;
    } else if (kind == Sized) {
      const auto percent = ReadPercent(text);
      if (!percent) return false;
      value.number = *percent;
    } else if (kind == Linked) {
      // The link's number is the place its id is about to take in linkIds.
      value.number = static_cast<float>(result_.linkIds.size());
      result_.linkIds.emplace_back(text);
    } else if (kind == Styled && !OpenStyle(text, value)) {
      return false;
    }
    open_[kind].push_back(std::move(value));
    // While a style is being read, the kinds it opens are noted with it. The style's own kind
    // isn't, as OpenStyle has reset the pointer by now.
    if (openedByStyle_) openedByStyle_->push_back(kind);
    changed_ = true;
    return true;
  }

  bool OpenStyle(std::string_view name, Value& value) {
    const auto& styles = MarkupSheet().styles;
    const auto style = styles.find(name);
    // A style inside a style is refused, so one that names itself can't go on forever.
    if (openedByStyle_ || style == styles.end()) return false;
    openedByStyle_ = &value.opened;
    Read(style->second);
    openedByStyle_ = nullptr;
    return true;
  }

  void Close(Kind kind) {
    if (!Has(kind)) return;
    // Taken out first, because pop_back destroys the value that holds the list.
    const std::vector<Kind> opened = std::move(open_[kind].back().opened);
    open_[kind].pop_back();
    if (kind == Colored) alpha_ = 1;
    changed_ = true;
    for (const Kind inner : opened) Close(inner);
  }

  const TextStyle& style_;
  MarkedText result_;
  std::array<std::vector<Value>, KindCount> open_;
  std::vector<Kind>* openedByStyle_ = nullptr;
  float alpha_ = 1;
  int unbrokenCount_ = 0;
  bool changed_ = false;
};

}  // namespace

// There is one table for the whole program. Fonts::SetMarkupStyle and SetMarkupColor write to it
// and then drop the cached layouts, which would otherwise keep the old look.
MarkupTables& MarkupSheet() {
  static MarkupTables tables{{},
                             {{"black", black},
                              {"white", white},
                              {"red", {0.8f, 0.1f, 0.1f, 1}},
                              {"green", {0.1f, 0.6f, 0.2f, 1}},
                              {"blue", {0.1f, 0.3f, 0.8f, 1}},
                              {"yellow", {1, 0.85f, 0.1f, 1}},
                              {"orange", {0.9f, 0.5f, 0, 1}},
                              {"purple", {0.5f, 0.2f, 0.6f, 1}}}};
  return tables;
}

MarkedText ReadMarkup(const std::string& text, const TextStyle& style) {
  MarkupReader reader(style);
  if (style.richText) {
    reader.Read(text);
  } else {
    // Without rich text, brackets are ordinary characters and the whole text is one span.
    reader.AddText(text);
  }
  return reader.Take();
}

#include "interface/lists/searchable_items.h"

#include "utilities/text/plain_letters.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

bool SearchableText::Contains(const PlainLetters& keyword) const {
  return IsFoundIn(original_, keyword);
}

void SearchableText::Highlight(const std::string& keyword) {
  if (original_.empty()) return;
  shown_ = StringUtilities::WrapWithTagsPreservingCase(original_, keyword, "<b><color=red>",
                                                       "</color></b>");
}

// The user may have typed the name; the only markup in it is that of a search.
void TreeviewParentItem_String::Setup(const std::string& category) {
  std::string name = AsTyped(category);
  for (const std::string mark : {"<b><color=red>", "</color></b>"}) {
    name = ReplaceAll(name, AsTyped(mark), mark);
  }
  label->SetText(ColorMatches(name));
  SetElementHeight(label->PreferredHeight());
}

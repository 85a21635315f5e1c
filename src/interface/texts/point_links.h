#pragma once
#include <functional>
#include <string>

#include "interface/texts/text_links.h"

// What interface elements can do with a point that they know by its complete clean name alone
// ("ST_36"). The selection plugs in.
struct PointAccess {
  std::function<bool(const std::string& name)> isKnown = [](const auto&) { return false; };
  std::function<bool(const std::string& name)> isSelected = isKnown;  // it alone
  std::function<void(const std::string& name)> select = [](const auto&) {};
};
inline PointAccess pointAccess;

std::string PointCode(const std::string& name);        // "ST 36"
std::string PointTitle(const std::string& name);       // "ST 36 Zúsānlǐ"
std::string PointCharacters(const std::string& name);  // "足三里"
// Of a point, or of a meridian by its code; transparent for anything else.
Tint MeridianColor(const std::string& name);

// Asks whether to go to a point, and selects it on yes. Nothing happens for an unknown one. A
// question that is translated goes before the point's title.
Task<> FollowPointLink(std::string name, std::string question);
void FollowPointLink(const std::string& name, const LocalizeableStringValue& question);

// Lets the links of a text lead to their points.
class FollowPointLinks : public Component {
 public:
  FIELDS(Component, clickHandler, SelectLinkIDItem)
  OwnRef<RichTextLinkClickHandler> clickHandler;
  LocalizeableStringValue SelectLinkIDItem;  // the question

  void OnEnable() override;

 private:
  void Follow(const std::string& link, const std::string&, int) {
    FollowPointLink(link, SelectLinkIDItem);
  }
};

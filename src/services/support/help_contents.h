#pragma once
#include <vector>

#include "services/catalogue/shown_by_catalogue.h"

enum class HelpContent { contact, tutorials, links, rating };
ENUMERATORS(HelpContent, "contact", "tutorials", "links", "rating");

// For the Help tab and its parts: shown if this installation has any of the things listed.
class ShowIfHelpHas : public ShownByCatalogue {
 public:
  FIELDS(Component, anyOf)
  std::vector<HelpContent> anyOf;

 private:
  bool HasSomethingToShow() const override;
};

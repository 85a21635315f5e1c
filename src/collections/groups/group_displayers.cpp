/*
 * Fills a row with one of the user's own groups and turns swipes on it into an edit or a deletion.
 * The base class sets the title or heading first, then the row adds the source, the point codes
 * and their count. GroupActions does the work that a swipe asks for.
 */
#include "collections/groups/group_displayers.h"

#include "interface/texts/point_links.h"
#include "utilities/text/text.h"

using OwnGroupRow = DisplaySearchableCustomSelectionGroupElement;

void OwnGroupRow::VisitFields(FieldVisitor& visit) {
  DisplaySearchableSelectionGroupElement::VisitFields(visit);
  actions.VisitFields(visit);
  visit("popupTextTop", popupTextTop);
  visit("pointsLabel", pointsLabel);
  visit("countLabel", countLabel);
}

void OwnGroupRow::SetItemData(const SelectionGroup& group) {
  DisplaySearchableSelectionGroupElement::SetItemData(group);
  if (!group || group->isSubCategoryItem()) return;
  if (!group->source.empty()) {
    // The base has already put the title in this label, so the text is set anew with the source
    // below it and has to be fitted again.
    ShowText(titleLabel, group->GetDisplayTitle() + "<size=66%><i>\nsource: " + group->GetSource() +
                             "</size></i>");
    FitTo(titleLabel);
  }
  std::vector<std::string> codes;
  for (const auto& point : group->selection) codes.push_back(PointCode(point));
  if (pointsLabel) pointsLabel->SetText(AsTyped(Join(codes, ", ")));
  if (countLabel) countLabel->SetText(std::to_string(codes.size()));
}

void OwnGroupRow::OnClickEvent(const std::string& id) {
  // Held before the base handles the event, so that the swipe still means this group if the base
  // gives the row another one.
  const SelectionGroup group = GetItemData();
  DisplaySearchableSelectionGroupElement::OnClickEvent(id);
  if (id == "swipedLeft") actions.Edit(group, popupTextTop.Value(), nullptr);
  if (id == "swipedRight") actions.Delete(group);
}

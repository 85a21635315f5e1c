/*
 * Ties a list row and two kinds of editable table to the same GroupActions, so that a group is
 * edited and deleted in one way wherever it is shown. The row starts these actions from swipes,
 * the tables from the hooks of their base class. Each brings its own title for the form.
 */
#pragma once
#include <string>

#include "collections/groups/group_form.h"
#include "collections/groups/selection_groups.h"
#include "interface/tables/tables.h"

// The user's own groups as rows and as tables, where they can be changed and deleted.

class DisplaySearchableCustomSelectionGroupElement : public DisplaySearchableSelectionGroupElement {
 public:
  void VisitFields(FieldVisitor& visit) override;
  GroupActions actions;
  LocalizeableStringValue popupTextTop;
  Ref<Label> pointsLabel, countLabel;

  void SetItemData(const SelectionGroup& group) override;

 protected:
  void OnClickEvent(const std::string& id) override;
};

// Table is the base class here, so one template serves both displayers named below. A further
// table fits if it has VisitFields and the virtual DeleteData and EditData with these signatures.
template <class Table>
class EditableGroupTable : public Table {
 public:
  void VisitFields(FieldVisitor& visit) override {
    Table::VisitFields(visit);
    actions.VisitFields(visit);
    visit("toptTitleTextPopup", toptTitleTextPopup);
    visit("toptTitleIcon", toptTitleIcon);
  }
  GroupActions actions;
  LocalizeableStringValue toptTitleTextPopup;
  Ref<Sprite> toptTitleIcon;

 protected:
  void DeleteData(SelectionGroup group) override { actions.Delete(group); }
  void EditData(SelectionGroup group) override {
    actions.Edit(group, toptTitleTextPopup.Value(), toptTitleIcon.Get());
  }
};
using EditableSelectionGroupTableDisplayer =
    EditableGroupTable<EditableTableDisplayer<SelectionGroupData>>;
using EditableSelectionGroupSimpleTableDisplayer =
    EditableGroupTable<EditableSimpleTableDisplayer<SelectionGroupData>>;

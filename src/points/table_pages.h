#pragma once
#include <string>
#include <vector>

#include "interface/pages/pages.h"
#include "interface/tables/table_stack.h"
#include "interface/texts/bullet_lists.h"
#include "points/point_table.h"

// The pages about the selected point that are made of tables. They load nothing, but take their
// time: each of their sections is filled in a frame of its own.

// Titles with a table for each, or what stands in their place.
class TableSection {
 public:
  using Names = std::vector<std::string>;
  struct FieldNames {
    const char *bulletPoints, *tables, *showIfGot, *showIfGotNone;
  };
  void VisitFields(FieldVisitor& visit, const FieldNames& names);

  void Show(const Names& titles, TableDatas tables) const;  // each title once, in any letter case
  void Show(const std::vector<SelectionGroup>& groups) const;

 private:
  Ref<SimpleBulletPointListDisplayer> bulletPoints_;
  Ref<DisplayTableDatas> tables_;
  Ref<SceneObject> showIfGot_, showIfGotNone_;
};

// What the point is used for: functions or indications.
class PointTablePage : public PageDisplayer {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void OnEnable() override;

 protected:
  struct FieldNames {
    TableSection::FieldNames predefined, custom;
  };
  explicit PointTablePage(const FieldNames& names) : names_(names) {}
  virtual PointTable& Table() const = 0;

  bool IsAlreadyGottenSuccesfully() override { return false; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void OnCustomChanges();

  FieldNames names_;
  TableSection predefined_, custom_;
};
class PointFunctionsPageDisplayer : public PointTablePage {
 public:
  PointFunctionsPageDisplayer();

 protected:
  PointTable& Table() const override { return PointFunctionsManager::Get(); }
};
class PointIndicationsPageDisplayer : public PointTablePage {
 public:
  PointIndicationsPageDisplayer();

 protected:
  PointTable& Table() const override { return PointIndicationsManager::Get(); }
};

// Everything that the point belongs to: meeting points, groups, combinations and the user's own
// groups.
class DisplayPointGroupSelectionData : public PageDisplayer {
 public:
  void VisitFields(FieldVisitor& visit) override;
  Ref<LayoutSetter> layoutSetterQuick;  // after a change of the own groups

  void OnCreate() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override;
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void Forget() { customSelectionGroupChanges_ = true; }
  void CustomGroupChanges();
  void ShowMeetingPoints() const;
  void ShowCustomGroups() const;

  TableSection meetingPoints_, pointGroups_, combinations_, customGroups_;
  std::string selectionObjectNameGottenFor_;  // the point that the page shows
  bool customSelectionGroupChanges_ = false;
};

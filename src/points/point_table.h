#pragma once
#include <memory>
#include <string>
#include <vector>

#include "collections/groups/selection_group.h"
#include "collections/store/stored_records.h"
#include "kit/values/path_manager.h"
#include "localization/type_localizers.h"

// How functions and indications differ in words.
struct PointTableWords {
  const char *entry, *entries;  // "function"
  const char* contentsKey;      // of the text "Your functions"
  const char *ownCategoryField, *fileField, *rawField, *convertedField;
  const char* convertedPath;
  RelativePathItem PathManager::* folder;
  std::string PathManager::* fileName;
};

// What points are used for: the entries that ship with the app and those of the user's own. Each
// names all points that it is true of.
class PointTable {
 public:
  using Names = std::vector<std::string>;
  using Groups = std::vector<SelectionGroup>;
  using Text = const std::string&;

  std::shared_ptr<SelectionGroups> predefined = std::make_shared<SelectionGroups>();
  Groups allPredifined;  // the same without their categories
  std::shared_ptr<SelectionGroups> custom = std::make_shared<SelectionGroups>();
  Event<> OnCustomChanges;

  LocalizeableStringValue myCategoryText;  // the heading of the own ones
  Ref<TextAsset> predifinedFile;
  Ref<TextAsset> rawData;             // for the authors' converter, which writes its table here:
  std::string convertedDataFilePath;  // it is read instead of the shipped one if it exists

  void LoadPredefined() { LoadPredefined(convertedDataFilePath); }
  void LoadPredefined(const std::string& csvPath);
  Groups GetPredifinedForPoint(const std::string& pointName) const;
  Names GetPointsForPredefined(const std::string& title) const;  // in any letter case
  // One line for each category, with the titles of its entries.
  static Names GetCategorizedBulletPoints(const Groups& entries);
  std::shared_ptr<SelectionGroups> GetCustomAndPredifined() const;

  // By title in any letter case, or by id; nothing if there is none.
  SelectionGroup GetCustom(const std::string& title) const;
  SelectionGroup GetCustomByID(const std::string& id) const { return custom->GetItemWithID(id); }
  Groups GetCustomForPoint(const std::string& pointName) const;
  Names GetAllCustom() const;  // their titles

  // Every change is written at once, or as soon as it can be. False if it isn't stored yet; the
  // user has then heard of it.
  bool AddCustom(const std::string& pointName, const std::string& title,
                 const std::string& category);
  bool EditCustom(const std::string& id, const std::string& pointName, const std::string& title,
                  const std::string& category);
  bool RemoveCustom(const std::string& id, const std::string& pointName);
  void LoadCustom();
  bool SaveCustom();
  std::string CustomFilePath() const;

  // Makes a table of entries with their points from one of points with their entries, and keeps
  // the categories of the former one. For authors alone.
  void ConvertData() const;

 protected:
  explicit PointTable(const PointTableWords& words)
      : convertedDataFilePath(words.convertedPath), words_(words) {}
  void VisitTableFields(FieldVisitor& visit);
  void Load(const Object& manager);
  void Unload() { custom = std::make_shared<SelectionGroups>(); }

 private:
  void AddRow(size_t line, const std::string& text);
  void TakePointFrom(SelectionGroupData& group, const std::string& pointName);
  void GivePoint(const std::string& pointName, const std::string& title,
                 const std::string& category);
  bool ChangeCustom(const std::function<void()>& change);
  UserFile CustomFile() {
    return {CustomFilePath(), words_.contentsKey, [this] { ChangeCustom([] {}); }};
  }

  const PointTableWords& words_;
  Disconnect restored_;
};

template <class Manager>
class PointTableManager : public SingletonAsset<Manager>, public PointTable {
 public:
  using PointTable::PointTable;
  void VisitFields(FieldVisitor& visit) override {
    SingletonAsset<Manager>::VisitFields(visit);
    VisitTableFields(visit);
  }
  Task<> Initialize() override {
    Load(*this);
    this->IsInitialized() = true;
    co_return;
  }
  void DeInitialize() override {
    Unload();
    this->IsInitialized() = false;
  }
};

// Each of the two calls the table's members by its own words. What serves both takes a PointTable.
class PointFunctionsManager : public PointTableManager<PointFunctionsManager> {
 public:
  PointFunctionsManager();

  const std::shared_ptr<SelectionGroups>& customPointFunctions = custom;
  const std::shared_ptr<SelectionGroups>& predefinedFunctions = predefined;
  const Groups& allPredifinedFunctions = allPredifined;
  Event<>& OnCustomFunctionChanges = OnCustomChanges;

  void LoadPredefinedFunctions(Text csvPath) { LoadPredefined(csvPath); }
  Groups GetPredifinedFunctionsForPoint(Text point) const { return GetPredifinedForPoint(point); }
  Names GetPointsForPredefinedFunction(Text title) const { return GetPointsForPredefined(title); }
  void ConvertFunctionData() const { ConvertData(); }

  SelectionGroup GetCustomFunction(Text title) const { return GetCustom(title); }
  SelectionGroup GetCustomFunctionByID(Text id) const { return GetCustomByID(id); }
  Groups GetCustomFunctionsForPoint(Text point) const { return GetCustomForPoint(point); }
  Names GetAllCustomFunctions() const { return GetAllCustom(); }
  bool AddCustomFunction(Text point, Text title, Text category) {
    return AddCustom(point, title, category);
  }
  bool EditCustomFunction(Text id, Text point, Text title, Text category) {
    return EditCustom(id, point, title, category);
  }
  bool RemoveCustomFunction(Text id, Text point) { return RemoveCustom(id, point); }
  void LoadCustomFunctions() { LoadCustom(); }
  bool SaveCustomFunctions() { return SaveCustom(); }
  std::string customPointFunctionsFilePath() const { return CustomFilePath(); }
};

class PointIndicationsManager : public PointTableManager<PointIndicationsManager> {
 public:
  PointIndicationsManager();

  const std::shared_ptr<SelectionGroups>& customPointIndications = custom;
  const std::shared_ptr<SelectionGroups>& predefinedIndications = predefined;
  const Groups& allPredifinedIndications = allPredifined;
  Event<>& OnCustomIndicationChanges = OnCustomChanges;

  void LoadPredefineIndications(Text csvPath) { LoadPredefined(csvPath); }
  Groups GetPredifinedIndicationsForPoint(Text point) const { return GetPredifinedForPoint(point); }
  Names GetPointsForPredefinedIndication(Text title) const { return GetPointsForPredefined(title); }
  void ConvertIndicationData() const { ConvertData(); }

  SelectionGroup GetCustomIndication(Text title) const { return GetCustom(title); }
  SelectionGroup GetCustomIndicationByID(Text id) const { return GetCustomByID(id); }
  Groups GetCustomIndicationsForPoint(Text point) const { return GetCustomForPoint(point); }
  Names GetAllCustomIndications() const { return GetAllCustom(); }
  bool AddCustomIndication(Text point, Text title, Text category) {
    return AddCustom(point, title, category);
  }
  bool EditCustomIndication(Text id, Text point, Text title, Text category) {
    return EditCustom(id, point, title, category);
  }
  bool RemoveCustomIndication(Text id, Text point) { return RemoveCustom(id, point); }
  void LoadCustomIndications() { LoadCustom(); }
  bool SaveCustomIndications() { return SaveCustom(); }
  std::string customPointIndicationsFilePath() const { return CustomFilePath(); }
};

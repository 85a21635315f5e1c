#pragma once
#include <functional>
#include <memory>
#include <string>

#include "body/selection/selection_category.h"
#include "engine/ui/input_field.h"
#include "interface/lists/list_displayers.h"
#include "interface/pages/pages.h"

// A page with all points of some categories and a search. The list is made once for a language.
class PointListPage : public PageDisplayer {
 public:
  using Point = std::shared_ptr<SelectionObjectReference>;
  FIELDS(PageDisplayer, selectionObjectsListView, showIfNothingFound, selectionCategoriesToUse)
  Ref<ListView> selectionObjectsListView;
  Ref<SceneObject> showIfNothingFound;
  SelectionCategories selectionCategoriesToUse;

  void Search(const std::string& keyword);
  void ClickFirst(const std::string& keyword);  // of what the keyword has found

 protected:
  virtual void OnPointClicked(const Point& point) = 0;
  bool IsAlreadyGottenSuccesfully() override;
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  std::shared_ptr<SearchableListData<Point>> points_;
  std::unique_ptr<ListDataDisplayer<Point>> displayer_;
  std::string language_;
};

// Lets the user choose one point, and hands it to whoever opened it. A scene has one.
class AddSelectionObjectPopup : public PointListPage {
 public:
  FIELDS(PointListPage, searchInputfield)
  Ref<InputField> searchInputfield;

  static Ref<AddSelectionObjectPopup> Instance() { return instance_; }
  void Open(std::function<void(const Point&)> listener);
  void OnCreate() override;

 protected:
  void OnPointClicked(const Point& point) override;

 private:
  inline static Ref<AddSelectionObjectPopup> instance_;
  std::function<void(const Point&)> selectionChosenListener_;
};

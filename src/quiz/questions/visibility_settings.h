#pragma once
#include "body/selection/selection_category.h"

// Beside a quizable: changes what is seen of the body for its question.
class QuizVisibilitySetting : public Component {
 public:
  virtual void SetVisibilitySetting() = 0;
};

class HideQuizVisibilitySetting : public QuizVisibilitySetting {
 public:
  FIELDS(QuizVisibilitySetting, hide)
  SelectionObjects hide;
  void SetVisibilitySetting() override;
};

class ShowQuizVisibilitySetting : public QuizVisibilitySetting {
 public:
  FIELDS(QuizVisibilitySetting, show)
  SelectionObjects show;
  void SetVisibilitySetting() override;
};

class XrayVisibilitySetting : public QuizVisibilitySetting {
 public:
  FIELDS(QuizVisibilitySetting, xray)
  SelectionObjects xray;
  void SetVisibilitySetting() override;
};

struct SelectionCategoryVisibilitySetting {
  Ref<SelectionCategory> selectionCategory;
  bool setToHighestLevel = true;
  int levelToSet = 1;  // otherwise
  RECORD_FIELDS(selectionCategory, setToHighestLevel, levelToSet)
};

class ShowSelectionCategoriesQuizVisibilitySetting : public QuizVisibilitySetting {
 public:
  FIELDS(QuizVisibilitySetting, selectionCategoryVisibilitySettings)
  std::vector<SelectionCategoryVisibilitySetting> selectionCategoryVisibilitySettings;
  void SetVisibilitySetting() override;
};

// The scene objects of parts. A quiz switches these, and leaves the flags of the parts alone.
std::vector<Ref<SceneObject>> SceneObjectsOf(const SelectionObjects& parts);

#pragma once
#include <limits>
#include <memory>
#include <string>

#include "body/model/body_model.h"
#include "body/model/part_labels.h"
#include "body/selection/selection_manager.h"
#include "engine/system/window.h"
#include "engine/ui/canvas.h"
#include "kit/core/singleton_asset.h"

// A view, and how many centimetres before its middle it begins and behind it it ends: all else is
// cut away.
struct Shot {
  CamNavigationData view;
  float before = std::numeric_limits<float>::infinity();
  float behind = std::numeric_limits<float>::infinity();
  float ringSize = 1;  // of the selected point
  bool keepsPlateOffBody = false;
};

// The app's body with its points, lines and names, but nothing else of the app: without a window
// and ready to be photographed.
class Stage {
 public:
  explicit Stage(const std::string& dataFolder);  // with what the build has made so far
  ~Stage();

  // Interface units, in which markers, lines and names are measured.
  void Resize(Vec2 size, float pixelsPerUnit);
  void SetTheme(const std::string& name);                      // "light", "dark"
  void Select(SelectionObject* part);                          // or nothing
  using Choice = std::function<bool(const SelectionObject&)>;  // an empty one means all
  void ShowOnly(const Choice& isShown);
  void ShowNames(bool shown);
  void NameOnly(const Choice& isNamed) { names_->isNamed = isNamed; }
  void KeepFree(Vec2 corner);   // of names, from the lower left: the app writes a caption there
  void Show(const Shot& shot);  // with all of the view's frustum
  bool Sees(const SelectionObject& point) const;  // in the view that it shows
  // The selected point is always drawn, and so are these, even where the body hides them. Throws
  // if a name could be taken for that of another point.
  std::shared_ptr<Texture> Draw(const SelectionObjects& onTop = {});
  bool HasNamed(const SelectionObject& point) const;  // in the last picture

 private:
  void AddManagers();
  void AddCamera();

  std::string scratch_;  // for what the app writes
  Window window_;
  std::shared_ptr<SingletonAssetsCatelogue> managers_;
  Ref<SceneObject> body_;
  Ref<Camera> camera_;
  Ref<Canvas> canvas_;
  Ref<PartLabels> names_;
  Ref<RectTransform> caption_;
  float ringSize_ = 1;
};

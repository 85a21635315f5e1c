#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "body/body_model.h"
#include "body/part_labels.h"
#include "body/selection_manager.h"
#include "engine/render/light.h"
#include "engine/system/window.h"
#include "kit/singleton_asset.h"

// A view, and how many centimetres before its middle it begins: what is nearer is cut away.
struct Shot {
  CamNavigationData view;
  float before = std::numeric_limits<float>::infinity();
};

// The app's body with its points, lines and names, but nothing else of the app: without a window
// and ready to be photographed.
class Stage {
 public:
  // The size is in interface units. The data are those that the build has made so far.
  Stage(const std::string& dataFolder, Vec2 size, float pixelsPerUnit);
  ~Stage();

  void Resize(Vec2 size);
  void SetTheme(const std::string& name);  // "light", "dark"
  void Select(const std::string& part);    // "ST_36_L_", or nothing if empty
  void ShowNames(bool shown);
  void Show(const Shot& shot);  // with all of the view's frustum
  void Light(const SelectionObject& point);  // so that it doesn't lie in a shadow

  bool Sees(const SelectionObject& point) const;  // in the view that it shows
  std::shared_ptr<Texture> Draw();
  PartLabels& Names() { return *names_; }

 private:
  void AddManagers();
  void AddCamera();

  std::string scratch_;  // for what the app writes
  float scale_;
  Window window_;
  std::shared_ptr<SingletonAssetsCatelogue> managers_;
  Ref<SceneObject> body_;
  Ref<Camera> camera_;
  std::vector<Ref<::Light>> lamps_;  // the first one casts the shadow
  Ref<PartLabels> names_;
};

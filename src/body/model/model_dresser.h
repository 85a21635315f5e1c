#pragma once
#include <memory>
#include <string>
#include <vector>

#include "body/details/model_downloads.h"
#include "body/model/body_model.h"

// The view that a model opens with: its stored one, or the nearest that shows the chosen point.
class ModelView : public SceneObjectCamNavigationData {
 public:
  Ref<MarkerRenderer> chosen;  // or nothing
  CamView GetValue() override;

 private:
  float Facing(const CamNavigationData& view) const;  // of the chosen point; 0: it is hidden
};

// Makes a detail model's view, markers, labels and flowing stripes from the plain data in its
// bundle, which tools/body/detail_models.h describes. What it doesn't know it passes over.
class ModelDresser : public Component, public virtual IModelDresser {
 public:
  FIELDS(Component, table, pointMaterial, skinColor, chosenColor, cloud, label, flow)
  Ref<BodyTable> table;
  Ref<Material> pointMaterial;
  Tint skinColor;    // laid over the tones of its shapes
  Tint chosenColor;  // of the ring on the isolated point
  Ref<SceneObject> cloud, label,
      flow;  // templates; without the first, nothing moves or has a label

  void Dress(SceneObject& model) override;

 private:
  void DressPoint(SceneObject& node, const Json& data);
  void AddLabel(MarkerRenderer& marker, const std::string& key, const Tint& color,
                bool isChosen) const;
  void DressFlow(SceneObject& node, const Json& data);
  Tint ColorOf(const std::string& key) const;

  // Of the latest model.
  Ref<SceneObject> ownCloud_;
  Ref<MarkerRenderer> chosen_;
  std::vector<std::shared_ptr<Texture>> stripes_;
};

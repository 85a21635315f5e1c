#pragma once
#include <memory>
#include <string>
#include <vector>

#include "body/details/model_downloads.h"
#include "body/model/body_model.h"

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
  void DressPoint(SceneObject& node, const Json& data) const;
  void AddLabel(MarkerRenderer& marker, const std::string& key, const Tint& color,
                bool isChosen) const;
  void DressFlow(SceneObject& node, const Json& data);
  Tint ColorOf(const std::string& key) const;

  // Of the latest model.
  Ref<SceneObject> ownCloud_;
  std::vector<std::shared_ptr<Texture>> stripes_;
};

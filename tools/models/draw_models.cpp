// draw_models DATA_FOLDER MODELS_FOLDER OUTPUT_FOLDER
// Draws a preview of each detail model: in the view that it opens with, without labels.
#include <filesystem>
#include <iostream>

#include "body/model/model_dresser.h"
#include "engine/media/pictures.h"
#include "engine/scene/world.h"
#include "engine/system/files.h"
#include "stage.h"

namespace {

constexpr Vec2 size{400, 250};  // interface units, in which points stay small
constexpr float pixelsPerUnit = 1.6f;
constexpr float closer = 0.95f;  // the view leaves room for bars

void DrawPreview(Stage& stage, const std::filesystem::path& file, const std::string& output) {
  const std::string fileName = file.filename(), name = fileName.substr(0, fileName.find('-'));
  const auto bundle = ModelBundle::Load(file);
  SceneObject& model = SceneObject::Copy(*Ref(bundle->FindTemplate(name)));
  auto& dresser = model.Add<ModelDresser>();
  dresser.table = Assets::Find<BodyTable>("body:parts");
  dresser.pointMaterial = Assets::Find<Material>("value:modelPoint");
  dresser.Dress(model);

  CamNavigationData view = *Ref(model.Get<SceneObjectCamNavigationData>())->camNavigationData;
  view.Frustum *= closer;
  stage.Show({view});
  Files::Write(output + "/" + name + "_preview.jpg", Pictures::ToJpeg(*stage.Draw(), 88));
  model.DestroyNow();
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4)
    throw std::runtime_error("usage: draw_models DATA_FOLDER MODELS_FOLDER OUTPUT_FOLDER");
  Stage stage(arguments[1]);
  stage.SetTheme("light");
  stage.Resize(size, pixelsPerUnit);
  Ref(world.GetFirst<BodyModel>())->object->SetActive(false);
  for (const auto& file : std::filesystem::directory_iterator(arguments[2])) {
    DrawPreview(stage, file.path(), arguments[3]);
  }
} catch (const std::exception& failure) {
  std::cerr << "draw_models: " << failure.what() << "\n";
  return 1;
}

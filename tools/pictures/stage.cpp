/*
 * Builds the app's scene of body, camera and labels around an offscreen window and turns views of
 * it into textures. The constructor loads the assets and steps the engine until the managers are
 * up. After that, Resize comes before Show, which derives the camera's distance from the window's
 * shape, and Show before Sees or Draw. HasNamed tells about the labels as the last Draw left them.
 * Much of the state is global, such as the world and the assets, which the destructor empties.
 */
#include "stage.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <glm/trigonometric.hpp>
#include <malloc.h>
#include <thread>
#include <unistd.h>

#include "body/camera/sight.h"
#include "body/classes.h"
#include "body/selection/selection_category.h"
#include "content/classes.h"
#include "content/transfer/shipped_files.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/render/graphics.h"
#include "engine/scene/world.h"
#include "engine/system/folders.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "interface/classes.h"
#include "interface/screen/color_themes.h"
#include "kit/classes.h"
#include "localization/classes.h"
#include "localization/localization_manager.h"
#include "name_check.h"
#include "utilities/classes.h"

namespace {

void AddClasses() {
  Engine::Start();
  AddUtilityClasses();
  AddKitClasses();
  AddContentClasses();
  AddLocalizationClasses();
  AddInterfaceClasses();
  AddBodyClasses();
}

}  // namespace

// The process id in the folder's name keeps runs that work side by side, such as the shares of
// draw_pictures, out of each other's files.
Stage::Stage(const std::string& dataFolder)
    : scratch_(std::filesystem::temp_directory_path() / ("stage-" + std::to_string(::getpid()))),
      window_({.offscreen = true}) {
  folders = Folders::Below(scratch_);
  // The list of shipped files comes after the pictures, so the names get one of their own.
  folders.shipped = scratch_ + "/shipped";
  std::filesystem::create_directories(folders.shipped);
  std::filesystem::copy(dataFolder + "/content/localization", folders.shipped + "/localization",
                        std::filesystem::copy_options::recursive);
  graphicsSettings.shadowMode = 0;  // one part of the body would darken another
  AddClasses();
  // Each picture needs as much memory as the last, so none is given back in between.
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  Assets::SetFolder(dataFolder + "/assets");
  AddCamera();
  body_ = &SceneObject::Copy(*Assets::Find<SceneObject>("template:body"));
  canvas_ = &SceneObject::CreateRect("Labels").Add<Canvas>();
  SceneObject& names = *Assets::Find<SceneObject>("template:point-names");
  names_ = SceneObject::Copy(names, canvas_->object.Get()).Get<PartLabels>();
  names_->standsStill = true;
  // An empty rectangle that holds the place of a caption. As a bar it keeps the labels away, and
  // KeepFree gives it its size.
  caption_ = SceneObject::CreateRect("Caption", canvas_->object.Get()).GetRect();
  names_->bars = {caption_};
  KeepFree(Vec2(0));
  AddManagers();
}

Stage::~Stage() {
  // Objects go before the assets they were copied from.
  world.Clear();
  Assets::UnloadAll();
  std::filesystem::remove_all(scratch_);
}

// Brings up the managers one at a time, each finished before the next begins, so later ones can
// build on earlier ones.
void Stage::AddManagers() {
  managers_ = std::make_shared<SingletonAssetsCatelogue>();
  Assets::Put(SingletonAssetsCatelogue::address, managers_);
  for (const char* name :
       {"StreamingAssetFilesManager", "LocalizationManager", "SelectionCategoryManager",
        "BodypartCategoriesManager", "SelectionManager"}) {
    auto* manager = Assets::Find<SingletonAsset<>>("manager:" + std::string(name));
    managers_->singletonAssets.emplace_back(manager);
    if (auto* files = dynamic_cast<StreamingAssetFilesManager*>(manager))
      files->CreateFileListFile();
    // Runs on while Engine::Step is called below; the wait gives up after 1001 steps, about ten
    // seconds of engine time.
    manager->Initialize().Forget();
    for (int frame = 0; !manager->IsInitialized(); ++frame) {
      if (frame > 1000) throw std::runtime_error(std::string(name) + " doesn't come up");
      Engine::Step(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // files are read meanwhile
    }
  }
}

void Stage::AddCamera() {
  camera_ = &SceneObject::Create("Camera").Add<Camera>();
  camera_->fieldOfView = 20;
  camera_->background = Assets::Find<ColorAsset>("value:bgTop");
  camera_->backgroundBottom = Assets::Find<ColorAsset>("value:bgBot");
}

void Stage::Resize(Vec2 size, float pixelsPerUnit) {
  window_.Resize(static_cast<int>(size.x * pixelsPerUnit),
                 static_cast<int>(size.y * pixelsPerUnit));
  canvas_->SetScaleFactor(pixelsPerUnit);
}

void Stage::SetTheme(const std::string& name) {
  Assets::Find<UIColorTheme>("value:" + name)->SetTheme();
}

void Stage::Select(SelectionObject* part) {
  SelectionManager& selection = SelectionManager::Get();
  selection.DeselectCurrentSelection();
  if (part) selection.Select(part, true);
}

// An empty choice shows everything. Each part is set anew, so nothing lingers from an earlier
// choice.
void Stage::ShowOnly(const Choice& isShown) {
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    part->Show(!isShown || isShown(*part));
  }
}

void Stage::ShowNames(bool shown) { names_->names->SetActive(shown); }

void Stage::KeepFree(Vec2 corner) {
  caption_->SetAnchorMin(Vec2(0));
  caption_->SetAnchorMax(Vec2(0));
  caption_->SetPivot(Vec2(0));
  caption_->SetSizeDelta(corner);
  caption_->object->SetActive(corner != Vec2(0));
}

void Stage::Show(const Shot& shot) {
  const CamNavigationData& view = shot.view;
  const float lens = std::tan(glm::radians(camera_->fieldOfView / 2)) * 2;
  // The larger need wins, height or width; a width of 0 leaves it to the height. With a field of
  // view of 20 degrees, lens is about 0.353, so a view 20 cm high is seen from about 57 cm.
  const float distance = std::max(view.Frustum.y, view.Frustum.x / camera_->Aspect()) / lens;
  Transform& place = camera_->object->GetTransform();
  place.SetAngles(view.Rotation);
  place.SetPosition(view.Position - place.Forward() * distance);
  // An infinite value means no cut: the difference falls below 1 and the near plane stays at 1.
  // The cap of 1000 below likewise keeps the far plane finite.
  camera_->nearest = std::max(1.f, distance - shot.before);
  camera_->farthest = distance + std::min(shot.behind, 1000.f);
  ringSize_ = shot.ringSize;
  names_->keepsOffBody = shot.keepsPlateOffBody;
  const bool isCut = std::isfinite(shot.before);
  body_->Child("Shadow").SetActive(!isCut);  // on the floor, where one would see the cut
}

// Judges from where the last Show put the camera. The point itself and four places 2.5 cm above,
// below and beside it in the picture have to be in sight; those four are also lifted 2.5 cm off
// the skin, so that its curve is less likely to hide them.
bool Stage::Sees(const SelectionObject& point) const {
  constexpr float around = 2.5f;  // centimetres that have to be seen, too
  const Transform& marker = point.objRenderer->object->GetTransform();
  const Sight sight{*camera_};
  const Vec3 place = marker.Position(), outward = -marker.Forward();
  const Transform& eye = camera_->object->GetTransform();
  return sight.Sees(place, outward) &&
         std::ranges::all_of(std::initializer_list{eye.Up(), -eye.Up(), eye.Right(), -eye.Right()},
                             [&](Vec3 way) {
                               const Vec3 beside = place + way * around + outward * around;
                               return sight.Sees(beside, outward);
                             });
}

std::shared_ptr<Texture> Stage::Draw(const SelectionObjects& onTop) {
  // Long frames, so that all that fades or grows has come to its end.
  for (int i = 0; i < 3; ++i) Engine::Step(1);
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    if (auto* marker = dynamic_cast<MarkerRenderer*>(part->objRenderer.Get())) {
      // Set for each marker at each Draw, so that what was on top in the last picture doesn't stay
      // there.
      marker->isOnTop = part->isSelected || std::ranges::count(onTop, part) > 0;
      marker->ringSize = ringSize_;
    }
  }
  RequestDraw();
  Engine::Draw(window_);
  // A picture with a misleading name isn't handed out; the exception tells the first one found.
  if (const auto faults = MisleadingNames(*names_); !faults.empty())
    throw std::runtime_error("the name of " + faults.front());
  auto picture = std::make_shared<Texture>(screen.width, screen.height);
  ReadPixels(*picture, {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
  return picture;
}

bool Stage::HasNamed(const SelectionObject& point) const {
  return std::ranges::any_of(names_->Marks(), [&](const PartLabels::Mark& mark) {
    return mark.part == &point && mark.label;
  });
}

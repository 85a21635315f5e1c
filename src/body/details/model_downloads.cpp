/*
 * Loads a model bundle, puts a copy of its template into the scene and moves the camera to its
 * view. Setup stores the paths and the template's name, and a download then runs Get, which
 * removes the old model, hides body and details, and has LoadModel fetch the bundle and build the
 * copy while it is inactive. Get hands back ShowModel as a function instead of calling it, or an
 * empty one if there is nothing to show. A run can be cancelled at each wait, so the token is
 * checked before shared state is touched again.
 */
#include "body/details/model_downloads.h"

#include <fmt/format.h>

#include "body/camera/flight.h"
#include "content/transfer/request_processors.h"
#include "engine/core/errors.h"
#include "engine/render/colliders.h"
#include "interface/popups/questions.h"
#include "utilities/data/exceptions.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/system/files.h"

namespace {

constexpr float defaultDistance = 30;  // from a model without a view

void OpenPopup(const LocalizeableStringValue& text) {
  if (text && !text.Value().empty()) Tell(text.Value());
}

}  // namespace

AssetDownloadSetup::AssetDownloadSetup()
    : FileDownloadSetup({"----try to download asset", "Download canceled",
                         "URL destination not found: ", "failed to download asset: "}) {}

void AssetDownloadSetup::OnCreate() {
  ListenForLife<&AssetDownloadSetup::OnStateChanges>(OnDownloadStateChanges);
}

void AssetDownloadSetup::OnEnable() {
  // The base class has listeners of its own to set up here.
  FileDownloadSetup::OnEnable();
  if (resetEvent) ListenWhileEnabled<&AssetDownloadSetup::ResetAsset>(resetEvent->Notify());
  if (setUILoadingStateEvent) {
    ListenWhileEnabled<&AssetDownloadSetup::SetToLoadingState>(setUILoadingStateEvent->Notify());
  }
}

void AssetDownloadSetup::Setup(const std::string& serverUrl, const std::string& cachePath,
                               const std::string& shippedPath, const std::string& modelName) {
  FileDownloadSetup::Setup(serverUrl, cachePath, shippedPath);
  templateName = modelName;
}

Task<std::function<void()>> AssetDownloadSetup::Get(CancellationToken token) {
  // The old model goes before the new one is fetched, so the setup holds one bundle at most.
  UnloadLoadedAsset();
  if (OnDownloadEvent) OnDownloadEvent->NotifyNow();
  ShowParents(false, false);
  Report(0);
  try {
    if (co_await LoadModel(token)) co_return [this] { ShowModel(); };
  } catch (const OperationCancelled&) {
    Log::Info("end loading, token cancelled= True");
    // Passed on without unloading: by now the members may belong to a newer run.
    throw;
  } catch (const NoInternetConnectionException& error) {
    // If the run was cancelled meanwhile, this throws the cancellation instead, and the user gets
    // no popup for a download that is no longer wanted. The other handlers do the same.
    token.ThrowIfCancelled();
    OpenPopup(internetConnectionErrorPopupMessage);
    Log::Error(std::string("internet connection error") + error.what());
  } catch (const FileNotFound& error) {
    token.ThrowIfCancelled();
    OpenPopup(errorPopupMessage);
    Log::Error(std::string("File not found: ") + error.what());
  } catch (const std::exception&) {
    token.ThrowIfCancelled();
    // MakeModel may have failed halfway, with the bundle stored and a hidden copy in the scene;
    // both go here.
    UnloadLoadedAsset();
    OpenPopup(errorPopupMessage);
    throw;
  }
  // Reached when there is no bundle, no connection or no file: those are dealt with here, while
  // other errors are thrown on.
  co_return nullptr;
}

Task<bool> AssetDownloadSetup::LoadModel(CancellationToken token) {
  for (int frame = 0; frame < 2; ++frame) {  // the user sees that it loads
    co_await NextFrame{};
    token.ThrowIfCancelled();
  }
  const ModelFiles withProgress([this, token](float share) {
    // A cancelled run may still report, and would overwrite the progress of the run after it.
    if (!token.IsCancelled()) Report(share);
  });
  GetAssetBundleFormUrlOrPathAndSaveProcessor processor(Path(), withProgress);
  const auto bundle = co_await processor.ProcessRequest(token);
  token.ThrowIfCancelled();  // a newer run may show the same bundle by now, so it isn't unloaded
  if (!bundle) {
    Log::Debug("loaded asset bundle was null ");
    co_return false;
  }
  // Stored before MakeModel, so that the bundle can still be unloaded if that throws.
  loadedAssetBundle = bundle;
  MakeModel();
  Report(1);
  co_await NextFrame{};
  token.ThrowIfCancelled();
  co_return true;
}

void AssetDownloadSetup::MakeModel() {
  Log::Debug("load template with name: " + templateName);
  SceneObject* original = loadedAssetBundle->FindTemplate(templateName);
  if (!original) throw InvalidData("asset model template not loaded!");
  Log::Debug("template loaded correctly, create in scene!");
  instantiatedTemplate = &SceneObject::Copy(*original, detailModelsParent.Get());
  // Stays hidden while it is dressed and its colliders are prepared; ShowModel turns it on.
  instantiatedTemplate->SetActive(false);
  if (dresser) dresser->Dress(*instantiatedTemplate);
  // The first frame that shows it already needs these.
  for (const auto* shape : instantiatedTemplate->GetAllBelow<MeshCollider>()) shape->mesh->Tree();
}

void AssetDownloadSetup::ShowModel() const {
  // The model may have been unloaded between the end of Get and this call.
  if (!instantiatedTemplate) return;
  instantiatedTemplate->SetActive(true);
  ShowParents(false, true);  // a view may depend on what hides what
  auto* source = instantiatedTemplate->Get<IGetableValue<CamView>>();
  // A model without a source, a null view and a view without data all end in the default distance.
  CamView view = source ? source->GetValue() : nullptr;
  if (view && view->GotData()) {
    Log::Debug("found cam nav data: " + WriteJson(*view, JsonStyle::Compact));
  } else {
    Log::Debug("no cam nav data found, set to default");
    view = std::make_shared<CamNavigationData>(CamNavigationData{.Distance = defaultDistance});
  }
  if (auto* flights = AutoLocate_Manager::Instance()) {
    Log::Debug("autolocate instance found, autolocate now!");
    flights->StopAnyCurrentAutolocationOperation();  // it would go on from the model's view
    flights->AutoNavigateCamHardSet(view);
  }
}

void AssetDownloadSetup::OnStateChanges(DownloadState state) {
  // Every other state, failure included, leaves the body hidden and the details' parent on.
  if (state == DownloadState::loading) return;
  Log::Info("end loading, token cancelled= False");
  ShowParents(false, true);
}

void AssetDownloadSetup::ShowParents(bool main, bool detail) const {
  if (mainModelsParent) mainModelsParent->SetActive(main);
  if (detailModelsParent) detailModelsParent->SetActive(detail);
}

void AssetDownloadSetup::UnloadLoadedAsset() {
  Log::Info("unload");
  // Emptying the members first makes a second call harmless: it finds nothing left to destroy or
  // unload.
  if (const auto model = std::exchange(instantiatedTemplate, {})) {
    model->SetActive(false);  // it lasts until the end of the frame, and its meshes don't
    model->Destroy();
  }
  if (const auto bundle = std::exchange(loadedAssetBundle, nullptr)) bundle->Unload();
}

void AssetDownloadSetup::ResetAsset() {
  Log::Info("reset loading");
  Cancel();
  UnloadLoadedAsset();
  // After Cancel, because a state change would hide the body again through OnStateChanges.
  ResetUI();
  if (OnResetEvent) OnResetEvent->NotifyNow();
}

void AssetDownloadSetup::ResetUI() {
  Log::Info("reset UI");
  ShowParents(true, false);
  TurnOffAllUIStates();
}

// Looks like a download that has just begun, but starts none.
void AssetDownloadSetup::SetToLoadingState() {
  SetLoadingUI();
  Report(0);
}

void AssetDownloadSetup::Report(float progress) {
  // Rounds to whole percent: 0.456 is shown as 46%. The slider takes the share as it is.
  UILabelUtilities::SetLabelText(downloadPercentageLabel.Get(),
                                 fmt::format("{}%", std::lround(progress * 100)));
  if (downloadProgressSlider) downloadProgressSlider->SetValue(progress);
}

Task<> AssetDownloadTest::Download() {
  const RelativePathItem folder{"", ServerType::QL};
  const auto address =
      url.empty() ? PathManager::Get().GetFullPath(&folder, PathLocation::server, "test") : url;
  const auto downloaded = co_await GetAssetBundleFromUrlProcessor(address).ProcessRequest({});
  // The component may have been destroyed during the wait, and then its members mustn't be
  // touched.
  if (!IsAlive()) co_return;
  bundle_ = downloaded.first;
  if (!bundle_) co_return Log::Error("failed to download asset//");
  Log::Info("asset downloaded correctly");
  if (SceneObject* model = bundle_->FindTemplate(modelName))
    SceneObject::Copy(*model, parentTo.Get());
}

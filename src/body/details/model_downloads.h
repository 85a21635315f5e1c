#pragma once
#include <memory>
#include <string>

#include "engine/render/model_bundle.h"
#include "engine/ui/slider.h"
#include "interface/media/download_setups.h"
#include "localization/type_localizers.h"

// Gives a model the components that its plain data ask for. Throws InvalidData if they are damaged.
struct IModelDresser : virtual Interface {
  virtual void Dress(SceneObject& model) = 0;
};

// Gets a detail model and shows it in the place of the body, in the view that it brings along. The
// body stays hidden until the reset, whatever has come of it.
class AssetDownloadSetup : public FileDownloadSetup {
 public:
  FIELDS(FileDownloadSetup, resetEvent, setUILoadingStateEvent, OnResetEvent, OnDownloadEvent,
         templateName, mainModelsParent, detailModelsParent, errorPopupMessage,
         internetConnectionErrorPopupMessage, downloadPercentageLabel, downloadProgressSlider,
         dresser)
  OPERATIONS(FileDownloadSetup, DownloadAsset, ResetAsset, ResetUI, SetToLoadingState)
  Ref<MonoEvent> resetEvent, setUILoadingStateEvent;  // it hears these
  Ref<MonoEvent> OnResetEvent, OnDownloadEvent;       // and raises these
  std::string templateName;                           // of the model inside the bundle
  Ref<SceneObject> mainModelsParent, detailModelsParent;
  LocalizeableStringValue errorPopupMessage, internetConnectionErrorPopupMessage;  // or no popup
  Ref<SceneObject> downloadPercentageLabel;
  Ref<Slider> downloadProgressSlider;
  Ref<IModelDresser> dresser;

  Ref<SceneObject> instantiatedTemplate;
  std::shared_ptr<ModelBundle> loadedAssetBundle;

  AssetDownloadSetup();
  void Setup(const std::string& serverUrl, const std::string& cachePath,
             const std::string& shippedPath, const std::string& modelName);
  void DownloadAsset() { Download(); }
  void UnloadLoadedAsset();
  void ResetAsset();  // back to the body
  void ResetUI();
  void SetToLoadingState();
  void Report(float progress);  // from 0 to 1

  void OnCreate() override;
  void OnEnable() override;

 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;

 private:
  Task<bool> LoadModel(CancellationToken token);  // false if there is no bundle
  void MakeModel();
  void ShowModel() const;
  void OnStateChanges(DownloadState state);
  void ShowParents(bool main, bool detail) const;
};

// Shows one model from a fixed address when it is enabled: to try out a bundle.
class AssetDownloadTest : public Component {
 public:
  FIELDS(Component, url, modelName, parentTo)
  std::string url;  // else "/apps/test" on the maker's server
  std::string modelName = "test";
  Ref<SceneObject> parentTo;

  void OnEnable() override { Download().Forget(); }

 private:
  Task<> Download();
  std::shared_ptr<ModelBundle> bundle_;
};

#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "content/transfer/requests.h"
#include "engine/media/sound.h"
#include "engine/system/http.h"
#include "kit/values/path_manager.h"
#include "utilities/media/textures.h"

class ModelBundle;

// Each gets one file or answer: "co_await GetTextFromUrlProcessor(url).ProcessRequest(token)". They
// hold nothing but their inputs, and need not outlive the call. An empty path or address means that
// there is no such place.

using Progress = std::function<void(float share)>;  // from 0 to 1, each frame

// Texts, pictures, sounds and models, and how they differ: in the way from bytes to a value, and in
// what fails.
struct TextFiles {
  using Value = std::string;
};
struct PictureFiles {
  using Value = TexturePointer;
  int longestSide = Pictures::longestSide;  // a larger one is refused before it is decoded
};
struct SoundFiles {
  using Value = std::shared_ptr<SoundClip>;
  SoundFiles(SoundFormat soundFormat = SoundFormat::Unknown) : format(soundFormat) {}
  SoundFormat format;
};
struct ModelFiles {
  using Value = std::shared_ptr<ModelBundle>;
  ModelFiles(Progress receiver = {}) : progress(std::move(receiver)) {}
  Progress progress;
};

// The shipped copy, else the local file, else FileNotFound.
template <class Kind>
class FromPathProcessor : public virtual IRequestProcessor<typename Kind::Value> {
 public:
  explicit FromPathProcessor(std::string path, Kind kind = {})
      : FromPathProcessor(std::move(path), "", std::move(kind)) {}
  FromPathProcessor(std::string path, std::string streamingAssetsPath, Kind kind = {})
      : path_{"", std::move(path), std::move(streamingAssetsPath)}, kind_(std::move(kind)) {}
  Task<typename Kind::Value> ProcessRequest(CancellationToken token) override;

 private:
  UniversalPath path_;
  Kind kind_;
};
using GetTextFromPathProcessor = FromPathProcessor<TextFiles>;
using GetImgFromPathProcessor = FromPathProcessor<PictureFiles>;
using GetAudioFromPathProcessor = FromPathProcessor<SoundFiles>;
using GetAssetBundleFromPathProcessor = FromPathProcessor<ModelFiles>;

// The shipped copy, else the local one, else the server's, which then is saved as the local one.
// Nothing if there is no address. A picture that can't be had is nothing, too; for the other kinds
// a failed download is a failure.
template <class Kind>
class FromUrlOrPathAndSaveProcessor : public virtual IRequestProcessor<typename Kind::Value> {
 public:
  explicit FromUrlOrPathAndSaveProcessor(UniversalPath path, Kind kind = {})
      : path_(std::move(path)), kind_(std::move(kind)) {}
  FromUrlOrPathAndSaveProcessor(std::string url, std::string localPath, Kind kind = {})
      : path_{std::move(url), std::move(localPath), ""}, kind_(std::move(kind)) {}
  FromUrlOrPathAndSaveProcessor(std::string url, std::string localPath,
                                std::string streamingAssetsPath, Kind kind = {})
      : path_{std::move(url), std::move(localPath), std::move(streamingAssetsPath)},
        kind_(std::move(kind)) {}
  Task<typename Kind::Value> ProcessRequest(CancellationToken token) override;

 private:
  UniversalPath path_;
  Kind kind_;
};
using GetTextFromUrlOrPathAndSaveProcessor = FromUrlOrPathAndSaveProcessor<TextFiles>;
using GetImgFromUrlOrPathAndSaveProcessor = FromUrlOrPathAndSaveProcessor<PictureFiles>;
using GetAudioFromUrlOrPathAndSaveProcessor = FromUrlOrPathAndSaveProcessor<SoundFiles>;
using GetAssetBundleFormUrlOrPathAndSaveProcessor = FromUrlOrPathAndSaveProcessor<ModelFiles>;

// For a file that turns out not to be what was asked for: the server is asked again next time.
void ForgetCopy(const UniversalPath& path);

// What came from a server, and the bytes that it was made of: none if there was no need to ask.
template <class T>
using WithBytes = std::pair<T, std::string>;

class GetTextFromUrlProcessor : public virtual IRequestProcessor<std::string> {
 public:
  explicit GetTextFromUrlProcessor(std::string url) : url_(std::move(url)) {}
  Task<std::string> ProcessRequest(CancellationToken token) override;
  Task<std::string> ProcessRequest(CancellationToken token, std::string jwtToken);

 private:
  std::string url_, jwtToken_;  // the token stays for later runs
};
class GetImgFromUrlProcessor : public virtual IRequestProcessor<TexturePointer> {
 public:
  explicit GetImgFromUrlProcessor(std::string url) : url_(std::move(url)) {}
  Task<TexturePointer> ProcessRequest(CancellationToken token) override;

 private:
  std::string url_;
};
class GetAudioFromUrlProcessor
    : public virtual IRequestProcessor<WithBytes<std::shared_ptr<SoundClip>>> {
 public:
  explicit GetAudioFromUrlProcessor(std::string url, SoundFormat audioType = SoundFormat::Unknown)
      : url_(std::move(url)), audioType_(audioType) {}
  Task<WithBytes<std::shared_ptr<SoundClip>>> ProcessRequest(CancellationToken token) override;

 private:
  std::string url_;
  SoundFormat audioType_;
};
class GetBytesFromUrlProcessor : public virtual IRequestProcessor<std::string> {
 public:
  explicit GetBytesFromUrlProcessor(std::string url, Progress progress = {})
      : url_(std::move(url)), progress_(std::move(progress)) {}
  Task<std::string> ProcessRequest(CancellationToken token) override;

 private:
  std::string url_;
  Progress progress_;
};
class GetAssetBundleFromUrlProcessor
    : public virtual IRequestProcessor<WithBytes<std::shared_ptr<ModelBundle>>> {
 public:
  explicit GetAssetBundleFromUrlProcessor(std::string url, Progress progress = {})
      : url_(std::move(url)), progress_(std::move(progress)) {}
  Task<WithBytes<std::shared_ptr<ModelBundle>>> ProcessRequest(CancellationToken token) override;

 private:
  std::string url_;
  Progress progress_;
};

// Posts a form to the web API. A token for the bearer and a time-out stay for later runs. The
// time-out is for upload and download together. A form with files may take longer, and so may an
// answer in bytes: they only have to keep moving.
class GetTextFromUrlWithFormProcessor : public virtual IRequestProcessor<std::string> {
 public:
  GetTextFromUrlWithFormProcessor(const std::string& url, HttpForm form,
                                  Progress downloadProgress = {}, Progress uploadProgress = {});
  Task<std::string> ProcessRequest(CancellationToken token) override;
  Task<std::string> ProcessRequest(CancellationToken token, std::string jwtToken);
  Task<std::string> ProcessRequest(CancellationToken token, int timeoutMS);
  Task<std::string> ProcessRequest(CancellationToken token, std::string jwtToken, int timeoutMS);

 private:
  std::string url_, jwtToken_;
  HttpForm form_;
  Progress downloadProgress_, uploadProgress_;
  int timeoutMilliseconds_ = 10000;
};
class GetBytesFromUrlWithFormProcessor : public virtual IRequestProcessor<std::string> {
 public:
  GetBytesFromUrlWithFormProcessor(const std::string& url, HttpForm form, Progress progress = {});
  Task<std::string> ProcessRequest(CancellationToken token) override;
  Task<std::string> ProcessRequest(CancellationToken token, std::string jwtToken);

 private:
  std::string url_, jwtToken_;
  HttpForm form_;
  Progress progress_;
};

// Both answer whether the file was written; one that exists may have to stay.
class SaveTextToFilePathProcessor : public virtual IRequestProcessor<bool> {
 public:
  SaveTextToFilePathProcessor(std::string path, std::string textToSave, bool overwrite)
      : path_(std::move(path)), textToSave_(std::move(textToSave)), overwrite_(overwrite) {}
  Task<bool> ProcessRequest(CancellationToken token) override;

 private:
  std::string path_, textToSave_;
  bool overwrite_;
};
class SaveBytesToFilePathProcessor : public virtual IRequestProcessor<bool> {
 public:
  SaveBytesToFilePathProcessor(std::string path, std::string data, bool overwrite)
      : path_(std::move(path)), data_(std::move(data)), overwrite_(overwrite) {}
  Task<bool> ProcessRequest(CancellationToken token) override;

 private:
  std::string path_, data_;
  bool overwrite_;
};

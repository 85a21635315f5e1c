/*
 * Fetches texts, pictures, sounds and models from shipped files, the local disk or a server, posts
 * forms, and writes data to disk. The processors near the end hand their inputs to the coroutines
 * in the unnamed namespace. What comes from a server goes through Run, which builds and sends one
 * request. What lies on the device goes through Read, where the kind picks the overload of Decode
 * that makes a value of the bytes. GetAndSave joins both ways: Read first, then Download, then
 * Save.
 */
#include "content/transfer/request_processors.h"

#include <optional>

#include "content/transfer/shipped_files.h"
#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/core/on_thread.h"
#include "engine/core/utf8.h"
#include "engine/media/pictures.h"
#include "engine/render/model_bundle.h"
#include "engine/system/files.h"
#include "utilities/data/exceptions.h"
#include "utilities/data/lists.h"
#include "utilities/system/bundle_names.h"
#include "utilities/system/files.h"
#include "utilities/system/platform.h"
#include "utilities/system/web_requests.h"
#include "utilities/text/text.h"

namespace {

using Sound = std::shared_ptr<SoundClip>;
using Model = std::shared_ptr<ModelBundle>;

// One a frame, so that a page full of pictures doesn't hold up the app.
Task<TexturePointer> DecodePicture(PictureFiles kind, std::string bytes) {
  // Shared by all calls, from disk or server. The loop tests again after each wait, because
  // several pictures may resume in the same frame and the first of them takes it: three that are
  // ready in a free frame 10 are decoded in frames 10, 11 and 12.
  static long lastFrame = -1;
  while (lastFrame == now.frame) co_await NextFrame{};
  // Nothing may suspend between the test above and this line, or two pictures could take the same
  // frame.
  lastFrame = now.frame;
  co_return Texture2DUtilities::LoadTextureFromBytes(bytes, kind.longestSide);
}

// One request to a server.
struct Transfer {
  std::string url;
  int timeoutSeconds = 0;
  // At 0, Run sets no such limit.
  double idleSeconds = 0;  // in which nothing moves
  // Gets the running request; it may throw to give up, as WatchForm does.
  std::function<void(const HttpRequest&)> eachFrame = {};
  std::string jwtToken = {};
  std::optional<HttpForm> form = {};  // else the address is only read
  // Has no effect when there is a form.
  bool isLarge = false;
};

// Takes the transfer by value: callers pass temporaries, and a reference to one would dangle once
// the coroutine is suspended.
Task<std::string> Run(Transfer transfer, CancellationToken token) {
  token.ThrowIfCancelled();
  WebRequestUtilities::CheckIfValidRequest(transfer.url);
  // Shared with Send, because the body is still needed here when Send is done. A form decides
  // first, so isLarge only chooses between the two ways of reading an address.
  const auto request = std::make_shared<HttpRequest>(
      transfer.form      ? HttpRequest::Post(transfer.url, std::move(*transfer.form))
      : transfer.isLarge ? HttpRequest::GetLargeFile(transfer.url)
                         : HttpRequest::Get(transfer.url));
  if (!transfer.jwtToken.empty()) {
    request->SetHeader("Authorization", "Bearer " + transfer.jwtToken);
  }
  request->SetTimeout(transfer.timeoutSeconds);
  if (transfer.idleSeconds > 0) request->SetIdleTimeout(transfer.idleSeconds);
  co_await WebRequestUtilities::Send(request, std::move(token), std::move(transfer.eachFrame));
  co_return request->TakeBody();
}

// The returned function owns the receiver, since it is called long after this function has
// returned. Without a receiver it is empty, so there is nothing to call each frame.
std::function<void(const HttpRequest&)> ReportDownload(Progress progress) {
  if (!progress) return {};
  return [progress = std::move(progress)](const HttpRequest& request) {
    progress(request.DownloadProgress());
  };
}

Task<std::string> DownloadText(std::string url, std::string jwtToken, CancellationToken token) {
  Log::Debug("get text from url: " + url);
  try {
    auto text = co_await Run({.url = url, .timeoutSeconds = 30, .jwtToken = jwtToken}, token);
    Log::Debug("web request, result: " + text);
    co_return text;
  } catch (const OperationCancelled&) {
    // Kept apart from the failures below, so that a cancelled request leaves no error in the log.
    throw;
  } catch (const std::exception& error) {
    // For a reference to a polymorphic object, typeid gives the type that was thrown, not
    // std::exception, so the log names the actual failure.
    Log::Error(ClassName(typeid(error)) + url);
    Log::Error(error.what());
    throw;
  }
}

Task<std::string> DownloadBytes(Transfer transfer, CancellationToken token) {
  try {
    // Has to be awaited inside the try. If the task were simply returned, the handlers would be
    // left before the request could fail, and nothing would be logged.
    co_return co_await Run(std::move(transfer), token);
  } catch (const OperationCancelled&) {
    throw;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    throw;
  }
}

// Sets neither of the two time limits of Transfer, as the length of a large file says nothing
// about whether it is stuck.
Task<std::string> DownloadLargeFile(std::string url, Progress progress, CancellationToken token) {
  return DownloadBytes(
      {.url = std::move(url), .eachFrame = ReportDownload(std::move(progress)), .isLarge = true},
      std::move(token));
}

// The 40 seconds are for the request alone; the wait for a free frame in DecodePicture comes after
// it. Failures go to the caller, and it is Download that turns them into an absent picture.
Task<TexturePointer> DownloadPicture(PictureFiles kind, std::string url, CancellationToken token) {
  co_return co_await DecodePicture(kind, co_await Run({.url = url, .timeoutSeconds = 40}, token));
}

Task<WithBytes<Sound>> DownloadSound(std::string url, SoundFormat format, CancellationToken token) {
  Log::Debug("get audio from url: " + url);
  auto bytes = co_await Run({.url = url, .timeoutSeconds = 40}, token);
  // An empty answer is no failure: the caller gets a null sound, and no bytes to save.
  if (bytes.empty()) co_return WithBytes<Sound>();
  try {
    // The bytes go along as they came, so that GetAndSave can store the sound without encoding it
    // again.
    co_return WithBytes<Sound>(SoundClip::Decode(bytes, format), bytes);
  } catch (const InvalidData& error) {
    // Changes the type, so that KindOf counts an undecodable sound as Networking and not as Other.
    throw NetworkErrorException(std::string("data processing error: ") + error.what());
  }
}

// Finds a model that is in memory already by the name derived from its path. It reports the full
// progress itself, because the caller then has nothing left to load.
Model FindLoadedModel(const std::string& path, const Progress& progress) {
  const auto name = AssetBundleUtilities::GetAssetBundleNameFromPath(path);
  for (ModelBundle* bundle : ModelBundle::All()) {
    // A path that yields no name matches nothing, not even a bundle whose own name is empty.
    if (name.empty() || bundle->Name() != name) continue;
    if (progress) progress(1);
    // The list gives bare pointers. shared_from_this joins the owners that exist; a new shared_ptr
    // made from the pointer would start a second count and delete the bundle twice.
    return std::static_pointer_cast<ModelBundle>(bundle->shared_from_this());
  }
  return nullptr;
}

// Ends in one of three ways: a model, null for bytes that are no valid bundle, or an exception if
// the download fails or is cancelled.
Task<WithBytes<Model>> DownloadModel(std::string url, Progress progress, CancellationToken token) {
  Log::Debug("get bundle from url: " + url);
  token.ThrowIfCancelled();
  // The name must not depend on a query or fragment: "a/chair?v=2" becomes "a/chair". If there is
  // neither, find_first_of gives npos and substr keeps the whole url.
  const auto path = url.substr(0, url.find_first_of("?#"));
  // Nothing was downloaded, so the bytes are empty and Save will leave the disk alone.
  if (auto loaded = FindLoadedModel(path, progress)) co_return WithBytes<Model>(loaded, "");
  // The receiver is copied, not moved, because the second search below reports to it as well.
  auto bytes = co_await DownloadLargeFile(url, progress, token);
  // Another request may have loaded it meanwhile.
  if (auto loaded = FindLoadedModel(path, progress)) co_return WithBytes<Model>(loaded, bytes);
  try {
    const auto name = AssetBundleUtilities::GetAssetBundleNameFromPath(path);
    co_return WithBytes<Model>(ModelBundle::FromBytes(bytes, name), bytes);
  } catch (const InvalidData& error) {
    Log::Error(error.what());
  }
  // No bytes go with the null model, so a damaged download is not saved.
  co_return WithBytes<Model>();
}

// How the kinds stand in the log.
struct Words {
  // The text in missing becomes the message of FileNotFound. The four after it are put before an
  // error or an address, and so end with a space.
  const char *name, *missing, *damaged, *notLocal, *download, *notSaved;
};
// A kind without its own specialization gets null pointers here, and joining those to a string is
// undefined. A new kind needs its own words.
template <class Kind>
constexpr Words words{};
template <>
constexpr Words words<TextFiles>{"text file",
                                 "text file was not found locally",
                                 "An error occurred: ",
                                 "file not found locally: ",
                                 "txt file not found locally, download a new: ",
                                 "failed to save txt file to disk: "};
template <>
constexpr Words words<PictureFiles>{"img",
                                    "image file was not found locally",
                                    "failed to get img locally: ",
                                    "file not found locally: ",
                                    "download image: ",
                                    "failed to save img to disk: "};
template <>
constexpr Words words<SoundFiles>{"audio file",
                                  "audio file was not found locally",
                                  "failed get audio: ",
                                  "failed to load audio file from disk: ",
                                  "try to download audio file: ",
                                  "failed to save audio file file to disk: "};
template <>
constexpr Words words<ModelFiles>{"AssetBundle",
                                  "asset file was not found locally",
                                  "failed to load asset file from disk: ",
                                  "asset file not found locally, or error reading it: ",
                                  "download asset: ",
                                  "failed to save asset file file to disk: "};

// Texts on the device come with the line ends of the system, also after the last line.
Task<std::string> Decode(TextFiles, std::string bytes, std::string) {
  // The byte order mark of UTF-8, which would otherwise stay as an invisible first character.
  if (bytes.starts_with("\xEF\xBB\xBF")) bytes.erase(0, 3);
  // Pairs go first: if single "\r" were replaced before them, "\r\n" would end as two line ends.
  // So "a\r\nb\rc" becomes "a\nb\nc", and the next line adds the last "\n".
  auto text = ReplaceAll(ReplaceAll(RepairUtf8(bytes), "\r\n", "\n"), "\r", "\n");
  // An empty text stays empty, so that Read can pass over an empty shipped file.
  if (!text.empty() && !text.ends_with('\n')) text += '\n';
  co_return text;
}
Task<TexturePointer> Decode(PictureFiles kind, std::string bytes, std::string) {
  // Pictures from disk queue for the same one decoding a frame as downloaded ones.
  return DecodePicture(kind, std::move(bytes));
}
Task<Sound> Decode(SoundFiles kind, std::string bytes, std::string) {
  co_return SoundClip::Decode(bytes, kind.format);
}
// The path serves only to name the bundle, and FindLoadedModel later looks for that name. Progress
// is reported after the bytes have proved to be a bundle.
Task<Model> Decode(ModelFiles kind, std::string bytes, std::string path) {
  auto model =
      ModelBundle::FromBytes(bytes, AssetBundleUtilities::GetAssetBundleNameFromPath(path));
  if (kind.progress) kind.progress(1);
  co_return model;
}

// A network that wants a login, or a server under repair, sends a page in the place of any file.
bool IsWebPage(const std::string& text) {
  // Looks at the first 1000 bytes only, so a long text isn't lowered as a whole. Lower case lets
  // "<!DOCTYPE HTML>" match too.
  const std::string start = ToLower(text.substr(0, 1000));
  return start.find("<html") != start.npos || start.find("<!doctype html") != start.npos;
}
bool IsWebPage(const auto&) { return false; }  // other kinds are told by their bytes

// The value, and the bytes to save: none if they aren't worth it.
Task<WithBytes<std::string>> Download(TextFiles, std::string url, CancellationToken token) {
  auto text = RepairUtf8(co_await DownloadText(url, "", std::move(token)));
  // Thrown before anything is returned to GetAndSave, so the page never reaches Save.
  if (IsWebPage(text)) throw HTTPErrorException("a web page came in the place of " + url);
  // A text of nothing but blanks is still returned, but without bytes, so it doesn't become the
  // local copy.
  co_return WithBytes<std::string>(text, Trim(text).empty() ? "" : text);
}
Task<WithBytes<TexturePointer>> Download(PictureFiles kind, std::string url,
                                         CancellationToken token) {
  // Apart from cancellation, what fails in here ends as a null picture and a line in the log, so
  // GetAndSave doesn't throw for it.
  try {
    const auto texture = co_await DownloadPicture(kind, std::move(url), token);
    if (!texture) co_return WithBytes<TexturePointer>();
    // The local copy is a PNG made from the decoded texture, whatever format the server sent.
    // Encoding runs through OnThread to keep it out of the frame.
    const auto png = co_await OnThread([texture] { return Pictures::ToPng(*texture); }, token);
    co_return WithBytes<TexturePointer>(texture, png);
  } catch (const OperationCancelled&) {
    throw;
  } catch (const std::exception& error) {
    Log::Debug(std::string("failed to get img from server: ") + error.what());
  }
  co_return WithBytes<TexturePointer>();
}
Task<WithBytes<Sound>> Download(SoundFiles kind, std::string url, CancellationToken token) {
  return DownloadSound(std::move(url), kind.format, std::move(token));
}
Task<WithBytes<Model>> Download(ModelFiles kind, std::string url, CancellationToken token) {
  return DownloadModel(std::move(url), std::move(kind.progress), std::move(token));
}

// No coroutine itself: a cancelled token throws at the call, before there is a task to await.
Task<std::string> ReadBytes(std::string path, CancellationToken token) {
  token.ThrowIfCancelled();
  return OnThread([path = std::move(path)] { return Files::ReadBytes(path); }, std::move(token));
}

// In a package of Android, shipped files have addresses and no paths.
Task<std::string> ReadShippedBytes(std::string path, CancellationToken token) {
  if (PlatformUtilities::GetCurrentPlatform() != Platform::android) {
    co_return co_await ReadBytes(std::move(path), std::move(token));
  }
  // Sent directly and not by Run, so the address check there is not applied to a path inside the
  // package.
  const auto request = std::make_shared<HttpRequest>(HttpRequest::Get(path));
  request->SetTimeout(3);
  co_await WebRequestUtilities::Send(request, std::move(token));
  co_return request->Body();
}

// Nothing, with an error in the log, for what can't be read.
template <class Kind>
Task<std::optional<typename Kind::Value>> TryToRead(Kind kind, Task<std::string> bytes,
                                                    std::string path) {
  try {
    // The bytes are awaited inside the try as well, so a failed read is treated just like a failed
    // decoding.
    auto value = co_await Decode(kind, co_await bytes, path);
    if (!GenericUtilities::IsAbsent(value)) co_return value;
  } catch (const OperationCancelled&) {
    // Has to get through, or Read would go on to the next place after a cancellation.
    throw;
  } catch (const std::exception& error) {
    Log::Error(words<Kind>.damaged + std::string(error.what()));
  }
  co_return std::nullopt;
}

// Tries a loaded model, the shipped file and the local file in this order; the first usable value
// ends the search.
template <class Kind>
Task<typename Kind::Value> Read(Kind kind, UniversalPath path, CancellationToken token) {
  // Must be decided at compile time: only ModelFiles has a progress, and the line below wouldn't
  // compile for the other kinds.
  if constexpr (std::is_same_v<Kind, ModelFiles>) {
    if (auto loaded = FindLoadedModel(path.localPath, kind.progress)) co_return loaded;
  }
  const auto loadedFrom = words<Kind>.name + std::string(" loaded from ");
  if (StreamingAssetFilesManager::IsShipped(path.streamingPath)) {
    // A shipped model is named after its local path if it has one, because the search above asks
    // for that name. Named after the streaming path, it might not be found there and would be
    // loaded again.
    const auto found =
        co_await TryToRead(kind, ReadShippedBytes(path.streamingPath, token),
                           path.GotLocalPath() ? path.localPath : path.streamingPath);
    // Stricter than the test for the local file: an empty shipped value gives way to the local
    // copy.
    if (found && !GenericUtilities::CheckNullOrEmpty(*found)) {
      Log::Debug(loadedFrom + "streaming path: " + path.streamingPath);
      co_return *found;
    }
  }
  token.ThrowIfCancelled();
  if (Files::Exists(path.localPath)) {
    const auto found = co_await TryToRead(kind, ReadBytes(path.localPath, token), path.localPath);
    if (found) {
      Log::Debug(loadedFrom + "local path: " + path.localPath);
      co_return *found;
    }
  }
  // Also reached when a copy exists but couldn't be decoded; the log then holds the reason.
  throw FileNotFound(words<Kind>.missing);
}

template <class Kind>
void Save(const std::string& bytes, const std::string& path) {
  // Empty bytes are how Download says that there is nothing worth keeping; an empty path means no
  // local place.
  if (bytes.empty() || path.empty()) return;
  try {
    Files::Write(path, bytes);
    Log::Debug(words<Kind>.name + std::string(" saved locally for next time"));
  } catch (const std::exception& error) {
    // Not passed on: the caller already has its value, and only loses the copy for next time.
    Log::Error(words<Kind>.notSaved + std::string(error.what()));
  }
}

// Nobody is told that a picture or a sound was cancelled before it began.
template <class Kind>
constexpr bool endsQuietly = std::is_same_v<Kind, PictureFiles> || std::is_same_v<Kind, SoundFiles>;

// With a damaged local copy, for example, TryToRead logs the error, Read throws FileNotFound, the
// handler here notes it, and the server is asked. Its bytes are then written to the local path.
template <class Kind>
Task<typename Kind::Value> GetAndSave(Kind kind, UniversalPath path, CancellationToken token) {
  if (endsQuietly<Kind> && token.IsCancelled()) co_return typename Kind::Value();
  if (path.GotLocalPath() || path.GotStreamingPath()) {
    try {
      auto found = co_await Read(kind, path, token);
      // A stored text that is a web page is refused only if there is a server to ask instead.
      // Without an address it is returned as it is.
      if (!path.GotServerPath() || !IsWebPage(found)) co_return found;
    } catch (const OperationCancelled&) {
      throw;
    } catch (const std::exception& error) {
      Log::Debug(words<Kind>.notLocal + std::string(error.what()) + " | " + path.localPath);
    }
  }
  // Without an address, a failed read ends in an empty value here, while FromPathProcessor throws
  // for the same files.
  if (!path.GotServerPath()) co_return typename Kind::Value();
  Log::Debug(words<Kind>.download + path.serverPath);
  const auto downloaded = co_await Download(kind, path.serverPath, token);
  Save<Kind>(downloaded.second, path.localPath);
  co_return downloaded.first;
}

std::string WithoutWww(const std::string& url) { return ReplaceAll(url, "www.", ""); }

// Reports the progress of a form, and gives up on it after so many milliseconds, if there is a
// limit.
std::function<void(const HttpRequest&)> WatchForm(int limit, Progress download, Progress upload) {
  // The clock starts when this function is called, before the request is sent. The limit is in
  // milliseconds and now.real in seconds: after 10.5 seconds, 10500 exceeds a limit of 10000 and
  // the callback throws.
  return [=, start = now.real](const HttpRequest& request) {
    if (limit > 0 && (now.real - start) * 1000 > limit) {
      throw TimedOut("Request timed out after " + std::to_string(limit) + " ms.");
    }
    if (download) download(request.DownloadProgress());
    if (upload) upload(request.UploadProgress());
  };
}

// False means that there was no path or that an existing file was kept. A failed write throws,
// unlike in Save, because here writing is the whole purpose.
Task<bool> Write(std::string path, std::string data, bool overwrite, std::string noPath,
                 CancellationToken token) {
  if (path.empty()) {
    Log::Warning(noPath);
    co_return false;
  }
  if (!overwrite && Files::Exists(path)) {
    Log::Warning("file already exists, chosen to not overwrite");
    co_return false;
  }
  Log::Debug("try SAVE to path: " + path);
  Files::Write(path, data);
  token.ThrowIfCancelled();
  co_return true;
}

}  // namespace

template <class Kind>
Task<typename Kind::Value> FromPathProcessor<Kind>::ProcessRequest(CancellationToken token) {
  // Read takes its parameters by value, so the task has its own copies of the kind and path, and a
  // temporary processor may be gone before it ends. References to the members would break that.
  return Read(kind_, path_, std::move(token));
}
template <class Kind>
Task<typename Kind::Value> FromUrlOrPathAndSaveProcessor<Kind>::ProcessRequest(
    CancellationToken token) {
  return GetAndSave(kind_, path_, std::move(token));
}
// The bodies of both templates are visible only here, so other files can link only to the kinds
// listed. A new kind needs a line for each class.
template class FromPathProcessor<TextFiles>;
template class FromPathProcessor<PictureFiles>;
template class FromPathProcessor<SoundFiles>;
template class FromPathProcessor<ModelFiles>;
template class FromUrlOrPathAndSaveProcessor<TextFiles>;
template class FromUrlOrPathAndSaveProcessor<PictureFiles>;
template class FromUrlOrPathAndSaveProcessor<SoundFiles>;
template class FromUrlOrPathAndSaveProcessor<ModelFiles>;

void ForgetCopy(const UniversalPath& path) {
  // Without a server address the local file might be the only one, so it stays.
  if (path.GotServerPath() && path.GotLocalPath()) IOUtilities::Delete(path.localPath);
}

Task<std::string> GetTextFromUrlProcessor::ProcessRequest(CancellationToken token) {
  return DownloadText(url_, jwtToken_, std::move(token));
}
Task<std::string> GetTextFromUrlProcessor::ProcessRequest(CancellationToken token,
                                                          std::string jwtToken) {
  // Stored first, because the overload called next reads the token from the member.
  jwtToken_ = std::move(jwtToken);
  return ProcessRequest(std::move(token));
}
Task<TexturePointer> GetImgFromUrlProcessor::ProcessRequest(CancellationToken token) {
  return DownloadPicture({}, url_, std::move(token));
}
Task<WithBytes<Sound>> GetAudioFromUrlProcessor::ProcessRequest(CancellationToken token) {
  return DownloadSound(url_, audioType_, std::move(token));
}
Task<std::string> GetBytesFromUrlProcessor::ProcessRequest(CancellationToken token) {
  return DownloadLargeFile(url_, progress_, std::move(token));
}
Task<WithBytes<Model>> GetAssetBundleFromUrlProcessor::ProcessRequest(CancellationToken token) {
  return DownloadModel(url_, progress_, std::move(token));
}

GetTextFromUrlWithFormProcessor::GetTextFromUrlWithFormProcessor(const std::string& url,
                                                                 HttpForm form,
                                                                 Progress downloadProgress,
                                                                 Progress uploadProgress)
    : url_(WithoutWww(url)),
      form_(std::move(form)),
      downloadProgress_(std::move(downloadProgress)),
      uploadProgress_(std::move(uploadProgress)) {}
Task<std::string> GetTextFromUrlWithFormProcessor::ProcessRequest(CancellationToken token) {
  const int limit = timeoutMilliseconds_;
  // Chooses the time limit. With files, the total limit is 0 and the same number limits the idle
  // time: 10000 ms become 10.0 seconds without movement. Without files, WatchForm limits the whole
  // exchange and no idle time is set. Dividing by 1000.0 keeps fractions, so 1500 gives 1.5.
  const bool isLarge = form_.HasFiles();
  // The form is copied, not moved, so that the same processor can post it again.
  return Run({.url = url_,
              .idleSeconds = isLarge ? limit / 1000.0 : 0,
              .eachFrame = WatchForm(isLarge ? 0 : limit, downloadProgress_, uploadProgress_),
              .jwtToken = jwtToken_,
              .form = form_},
             std::move(token));
}
Task<std::string> GetTextFromUrlWithFormProcessor::ProcessRequest(CancellationToken token,
                                                                  std::string jwtToken) {
  // The 0 leaves the time-out of an earlier run, or the default, in place.
  return ProcessRequest(std::move(token), std::move(jwtToken), 0);
}
Task<std::string> GetTextFromUrlWithFormProcessor::ProcessRequest(CancellationToken token,
                                                                  int timeoutMS) {
  return ProcessRequest(std::move(token), jwtToken_, timeoutMS);
}
Task<std::string> GetTextFromUrlWithFormProcessor::ProcessRequest(CancellationToken token,
                                                                  std::string jwtToken,
                                                                  int timeoutMS) {
  // Values of 1 and less keep the limit that is set; 2 is the smallest that replaces it.
  if (timeoutMS > 1) timeoutMilliseconds_ = timeoutMS;
  jwtToken_ = std::move(jwtToken);
  return ProcessRequest(std::move(token));
}

GetBytesFromUrlWithFormProcessor::GetBytesFromUrlWithFormProcessor(const std::string& url,
                                                                   HttpForm form, Progress progress)
    : url_(WithoutWww(url)), form_(std::move(form)), progress_(std::move(progress)) {}
Task<std::string> GetBytesFromUrlWithFormProcessor::ProcessRequest(CancellationToken token) {
  // No limit on the whole exchange, only on 10 seconds without movement, so a long answer may take
  // its time.
  return DownloadBytes({.url = url_,
                        .idleSeconds = 10,
                        .eachFrame = ReportDownload(progress_),
                        .jwtToken = jwtToken_,
                        .form = form_},
                       std::move(token));
}
Task<std::string> GetBytesFromUrlWithFormProcessor::ProcessRequest(CancellationToken token,
                                                                   std::string jwtToken) {
  jwtToken_ = std::move(jwtToken);
  return ProcessRequest(std::move(token));
}

Task<bool> SaveTextToFilePathProcessor::ProcessRequest(CancellationToken token) {
  return Write(path_, textToSave_, overwrite_, "could not save text, no valid path",
               std::move(token));
}
Task<bool> SaveBytesToFilePathProcessor::ProcessRequest(CancellationToken token) {
  return Write(path_, data_, overwrite_, "could not save assetbundle, no valid path",
               std::move(token));
}

/*
 * Loads content files and their metadata, and keeps the lists that name them for a part of the
 * body. A pointer makes a universal path out of its relative one and gives it to a processor for
 * its kind; metadata text passes through ReadMetadata, which decides whether the copy may stay.
 * The lists are read from JSON, changed by ID or path, and written back, with lastUpdated
 * following each change. Load reports damaged data by throwing, whereas the methods for tools log
 * it and return.
 */
#include "content/pointers/file_pointers.h"

#include <algorithm>

#include "content/transfer/request_processors.h"
#include "engine/core/errors.h"
#include "utilities/system/bundle_names.h"
#include "utilities/system/files.h"

namespace {

// From wherever it is.
template <class Kind>
Task<typename Kind::Value> Get(const AnyFilePointer& pointer, CancellationToken token) {
  return FromUrlOrPathAndSaveProcessor<Kind>(pointer.GetAbsoluteUniversalFilePath())
      .ProcessRequest(std::move(token));
}

template <class Pointer>
bool AddOrUpdate(FilePointers<Pointer>& pointers, std::shared_ptr<Pointer> pointer,
                 bool overwrite) {
  const auto sameID = [&](const auto& other) { return other->GetID() == pointer->ID; };
  const auto samePath = [&](const auto& other) {
    // GetFilePath is virtual: for model bundles the paths are compared with their platform suffix.
    return other->GetFilePath() == pointer->GetFilePath();
  };
  const auto found = std::ranges::find_if(pointers, sameID);
  // Added only if both ID and path are new. With "main" at a.txt in the list, "intro" at a.txt is
  // refused even with overwrite, while "main" at b.txt replaces the old entry if overwrite is set.
  if (found == pointers.end() && std::ranges::none_of(pointers, samePath)) {
    pointers.push_back(std::move(pointer));
    return true;
  }
  Log::Info(std::string("pointerID already exists, overwrite: ") + (overwrite ? "True" : "False"));
  if (!overwrite) Log::Info("chosen NOT to overwrite, dont do anything now");
  if (!overwrite || found == pointers.end()) return false;
  *found = std::move(pointer);
  return true;
}

template <class Pointer>
bool Remove(FilePointers<Pointer>& pointers, const std::string& pointerID,
            const std::string& filePath) {
  if (pointers.empty()) {
    Log::Info("Pointer list is empty, nothing to remove");
    return false;
  }
  auto found = pointers.end();
  // An empty ID is not searched for, as it would match the first pointer without one.
  if (!pointerID.empty()) {
    found =
        std::ranges::find_if(pointers, [&](const auto& one) { return one->GetID() == pointerID; });
  }
  // The path counts only if the ID found nothing. One pointer is removed at most, the first that
  // fits.
  if (found == pointers.end() && !filePath.empty()) {
    found = std::ranges::find_if(pointers,
                                 [&](const auto& one) { return one->GetFilePath() == filePath; });
  }
  if (found == pointers.end()) {
    Log::Info("Pointer not found - ID: " + pointerID + ", Path: " + filePath);
    return false;
  }
  // Logged before erasing, which makes the iterator invalid.
  Log::Info("Successfully removed pointer with ID: " + (*found)->GetID());
  pointers.erase(found);
  return true;
}

}  // namespace

Task<> AnyFilePointer::LoadMetadataText(CancellationToken token) {
  const auto path = GetAbsoluteUniversalMetadataFilePath();
  const auto text = co_await GetTextFromUrlOrPathAndSaveProcessor(path).ProcessRequest(token);
  // Text that is empty, unsound or no different from default metadata is not worth keeping, so its
  // copy is dropped.
  if (!ReadMetadata(text)) ForgetCopy(path);
}

bool AnyFilePointer::ReadMetadata(const std::string& json) {
  if (json.empty()) {
    Log::Error("no metadata json gotten, cannot convert");
    return false;
  }
  // Only InvalidData is turned into false here; any other exception reaches the caller.
  try {
    return TakeMetadata(json);
  } catch (const InvalidData& error) {
    Log::Error(std::string("Failed to convert metadata from json: ") + error.what());
    return false;
  }
}

Task<std::string> GlobalTextFilePointer::LoadFile(CancellationToken cancellationToken) {
  // Text is kept, so a second call answers without a request. Pictures and sounds below are
  // requested at each call, and the new result replaces the old one only when it has arrived.
  if (!file) file = co_await Get<TextFiles>(*this, cancellationToken);
  co_return *file;
}

Task<TexturePointer> GlobalImageFilePointer::LoadFile(CancellationToken cancellationToken) {
  file = co_await Get<PictureFiles>(*this, cancellationToken);
  co_return *file;
}
UniversalPath GlobalImageFilePointer::GetAbsoluteUniversalThumbnailFilePath() const {
  auto path = GetAbsoluteUniversalFilePath();
  path.AddFilenameSuffix(PathManager::Get().thumbnail_suffix);
  return path;
}

Task<std::shared_ptr<SoundClip>> GlobalAudioFilePointer::LoadFile(
    CancellationToken cancellationToken) {
  file = co_await Get<SoundFiles>(*this, cancellationToken);
  co_return *file;
}

Task<std::string> GlobalVideoFilePointer::LoadFile(CancellationToken cancellationToken) {
  // Asks the server path alone; local and streaming places are not tried for videos.
  GetBytesFromUrlProcessor processor(GetServerFilePath());
  file = co_await processor.ProcessRequest(cancellationToken);
  co_return *file;
}
std::string GlobalVideoFilePointer::GetRelativePreviewImageFilePath() const {
  return IOUtilities::AddFilenameSuffix(filePath, PathManager::Get().preview_Suffix);
}
UniversalPath GlobalVideoFilePointer::GetAbsoluteUniversalPreviewImageFilePath() const {
  auto path = GetAbsoluteUniversalFilePath();
  // All three places are changed alike, so that the preview is found by the same rule wherever it
  // lies. It is a picture, not a video, hence the "jpg".
  for (auto* place : {&path.serverPath, &path.localPath, &path.streamingPath}) {
    *place = IOUtilities::AddFilenameSuffix(*place, PathManager::Get().preview_Suffix, "jpg");
  }
  return path;
}

// The result can change once metadata are loaded, because until then the universal suffix stands
// in. GetAbsoluteUniversalFilePath uses the bare filePath field and so lacks the suffix.
std::string GlobalAssetBundleFilePointer::GetFilePath() const {
  return filePath + (metadata ? metadata->filePlatformSuffix.GetCurrentPlatformSuffix()
                              : AssetBundleUtilities::universalAssetBundleFileSuffix);
}
Task<std::shared_ptr<ModelBundle>> GlobalAssetBundleFilePointer::LoadFile(CancellationToken) {
  throw NotSupported("models are loaded by the components that show them");
  // Never reached, but it makes this a coroutine: the error then belongs to the task instead of
  // being thrown at the call itself.
  co_return nullptr;
}

using List = SelectionObjectFilePointerList;

// A null among the pointers is passed over.
static void AddTo(List& list, const std::string& json) {
  AddFromJson(json, list);
  // AddOrUpdate and Remove use each pointer without asking, so no null may stay in a list.
  std::erase(list.textFilePointers, nullptr);
  std::erase(list.imageFilePointers, nullptr);
  std::erase(list.audioFilePointers, nullptr);
  std::erase(list.videoFilePointers, nullptr);
  std::erase(list.assetBundleFilePointers, nullptr);
}

List::SelectionObjectFilePointerList(const std::string& json) {
  if (json.empty()) {
    Log::Warning("cannot get pointerlist from json, empty or null");
  } else {
    AddTo(*this, json);
  }
}

// A note of the server can be JSON too: it has something to say, but nothing that a list has.
static bool IsNote(const std::string& json) {
  const auto data = json_data::Parse(json);
  const auto members = json_data::MembersOf(*data);
  // Without members only a JSON null is a note; an empty object {} passes as a list with nothing
  // in it.
  if (members.empty()) return json_data::IsNull(*data);
  // {"message": "not found"} is a note, but one member such as "textFilePointers" is enough to
  // make it a list.
  return std::ranges::none_of(members, [](const auto& member) {
    return member.first == "lastUpdated" || member.first.ends_with("FilePointers");
  });
}

Task<std::shared_ptr<List>> List::Load(UniversalPath path, CancellationToken token) {
  const auto text = co_await GetTextFromUrlOrPathAndSaveProcessor(path).ProcessRequest(token);
  if (text.empty()) co_return nullptr;
  try {
    // Thrown inside the try block, so that a note is treated like damaged JSON.
    if (IsNote(text)) throw InvalidData("this is no list of files");
    co_return std::make_shared<List>(text);
  } catch (const InvalidData&) {
    // The copy is dropped before the error goes on, so that a later Load doesn't meet the same
    // text again.
    ForgetCopy(path);
    throw;
  }
}

// The operations of each kind, over its own list.
#define POINTER_OPERATIONS(Kind, pointers)                                                      \
  void List::AddOrUpdate##Kind##Pointer(std::shared_ptr<Global##Kind##FilePointer> pointer,     \
                                        bool overwrite) {                                       \
    if (AddOrUpdate(pointers, std::move(pointer), overwrite)) lastUpdated = DateTime::Now();    \
  }                                                                                             \
  bool List::Remove##Kind##Pointer(const std::string& pointerID, const std::string& filePath) { \
    const bool isRemoved = Remove(pointers, pointerID, filePath);                               \
    if (isRemoved) lastUpdated = DateTime::Now();                                               \
    return isRemoved;                                                                           \
  }
// Each of these lines defines an AddOrUpdate and a Remove method. lastUpdated moves only if the
// list really changed, not for a refused or missing pointer.
POINTER_OPERATIONS(Text, textFilePointers)
POINTER_OPERATIONS(Image, imageFilePointers)
POINTER_OPERATIONS(Audio, audioFilePointers)
POINTER_OPERATIONS(Video, videoFilePointers)
POINTER_OPERATIONS(AssetBundle, assetBundleFilePointers)
#undef POINTER_OPERATIONS

std::string List::ToJson(bool prettyPrint) const {
  return WriteJson(*this, prettyPrint ? JsonStyle::Indented : JsonStyle::Compact);
}

std::optional<List> List::FromJson(const std::string& json) {
  if (json.empty()) {
    Log::Warning("Cannot deserialize SelectionObjectFilePointerList from empty or null JSON");
    return {};
  }
  try {
    // The constructor throws for damaged JSON; here that becomes an empty result and a log entry.
    return List(json);
  } catch (const std::exception& error) {
    Log::Error("Failed to deserialize SelectionObjectFilePointerList from JSON: " +
               std::string(error.what()));
    return {};
  }
}

void List::LoadFromJson(const std::string& json) {
  if (json.empty()) return Log::Warning("Cannot load from empty or null JSON");
  try {
    // Filled as a copy first: if the JSON turns out to be damaged halfway, this list stays as it
    // was. The copy shares the pointers, so it costs little.
    auto filled = *this;
    AddTo(filled, json);
    *this = std::move(filled);
  } catch (const std::exception& error) {
    Log::Error("Failed to populate SelectionObjectFilePointerList from JSON: " +
               std::string(error.what()));
  }
}

void List::SaveToFile(const std::string& filePath) {
  try {
    // Set before the text is made, so that the file carries the new time. It stays set even if
    // writing fails.
    lastUpdated = DateTime::Now();
    Files::Write(filePath, ToJson(true));
    Log::Info("Successfully saved SelectionObjectFilePointerList to: " + filePath);
  } catch (const std::exception& error) {
    Log::Error("Failed to save SelectionObjectFilePointerList to file '" + filePath +
               "': " + error.what());
  }
}

std::optional<List> List::LoadFromFile(const std::string& filePath) {
  if (!Files::Exists(filePath)) {
    Log::Error("File not found: " + filePath);
    return {};
  }
  try {
    // FromJson logs damaged content itself and returns nothing, so success is logged only for a
    // real list; the catch below is for a file that can't be read.
    auto list = FromJson(Files::ReadText(filePath));
    if (list) {
      Log::Info("Successfully loaded SelectionObjectFilePointerList from: " + filePath);
    }
    return list;
  } catch (const std::exception& error) {
    Log::Error("Failed to load SelectionObjectFilePointerList from file '" + filePath +
               "': " + error.what());
    return {};
  }
}

/*
 * Turns the paths of a saved view into full ones for each place, reads its data and metadata on
 * request, and answers searches. The data come through a processor and are kept once they parse;
 * the metadata are sought in the local store first, then by way of the base class. Matching and
 * highlighting depend on metadata, so they start that loading themselves and pass over a view that
 * has none yet.
 */
#include "collections/views/game_state_pointer.h"

#include "collections/store/stored_records.h"
#include "content/transfer/request_processors.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/text.h"

namespace {

std::string PathAt(PathLocation location, const std::string& relative = "") {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userGameStatesFolder_relative, location, relative);
}

}  // namespace

std::string GameStateMetaData::GetDisplayTitle() const { return AsTyped(title, keyword_); }
std::string GameStateMetaData::GetDisplayDescription() const {
  return AsTyped(fileDescriptionMetadata.description_long, keyword_);
}

bool GameStateMetaData::IsMatch(const SearchCriteria& criteria) {
  // Compares with the letters of the criteria, whereas highlighting keeps their keyword as typed.
  return IsFoundIn(title, criteria.letters) ||
         IsFoundIn(fileDescriptionMetadata.description_long, criteria.letters);
}

void GameStateMetaData::Log() const {
  ::Log::Debug("title: " + title);
  ::Log::Debug("fileDescriptionMetadata: " + fileDescriptionMetadata.description_long);
  ::Log::Debug("date: " + ToIsoText(created));
}

std::string GameStateFilePointer::GetLocalPointerFilePath(const std::string& relative) const {
  return Files::JoinInside(PathAt(PathLocation::Local), relative);
}
std::string GameStateFilePointer::GetServerPointerFilePath(const std::string& relative) const {
  return PathAt(PathLocation::server, relative);
}
std::string GameStateFilePointer::GetStraemingPointerFilePath(const std::string& relative) const {
  return PathAt(PathLocation::Streaming, relative);
}

std::string GameStateFilePointer::GetFolderName() const {
  // "view1/data.json" gives "view1"; "data.json" and "a/b/data.json" give nothing, since they
  // don't split into exactly two parts.
  const auto parts = Split(filePath, {"/", "\\"});
  return parts.size() == 2 && parts[0] != "." && parts[0] != ".." ? parts[0] : "";
}

Task<GameStateData> GameStateFilePointer::LoadFile(CancellationToken cancellationToken) {
  if (file) co_return *file;
  GetTextFromUrlOrPathAndSaveProcessor processor(GetAbsoluteUniversalFilePath());
  GameStateData data;
  if (!data.FromJson(co_await processor.ProcessRequest(cancellationToken))) {
    Log::Error("failed to load data, is null");
    throw InvalidData("data was null");
  }
  // Kept only after it parsed: a failed read leaves this empty, and the next call reads again.
  file = data;
  co_return data;
}

Task<std::optional<GameStateMetaData>> GameStateFilePointer::LoadMetadata(
    CancellationToken cancellationToken) {
  if (metadata) co_return metadata;
  const std::string path = GetLocalPointerFilePath(metadataFilePath);
  // The first call goes on to read; a later one does so only if WaitsToBeRead holds for the path.
  if (std::exchange(triedMetadata_, true) && !WaitsToBeRead(path)) co_return metadata;
  try {
    const auto read = [&](const std::string& json) {
      metadata = GameStateMetaData::FromJson(json);
    };
    if (ReadStoredText({path, "yourViews"}, read)) co_return metadata;
  } catch (const Error& error) {
    Log::Error(std::string("Failed to convert metadata from json: ") + error.what());
    co_return metadata;
  }
  co_return co_await FilePointer::LoadMetadata(cancellationToken);
}

GameStatePointer GameStateFilePointer::Clone() const {
  auto clone = std::make_shared<GameStateFilePointer>(ID, metadataFilePath, filePath);
  clone->sortDate = sortDate;
  clone->category = category;
  clone->metadata = metadata;
  // The copied metadata bring the search keyword along, so it is cleared in the clone alone. Data
  // already loaded are not handed over; the clone reads its own.
  clone->ClearHighlight();
  return clone;
}

int GameStateFilePointer::CompareTo(const GameStateFilePointer* other) const {
  // Sorts the newest first: for a view of 2 May against one of 5 May this is 1 - 0 = 1, so it
  // comes later. Equal dates give 0.
  return other ? (other->sortDate > sortDate) - (other->sortDate < sortDate) : 1;
}

bool GameStateFilePointer::GotMetadata() {
  // Nobody waits for this load. If it isn't finished on return, the view counts as having no
  // metadata for this call.
  if (!metadata) LoadMetadata({}).Forget();
  return metadata.has_value();
}
bool GameStateFilePointer::IsMatch(const SearchCriteria& criteria) {
  return GotMetadata() && metadata->IsMatch(criteria);
}
void GameStateFilePointer::HighlightMatches(const SearchCriteria& criteria) {
  if (GotMetadata()) metadata->HighlightMatches(criteria);
}
void GameStateFilePointer::ClearHighlight() {
  if (metadata) metadata->ClearHighlight();
}

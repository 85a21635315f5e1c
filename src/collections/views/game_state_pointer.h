#pragma once
#include "body/selection/game_state_data.h"
#include "content/pointers/file_pointers.h"

// What the user has written about a saved view. A search marks its matches in what is displayed,
// never in what is stored.
struct GameStateMetaData : MetadataFile<GameStateMetaData>, virtual ISearchable {
  GameStateMetaData() = default;
  explicit GameStateMetaData(std::string formatVersion) : version(std::move(formatVersion)) {}

  std::string version;
  FileDescriptionMetadata fileDescriptionMetadata;
  std::string title;
  std::string thumbnailPath, imagePath;  // below the folder of all views
  RECORD(GameStateMetaData, created, lastUpdated, version, fileDescriptionMetadata, title,
         thumbnailPath, imagePath)

  std::string GetDisplayTitle() const;  // as markup, like the next one
  std::string GetDisplayDescription() const;

  bool IsMatch(const SearchCriteria& criteria) override;
  void HighlightMatches(const SearchCriteria& criteria) override { keyword_ = criteria.keyword; }
  void ClearHighlight() override { keyword_.clear(); }
  void Log() const;

 private:
  std::string keyword_;
};

// A saved view in the list of all. Its files are read on request, and then kept.
class GameStateFilePointer : public FilePointer<GameStateData, GameStateMetaData>,
                             public virtual ISearchable {
 public:
  using FilePointer::FilePointer;
  DateTime sortDate;                    // of saving, or of the last edit
  std::optional<std::string> category;  // as the form gave it; its place in the list is what counts
  RECORD(GameStateFilePointer, ID, metadataFilePath, filePath, sortDate, category)

  // Empty for a path that would lead out of the folder of all views.
  std::string GetLocalPointerFilePath(const std::string& relative) const override;
  std::string GetServerPointerFilePath(const std::string& relative) const override;
  std::string GetStraemingPointerFilePath(const std::string& relative) const override;
  std::string GetFolderName() const;  // empty unless its data lie in a plain folder of their own

  Task<GameStateData> LoadFile(CancellationToken cancellationToken) override;  // or InvalidData
  // Tries once. Unlike a damaged copy of the server's content, a damaged file is kept.
  Task<std::optional<GameStateMetaData>> LoadMetadata(CancellationToken cancellationToken);
  std::shared_ptr<GameStateFilePointer> Clone() const;

  int CompareTo(const GameStateFilePointer* other) const;  // below 0 if it is the newer one
  bool operator<(const GameStateFilePointer& other) const { return CompareTo(&other) < 0; }

  bool IsMatch(const SearchCriteria& criteria) override;
  void HighlightMatches(const SearchCriteria& criteria) override;
  void ClearHighlight() override;

 private:
  bool GotMetadata();

  bool triedMetadata_ = false;
};
using GameStatePointer = std::shared_ptr<GameStateFilePointer>;
using GameStatePointers = SearchableCategorizedList<GameStatePointer>;

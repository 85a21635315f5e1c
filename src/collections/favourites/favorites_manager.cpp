#include "collections/favourites/favorites_manager.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "interface/popups/questions.h"
#include "kit/core/app_state.h"

using Favorites = FavoriteSelectionObjectsManager;

namespace {

Favorites::Favorite ByName(const SelectionObject* point) {
  return point ? std::make_shared<SelectionObjectReference>(point->completeCleanName) : nullptr;
}

auto Find(const SelectionObjectReferences& list, const Favorites::Favorite& reference) {
  return std::ranges::find_if(
      list, [&](const auto& each) { return reference && each->Matches(*reference); });
}

}  // namespace

UserFile Favorites::StoredFavorites() {
  return {GetFavoritesFilePath(PathLocation::Local), "yourFavourites", [this] { Change([] {}); }};
}

Task<> Favorites::Initialize() {
  LoadFavoritesList();
  appEvents.onCloudItemRestored.Remove<&Favorites::LoadFavoritesList>(this);
  appEvents.onCloudItemRestored.Add<&Favorites::LoadFavoritesList>(this);
  IsInitialized() = true;
  co_return;
}

void Favorites::DeInitialize() {
  favorites.clear();
  appEvents.onCloudItemRestored.Remove<&Favorites::LoadFavoritesList>(this);
  IsInitialized() = false;
}

bool Favorites::IsFavorite(const SelectionObject* point) const { return IsFavorite(ByName(point)); }
bool Favorites::IsFavorite(const Favorite& reference) const {
  return Find(favorites, reference) != favorites.end();
}

bool Favorites::Change(const std::function<void()>& change) {
  if (WaitsToBeRead(StoredFavorites().path)) {
    const auto former = favorites;
    LoadFavoritesList();
    std::ranges::copy_if(former, std::back_inserter(favorites),
                         [this](const auto& each) { return !IsFavorite(each); });
  }
  change();
  const bool isStored = SaveFavoritesList();
  OnFavoriteChanges();
  return isStored;
}

bool Favorites::AddAsFavorite(SelectionObject* point) {
  if (!point || IsFavorite(point)) return false;
  return AddAsFavorite(std::make_shared<SelectionObjectReference>(*point));
}

bool Favorites::AddAsFavorite(const Favorite& reference) {
  return reference && !IsFavorite(reference) && AddAsFavorite(SelectionObjectReferences{reference});
}

bool Favorites::AddAsFavorite(const SelectionObjectReferences& references) {
  if (references.empty()) {
    Log::Debug("selectionObjectReferences to add is null or empty");
    return false;
  }
  bool hasGrown = false;
  const bool isStored = Change([&] {
    for (const auto& reference : references) {
      if (!reference || IsFavorite(reference)) continue;
      favorites.push_back(reference);
      hasGrown = true;
    }
  });
  return isStored && hasGrown;
}

bool Favorites::RemoveAsFavorite(const SelectionObject* point) {
  return IsFavorite(point) && RemoveAsFavorite(ByName(point));
}

bool Favorites::RemoveAsFavorite(const Favorite& reference) {
  return RemoveAsFavorite(SelectionObjectReferences{reference});
}

// By what they name: after a reload, those that a list still shows aren't the stored objects.
bool Favorites::RemoveAsFavorite(SelectionObjectReferences references) {
  if (favorites.empty()) return false;
  size_t removed = 0;
  const bool isStored = Change([&] {
    removed = std::erase_if(
        favorites, [&](const auto& each) { return Find(references, each) != references.end(); });
  });
  return isStored && removed > 0;
}

Task<> Favorites::RemoveAllFavorites() {
  if (favorites.empty()) co_return;
  if (!co_await AskToDelete(sureWantToDeleteAllFavoritesPopup.Value())) co_return;
  RemoveAsFavorite(favorites);  // the user has seen no others
}

std::shared_ptr<SelectionObjectList> Favorites::GetFavoritesSearchableCategorizedList() const {
  auto list = std::make_shared<SelectionObjectList>();
  list->AddCategory(favoritesCategoryTitle.Value(), favorites, true);
  return list;
}

std::string Favorites::GetFavoritesFilePath(PathLocation location) {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userFavoritesFolder_relative, location,
                           paths.favoritesJson_filename);
}

bool Favorites::SaveFavoritesList() {
  if (favorites.empty()) return DeleteStoredRecords(StoredFavorites());
  return WriteStoredRecords(StoredFavorites(), JsonUtilities::ToJson(favorites));
}

void Favorites::LoadFavoritesList() {
  favorites.clear();
  try {
    ReadStoredText(StoredFavorites(), [this](const std::string& text) {
      if (!json_data::FindMember(*json_data::Parse(text), "Items"))
        throw Error("the list is missing");
      favorites = JsonUtilities::FromJson<Favorite>(text);
    });
  } catch (const Error& error) {
    Log::Error(std::string("could not read the favorites: ") + error.what());
  }
  std::erase(favorites, nullptr);
  Log::Debug("loaded favorites from file: " + std::to_string(favorites.size()));
}

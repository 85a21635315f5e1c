#pragma once
#include <memory>
#include <string>

#include "body/selection/selection_reference.h"
#include "collections/store/stored_records.h"
#include "kit/core/singleton_asset.h"
#include "kit/values/path_manager.h"
#include "localization/type_localizers.h"

// Keeps the points that the user has starred, in the order in which they came. Every change is
// written at once, or as soon as it can be.
class FavoriteSelectionObjectsManager : public SingletonAsset<FavoriteSelectionObjectsManager> {
 public:
  using Favorite = std::shared_ptr<SelectionObjectReference>;
  FIELDS(SingletonAsset<>, sureWantToDeleteAllFavoritesPopup, favoritesCategoryTitle)
  LocalizeableStringValue sureWantToDeleteAllFavoritesPopup, favoritesCategoryTitle;

  SelectionObjectReferences favorites;
  Event<> OnFavoriteChanges;

  Task<> Initialize() override;
  void DeInitialize() override;

  // A part counts by its name, so its twin on the other side is a favourite, too.
  bool IsFavorite(const SelectionObject* point) const;
  bool IsFavorite(const Favorite& reference) const;

  // Each is true if the list has changed and is stored. Else the user hears of it.
  bool AddAsFavorite(SelectionObject* point);
  bool AddAsFavorite(const Favorite& reference);
  bool AddAsFavorite(const SelectionObjectReferences& references);
  bool RemoveAsFavorite(const SelectionObject* point);
  bool RemoveAsFavorite(const Favorite& reference);
  bool RemoveAsFavorite(SelectionObjectReferences references);
  Task<> RemoveAllFavorites();  // after a question

  const SelectionObjectReferences& GetFavorites() const { return favorites; }
  bool GotFavorites() const { return !favorites.empty(); }
  std::shared_ptr<SelectionObjectList> GetFavoritesSearchableCategorizedList() const;

  bool SaveFavoritesList();  // an empty list has no file
  void LoadFavoritesList();
  static std::string GetFavoritesFilePath(PathLocation location);

 private:
  bool Change(const std::function<void()>& change);
  UserFile StoredFavorites();
};

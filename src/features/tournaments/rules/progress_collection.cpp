/*
 * Saves the progress of each tournament as a separate record, whose key is a fixed prefix followed
 * by the tournament id. A list of these keys is stored too. It is read once in the constructor;
 * after that, `_storedKeys` is the working copy and is written back when a key is added or
 * removed.
 */
#include "features/tournaments/rules/progress_collection.h"

#include <algorithm>

#include "features/tournaments/wire/constants.h"

namespace tournaments {

TournamentsProgressCollection::TournamentsProgressCollection(core::IDataProvider& store)
    : _store(store), _storedKeys(store.GetValue<TournamentsDataIds>(Constants::TournamentsDataIdsKey)) {}

std::optional<TournamentsEventProgress> TournamentsProgressCollection::GetProgress(
    const std::string& id) const {
  return _store.TryGetValue<TournamentsEventProgress>(Constants::TournamentsProgressKey + id);
}

void TournamentsProgressCollection::SetProgress(const std::string& id,
                                                const TournamentsEventProgress& progress) {
  const std::string key = Constants::TournamentsProgressKey + id;
  _store.SetValue(key, progress);
  // Saving a known tournament again only replaces its record. The list must not contain
  // duplicates.
  if (std::ranges::count(_storedKeys.ids, key) > 0) return;
  _storedKeys.ids.push_back(key);
  _store.SetValue(Constants::TournamentsDataIdsKey, _storedKeys);
}

bool TournamentsProgressCollection::DeleteProgress(const std::string& id) {
  const std::string key = Constants::TournamentsProgressKey + id;
  // The list decides whether a record exists. If the key isn't listed, the store isn't changed.
  if (std::erase(_storedKeys.ids, key) == 0) return false;
  _store.Delete(key);
  _store.SetValue(Constants::TournamentsDataIdsKey, _storedKeys);
  return true;
}

}  // namespace tournaments

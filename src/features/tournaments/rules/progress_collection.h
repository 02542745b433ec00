// Stores the player's progress in each tournament.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

class ITournamentsProgressCollection {
 public:
  virtual ~ITournamentsProgressCollection() = default;
  virtual std::optional<TournamentsEventProgress> GetProgress(const std::string& id) const = 0;
  virtual void SetProgress(const std::string& id, const TournamentsEventProgress& progress) = 0;
  virtual bool DeleteProgress(const std::string& id) = 0;  // returns true if there was a record
};

// Stores the records in the key-value store, together with a list of their keys.
class TournamentsProgressCollection final : public ITournamentsProgressCollection {
 public:
  explicit TournamentsProgressCollection(core::IDataProvider& store);

  std::optional<TournamentsEventProgress> GetProgress(const std::string& id) const override;
  void SetProgress(const std::string& id, const TournamentsEventProgress& progress) override;
  bool DeleteProgress(const std::string& id) override;

 private:
  core::IDataProvider& _store;
  TournamentsDataIds _storedKeys;
};

}  // namespace tournaments

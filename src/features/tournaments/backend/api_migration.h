// Takes over what earlier versions of the module left behind.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/rules/progress_collection.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

// From this store, where the results had another form under the same key.
class TournamentsApiMigration {
 public:
  explicit TournamentsApiMigration(core::IDataProvider& store) : _store(store) {}

  SavedGameResults GetGamesToMigrate();          // only the first time ever
  std::string GetTournamentIdToMigrate() const;  // empty: none
  void FinishMigration();                        // the server has heard of that id

 private:
  core::IDataProvider& _store;
};

// From a game that had tournaments of its own; before the module starts.
struct TournamentsMigrationData {
  bool IsTutorialPopUpShown = false;
  SavedGameResults SavedGames;
  std::string SavedUserToken;
  std::string SavedTournament;
  std::optional<TournamentsEventProgress> SavedTournamentProgress;
};
void MigrateToTournamentsModule(TournamentsMigrationData data, core::IDataProvider& store,
                                ITournamentsProgressCollection& progress);

}  // namespace tournaments

// Imports tournament data that earlier versions of the game saved in other formats.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/rules/progress_collection.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

// Reads data that earlier versions of this module left in the key-value store.
class TournamentsApiMigration {
 public:
  explicit TournamentsApiMigration(core::IDataProvider& store) : _store(store) {}

  SavedGameResults GetGamesToMigrate();          // empty after the first call, even after a restart
  std::string GetTournamentIdToMigrate() const;  // empty if there is none
  void FinishMigration();                        // deletes the tournament id

 private:
  core::IDataProvider& _store;
};

// Data saved by a game version that had its own tournament code instead of this module. To import the data,
// call MigrateToTournamentsModule before the module is initialised.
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

/*
 * Moves tournament data from older formats into the key-value store's current layout. Level
 * results are read once, converted, filtered and handed to the caller, and a stored flag then
 * blocks a second pass. An old tournament id stays in the store until FinishMigration, so it
 * survives a restart. MigrateToTournamentsModule writes the same keys that the class reads, so it
 * has to run before them.
 */
#include "features/tournaments/backend/api_migration.h"

#include "base/number_text.h"
#include "features/tournaments/rules/analytics.h"
#include "features/tournaments/wire/constants.h"

namespace tournaments {

namespace {

// Converts a level result that an earlier version of the game saved in this format:
// {"ResultId":1,"Token":"a","Result":{"RequestInfo":{"time":"17","score":"452"},"hasServerTimeStamp":true}}
TournamentsSavedGameResult ConvertOldResult(const core::Json& oldResult) {
  const core::Json& oldGame = oldResult.Get("Result");
  const auto readText = [&](const char* key) {
    return oldGame.Get("RequestInfo").Get(key).AsText().value_or("");
  };
  // The old format keeps both numbers as text. A missing or unreadable time becomes 0 and a score
  // -1; whether such a result is kept is decided later by IsValid().
  const TournamentsGameRequest game{.time = base::ParseNumber<std::int64_t>(readText("time")).value_or(0),
                                    .score = base::ParseNumber<int>(readText("score")).value_or(-1)};
  return {.ResultId = oldResult.Get("ResultId").AsInteger().value_or(0),
          .Token = oldResult.Get("Token").AsText().value_or(""),
          .Result = {.GameInfo = game,
                     .hasServerTimeStamp = oldGame.Get("hasServerTimeStamp").AsBool().value_or(false)}};
}

void RemoveInvalidResults(SavedGameResults& results) {
  std::erase_if(results, [](const TournamentsSavedGameResult& result) { return !result.IsValid(); });
}

}  // namespace

SavedGameResults TournamentsApiMigration::GetGamesToMigrate() {
  const bool areMigrated = _store.GetValue(Constants::TournamentGamesMigratedKey, false);
  if (areMigrated) return {};
  // If nothing was saved, the default text parses to JSON null. That counts as valid, so a new
  // player causes no error report; text that doesn't parse, or an array, does.
  const auto oldResults =
      core::Json::Parse(_store.GetValue<std::string>(Constants::TournamentsSavedGameResultsDataKey, "null"));
  SavedGameResults results;
  const bool isValid = oldResults && (oldResults->IsNull() || oldResults->IsObject());
  if (isValid) {
    for (const core::Json& oldResult : oldResults->Get("Results").Items())
      results.push_back(ConvertOldResult(oldResult));
  } else {
    TournamentsAnalytics::OnError("tournaments_migration", "invalid_value");
  }
  RemoveInvalidResults(results);
  // The old data is erased even if it was unreadable, so the returned list is the only copy left
  // and the caller must keep it.
  _store.SetValue(Constants::TournamentsSavedGameResultsDataKey, core::Json());
  _store.SetValue(Constants::TournamentGamesMigratedKey, true);
  return results;
}

std::string TournamentsApiMigration::GetTournamentIdToMigrate() const {
  return _store.GetValue<TournamentInfo>(Constants::TournamentSaveKey).id;
}

void TournamentsApiMigration::FinishMigration() {
  _store.SetValue(Constants::TournamentSaveKey, core::Json());
}

void MigrateToTournamentsModule(TournamentsMigrationData data, core::IDataProvider& store,
                                ITournamentsProgressCollection& progress) {
  RemoveInvalidResults(data.SavedGames);
  if (!data.SavedGames.empty()) {
    store.SetValue(Constants::TournamentsSavedGameResultsDataKey, data.SavedGames);
    // The flag marks the results under this key as already being in the new format. Without it,
    // GetGamesToMigrate would read them as old data and erase them.
    store.SetValue(Constants::TournamentGamesMigratedKey, true);
  }
  // Without a user token, the tutorial flag, tournament and progress are ignored, but the level
  // results above are already stored.
  if (data.SavedUserToken.empty()) return;
  store.SetValue(Constants::TokenKey, data.SavedUserToken);
  store.SetValue(Constants::TutorialShownKey, data.IsTutorialPopUpShown);

  if (data.SavedTournament.empty()) return;
  // GetTournamentIdToMigrate later reads the id from this key, so an imported tournament takes the
  // same path as one left by an older version of the module.
  store.SetValue(Constants::TournamentSaveKey, TournamentInfo{data.SavedTournament});
  if (data.SavedTournamentProgress) progress.SetProgress(data.SavedTournament, *data.SavedTournamentProgress);
}

}  // namespace tournaments

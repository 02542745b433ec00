// The results that the server has not taken yet. One is sent only with the server's time on it, and with one
// request at a time.
#pragma once

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "features/tournaments/backend/api_migration.h"
#include "features/tournaments/rules/time_stamp_controller.h"

namespace tournaments {

class SavedGamesProvider {
 public:
  SavedGamesProvider(core::IDataProvider& store, const TimeStampController& clock,
                     TournamentsApiMigration& migration);

  void SavePassedLevel(int score, const std::string& token);
  bool TryApplyServerTimestamp();                         // whether any had waited for it
  bool AwaitsServerTime(const std::string& token) const;  // whether any of this user does
  void OverrideEmptyTokensForSavedGameResults(const std::string& token);

  // By token, in the order of their first results.
  std::vector<std::pair<std::string, SavedGameResults>> GetGameResultsToSendPerUser();
  void AppToPending(const SavedGameResults& results);
  void RemoveFromPending(const SavedGameResults& results);
  void RemoveFromCache(const SavedGameResults& results);

  const SavedGameResults& GameResults() const { return _results; }

 private:
  void Save();

  core::IDataProvider& _store;
  const TimeStampController& _clock;
  SavedGameResults _results;
  std::set<std::int64_t> _pendingForResponse;
};

}  // namespace tournaments

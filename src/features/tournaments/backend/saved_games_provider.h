// Stores the results of won levels until the server has received them. A result isn't sent until the server
// time of the win is known. It is never sent in two requests at the same time.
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
  // Replaces the device times of saved results with server times. Returns true if any result was changed.
  bool TryApplyServerTimestamp();
  // Returns true if results of this user are waiting for the server's time.
  bool HasResultsWithoutServerTime(const std::string& token) const;
  void OverrideEmptyTokensForSavedGameResults(const std::string& token);

  // --- sending. A result is pending while the request that contains it is running.
  // Calls TryApplyServerTimestamp. Then returns the results that can be sent now, grouped by user token.
  std::vector<std::pair<std::string, SavedGameResults>> GetGameResultsToSendPerUser();
  void AppToPending(const SavedGameResults& results);
  void RemoveFromPending(const SavedGameResults& results);
  void RemoveFromCache(const SavedGameResults& results);  // deletes results that the server has received

  const SavedGameResults& GameResults() const { return _results; }

 private:
  void Save();

  core::IDataProvider& _store;
  const TimeStampController& _clock;
  SavedGameResults _results;
  std::set<std::int64_t> _pendingForResponse;
};

}  // namespace tournaments

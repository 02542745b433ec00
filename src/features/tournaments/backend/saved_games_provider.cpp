#include "features/tournaments/backend/saved_games_provider.h"

#include <algorithm>

#include "features/tournaments/wire/constants.h"

namespace tournaments {

SavedGamesProvider::SavedGamesProvider(core::IDataProvider& store, const TimeStampController& clock,
                                       TournamentsApiMigration& migration)
    : _store(store), _clock(clock), _results(migration.GetGamesToMigrate()) {
  if (_results.empty())
    _results = _store.GetValue<SavedGameResults>(Constants::TournamentsSavedGameResultsDataKey);
  else
    Save();
}

void SavedGamesProvider::Save() {
  _store.SetValue(Constants::TournamentsSavedGameResultsDataKey, _results);
}

void SavedGamesProvider::SavePassedLevel(int score, const std::string& token) {
  if (score < 0) return;
  // If the server's current time isn't known yet, save the uncorrected device time. TryApplyServerTimestamp
  // later corrects it by the full difference between the two clocks.
  const bool isStamped = _clock.HasServerTimeStamp;
  const std::int64_t time = isStamped ? _clock.ServerTimeStamp() : TimeStampController::DeviceTimeStamp();
  const TournamentsSavedGameResult result{
      core::UtcNow().ToDateTime().Ticks(), token, {{time, score}, isStamped}};

  const auto same = std::ranges::find(_results, result.ResultId, &TournamentsSavedGameResult::ResultId);
  (same == _results.end() ? _results.emplace_back() : *same) = result;
  Save();
  // Write the file now, so that the result isn't lost if the game is killed.
  _store.ForceSave();
}

bool SavedGamesProvider::TryApplyServerTimestamp() {
  if (!_clock.HasServerTimeStamp) return false;
  bool isChanged = false;
  for (TournamentsSavedGameResult& each : _results) {
    if (std::exchange(each.Result.hasServerTimeStamp, true)) continue;
    std::int64_t& time = each.Result.GameInfo.time;
    time = WithinCalendar(time) - _clock.LocalOffsetFromServer();
    // If the player has set the device's clock back since the win, the corrected time would lie in the
    // future.
    time = std::min(time, _clock.ServerTimeStamp());
    isChanged = true;
  }
  if (isChanged) {
    Save();
    // Write the corrected times to disk before the results are sent. If the game is killed and sends the
    // results again after a restart, the server recognises the duplicates by their times.
    _store.ForceSave();
  }
  return isChanged;
}

bool SavedGamesProvider::AwaitsServerTime(const std::string& token) const {
  return !_clock.HasServerTimeStamp && std::ranges::any_of(_results, [&](const auto& each) {
    return each.IsValid() && each.Token == token && !each.Result.hasServerTimeStamp;
  });
}

void SavedGamesProvider::OverrideEmptyTokensForSavedGameResults(const std::string& token) {
  const auto hasNoToken = [](const TournamentsSavedGameResult& each) { return each.Token.empty(); };
  if (token.empty() || std::ranges::none_of(_results, hasNoToken)) return;
  for (TournamentsSavedGameResult& each : _results)
    if (hasNoToken(each)) each.Token = token;
  Save();
}

std::vector<std::pair<std::string, SavedGameResults>> SavedGamesProvider::GetGameResultsToSendPerUser() {
  TryApplyServerTimestamp();
  std::vector<std::pair<std::string, SavedGameResults>> users;
  for (const TournamentsSavedGameResult& each : _results) {
    if (!each.IsValid() || !each.Result.hasServerTimeStamp || _pendingForResponse.contains(each.ResultId))
      continue;
    const auto user = std::ranges::find(users, each.Token, [](const auto& entry) { return entry.first; });
    (user == users.end() ? users.emplace_back(each.Token, SavedGameResults()) : *user).second.push_back(each);
  }
  return users;
}

void SavedGamesProvider::AppToPending(const SavedGameResults& results) {
  for (const auto& each : results) _pendingForResponse.insert(each.ResultId);
}

void SavedGamesProvider::RemoveFromPending(const SavedGameResults& results) {
  for (const auto& each : results) _pendingForResponse.erase(each.ResultId);
}

void SavedGamesProvider::RemoveFromCache(const SavedGameResults& results) {
  const auto isDelivered = [&](const TournamentsSavedGameResult& saved) {
    return std::ranges::count(results, saved.ResultId, &TournamentsSavedGameResult::ResultId) > 0;
  };
  if (std::erase_if(_results, isDelivered) > 0) Save();
}

}  // namespace tournaments

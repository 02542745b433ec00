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
  // If the server's current time isn't known yet, save the device time. TryApplyServerTimestamp later
  // corrects it by the difference between the two clocks.
  const bool hasServerTime = _clock.HasServerTimeStamp;
  const std::int64_t time = hasServerTime ? _clock.ServerTimeStamp() : TimeStampController::DeviceTimeStamp();
  const TournamentsSavedGameResult result{
      .ResultId = core::UtcNow().ToDateTime().Ticks(),
      .Token = token,
      .Result = {.GameInfo = {.time = time, .score = score}, .hasServerTimeStamp = hasServerTime}};

  const auto resultOfSameMoment =
      std::ranges::find(_results, result.ResultId, &TournamentsSavedGameResult::ResultId);
  if (resultOfSameMoment == _results.end())
    _results.push_back(result);
  else
    *resultOfSameMoment = result;
  Save();
  // Write the file now, so that the result isn't lost if the game is killed.
  _store.ForceSave();
}

bool SavedGamesProvider::TryApplyServerTimestamp() {
  if (!_clock.HasServerTimeStamp) return false;
  bool isChanged = false;
  for (TournamentsSavedGameResult& result : _results) {
    if (result.Result.hasServerTimeStamp) continue;
    result.Result.hasServerTimeStamp = true;
    const std::int64_t deviceTime = ClampToCalendar(result.Result.GameInfo.time);
    const std::int64_t serverTime = deviceTime - _clock.LocalOffsetFromServer();
    // If the player has set the device's clock back since the win, the corrected time would lie in the
    // future.
    result.Result.GameInfo.time = std::min(serverTime, _clock.ServerTimeStamp());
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

bool SavedGamesProvider::HasResultsWithoutServerTime(const std::string& token) const {
  return !_clock.HasServerTimeStamp && std::ranges::any_of(_results, [&](const auto& result) {
    return result.IsValid() && result.Token == token && !result.Result.hasServerTimeStamp;
  });
}

void SavedGamesProvider::OverrideEmptyTokensForSavedGameResults(const std::string& token) {
  const auto hasNoToken = [](const TournamentsSavedGameResult& result) { return result.Token.empty(); };
  if (token.empty() || std::ranges::none_of(_results, hasNoToken)) return;
  for (TournamentsSavedGameResult& result : _results)
    if (hasNoToken(result)) result.Token = token;
  Save();
}

std::vector<std::pair<std::string, SavedGameResults>> SavedGamesProvider::GetGameResultsToSendPerUser() {
  TryApplyServerTimestamp();
  using UserResults = std::pair<std::string, SavedGameResults>;
  std::vector<UserResults> resultsPerUser;
  for (const TournamentsSavedGameResult& result : _results) {
    const bool isAlreadySent = _pendingForResponse.contains(result.ResultId);
    const bool canBeSent = result.IsValid() && result.Result.hasServerTimeStamp && !isAlreadySent;
    if (!canBeSent) continue;
    auto userResults = std::ranges::find(resultsPerUser, result.Token, &UserResults::first);
    if (userResults == resultsPerUser.end())
      userResults = resultsPerUser.emplace(resultsPerUser.end(), result.Token, SavedGameResults());
    userResults->second.push_back(result);
  }
  return resultsPerUser;
}

void SavedGamesProvider::AppToPending(const SavedGameResults& results) {
  for (const auto& result : results) _pendingForResponse.insert(result.ResultId);
}

void SavedGamesProvider::RemoveFromPending(const SavedGameResults& results) {
  for (const auto& result : results) _pendingForResponse.erase(result.ResultId);
}

void SavedGamesProvider::RemoveFromCache(const SavedGameResults& results) {
  const auto isDelivered = [&](const TournamentsSavedGameResult& saved) {
    return std::ranges::count(results, saved.ResultId, &TournamentsSavedGameResult::ResultId) > 0;
  };
  if (std::erase_if(_results, isDelivered) > 0) Save();
}

}  // namespace tournaments

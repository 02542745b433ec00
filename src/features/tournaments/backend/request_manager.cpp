#include "features/tournaments/backend/request_manager.h"

#include <algorithm>

#include "base/runtime.h"
#include "features/tournaments/wire/constants.h"
#include "features/tournaments/wire/response_rules.h"

namespace tournaments {

namespace {

int GetUtcOffsetHours() {
  const base::Clock& clock = *base::Runtime::Current().clock;
  return std::clamp(static_cast<int>(clock.OffsetAtUtc(clock.UtcNow()).TotalSeconds() / 3600), -12, 12);
}

// Returns true if the response really comes from the tournament server. A public Wi-Fi network may return its
// log-in page instead, which contains neither the server's time nor a valid response.
bool IsFromServer(const content::WebRequestResponse& response) {
  return !response.GetHeader(Constants::TimeHeader).empty() ||
         !response.GetHeader(Constants::TimestampTimeHeader).empty() ||
         ParseBackendResponse(response.GetText()).has_value();
}

std::int64_t SendRequestWithResults(ServerEndpoints& server, SavedGamesProvider& games,
                                    const HeadersInfo& headers, core::Json::Object body,
                                    const SavedGameResults& results, ServerEndpoints::Callback onResponse) {
  core::Json::List gameList;
  for (const auto& result : results) gameList.push_back(core::ToJsonValue(result.Result.GameInfo));
  if (!gameList.empty()) body.emplace_back("games", std::move(gameList));

  games.AppToPending(results);
  const auto onDone = [&games, results, onResponse](const content::WebRequestResponse& response) {
    games.RemoveFromPending(results);
    // Delete the results that the server has received, even if the rest of the response is invalid.
    const bool areResultsReceived = response.Success && IsFromServer(response);
    if (areResultsReceived) games.RemoveFromCache(results);
    if (onResponse) onResponse(response);
  };
  return server.Request(headers, body, onDone);
}

}  // namespace

void SendGamesRequestToServer(ServerEndpoints& server, SavedGamesProvider& games, const std::string& token,
                              const SavedGameResults& results) {
  const HeadersInfo headers{.authToken = token, .reason = RequestReason::game};
  const core::Json::Object emptyBody;
  const ServerEndpoints::Callback noCallback;
  SendRequestWithResults(server, games, headers, emptyBody, results, noCallback);
}

SavedGameResults TournamentsRequestManager::GetResultsToSend() const {
  for (auto& [token, userResults] : _services.Games.GetGameResultsToSendPerUser())
    if (token == _user.token) return std::move(userResults);
  return {};
}

bool TournamentsRequestManager::HasStoredTournamentEnded() const {
  const auto& storedResponse = _services.Data.SingleResponse();
  if (!storedResponse || !storedResponse->tournament) return false;
  const std::optional<TournamentInfoResponse>& info = storedResponse->tournament->info;
  return info && info->end_time <= _services.Clock.ServerTimeStamp();
}

LastRequestData TournamentsRequestManager::CollectPlayerData() const {
  LastRequestData playerData = _services.Data.LastRequest().value_or(LastRequestData{});
  if (!_user.name.empty()) playerData.username = _user.name;
  playerData.timezone = GetUtcOffsetHours();
  if (const int group = _services.AppStateSender.ScoreGroup(); group > 0) playerData.score_group = group;
  // Every response contains a state, which the next request must send back. Without it, the server treats the
  // player as new, and would never send the result of the tournament that has just ended.
  constexpr const char* StateWasLost = "lost";
  const bool wouldMissResult = playerData.serverState.empty() && HasStoredTournamentEnded();
  if (wouldMissResult) playerData.serverState = StateWasLost;
  return playerData;
}

core::Json::Object TournamentsRequestManager::GetChangedPlayerData(const LastRequestData& playerData) const {
  const auto& lastRequest = _services.Data.LastRequest();
  const LastRequestData knownData = lastRequest.value_or(LastRequestData{});
  core::Json::Object body;
  if (playerData.username != knownData.username) body.emplace_back("username", playerData.username);
  if (!lastRequest || playerData.timezone != knownData.timezone)
    body.emplace_back("timezone", playerData.timezone);
  if (playerData.score_group != knownData.score_group)
    body.emplace_back("score_group", playerData.score_group);
  return body;
}

void TournamentsRequestManager::SendRequestToServer(RequestReason reason,
                                                    const std::string& tournamentIdToMigrate) {
  if (HasActiveRequest()) return;
  const bool hasNothingToMigrate = reason == RequestReason::upgrade && tournamentIdToMigrate.empty();
  if (hasNothingToMigrate) reason = RequestReason::session;
  const bool hasResultsWaitingForTime = _services.Games.HasResultsWithoutServerTime(_user.token);

  const SavedGameResults results = GetResultsToSend();
  const LastRequestData playerData = CollectPlayerData();
  const HeadersInfo headers{.authToken = _user.token,
                            .lastState = playerData.serverState,
                            .reason = reason,
                            .tournamentId = reason == RequestReason::upgrade ? tournamentIdToMigrate : "",
                            .lastErrorCode = _errorController.LastErrorCode(),
                            .lastErrorMessage = _errorController.LastErrorMessage()};
  const auto onResponse = [=, this](const content::WebRequestResponse& response) {
    _activeRequestId = 0;
    if (!response.Success) return OnFailure(response, reason);
    // The server's time has just arrived, so level results that were waiting for it can now be sent. Send
    // them instead of accepting this response, because it may end the tournament. Results that are sent after
    // that no longer count.
    const bool canSendWaitingResults = hasResultsWaitingForTime && _services.Clock.HasServerTimeStamp;
    if (canSendWaitingResults) return SendRequestToServer(reason, tournamentIdToMigrate);
    OnSuccess(response, playerData);
  };
  _activeRequestId = SendRequestWithResults(_services.Server, _services.Games, headers,
                                            GetChangedPlayerData(playerData), results, onResponse);
}

void TournamentsRequestManager::CancelActiveRequest() {
  if (!HasActiveRequest()) return;
  const std::int64_t requestId = std::exchange(_activeRequestId, 0);
  _services.Server.Abort(requestId);
}

void TournamentsRequestManager::OnFailure(const content::WebRequestResponse& response, RequestReason reason) {
  OnResponseFail.Invoke();
  // Only the regular polls (reason `empty`) count as retries. If any other request fails, the count starts
  // again.
  if (reason != RequestReason::empty) _errorController.ResetRetries();
  if (_errorController.RegisterFail(response.GetText(), response.Headers)) OnResponseRetry.Invoke();
}

void TournamentsRequestManager::OnSuccess(const content::WebRequestResponse& response,
                                          LastRequestData playerData) {
  _errorController.ResetRetries();
  constexpr int NoError = -1;
  _errorController.SetLastErrorData(NoError, {});
  const auto& storedResponse = _services.Data.SingleResponse();
  const auto acceptedResponse = BuildResponseData(response.GetText(), storedResponse);
  if (!acceptedResponse) {
    // Mark the stored response as old, so that the module requests a new one when it next uses it.
    _services.Data.MarkResponseOld();
    OnResponseFail.Invoke();
    return OnResponseRetry.Invoke();
  }
  playerData.serverState = response.GetHeader(Constants::StateHeader);
  _services.Data.SetLastRequest(std::move(playerData));
  OnResponseSuccess.Invoke(*acceptedResponse);
}

}  // namespace tournaments

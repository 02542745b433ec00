#include "features/tournaments/backend/request_manager.h"

#include <algorithm>

#include "base/runtime.h"
#include "features/tournaments/wire/constants.h"
#include "features/tournaments/wire/reply_rules.h"

namespace tournaments {

namespace {

int WholeHoursOfZone() {
  const base::Clock& clock = *base::Runtime::Current().clock;
  return std::clamp(static_cast<int>(clock.OffsetAtUtc(clock.UtcNow()).TotalSeconds() / 3600), -12, 12);
}

// A login page on the way answers with success, too; but it neither tells the server's time nor is a reply.
bool IsFromServer(const content::WebRequestResponse& response) {
  return !response.GetHeader(Constants::TimeHeader).empty() ||
         !response.GetHeader(Constants::TimestampTimeHeader).empty() ||
         ReadReply(response.GetText()).has_value();
}

std::int64_t SendWithResults(ServerEndpoints& server, SavedGamesProvider& games, const HeadersInfo& headers,
                             core::Json::Object body, const SavedGameResults& results,
                             ServerEndpoints::Callback then) {
  core::Json::List entries;
  for (const auto& each : results) entries.push_back(core::ToJsonValue(each.Result.GameInfo));
  if (!entries.empty()) body.emplace_back("games", std::move(entries));

  games.AppToPending(results);
  return server.Request(headers, body, [&games, results, then](const content::WebRequestResponse& response) {
    games.RemoveFromPending(results);
    // Also when the reply is refused: the server has counted them.
    if (response.Success && IsFromServer(response)) games.RemoveFromCache(results);
    if (then) then(response);
  });
}

}  // namespace

void SendGamesRequestToServer(ServerEndpoints& server, SavedGamesProvider& games, const std::string& token,
                              const SavedGameResults& results) {
  SendWithResults(server, games, {.authToken = token, .reason = RequestReason::game}, {}, results, {});
}

LastRequestData TournamentsRequestManager::WhatServerIsToKnow() const {
  LastRequestData told = _services.Data.LastRequest().value_or(LastRequestData{});
  if (!_user.name.empty()) told.username = _user.name;
  told.timezone = WholeHoursOfZone();
  if (const int group = _services.AppStateSender.ScoreGroup(); group > 0) told.score_group = group;
  // Without a state the server would take the player for a new one, and never tell the result that is due.
  const auto& stored = _services.Data.SingleResponse();
  const bool isResultDue = stored && stored->tournament && stored->tournament->info &&
                           stored->tournament->info->end_time <= _services.Clock.ServerTimeStamp();
  if (isResultDue && told.serverState.empty()) told.serverState = "lost";
  return told;
}

core::Json::Object TournamentsRequestManager::NewsIn(const LastRequestData& told) const {
  const auto& last = _services.Data.LastRequest();
  const LastRequestData known = last.value_or(LastRequestData{});
  core::Json::Object body;
  if (told.username != known.username) body.emplace_back("username", told.username);
  if (!last || told.timezone != known.timezone) body.emplace_back("timezone", told.timezone);
  if (told.score_group != known.score_group) body.emplace_back("score_group", told.score_group);
  return body;
}

void TournamentsRequestManager::SendRequestToServer(RequestReason reason,
                                                    const std::string& tournamentIdToMigrate) {
  if (HasActiveRequest()) return;
  if (reason == RequestReason::upgrade && tournamentIdToMigrate.empty()) reason = RequestReason::session;
  const bool lacksGames = _services.Games.AwaitsServerTime(_user.token);

  SavedGameResults results;
  for (auto& [token, list] : _services.Games.GetGameResultsToSendPerUser())
    if (token == _user.token) results = std::move(list);

  const LastRequestData told = WhatServerIsToKnow();
  const HeadersInfo headers{.authToken = _user.token,
                            .lastState = told.serverState,
                            .reason = reason,
                            .tournamentId = reason == RequestReason::upgrade ? tournamentIdToMigrate : "",
                            .lastErrorCode = _errors.LastErrorCode(),
                            .lastErrorMessage = _errors.LastErrorMessage()};
  const auto onAnswer = [=, this](const content::WebRequestResponse& response) {
    _activeRequestId = 0;
    if (!response.Success) return OnFailure(response, reason);
    // This reply may hold a tournament's result, after which its games count no more. So those that have got
    // the server's time by it go first, and the reply to them is taken instead.
    if (lacksGames && _services.Clock.HasServerTimeStamp)
      return SendRequestToServer(reason, tournamentIdToMigrate);
    OnSuccess(response, told);
  };
  _activeRequestId =
      SendWithResults(_services.Server, _services.Games, headers, NewsIn(told), results, onAnswer);
}

void TournamentsRequestManager::CancelActiveRequest() {
  if (HasActiveRequest()) _services.Server.Abort(std::exchange(_activeRequestId, 0));
}

void TournamentsRequestManager::OnFailure(const content::WebRequestResponse& response, RequestReason reason) {
  OnResponseFail.Invoke();
  // Only polls use up the retries.
  if (reason != RequestReason::empty) _errors.ResetRetries();
  if (_errors.RegisterFail(response.GetText(), response.Headers)) OnResponseRetry.Invoke();
}

void TournamentsRequestManager::OnSuccess(const content::WebRequestResponse& response, LastRequestData told) {
  _errors.ResetRetries();
  _errors.SetLastErrorData(-1, {});
  const auto reply = BuildResponseData(response.GetText(), _services.Data.SingleResponse());
  if (!reply) {
    _services.Data.MarkResponseOld();  // so that it is asked about when it is announced next
    OnResponseFail.Invoke();
    return OnResponseRetry.Invoke();
  }
  told.serverState = response.GetHeader(Constants::StateHeader);
  _services.Data.SetLastRequest(std::move(told));
  OnResponseSuccess.Invoke(*reply);
}

}  // namespace tournaments

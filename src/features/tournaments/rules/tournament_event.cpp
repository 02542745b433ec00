/*
 * Keeps one tournament up to date with server responses, the player's levels and the server's
 * clock. Responses for a running tournament go through UpdateWithResponse, and the final result
 * goes through UpdateWithResponse_Finished. Both store the info, report a completed calibration,
 * read the leaderboards and then raise OnTournamentUpdated. Points won between responses are
 * collected as a pending score until a new response replaces them. Flags in the stored progress
 * make sure that one-time events aren't repeated.
 */
#include "features/tournaments/rules/tournament_event.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "features/tournaments/rules/analytics.h"

namespace tournaments {

namespace {

using StoredProgress = TournamentsEventProgress;

// Adds in 64 bits so that the sum can't overflow, then limits it to the range of non-negative
// ints: 2147483647 + 1 stays 2147483647, and 5 + (−8) gives 0.
int AddScores(int score, int otherScore) {
  return static_cast<int>(
      std::clamp<std::int64_t>(std::int64_t{score} + otherScore, 0, std::numeric_limits<int>::max()));
}

// Returns empty texts if the player isn't calibrated or there are no leaderboards. Otherwise
// converts ranks to 1-based places, so rank 0 becomes "1".
TournamentsAnalytics::Results GetResults(const TournamentEvent& tournament) {
  if (!tournament.IsCalibrated() || !tournament.HasLeaderboards()) return {};
  const auto getPlace = [&](int boardIndex) {
    return std::to_string(tournament.GetPlayerRank(boardIndex) + 1);
  };
  TournamentsAnalytics::Results results{.positionSum = getPlace(TournamentEvent::TotalScoreBoard)};
  const auto& achievements = tournament.Achievements();
  // With a single leaderboard, the first achievement provides the medal whatever its type is, and
  // the fields for the best score stay empty.
  if (tournament.LeaderboardCount() == 1) {
    if (!achievements.empty()) results.medalSum = base::NameOf(achievements.front().medal);
    return results;
  }
  results.positionBest = getPlace(TournamentEvent::BestScoreBoard);
  for (const AchievementInfo& achievement : achievements) {
    const bool isForTotalScore = achievement.type == LeaderboardType::total_score;
    (isForTotalScore ? results.medalSum : results.medalBest) = base::NameOf(achievement.medal);
  }
  return results;
}

}  // namespace

AchievementInfo AchievementInfo::Create(const AchievementResponse& response) {
  const auto claimTime = core::ServerTime::FromUnix(ClampToCalendar(response.claimed_at));
  return {.claimed_date = core::ToLocal(claimTime).ToDateTime(),
          .medal = ParseTrophyType(response.medal),
          .type = ParseLeaderboardType(response.type),
          .award_id = response.award,
          .id = response.trophy};
}

// The response must contain a finished or running tournament, because its uuid becomes the id.
// `Data` is created from `Id`, so `Id` must be declared before it.
TournamentEvent::TournamentEvent(const BackendSingleResponse& response, const Services& services)
    : Id(response.FinishedOrRunningTournament().value().uuid),
      Data(Id, services.Progress),
      _services(services),
      _hasMaxScoreLeaderboard(response.application && response.application->has_max_score) {
  StoreInfo(response.FinishedOrRunningTournament()->info);
  const std::int64_t now = _services.Clock.ServerTimeStamp();
  // A tournament that is already over isn't reported as new.
  if (now >= FinishDate()) return;
  const bool isFirstReport = Data.Set(&StoredProgress::NewTournamentEventSend, true);
  if (isFirstReport) TournamentsAnalytics::NewTournament(Name(), now < StartDate() ? "wait" : "active");
}

void TournamentEvent::OnDestroyed() {
  OnTournamentUpdated.UnsubscribeAll();
  Data.Delete();
}

// --- time

base::TimeSpan TournamentEvent::TimeLeft() const {
  // The result is never negative. The finish date is clamped first, so that an invalid date can't
  // make the multiplication below overflow.
  const std::int64_t seconds = ClampToCalendar(FinishDate()) - _services.Clock.ServerTimeStamp();
  return {std::max<std::int64_t>(seconds, 0) * base::TimeSpan::PerSecond};
}

// For example, with start 100 and finish 200, the result is 101 at time 100, 201 at time 150, and
// empty from time 200 on.
std::optional<core::ServerTime> TournamentEvent::NextStateChange() const {
  const std::int64_t now = _services.Clock.ServerTimeStamp();
  const std::int64_t startTime = ClampToCalendar(StartDate()), endTime = ClampToCalendar(FinishDate());
  if (now >= endTime) return {};
  // Add a second, because a tournament is still pending at exactly its start time.
  const bool hasStarted = startTime < now;
  return core::ServerTime::FromUnix((hasStarted ? endTime : startTime) + 1);
}

// With start 100 and finish 200, the tournament is Pending up to and including 100, Active from
// 101 to 199, and Finished from 200. A received final result overrides the clock.
void TournamentEvent::UpdateState() {
  const std::int64_t now = _services.Clock.ServerTimeStamp();
  _state = StartDate() < now ? TournamentState::Active : TournamentState::Pending;
  if (_isFinished || FinishDate() <= now) _state = TournamentState::Finished;
}

// Notifies the listeners even if the state is still the same.
void TournamentEvent::CalculateState() {
  UpdateState();
  OnTournamentUpdated.Invoke();
}

// While the state is locked, this neither changes it nor notifies anyone. Server responses don't
// check the lock.
void TournamentEvent::TryCalculateState() {
  if (!_isStateLocked) CalculateState();
}

// --- server responses

void TournamentEvent::UpdateWithResponse(const TournamentResponse& response, bool isUpdatedFromServer) {
  // After a stored response, the tournament still waits for a new one from the server.
  _isWaitingForUpdate = !isUpdatedFromServer;
  StoreInfo(response.info);
  _calibrationGamesLeft = response.games_left;
  if (!IsCalibrated()) {
    // Keeps the first number of games as the length of the calibration. If responses report 5 and
    // then 3 games left, 5 is kept and later sent in the calibration event.
    if (Data.Progress().InitialGamesToCalibrate == 0)
      Data.Set(&StoredProgress::InitialGamesToCalibrate, response.games_left);
    // Request a popup that will be shown after the calibration (the levels that the player must win to appear
    // on a leaderboard). The first response doesn't request it, because `_state` isn't Active yet.
    Data.SetCalibrationPopupNeeded(_state == TournamentState::Active);
  }
  ReportCalibration(response);
  RetrieveLeaderBoards(response, isUpdatedFromServer);
  // The state changes only here, so the calibration check above still sees the state from before
  // this response.
  CalculateState();
  _services.Stats.ProceedTournamentUpdated(*this);
}

void TournamentEvent::UpdateWithResponse_Finished(const TournamentResponse& response) {
  _isWaitingForUpdate = false;
  // Makes each later UpdateState return Finished too, even if the finish date hasn't been reached
  // on the clock.
  _isFinished = true;
  StoreInfo(response.info);
  _calibrationGamesLeft = response.games_left;
  ReportCalibration(response);
  constexpr bool isUpdatedFromServer = true;
  RetrieveLeaderBoards(response, isUpdatedFromServer);
  RetrieveAchievements(response);
  _state = TournamentState::Finished;
  // Must follow the reading of leaderboards and achievements, because it reports the final places
  // and medals.
  FinishTournament();
  OnTournamentUpdated.Invoke();
}

void TournamentEvent::StoreInfo(const std::optional<TournamentInfoResponse>& info) {
  if (!info) return;
  // If the new info has no trophies, keep the known ones. They must be copied before `_info` is
  // overwritten.
  auto trophies = info->trophies ? info->trophies : _info.trophies;
  _info = *info;
  _info.trophies = std::move(trophies);
}

void TournamentEvent::ReportCalibration(const TournamentResponse& response) {
  if (!IsCalibrated()) return;
  const bool isFirstReport = Data.Set(&StoredProgress::CalibrationEventSend, true);
  if (isFirstReport)
    TournamentsAnalytics::TournamentCalibrationFinish(Name(), Data.Progress().InitialGamesToCalibrate,
                                                      response.score_group, response.timezone);
}

// If the response has no scores or no row for the player, the old leaderboards and scores stay as
// they are. So whenever the leaderboards are replaced, the player is on each of them.
void TournamentEvent::RetrieveLeaderBoards(const TournamentResponse& response, bool isUpdatedFromServer) {
  if (!response.scores) return;
  constexpr auto IsPlayer = &TournamentLeaderboardResponse::p;
  const auto player = std::ranges::find_if(*response.scores, IsPlayer);
  if (player == response.scores->end()) return;
  // Only reset the pending score after a new response. A stored response doesn't include levels that were won
  // after it arrived.
  if (isUpdatedFromServer) Data.Set(&StoredProgress::PendingScore, 0);
  _totalScore = player->ts;

  // The order must match the board indexes: the total score comes first, then the best score if
  // the tournament has that leaderboard.
  _leaderboards = {LeaderboardData::Create(LeaderboardType::total_score, *response.scores)};
  if (_hasMaxScoreLeaderboard)
    _leaderboards.push_back(LeaderboardData::Create(LeaderboardType::max_score, *response.scores));

  UpdatePlayerEntries();
}

// A positive RankDelta means that the player moved up: from rank 5 to rank 3 gives 2. On the first
// call there is no previous rank, so the delta is 0. The new entries are collected separately,
// because the old ones are still needed for the comparison.
void TournamentEvent::UpdatePlayerEntries() {
  std::vector<PlayerEntry> newEntries;
  for (int boardIndex = 0; boardIndex < LeaderboardCount(); ++boardIndex) {
    const int newRank = _leaderboards[boardIndex].PlayerRank();
    const int previousRank = _playerEntries.empty() ? newRank : GetPlayerRank(boardIndex);
    newEntries.push_back({.Rank = newRank,
                          .Score = _leaderboards[boardIndex].data[newRank].Score,
                          .RankDelta = previousRank - newRank});
  }
  _playerEntries = std::move(newEntries);
}

void TournamentEvent::RetrieveAchievements(const TournamentResponse& response) {
  // A response without achievements doesn't remove those received earlier.
  if (!response.achievements || response.achievements->empty()) return;
  _achievements.clear();
  for (const AchievementResponse& achievement : *response.achievements)
    _achievements.push_back(AchievementInfo::Create(achievement));
  // Groups the achievements by leaderboard type. Within a type, the server's order is kept.
  std::ranges::stable_sort(_achievements, {}, &AchievementInfo::type);
}

void TournamentEvent::FinishTournament() {
  // If the result arrives again, the data is updated but nothing is reported a second time.
  const bool isFirstTime = Data.Set(&StoredProgress::FinishEventSend, true);
  if (!isFirstTime) return;
  _services.Stats.ProceedTournamentFinished(*this);
  TournamentsAnalytics::TournamentFinish(Name(), GetResults(*this));
}

// --- the player

int TournamentEvent::LocalTotalScore() const {
  // If the server reported 300 points and the player has won 50 since then, this returns 350.
  return AddScores(_totalScore, Data.Progress().PendingScore);
}

void TournamentEvent::AddPendingScore(int score) {
  if (_state != TournamentState::Active) return;
  // Even during the calibration, a level makes the tournament wait for an update, although its
  // points aren't added to the pending score.
  _isWaitingForUpdate = true;
  if (IsCalibrated()) Data.Set(&StoredProgress::PendingScore, AddScores(Data.Progress().PendingScore, score));
}

TournamentEvent::PlayerEntry TournamentEvent::GetPlayerEntry(int boardIndex) const {
  // An unknown board, or any board before the first leaderboards arrive, gives a default entry.
  const bool hasEntry = boardIndex >= 0 && boardIndex < std::ssize(_playerEntries);
  return hasEntry ? _playerEntries[boardIndex] : PlayerEntry{};
}

std::vector<Trophy> TournamentEvent::AvailableTrophies(LeaderboardType type) const {
  std::vector<Trophy> trophies;
  if (!_info.trophies) return trophies;
  for (const TournamentTrophyResponse& trophy : *_info.trophies)
    if (ParseLeaderboardType(trophy.type) == type)
      trophies.push_back({ParseTrophyType(trophy.medal), trophy.max_place});
  // The hardest trophy comes first: limits of 10, 1 and 3 places become 1, 3 and 10.
  std::ranges::stable_sort(trophies, {}, &Trophy::MaxPlace);
  return trophies;
}

// Remembers the rank and score that the player has now seen. LeaderboardProgressDiffers compares
// later ranks with them.
void TournamentEvent::OnLeaderboardVisited(int boardIndex) {
  if (HasLeaderboards())
    Data.ModifySeenData(boardIndex, GetPlayerRank(boardIndex), GetPlayerScore(boardIndex));
}

// Returns false until the player has visited a leaderboard. For example, with seen ranks 4 and 2
// and current ranks 4 and 1, board 0 gives false and board 1 gives true. An index out of range,
// such as −1, checks all boards and also gives true.
bool TournamentEvent::LeaderboardProgressDiffers(int boardIndex) const {
  const auto& seenRanks = Data.Progress().SeenPlayerRanks;
  if (!Data.Progress().VisitedLeaderboards || seenRanks.empty() || !HasLeaderboards()) return false;
  // The ranks can't be compared one by one if the number of leaderboards has changed, so this
  // counts as a difference.
  if (std::ssize(seenRanks) != LeaderboardCount()) return true;
  const auto hasRankChanged = [&](int index) {
    // A negative seen rank is no basis for a comparison, so it doesn't count as a change.
    return seenRanks[index] >= 0 && seenRanks[index] != GetPlayerRank(index);
  };
  const bool checksAllBoards = boardIndex < 0 || boardIndex >= LeaderboardCount();
  if (!checksAllBoards) return hasRankChanged(boardIndex);
  return std::ranges::any_of(std::views::iota(0, LeaderboardCount()), hasRankChanged);
}

// Returns true only the first time, when the stored flag is set. Later calls send no event.
bool TournamentEvent::OnBannerShown() {
  if (!Data.SetCustomValue(TournamentEventData::BannerShowed)) return false;
  TournamentsAnalytics::ShowBannerFirst(Name());
  return true;
}

}  // namespace tournaments

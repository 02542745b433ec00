#include "features/tournaments/rules/tournament_event.h"

#include <algorithm>
#include <limits>

#include "features/tournaments/rules/analytics.h"

namespace tournaments {

namespace {

using Stored = TournamentsEventProgress;

int SumOfScores(int a, int b) {
  return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{a} + b, 0, std::numeric_limits<int>::max()));
}

}  // namespace

AchievementInfo AchievementInfo::Create(const AchievementResponse& response) {
  return {core::ToLocal(core::ServerTime::FromUnix(WithinCalendar(response.claimed_at))).ToDateTime(),
          ParseTrophyType(response.medal), ParseLeaderboardType(response.type), response.award,
          response.trophy};
}

TournamentEvent::TournamentEvent(const BackendSingleResponse& reply, const Services& services)
    : Id(reply.Actual().value().uuid),
      Data(Id, services.Progress),
      _services(services),
      _hasMaxScoreLeaderboard(reply.application && reply.application->has_max_score) {
  RetrieveInfo(reply.Actual()->info);
  const std::int64_t now = _services.Clock.ServerTimeStamp();
  if (now < FinishDate() && Data.Set(&Stored::NewTournamentEventSend, true))
    TournamentsAnalytics::NewTournament(Name(), now < StartDate() ? "wait" : "active");
}

void TournamentEvent::OnDestroyed() {
  OnTournamentUpdated.UnsubscribeAll();
  Data.Delete();
}

// --- time

base::TimeSpan TournamentEvent::TimeLeft() const {
  const std::int64_t seconds = WithinCalendar(FinishDate()) - _services.Clock.ServerTimeStamp();
  return {std::max<std::int64_t>(seconds, 0) * base::TimeSpan::PerSecond};
}

void TournamentEvent::UpdateState() {
  using enum TournamentState;
  const std::int64_t now = _services.Clock.ServerTimeStamp();
  _state = _isFinished || FinishDate() <= now ? Finished : StartDate() >= now ? Pending : Active;
}

void TournamentEvent::CalculateState() {
  UpdateState();
  OnTournamentUpdated.Invoke();
}

void TournamentEvent::TryCalculateState() {
  if (!_isStateLocked) CalculateState();
}

// --- server responses

void TournamentEvent::UpdateWithResponse(const TournamentResponse& record, bool isUpdatedFromServer) {
  _isWaitingForUpdate = !isUpdatedFromServer;
  RetrieveInfo(record.info);
  _calibrationGamesLeft = record.games_left;
  if (!IsCalibrated()) {
    if (Data.Progress().InitialGamesToCalibrate == 0)
      Data.Set(&Stored::InitialGamesToCalibrate, record.games_left);
    // Use the state from before this response, which isn't Active yet when the first response arrives. So the
    // first response never requests the popup that congratulates the player on finishing the calibration.
    Data.SetNeedShowCalibration(_state == TournamentState::Active);
  }
  ReportCalibration(record);
  RetrieveLeaderBoards(record, isUpdatedFromServer);
  CalculateState();
  _services.Stats.ProceedTournamentUpdated(*this);
}

void TournamentEvent::UpdateWithResponse_Finished(const TournamentResponse& record) {
  _isWaitingForUpdate = false;
  _isFinished = true;
  RetrieveInfo(record.info);
  _calibrationGamesLeft = record.games_left;
  ReportCalibration(record);
  RetrieveLeaderBoards(record, true);
  RetrieveAchievements(record);
  _state = TournamentState::Finished;
  FinishTournament();
  OnTournamentUpdated.Invoke();
}

void TournamentEvent::RetrieveInfo(const std::optional<TournamentInfoResponse>& info) {
  if (!info) return;
  auto trophies = info->trophies ? info->trophies : _info.trophies;
  _info = *info;
  _info.trophies = std::move(trophies);
}

void TournamentEvent::ReportCalibration(const TournamentResponse& record) {
  if (IsCalibrated() && Data.Set(&Stored::CalibrationEventSend, true))
    TournamentsAnalytics::TournamentCalibrationFinish(Name(), Data.Progress().InitialGamesToCalibrate,
                                                      record.score_group, record.timezone);
}

void TournamentEvent::RetrieveLeaderBoards(const TournamentResponse& record, bool isUpdatedFromServer) {
  if (!record.scores) return;
  const auto player = std::ranges::find_if(*record.scores, &TournamentLeaderboardResponse::p);
  if (player == record.scores->end()) return;
  // Only reset the pending score after a new response. A stored response doesn't include levels that were won
  // after it arrived.
  if (isUpdatedFromServer) Data.Set(&Stored::PendingScore, 0);
  _totalScore = player->ts;

  _leaderboards = {LeaderboardData::Create(LeaderboardType::total_score, *record.scores)};
  if (_hasMaxScoreLeaderboard)
    _leaderboards.push_back(LeaderboardData::Create(LeaderboardType::max_score, *record.scores));

  std::vector<PlayerEntry> entries;
  for (int board = 0; board < BoardsCount(); ++board) {
    const int rank = _leaderboards[board].PlayerRank();
    entries.push_back(
        {rank, _leaderboards[board].data[rank].Score, _playerData.empty() ? 0 : GetPlayerRank(board) - rank});
  }
  _playerData = std::move(entries);
}

void TournamentEvent::RetrieveAchievements(const TournamentResponse& record) {
  if (!record.achievements || record.achievements->empty()) return;
  _achievements.clear();
  for (const AchievementResponse& each : *record.achievements)
    _achievements.push_back(AchievementInfo::Create(each));
  std::ranges::stable_sort(_achievements, {}, &AchievementInfo::type);
}

void TournamentEvent::FinishTournament() {
  if (!Data.Set(&Stored::FinishEventSend, true)) return;
  _services.Stats.ProceedTournamentFinished(*this);
  if (!IsCalibrated() || !HasLeaderboards())
    return TournamentsAnalytics::TournamentFinish(Name(), "", "", "", "");

  const auto place = [this](int board) { return std::to_string(GetPlayerRank(board) + 1); };
  if (BoardsCount() == 1)
    return TournamentsAnalytics::TournamentFinish(
        Name(), HasAchievements() ? base::NameOf(_achievements.front().medal) : "", place(0), "", "");

  std::string_view medalSum, medalBest;
  for (const AchievementInfo& each : _achievements)
    (each.type == LeaderboardType::total_score ? medalSum : medalBest) = base::NameOf(each.medal);
  TournamentsAnalytics::TournamentFinish(Name(), medalSum, place(0), medalBest, place(1));
}

// --- the player

int TournamentEvent::LocalTotalScore() const {
  return SumOfScores(_totalScore, Data.Progress().PendingScore);
}

void TournamentEvent::AddPendingScore(int score) {
  if (_state != TournamentState::Active) return;
  _isWaitingForUpdate = true;
  if (IsCalibrated()) Data.Set(&Stored::PendingScore, SumOfScores(Data.Progress().PendingScore, score));
}

TournamentEvent::PlayerEntry TournamentEvent::PlayerOn(int board) const {
  return board >= 0 && board < std::ssize(_playerData) ? _playerData[board] : PlayerEntry{};
}

std::vector<Trophy> TournamentEvent::AvailableTrophies(LeaderboardType type) const {
  std::vector<Trophy> trophies;
  if (!_info.trophies) return trophies;
  for (const TournamentTrophyResponse& each : *_info.trophies)
    if (ParseLeaderboardType(each.type) == type)
      trophies.push_back({ParseTrophyType(each.medal), each.max_place});
  std::ranges::stable_sort(trophies, {}, &Trophy::MaxPlace);
  return trophies;
}

void TournamentEvent::OnLeaderboardVisited(int board) {
  if (HasLeaderboards()) Data.ModifySeenData(board, GetPlayerRank(board), GetPlayerScore(board));
}

bool TournamentEvent::LeaderboardProgressDiffers(int board) const {
  const auto& seen = Data.Progress().SeenPlayerRanks;
  if (!Data.Progress().VisitedLeaderboards || seen.empty() || !HasLeaderboards()) return false;
  if (std::ssize(seen) != BoardsCount()) return true;
  const bool asksForAll = board < 0 || board >= BoardsCount();
  for (int each = 0; each < BoardsCount(); ++each)
    if ((asksForAll || each == board) && seen[each] >= 0 && seen[each] != GetPlayerRank(each)) return true;
  return false;
}

bool TournamentEvent::OnBannerShown() {
  if (!Data.SetCustomValue(TournamentEventData::BannerShowed)) return false;
  TournamentsAnalytics::ShowBannerFirst(Name());
  return true;
}

}  // namespace tournaments

// The player's current tournament, built from the server's responses. "Rank" means a 0-based place on a
// leaderboard, or −1 if the player has none.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/date_time.h"
#include "base/signal.h"
#include "features/tournaments/rules/leaderboard.h"
#include "features/tournaments/rules/stats_events_controller.h"
#include "features/tournaments/rules/time_stamp_controller.h"
#include "features/tournaments/rules/tournament_event_data.h"

namespace tournaments {

enum class TournamentState { Pending = 0, Active = 1, Finished = 2 };

struct Trophy {
  TrophyType Type = TrophyType::None;
  int MaxPlace = 0;  // the last place that wins this trophy, 1-based
};

// A trophy that the player has won.
struct AchievementInfo {
  static AchievementInfo Create(const AchievementResponse& response);

  base::DateTime claimed_date;  // local time
  TrophyType medal = TrophyType::None;
  LeaderboardType type = LeaderboardType::None;
  std::string award_id;
  std::string id;
};

class TournamentEvent {
 public:
  struct Services {
    const TimeStampController& Clock;
    ITournamentsProgressCollection& Progress;
    TournamentsStatsEventsController& Stats;
  };
  // Takes only the general data from the response, such as the id, the name and the times. Call
  // UpdateWithResponse or UpdateWithResponse_Finished afterwards to apply the rest.
  TournamentEvent(const BackendSingleResponse& response, const Services& services);

  const std::string Id;
  const std::string& Name() const { return _info.name; }
  const TournamentInfoResponse& Info() const { return _info; }
  std::int64_t StartDate() const { return _info.start_time; }
  std::int64_t FinishDate() const { return _info.end_time; }
  bool Silent() const { return _info.is_silent; }  // runs without a banner, windows and popups
  base::TimeSpan TimeLeft() const;                 // never negative

  // --- server responses
  void UpdateWithResponse(const TournamentResponse& response, bool isUpdatedFromServer);
  void UpdateWithResponse_Finished(const TournamentResponse& response);
  base::Signal<> OnTournamentUpdated;

  // --- state
  // Active between the tournament's start and end times, according to the server's clock. The state is
  // stored, so that it only changes when OnTournamentUpdated is raised.
  TournamentState State() const { return _state; }
  bool IsFinished() const { return _isFinished; }  // the result has arrived
  // Returns when the state will change next, or std::nullopt if the tournament is over.
  std::optional<core::ServerTime> NextStateChange() const;
  void TryCalculateState();  // does nothing while the state is locked
  void LockState(bool isLocked) { _isStateLocked = isLocked; }

  // --- the player
  int CalibrationGamesLeft() const { return _calibrationGamesLeft; }
  bool IsCalibrated() const { return _calibrationGamesLeft == 0; }
  int TotalScore() const { return _totalScore; }
  int LocalTotalScore() const;  // includes levels that the server hasn't counted yet
  bool HasPoints() const { return _totalScore > 0; }
  bool WaitingForUpdate() const { return _isWaitingForUpdate; }
  void AddPendingScore(int score);

  // --- leaderboards

  static constexpr int TotalScoreBoard = 0;
  static constexpr int BestScoreBoard = 1;  // the best score of a single level; not in all tournaments
  const std::vector<LeaderboardData>& Leaderboards() const { return _leaderboards; }
  bool HasLeaderboards() const { return !_leaderboards.empty(); }
  int LeaderboardCount() const { return static_cast<int>(_leaderboards.size()); }
  int GetPlayerRank(int boardIndex) const { return GetPlayerEntry(boardIndex).Rank; }
  int GetPlayerScore(int boardIndex) const { return GetPlayerEntry(boardIndex).Score; }
  // Returns how many places the player moved up with the latest response. Negative if the player moved down.
  int GetRankDelta(int boardIndex) const { return GetPlayerEntry(boardIndex).RankDelta; }
  std::vector<Trophy> AvailableTrophies(LeaderboardType type) const;  // best trophy first
  const std::vector<AchievementInfo>& Achievements() const { return _achievements; }
  bool HasAchievements() const { return !_achievements.empty(); }

  // --- what the player has seen
  void OnLeaderboardVisited(int boardIndex);
  static constexpr int AllBoards = -1;
  // Returns true if the player's place has changed since the player last looked at this leaderboard. If
  // `boardIndex` is AllBoards or invalid, checks all leaderboards.
  bool LeaderboardProgressDiffers(int boardIndex) const;
  bool NeedShowBannerBadge() const { return LeaderboardProgressDiffers(AllBoards); }
  bool OnBannerShown();  // returns true the first time

  void OnDestroyed();  // deletes the saved progress and removes all subscribers of OnTournamentUpdated

  TournamentEventData Data;

  // --- the popup with the result
  bool ForceShowFinishPopUp = false;  // the player has asked to see the result
  bool SkipTournamentUpdate = false;  // true while the popup is open; responses are then ignored

  // --- Currently unused outside this class
  void CalculateState();  // like TryCalculateState, but ignores the lock
  void UpdateState();     // doesn't raise OnTournamentUpdated
  void SetState(TournamentState state) { _state = state; }

 private:
  struct PlayerEntry {
    int Rank = -1, Score = -1, RankDelta = -1;
  };

  PlayerEntry GetPlayerEntry(int boardIndex) const;
  void StoreInfo(const std::optional<TournamentInfoResponse>& info);
  void RetrieveLeaderBoards(const TournamentResponse& response, bool isUpdatedFromServer);
  void UpdatePlayerEntries();
  void RetrieveAchievements(const TournamentResponse& response);
  void ReportCalibration(const TournamentResponse& response);
  void FinishTournament();

  Services _services;
  TournamentInfoResponse _info;
  const bool _hasMaxScoreLeaderboard;
  TournamentState _state = TournamentState::Pending;
  bool _isStateLocked = false;
  bool _isFinished = false;
  bool _isWaitingForUpdate = false;
  int _calibrationGamesLeft = 0;
  int _totalScore = 0;
  std::vector<LeaderboardData> _leaderboards;
  std::vector<PlayerEntry> _playerEntries;
  std::vector<AchievementInfo> _achievements;
};

// Shared, because a window can still be open when its tournament is removed.
using SharedTournament = std::shared_ptr<TournamentEvent>;

}  // namespace tournaments

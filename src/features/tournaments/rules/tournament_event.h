// The tournament that the player is in, as the replies so far describe it. Ranks count from 0; −1 is none.
// What a reply leaves out stays as it was.
#pragma once

#include <map>
#include <memory>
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
  int MaxPlace = 0;  // from 1
};

// A trophy that was won.
struct AchievementInfo {
  static AchievementInfo Create(const AchievementResponse& response);

  base::DateTime claimed_date;  // local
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
  // Takes who it is from the reply's actual tournament, and is Pending until that is applied.
  TournamentEvent(const BackendSingleResponse& reply, const Services& services);

  const std::string Id;
  const std::string& Name() const { return _info.name; }
  const TournamentInfoResponse& Info() const { return _info; }
  std::int64_t StartDate() const { return _info.start_time; }
  std::int64_t FinishDate() const { return _info.end_time; }
  bool Silent() const { return _info.is_silent; }  // runs without banner, screens and popups
  base::TimeSpan TimeLeft() const;                 // never below 0

  // --- replies
  void UpdateWithResponse(const TournamentResponse& record, bool isUpdatedFromServer);
  void UpdateWithResponse_Finished(const TournamentResponse& record);
  base::Signal<> OnTournamentUpdated;

  // --- its state, by the server's clock: Active strictly between its first and its last second
  TournamentState State() const { return _state; }
  bool IsFinished() const { return _isFinished; }  // the result has come
  void UpdateState();                              // tells nobody
  void CalculateState();
  void TryCalculateState();  // unless it is locked
  void LockState(bool isLocked) { _isStateLocked = isLocked; }
  void SetState(TournamentState state) { _state = state; }

  // --- the player
  int CalibrationGamesLeft() const { return _calibrationGamesLeft; }
  bool IsCalibrated() const { return _calibrationGamesLeft == 0; }
  int TotalScore() const { return _totalScore; }
  int LocalTotalScore() const;  // with the games that the server has not counted yet
  bool HasPoints() const { return _totalScore > 0; }
  bool WaitingForUpdate() const { return _isWaitingForUpdate; }
  void AddPendingScore(int score);

  // --- boards: that of the total first
  const std::vector<LeaderboardData>& Leaderboards() const { return _leaderboards; }
  bool HasLeaderboards() const { return !_leaderboards.empty(); }
  int BoardsCount() const { return static_cast<int>(_leaderboards.size()); }
  int GetPlayerRank(int board) const { return PlayerOn(board).Rank; }
  int GetPlayerScore(int board) const { return PlayerOn(board).Score; }
  int GetRankDelta(int board) const { return PlayerOn(board).RankDelta; }  // places gained by the last reply
  std::vector<Trophy> AvailableTrophies(LeaderboardType type) const;       // the best first
  const std::vector<AchievementInfo>& Achievements() const { return _achievements; }
  bool HasAchievements() const { return !_achievements.empty(); }

  // --- what the player has seen
  void OnLeaderboardVisited(int board);
  bool LeaderboardProgressDiffers(int board) const;  // on any, for what is no board
  bool NeedShowBannerBadge() const { return LeaderboardProgressDiffers(-1); }
  bool OnBannerShown();  // whether that was the first time

  void OnDestroyed();  // deletes its progress

  TournamentEventData Data;
  bool ForceShowFinishPopUp = false;  // the player has asked for the result
  bool SkipTournamentUpdate = false;  // while the finish popup is open

 private:
  struct PlayerEntry {
    int Rank = -1, Score = -1, RankDelta = -1;
  };

  PlayerEntry PlayerOn(int board) const;
  void RetrieveInfo(const std::optional<TournamentInfoResponse>& info);
  void RetrieveLeaderBoards(const TournamentResponse& record, bool isUpdatedFromServer);
  void RetrieveAchievements(const TournamentResponse& record);
  void ReportCalibration(const TournamentResponse& record);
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
  std::vector<PlayerEntry> _playerData;
  std::vector<AchievementInfo> _achievements;
};

// Screens and popups keep theirs, also when it has ended below them.
using SharedTournament = std::shared_ptr<TournamentEvent>;

}  // namespace tournaments

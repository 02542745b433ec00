// The player's progress in one tournament. Every change is saved automatically.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "features/tournaments/rules/progress_collection.h"

namespace tournaments {

class TournamentEventData {
 public:
  // Keys of custom values that are used as flags: a flag is set if its key exists.
  static constexpr std::string_view BannerShowed = "BannerShowed";
  static constexpr std::string_view IsParticipant = "IsParticipant";
  static constexpr std::string_view RewardsApplied = "RewardsApplied";

  TournamentEventData(std::string id, ITournamentsProgressCollection& collection);

  const TournamentsEventProgress& Progress() const { return _progress; }
  // Returns true if the value has changed.
  template <class T>
  bool Set(T TournamentsEventProgress::*field, T value) {
    if (_progress.*field == value) return false;
    _progress.*field = value;
    OnProgressChanged();
    return true;
  }

  // SetCustomValue and GetCustomValue throw std::invalid_argument if the key is empty.
  bool SetCustomValue(std::string_view key, std::string value = {});  // returns true if the value has changed
  std::optional<std::string> GetCustomValue(std::string_view key) const;
  bool IsCustomValue(std::string_view key) const { return !key.empty() && GetCustomValue(key); }

  bool NeedShowCalibration() const;
  void SetCalibrationPopupNeeded(bool isNeeded);

  // SeenRank and SeenScore return −1 if the player hasn't seen the leaderboard yet.
  int SeenRank(int boardIndex) const;
  int SeenScore(int boardIndex) const;
  void MarkLeaderboardsVisited(int leaderboardCount);
  void ModifySeenData(int boardIndex, int rank, int score);  // ignores negative values

  // Deletes the stored data. Windows may continue to use this object, but changes are no longer stored.
  void Delete();

 private:
  void OnProgressChanged();

  std::string _id;
  ITournamentsProgressCollection* _progressCollection;
  TournamentsEventProgress _progress;
};

}  // namespace tournaments

// The progress record of one tournament, saved with every change.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "features/tournaments/rules/progress_collection.h"

namespace tournaments {

class TournamentEventData {
 public:
  // Flags that are set for good by being among the custom values.
  static constexpr std::string_view BannerShowed = "BannerShowed";
  static constexpr std::string_view IsParticipant = "IsParticipant";
  static constexpr std::string_view RewardsApplied = "RewardsApplied";

  TournamentEventData(std::string id, ITournamentsProgressCollection& collection);

  const TournamentsEventProgress& Progress() const { return _progress; }
  // Whether that was a change.
  template <class T>
  bool Set(T TournamentsEventProgress::*field, T value) {
    if (_progress.*field == value) return false;
    _progress.*field = value;
    OnProgressChanged();
    return true;
  }

  // An empty key is a programming error.
  bool SetCustomValue(std::string_view key, std::string value = {});  // whether that was a change
  std::optional<std::string> GetCustomValue(std::string_view key) const;
  bool IsCustomValue(std::string_view key) const { return !key.empty() && GetCustomValue(key); }

  bool NeedShowCalibration() const;
  void SetNeedShowCalibration(bool isNeeded);

  // −1 for a board that was not seen.
  int SeenRank(int board) const;
  int SeenScore(int board) const;
  void SetVisitedLeaderboards(int boardsCount);
  void ModifySeenData(int board, int rank, int score);  // a value below 0 leaves the seen one

  // Screens may still hold the tournament: what they change from now on is not stored.
  void Delete();

 private:
  void OnProgressChanged();

  std::string _id;
  ITournamentsProgressCollection* _collection;
  TournamentsEventProgress _progress;
};

}  // namespace tournaments

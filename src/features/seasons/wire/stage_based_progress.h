// The levels of a seasonal event, as they are listed in its level pack, and the player's progress in them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "features/seasons/wire/terms.h"

namespace seasons {

struct LiveOpsSequenceLevel {
  int S = 0;  // stage, from 0
  int D = 0;  // difficulty, 1 to 7
  std::string Id;
};
struct LiveOpsSequenceReward {
  static constexpr std::string_view Award = "award";
  std::string type;  // "award" or the name of a LiveOpsRewardType
  int level = 0;     // number of completed levels at which the player gets the reward
  int value = 0;
  friend bool operator==(const LiveOpsSequenceReward&, const LiveOpsSequenceReward&) = default;
};
struct LiveOpsSequence {
  std::vector<LiveOpsSequenceLevel> Levels;
  std::vector<LiveOpsSequenceReward> Rewards;
};

struct LiveOpsLevel {
  int Stage = 0;
  int Difficulty = 0;
  int LevelNum = 0;  // number within the whole event, from 1
  LiveOpsLevelState State = LiveOpsLevelState::Unlocked;
  float Progress = 0;
  std::string LevelId;
  std::optional<std::string> ProgressData;

  bool IsComplete() const { return State == LiveOpsLevelState::Complete; }
  friend bool operator==(const LiveOpsLevel&, const LiveOpsLevel&) = default;
};

struct LiveOpsStageBasedProgress {
  std::string Version;  // version of the level pack that contains these levels
  std::vector<LiveOpsLevel> Levels;
  std::vector<LiveOpsSequenceReward> Rewards;

  int GetStagesCount() const;
  int GetIncompleteCount() const;
  int GetIncompleteCount(int stage) const;
  const LiveOpsLevel* GetLevel(std::string_view levelId) const;
  std::vector<LiveOpsLevel> GetLevels(int stage) const;
  const LiveOpsLevel* GetFirstIncompleteLevel() const;
  const LiveOpsLevel* GetLastCompleteLevel() const;
  std::vector<int> GetLevelsWithAward() const;

  void ResetProgressForIncompleteLevels();
  void UnlockFirstIncompleteLevel();
  bool Merge(const LiveOpsStageBasedProgress& synced);
  friend bool operator==(const LiveOpsStageBasedProgress&, const LiveOpsStageBasedProgress&) = default;
};
// Maps and postcards store the same progress fields, but under different type names.
struct MapProgress : LiveOpsStageBasedProgress {
  static constexpr std::string_view TypeName = "Vardimont.LiveOps.MapProgress";
};
struct LiveOpsPostcardLevelsProgress : LiveOpsStageBasedProgress {
  static constexpr std::string_view TypeName = "Vardimont.LiveOps.LiveOpsPostcardLevelsProgress";
};

}  // namespace seasons

// The plan of a holiday: its levels in order, and what the win of each does to the scene. A level that
// changes the scene ends a stage, and gives that stage's gift.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace holiday {

using ItemIds = std::vector<std::string>;

enum class LevelsMode : std::uint8_t { Default = 0, AnyLevel = 1 };
// What ends a holiday that is won: its win popup, or only its time.
enum class FinishEventMode : std::uint8_t { Default = 0, ByTime = 1 };

struct LevelBalance {
  std::string LevelId;  // may be empty where any level counts
  std::uint32_t Difficulty = 0;
  ItemIds HideItemIds;
  ItemIds ShowItemIds;
  ItemIds FinalHideItemIds;  // without an animation

  bool HasReward() const { return !HideItemIds.empty() || !ShowItemIds.empty() || !FinalHideItemIds.empty(); }
};

// A stage; both ends belong to it.
struct RewardInfo {
  int Index = 0;
  int LevelIndexFrom = 0;
  int LevelIndexTo = 0;

  int Size() const { return LevelIndexTo - LevelIndexFrom + 1; }
  bool operator==(const RewardInfo&) const = default;
};

struct SegmentBalance {
  std::vector<LevelBalance> Levels;
  ItemIds ListedStartItemIds;

  // Not stored; see Prepare.
  std::vector<RewardInfo> RewardsInfo;
  ItemIds StartItemIds;  // the listed ones, and those that a level hides though none has shown them

  void Prepare();
  int LevelsCount() const { return static_cast<int>(Levels.size()); }
  const LevelBalance* LevelAt(int index) const;      // none outside the list
  int GetLevelIndexById(std::string_view id) const;  // or -1
  // The last one for a level beyond all stages; none only when there are no stages.
  const RewardInfo* GetRewardInfoByLevelIndex(int levelIndex) const;
  bool IsLast(const RewardInfo& stage) const { return stage.Index + 1 == std::ssize(RewardsInfo); }
};

struct EventBalance {
  std::vector<SegmentBalance> Segments;
  LevelsMode Mode = LevelsMode::Default;
  FinishEventMode FinishMode = FinishEventMode::Default;

  void Prepare();
};

// What is wrong, as it is reported: "segment_1_balance_2_level_id_null". Empty when nothing is.
std::string FaultsOf(const EventBalance& balance);
// The same for ids that are not among those of the scene's items and lightings.
std::string FaultsOf(const SegmentBalance& segment, std::span<const std::string> sceneIds);

}  // namespace holiday

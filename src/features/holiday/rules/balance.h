// A holiday event's balance: its levels, and how each win changes the scene. Each change ends a stage, for
// which the player receives a gift.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace holiday {

using ItemIds = std::vector<std::string>;

enum class LevelsMode : std::uint8_t { Default = 0, AnyLevel = 1 };
// Defines whether a won event ends with its win popup, or stays until it expires.
enum class FinishEventMode : std::uint8_t { Default = 0, ByTime = 1 };

struct LevelBalance {
  std::string LevelId;  // may be empty if any level counts
  std::uint32_t Difficulty = 0;
  ItemIds HideItemIds;
  ItemIds ShowItemIds;
  ItemIds FinalHideItemIds;  // these disappear without an animation

  bool HasReward() const { return !HideItemIds.empty() || !ShowItemIds.empty() || !FinalHideItemIds.empty(); }
};

// A stage: the levels that the player must win for the next gift. Both level indexes are inclusive.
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

  // The following fields aren't saved. CalculateUnsavedFields() calculates them.
  std::vector<RewardInfo> RewardsInfo;
  // The items that are visible at the start: ListedStartItemIds, and each item that a level hides although no
  // earlier level has shown it.
  ItemIds StartItemIds;

  void CalculateUnsavedFields();
  int LevelsCount() const { return static_cast<int>(Levels.size()); }
  const LevelBalance* FindLevel(int index) const;         // null if the index is invalid
  int GetLevelIndexById(std::string_view levelId) const;  // -1 if there is none
  // Returns the stage to which the level belongs. For levels after all stages, returns the last stage.
  // Returns null only if there are no stages.
  const RewardInfo* GetRewardInfoByLevelIndex(int levelIndex) const;
  bool IsLast(const RewardInfo& stage) const { return stage.Index + 1 == std::ssize(RewardsInfo); }
};

struct EventBalance {
  std::vector<SegmentBalance> Segments;
  LevelsMode Mode = LevelsMode::Default;
  FinishEventMode FinishMode = FinishEventMode::Default;
};
void CalculateUnsavedFields(EventBalance& balance);  // of all segments

// Returns the errors in the format of error reports, such as "segment_1_balance_2_level_id_null", or an empty
// string.
std::string FindErrors(const EventBalance& balance);
// Returns an error for each item or lighting effect that a level refers to, but that isn't in `sceneIds`.
std::string FindErrors(const SegmentBalance& segment, std::span<const std::string> sceneIds);

}  // namespace holiday

// Calculates what the holiday event's screen and its win screen widget show for the player's current
// progress.
#pragma once

#include "base/enum_names.h"
#include "features/holiday/rules/balance.h"

namespace holiday {

struct PlayerProgress {
  int CurrentLevel = 0;       // stays at the last level after the last win
  int LastAwardedLevel = -1;  // the last level whose reward was revealed
  bool IsWin = false;

  int LevelsWon() const { return CurrentLevel + (IsWin ? 1 : 0); }
};

// --- scene

ItemIds GetOpenedItemIds(const SegmentBalance& segment, int lastAwardedLevel);

struct AwardedLevel {
  int LevelIndex = 0;
  LevelBalance Level;
};
// Returns the won levels whose rewards (changes to the scene) haven't been revealed to the player yet.
std::vector<AwardedLevel> GetNewAwardedLevels(const SegmentBalance& segment, const PlayerProgress& progress);

// --- panel of stages

enum class StageState { Completed = 0, Current = 1, Locked = 2, CompletedLast = 3 };
constexpr auto NamesOf(StageState) {
  using enum StageState;
  return base::EnumNames<StageState>(
      {{Completed, "completed"}, {Current, "current"}, {Locked, "locked"}, {CompletedLast, "completedLast"}});
}

struct EventPreparationLevelData {
  StageState State = StageState::Locked;
  std::string Text;
  float Progress = 0;

  bool operator==(const EventPreparationLevelData&) const = default;
};

struct PanelData {
  std::vector<EventPreparationLevelData> Stages;
  int Index = 0;  // index of the stage in the middle
};
PanelData GetDataForLevelsPanel(const SegmentBalance& segment, int levelIndex, bool isEventWon,
                                bool isCurrentStageWon);

// --- widget (the segment must have at least one stage)

struct WidgetProgress {
  int Won = 0;  // levels won in the current stage
  int Target = 0;
  int NextTarget = 0;  // levels in the next stage
  bool IsLastStage = false;
  bool EarnsGift = false;  // whether the win that is about to be shown ends the stage

  bool operator==(const WidgetProgress&) const = default;
};
WidgetProgress GetProgressBeforeLastWin(const SegmentBalance& segment, const PlayerProgress& progress);
WidgetProgress GetCurrentProgress(const SegmentBalance& segment, const PlayerProgress& progress);

}  // namespace holiday

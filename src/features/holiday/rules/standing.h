// What the screen and the widget show of a player's place in the plan.
#pragma once

#include "base/enum_names.h"
#include "features/holiday/rules/balance.h"

namespace holiday {

struct Standing {
  int CurrentLevel = 0;       // stays the last one when that is won
  int LastAwardedLevel = -1;  // whose reward has been revealed
  bool IsWin = false;

  int LevelsWon() const { return CurrentLevel + (IsWin ? 1 : 0); }
};

// --- the scene

ItemIds GetOpenedItemIds(const SegmentBalance& segment, int lastAwardedLevel);

struct AwardedLevel {
  int LevelIndex = 0;
  LevelBalance Level;
};
// Those that were won and not yet revealed.
std::vector<AwardedLevel> GetNewAwardedLevels(const SegmentBalance& segment, const Standing& standing);

// --- the panel of stages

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
  int Index = 0;  // of the stage in the middle
};
PanelData GetDataForLevelsPanel(const SegmentBalance& segment, int levelIndex, bool isWin,
                                bool needFullProgress);

// --- the widget; the segment must have a stage

struct WidgetProgress {
  int Won = 0;  // of the stage's levels
  int Target = 0;
  int NextTarget = 0;  // of the stage after it
  bool IsLastStage = false;
  bool EarnsGift = false;  // one more level, which is about to be shown, ends the stage

  bool operator==(const WidgetProgress&) const = default;
};
WidgetProgress ProgressBeforeLastWin(const SegmentBalance& segment, const Standing& standing);
WidgetProgress PresentProgress(const SegmentBalance& segment, const Standing& standing);

}  // namespace holiday

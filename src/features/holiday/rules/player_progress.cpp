#include "features/holiday/rules/player_progress.h"

#include <algorithm>

#include "base/text.h"

namespace holiday {

namespace {
void RemoveFirst(ItemIds& ids, const std::string& removedId) {
  const auto position = std::ranges::find(ids, removedId);
  if (position != ids.end()) ids.erase(position);
}
}  // namespace

ItemIds GetOpenedItemIds(const SegmentBalance& segment, int lastAwardedLevel) {
  ItemIds visibleIds = segment.StartItemIds;
  for (int index = 0; index <= lastAwardedLevel && segment.FindLevel(index); ++index) {
    const LevelBalance& level = *segment.FindLevel(index);
    for (const ItemIds* hiddenIds : {&level.HideItemIds, &level.FinalHideItemIds})
      for (const std::string& id : *hiddenIds) RemoveFirst(visibleIds, id);
    visibleIds.insert(visibleIds.end(), level.ShowItemIds.begin(), level.ShowItemIds.end());
  }
  return visibleIds;
}

std::vector<AwardedLevel> GetNewAwardedLevels(const SegmentBalance& segment, const PlayerProgress& progress) {
  std::vector<AwardedLevel> levels;
  for (int index = progress.LastAwardedLevel + 1; index < progress.LevelsWon(); ++index)
    if (const LevelBalance* level = segment.FindLevel(index); level && level->HasReward())
      levels.push_back({index, *level});
  return levels;
}

namespace {
EventPreparationLevelData GetStageData(const RewardInfo& stage, int levelIndex, bool isEventWon,
                                       bool isCurrentStageWon) {
  const bool isLocked = levelIndex < stage.LevelIndexFrom;
  if (isLocked) return {};
  const bool isCompleted = stage.LevelIndexTo < levelIndex;
  if (isCompleted) return {.State = StageState::Completed, .Text = {}, .Progress = 1};
  if (isEventWon) return {.State = StageState::CompletedLast, .Text = {}, .Progress = 1};
  const int levelsWon = isCurrentStageWon ? stage.Size() : levelIndex - stage.LevelIndexFrom;
  return {.State = StageState::Current,
          .Text = base::Format("{0}/{1}", levelsWon, stage.Size()),
          .Progress = static_cast<float>(levelsWon) / static_cast<float>(stage.Size())};
}
}  // namespace

PanelData GetDataForLevelsPanel(const SegmentBalance& segment, int levelIndex, bool isEventWon,
                                bool isCurrentStageWon) {
  PanelData panel;
  for (const RewardInfo& stage : segment.RewardsInfo) {
    panel.Stages.push_back(GetStageData(stage, levelIndex, isEventWon, isCurrentStageWon));
    const bool isCurrent = stage.LevelIndexFrom <= levelIndex && levelIndex <= stage.LevelIndexTo;
    if (isCurrent) panel.Index = stage.Index;
  }
  return panel;
}

WidgetProgress GetProgressBeforeLastWin(const SegmentBalance& segment, const PlayerProgress& progress) {
  const int levelsWon = progress.IsWin ? segment.LevelsCount() : progress.CurrentLevel;
  const int lastWonLevelIndex = std::max(levelsWon - 1, 0);
  const RewardInfo& stage = *segment.GetRewardInfoByLevelIndex(lastWonLevelIndex);
  const bool isLast = segment.IsLast(stage);
  return {.Won = std::min(lastWonLevelIndex - stage.LevelIndexFrom, stage.Size()),
          .Target = stage.Size(),
          .NextTarget = isLast ? 0 : segment.GetRewardInfoByLevelIndex(stage.LevelIndexTo + 1)->Size(),
          .IsLastStage = isLast,
          .EarnsGift = lastWonLevelIndex == stage.LevelIndexTo};
}

WidgetProgress GetCurrentProgress(const SegmentBalance& segment, const PlayerProgress& progress) {
  const RewardInfo& stage = *segment.GetRewardInfoByLevelIndex(progress.CurrentLevel);
  const int levelsWon = std::min(progress.CurrentLevel - stage.LevelIndexFrom, stage.Size());
  return {.Won = progress.IsWin ? stage.Size() : levelsWon,
          .Target = stage.Size(),
          .IsLastStage = segment.IsLast(stage)};
}

}  // namespace holiday

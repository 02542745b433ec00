#include "features/holiday/rules/standing.h"

#include <algorithm>

#include "base/text.h"

namespace holiday {

ItemIds GetOpenedItemIds(const SegmentBalance& segment, int lastAwardedLevel) {
  ItemIds opened = segment.StartItemIds;
  for (int index = 0; index <= lastAwardedLevel && segment.LevelAt(index); ++index) {
    const LevelBalance& level = *segment.LevelAt(index);
    for (const ItemIds* hidden : {&level.HideItemIds, &level.FinalHideItemIds})
      for (const std::string& id : *hidden)
        if (const auto found = std::ranges::find(opened, id); found != opened.end()) opened.erase(found);
    opened.insert(opened.end(), level.ShowItemIds.begin(), level.ShowItemIds.end());
  }
  return opened;
}

std::vector<AwardedLevel> GetNewAwardedLevels(const SegmentBalance& segment, const Standing& standing) {
  std::vector<AwardedLevel> levels;
  for (int index = standing.LastAwardedLevel + 1; index < standing.LevelsWon(); ++index)
    if (const LevelBalance* level = segment.LevelAt(index); level && level->HasReward())
      levels.push_back({index, *level});
  return levels;
}

PanelData GetDataForLevelsPanel(const SegmentBalance& segment, int levelIndex, bool isWin,
                                bool needFullProgress) {
  PanelData panel;
  for (const RewardInfo& stage : segment.RewardsInfo) {
    EventPreparationLevelData& entry = panel.Stages.emplace_back();
    if (stage.LevelIndexTo < levelIndex) entry = {StageState::Completed, {}, 1};
    if (stage.LevelIndexTo < levelIndex || levelIndex < stage.LevelIndexFrom) continue;
    panel.Index = stage.Index;
    const int won = needFullProgress ? stage.Size() : levelIndex - stage.LevelIndexFrom;
    if (isWin)
      entry = {StageState::CompletedLast, {}, 1};
    else
      entry = {StageState::Current, base::Format("{0}/{1}", won, stage.Size()),
               static_cast<float>(won) / static_cast<float>(stage.Size())};
  }
  return panel;
}

WidgetProgress ProgressBeforeLastWin(const SegmentBalance& segment, const Standing& standing) {
  const int levelWon = std::max((standing.IsWin ? segment.LevelsCount() : standing.CurrentLevel) - 1, 0);
  const RewardInfo& stage = *segment.GetRewardInfoByLevelIndex(levelWon);
  const bool isLast = segment.IsLast(stage);
  return {.Won = std::min(levelWon - stage.LevelIndexFrom, stage.Size()),
          .Target = stage.Size(),
          .NextTarget = isLast ? 0 : segment.GetRewardInfoByLevelIndex(stage.LevelIndexTo + 1)->Size(),
          .IsLastStage = isLast,
          .EarnsGift = levelWon == stage.LevelIndexTo};
}

WidgetProgress PresentProgress(const SegmentBalance& segment, const Standing& standing) {
  const RewardInfo& stage = *segment.GetRewardInfoByLevelIndex(standing.CurrentLevel);
  const int won = std::min(standing.CurrentLevel - stage.LevelIndexFrom, stage.Size());
  return {.Won = standing.IsWin ? stage.Size() : won,
          .Target = stage.Size(),
          .IsLastStage = segment.IsLast(stage)};
}

}  // namespace holiday

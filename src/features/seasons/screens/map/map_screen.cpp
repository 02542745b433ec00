#include "features/seasons/screens/map/map_screen.h"

#include <algorithm>

#include "features/seasons/screens/flag_names.h"
#include "features/seasons/screens/widgets/pictures_in_turn.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

void LiveOpsMapScreenVc::Describe(engine::Fields& fields) {
  LiveOpsEventScreenBase::Describe(fields);
  fields("map", _map);
  fields("type", _mapType);
}

const LiveOpsLevel& LiveOpsMapScreenVc::LevelAt(int index) const {
  return Levels().Levels[static_cast<std::size_t>(std::clamp(index, 0, _map->LevelsCount() - 1))];
}

int LiveOpsMapScreenVc::CurrentIndex() const {
  const LiveOpsLevel* current = CurrentLevel();
  return current ? current->LevelNum - 1 : _map->LevelsCount();
}

// --- showing

void LiveOpsMapScreenVc::OnShow() {
  constexpr float PreviewDelay = 0.2f;
  StartTimer();
  CreateMap();
  const bool hasReward = TryShowReward();
  const LiveOpsLevel* lastWin = Levels().GetLastCompleteLevel();
  _hiddenWinIndex = hasReward && lastWin ? std::optional(lastWin->LevelNum - 1) : std::nullopt;
  FillProgress();
  MoveToLast();
  Start(LoadPicturesInTurn(_map->node(), {_map->Scenery()}));
  const bool isPopupComing = hasReward || TryShowTutorial();
  const ui::Action noCallback;
  if (Preview() && !isPopupComing) Preview()->ShowAnimation(Animated, noCallback, PreviewDelay);
}

void LiveOpsMapScreenVc::CreateMap() {
  MapBuildSettings settings{.MedalsByIncreasing = Levels().GetLevelsWithAward(), .MapType = _mapType};
  for (int stage = 0; stage < Levels().GetStagesCount(); ++stage)
    settings.LevelsByStage.push_back(static_cast<int>(Levels().GetLevels(stage).size()));
  _map->CreateMap(
      settings, [this](int index, engine::Node& button) { OnCellClick(index, button); }, Manager().IsTablet(),
      ui::HaveCommonOrientation(Manager().Orientation(), ui::VardScreenOrientation::Landscape));
}

bool LiveOpsMapScreenVc::TryShowReward() {
  const RewardItems rewards = SelectRewardsToShow();
  if (rewards.empty()) return false;
  RunInNextFrame([this, rewards] { OpenRewardPopup(rewards, [this] { OnRewardPopupClosed(); }); });
  return true;
}

void LiveOpsMapScreenVc::FillProgress() {
  for (int index = 0; index < _map->LevelsCount(); ++index) {
    const MapLevelStateType state = GetShownState(index);
    if (index != _hiddenWinIndex) _map->SetLevelProgress(index, LevelAt(index).Progress, state);
    _map->SetLevelState(index, state);
  }
  const int lastUnlockedIndex = _hiddenWinIndex ? *_hiddenWinIndex : FindLastUnlockedIndex();
  UnlockBridgesBelowStage(LevelAt(lastUnlockedIndex).Stage);
}

// If all levels are complete, returns the last one.
int LiveOpsMapScreenVc::FindLastUnlockedIndex() const {
  const int lastIndex = _map->LevelsCount() - 1;
  for (int index = lastIndex; index >= 0; --index)
    if (ToMapType(LevelAt(index).State) == MapLevelStateType::Current) return index;
  return lastIndex;
}

MapLevelStateType LiveOpsMapScreenVc::GetShownState(int index) const {
  if (index == _hiddenWinIndex) return MapLevelStateType::Current;
  const bool followsHiddenWin = _hiddenWinIndex && index == *_hiddenWinIndex + 1;
  return followsHiddenWin ? MapLevelStateType::Locked : ToMapType(LevelAt(index).State);
}

void LiveOpsMapScreenVc::UnlockBridgesBelowStage(int topStage) {
  constexpr bool IsUnlocked = true;
  for (int stage = 0; stage < topStage; ++stage)
    if (MapStageBridge* bridge = _map->GetBridgeByIndex(stage)) bridge->SetState(IsUnlocked, NotAnimated);
}

void LiveOpsMapScreenVc::MoveToLast() {
  const int shownIndex = _hiddenWinIndex ? CurrentIndex() - 1 : CurrentIndex();
  const int shownStage = LevelAt(shownIndex).Stage;
  const int stageOfNextLevel = LevelAt(shownIndex + 1).Stage;
  const bool isLastOfStage = CurrentLevel() && shownStage != stageOfNextLevel;
  if (isLastOfStage) return _map->GoToBridge(stageOfNextLevel);
  _map->GoToLevel(GetIndexToScrollTo(), shownStage, NotAnimated);
}

// Returns the hidden win if there is one, otherwise the level after the last completed one.
int LiveOpsMapScreenVc::GetIndexToScrollTo() const {
  if (_hiddenWinIndex) return *_hiddenWinIndex;
  const LiveOpsLevel* lastWin = Levels().GetLastCompleteLevel();
  if (!lastWin) return 0;
  const int nextIndex = lastWin->LevelNum;  // LevelNum starts at 1
  return std::min(nextIndex, _map->LevelsCount() - 1);
}

void LiveOpsMapScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  LiveOpsEventScreenBase::OnOrientationChanged(orientation);
  if (_map->LevelsCount() == 0) return;
  _map->OnRotate(orientation, [this] { OnOrientationApplied(); });
  OnOrientationApplied();
}

void LiveOpsMapScreenVc::OnOrientationApplied() {
  MoveToLast();
  OnPlayButtonMoved();
}

void LiveOpsMapScreenVc::OnCellClick(int index, engine::Node& button) {
  if (!IsSubscribed()) return;
  SoundClick();
  if (!LevelAt(index).IsComplete()) RequestLevelStart(LevelAt(index), button);
}

// --- after a reward

// Animates the completed level, then the bridge if a stage was completed, and then the next level.
void LiveOpsMapScreenVc::OnRewardPopupClosed() {
  Unsubscribe();
  const bool isClosingAfterLoss = CheckEventLost(CloseIf::ExpiredOrRewardsSeen);
  if (isClosingAfterLoss) return;
  _hiddenWinIndex.reset();
  const LiveOpsLevel* completed = Levels().GetLastCompleteLevel();
  if (!completed) return OnLevelAnimationFinished();
  const int completedIndex = completed->LevelNum - 1;
  UpdateLevelWithoutAnimation(completedIndex + 1);
  _map->SetLevelState(completedIndex, MapLevelStateType::Done, Animated,
                      [this] { OnLevelAnimationFinished(); });
}

// Does nothing for the current level, because an animation unlocks it later. This is normally the level after
// the completed one, unless an update has inserted levels.
void LiveOpsMapScreenVc::UpdateLevelWithoutAnimation(int index) {
  const bool isUnlockedByAnimation = index == CurrentIndex();
  if (index < _map->LevelsCount() && !isUnlockedByAnimation)
    _map->SetLevelState(index, ToMapType(LevelAt(index).State));
}

void LiveOpsMapScreenVc::OnLevelAnimationFinished() {
  if (Event().State() == LiveOpsEventState::Won) return SubscribeIfOnTop();
  const auto unlockNextLevel = [this] { OnUnlockAnimationFinished(); };
  const bool isUnlockingBridge = TryUnlockReachedBridge(unlockNextLevel);
  if (isUnlockingBridge) return;
  const bool mustScrollToNextLevel = CurrentLevel() && CurrentIndex() != 0;
  if (!mustScrollToNextLevel) return unlockNextLevel();
  _map->GoToLevel(CurrentIndex(), CurrentLevel()->Stage, Animated, unlockNextLevel);
}

bool LiveOpsMapScreenVc::TryUnlockReachedBridge(ui::Action onDone) {
  const bool hasReachedNextStage = LevelAt(CurrentIndex() - 1).Stage != LevelAt(CurrentIndex()).Stage;
  const int bridgeIndex = Event().Progress().EventStage - 1;
  if (!hasReachedNextStage || !_map->IsUnlockAnimation(bridgeIndex)) return false;
  return _map->RunUnlockAnimation(bridgeIndex, std::move(onDone));
}

void LiveOpsMapScreenVc::OnUnlockAnimationFinished() {
  if (!CurrentLevel()) return SubscribeIfOnTop();
  _map->SetLevelState(CurrentIndex(), MapLevelStateType::Current, Animated, [this] { SubscribeIfOnTop(); });
}

}  // namespace seasons

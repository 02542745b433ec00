#include "features/seasons/screens/map/map_screen.h"

#include <algorithm>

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

int LiveOpsMapScreenVc::GetCurrentStage(bool showsLastWin) const {
  return LevelAt(showsLastWin ? CurrentIndex() : CurrentIndex() - 1).Stage;
}

// --- showing

void LiveOpsMapScreenVc::OnShow() {
  constexpr float PreviewDelay = 0.2f;
  StartTimer();
  CreateMap();
  TryShowReward();
  const bool showsLastWin = !_hasRewardToShow;  // otherwise, it is shown after the reward popup
  FillProgress(showsLastWin);
  MoveToLast(showsLastWin);
  Start(LoadPicturesInTurn(_map->node(), {_map->Scenery()}));
  const bool isPopupComing = _hasRewardToShow || TryShowTutorial();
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

void LiveOpsMapScreenVc::TryShowReward() {
  const RewardItems rewards = SelectRewardsToShow();
  _hasRewardToShow = !rewards.empty();
  if (_hasRewardToShow)
    RunInNextFrame([this, rewards] { OpenRewardPopup(rewards, [this] { OnRewardPopupClosed(); }); });
}

void LiveOpsMapScreenVc::FillProgress(bool showsLastWin) {
  const LiveOpsLevel* lastWin = Levels().GetLastCompleteLevel();
  std::optional<int> hiddenWinIndex;
  if (lastWin && !showsLastWin) hiddenWinIndex = lastWin->LevelNum - 1;
  int lastUnlockedIndex = showsLastWin ? _map->LevelsCount() - 1 : hiddenWinIndex.value_or(0);
  for (int index = 0; index < _map->LevelsCount(); ++index) {
    const MapLevelStateType state = GetShownState(index, hiddenWinIndex);
    if (index != hiddenWinIndex) _map->SetLevelProgress(index, LevelAt(index).Progress, state);
    _map->SetLevelState(index, state);
    if (showsLastWin && state == MapLevelStateType::Current) lastUnlockedIndex = index;
  }
  UnlockBridgesBelowStage(LevelAt(lastUnlockedIndex).Stage);
}

// The level at `hiddenWinIndex` still looks unfinished because its reward hasn't been shown yet.
MapLevelStateType LiveOpsMapScreenVc::GetShownState(int index, std::optional<int> hiddenWinIndex) const {
  if (index == hiddenWinIndex) return MapLevelStateType::Current;
  const bool followsHiddenWin = hiddenWinIndex && index == *hiddenWinIndex + 1;
  return followsHiddenWin ? MapLevelStateType::Locked : ToMapType(LevelAt(index).State);
}

void LiveOpsMapScreenVc::UnlockBridgesBelowStage(int topStage) {
  constexpr bool IsUnlocked = true;
  for (int stage = 0; stage < topStage; ++stage)
    if (MapStageBridge* bridge = _map->GetBridgeByIndex(stage)) bridge->SetState(IsUnlocked, NotAnimated);
}

void LiveOpsMapScreenVc::MoveToLast(bool showsLastWin) {
  // After the last level of a stage, scroll to the bridge above it.
  const int shownIndex = showsLastWin ? CurrentIndex() : CurrentIndex() - 1;
  const int shownStage = LevelAt(shownIndex).Stage;
  const int nextStage = LevelAt(shownIndex + 1).Stage;
  const bool isLastOfStage = CurrentLevel() && shownStage != nextStage;
  if (isLastOfStage) return _map->GoToBridge(nextStage);

  int targetIndex = 0;
  if (const LiveOpsLevel* lastWin = Levels().GetLastCompleteLevel()) {
    const int winIndex = lastWin->LevelNum - 1;
    targetIndex = showsLastWin ? winIndex + 1 : winIndex;
  }
  const int lastIndex = _map->LevelsCount() - 1;
  _map->GoToLevel(std::min(targetIndex, lastIndex), shownStage, NotAnimated);
}

void LiveOpsMapScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  LiveOpsEventScreenBase::OnOrientationChanged(orientation);
  if (_map->LevelsCount() == 0) return;
  _map->OnRotate(orientation, [this] { OnOrientationApplied(); });
  OnOrientationApplied();
}

void LiveOpsMapScreenVc::OnOrientationApplied() {
  MoveToLast(!_hasRewardToShow);
  _playRequest.InvokeTransformUpdated();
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
  const bool isClosing = CheckEventLost(CloseIfAllIsSeen);
  if (isClosing) return;
  _hasRewardToShow = false;
  // Normally, an animation unlocks the level after the completed one. If an update has inserted levels, the
  // player may have to continue with a different one, so skip the animation.
  const LiveOpsLevel* completed = Levels().GetLastCompleteLevel();
  if (!completed) return OnLevelAnimationFinished();
  const int completedIndex = completed->LevelNum - 1;
  const int nextIndex = completedIndex + 1;
  const bool isUnlockedByAnimation = nextIndex == CurrentIndex();
  if (nextIndex < _map->LevelsCount() && !isUnlockedByAnimation)
    _map->SetLevelState(nextIndex, ToMapType(LevelAt(nextIndex).State));
  _map->SetLevelState(completedIndex, MapLevelStateType::Done, Animated,
                      [this] { OnLevelAnimationFinished(); });
}

void LiveOpsMapScreenVc::OnLevelAnimationFinished() {
  if (Event().State() == LiveOpsEventState::Won) return SubscribeIfOnTop();
  const auto onUnlocked = [this] { OnUnlockAnimationFinished(); };
  const int bridgeIndex = Event().Progress().EventStage - 1;
  constexpr bool BeforeLastWin = false, AfterLastWin = true;
  const bool hasReachedNextStage = GetCurrentStage(BeforeLastWin) != GetCurrentStage(AfterLastWin);
  if (hasReachedNextStage && _map->IsUnlockAnimation(bridgeIndex)) {
    const bool isStarted = _map->RunUnlockAnimation(bridgeIndex, onUnlocked);
    if (isStarted) return;
  }
  const bool mustScrollToNextLevel = CurrentLevel() && CurrentIndex() != 0;
  if (!mustScrollToNextLevel) return onUnlocked();
  _map->GoToLevel(CurrentIndex(), CurrentLevel()->Stage, Animated, onUnlocked);
}

void LiveOpsMapScreenVc::OnUnlockAnimationFinished() {
  if (!CurrentLevel()) return SubscribeIfOnTop();
  _map->SetLevelState(CurrentIndex(), MapLevelStateType::Current, Animated, [this] { SubscribeIfOnTop(); });
}

}  // namespace seasons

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
  Start(ShowPicturesInTurn(_map->node(), {_map->Scenery()}));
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
  const LiveOpsLevel* unshownWin = showsLastWin ? nullptr : Levels().GetLastCompleteLevel();
  // Index of the level that still looks unfinished because its reward hasn't been shown yet, or −1.
  const int unshownWinIndex = unshownWin ? unshownWin->LevelNum - 1 : -1;
  int lastUnlockedIndex = showsLastWin ? _map->LevelsCount() - 1 : unshownWinIndex;
  for (int index = 0; index < _map->LevelsCount(); ++index) {
    MapLevelStateType state = ToMapType(LevelAt(index).State);
    const bool isUnshownWin = index == unshownWinIndex;
    const bool followsUnshownWin = unshownWin && index == unshownWinIndex + 1;
    if (isUnshownWin)
      state = MapLevelStateType::Current;
    else if (followsUnshownWin)
      state = MapLevelStateType::Locked;
    else
      _map->SetLevelProgress(index, LevelAt(index).Progress, state);
    _map->SetLevelState(index, state);
    if (showsLastWin && state == MapLevelStateType::Current) lastUnlockedIndex = index;
  }
  UnlockBridgesBelowStage(LevelAt(lastUnlockedIndex).Stage);
}

void LiveOpsMapScreenVc::UnlockBridgesBelowStage(int topStage) {
  constexpr bool IsUnlocked = true;
  for (int stage = 0; stage < topStage; ++stage)
    if (MapStageBridge* bridge = _map->GetBridgeByIndex(stage)) bridge->SetState(IsUnlocked, NotAnimated);
}

void LiveOpsMapScreenVc::MoveToLast(bool showsLastWin) {
  // After the last level of a stage, scroll to the bridge above it.
  const int shownIndex = showsLastWin ? CurrentIndex() : CurrentIndex() - 1;
  const int nextStage = LevelAt(shownIndex + 1).Stage;
  const bool isStageCompleted = CurrentLevel() && LevelAt(shownIndex).Stage != nextStage;
  if (isStageCompleted) return _map->GoToBridge(nextStage);

  int targetIndex = 0;
  if (const LiveOpsLevel* completed = Levels().GetLastCompleteLevel())
    targetIndex = showsLastWin ? completed->LevelNum : completed->LevelNum - 1;
  const int lastIndex = _map->LevelsCount() - 1;
  _map->GoToLevel(std::min(targetIndex, lastIndex), GetCurrentStage(showsLastWin), NotAnimated);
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

// Animates the completed level, and then the bridge or the next level.
void LiveOpsMapScreenVc::OnRewardPopupClosed() {
  Unsubscribe();
  if (CheckEventLost(CloseIfAllIsSeen)) return;
  _hasRewardToShow = false;
  // An animation normally unlocks the next level, which still looks locked. If an update has inserted levels,
  // another one may be the current level, so show the real state without animation.
  const LiveOpsLevel* completed = Levels().GetLastCompleteLevel();
  if (!completed) return OnLevelAnimationFinished();
  const int index = completed->LevelNum - 1;
  const int nextIndex = index + 1;
  if (nextIndex < _map->LevelsCount() && nextIndex != CurrentIndex())
    _map->SetLevelState(nextIndex, ToMapType(LevelAt(nextIndex).State));
  _map->SetLevelState(index, MapLevelStateType::Done, Animated, [this] { OnLevelAnimationFinished(); });
}

void LiveOpsMapScreenVc::OnLevelAnimationFinished() {
  if (Event().State() == LiveOpsEventState::Won) return SubscribeIfOnTop();
  const auto onUnlocked = [this] { OnUnlockAnimationFinished(); };
  const int bridgeIndex = Event().Progress().EventStage - 1;
  constexpr bool BeforeLastWin = false, AfterLastWin = true;
  const int stageBefore = GetCurrentStage(BeforeLastWin);
  const int stageAfter = GetCurrentStage(AfterLastWin);
  if (stageBefore != stageAfter && _map->IsUnlockAnimation(bridgeIndex)) {
    const bool isStarted = _map->RunUnlockAnimation(bridgeIndex, onUnlocked);
    if (isStarted) return;
  }
  if (!CurrentLevel() || CurrentIndex() == 0) return onUnlocked();
  _map->GoToLevel(CurrentIndex(), CurrentLevel()->Stage, Animated, onUnlocked);
}

void LiveOpsMapScreenVc::OnUnlockAnimationFinished() {
  if (!CurrentLevel()) return SubscribeIfOnTop();
  _map->SetLevelState(CurrentIndex(), MapLevelStateType::Current, Animated, [this] { SubscribeIfOnTop(); });
}

}  // namespace seasons

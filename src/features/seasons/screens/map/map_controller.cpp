#include "features/seasons/screens/map/map_controller.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "features/seasons/screens/flag_names.h"
#include "ui/controls/radial_progress_bar.h"

namespace seasons {

void MapController::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields("holder", _holder);
  fields("background", _background);
  fields("visual", _visualSettings);
  fields("scrollDuration", _scrollAnimationDuration);
  fields("scrollEase", _scrollAnimationEase);
}

void MapController::OnColoursChanged() {
  _background->SetColours(_visualSettings);
  _map.SetColours(_visualSettings, _type);
}

void MapController::CreateMap(const MapBuildSettings& settings, MapLevel::OnClick onCellClick, bool isTablet,
                              bool isLandscape) {
  _scrollSubscription = _scroll->Moved.Subscribe([this](base::Vec2 position) { OnScrolled(position); });
  Clear();
  _type = settings.MapType;
  _isTablet = isTablet;
  _map = LiveOpsMapBuilder::Build({.Stages = settings,
                                   .Visual = _visualSettings,
                                   .Background = *_background,
                                   .Holder = *_holder,
                                   .ViewHeight = ViewHeight(),
                                   .IsTablet = isTablet,
                                   .IsLandscape = isLandscape,
                                   .OnClick = std::move(onCellClick)});
}

void MapController::Clear() {
  _scrollAnimation.Kill();
  _isAnimationPlaying = false;
  _scroll->SetEnabled(true);
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges) bridge->CloseLogic();
  for (const base::Ref<MapLevel>& level : _map.Levels) level->CloseLogic();
  const BuiltMap previousMap = std::move(_map);
  _map = {};
  for (const auto& object : previousMap.Objects) object->node().Destroy();
}

// --- levels and bridges

void MapController::SetLevelState(int index, MapLevelStateType state, bool isAnimated, ui::Action onDone) {
  GetLevel(index).SetState(state, isAnimated, std::move(onDone));
}

void MapController::SetLevelProgress(int index, float progress, MapLevelStateType state) {
  if (state != MapLevelStateType::Current || progress <= 0) return;
  auto& progressRing =
      _visualSettings.LevelProgressBar.Make<ui::RadialProgressBar>(GetLevel(index).GetProgressBarParent());
  progressRing.Setup();
  progressRing.SetProgress(progress);
}

MapStageBridge* MapController::GetBridgeByIndex(int index) const {
  if (index < 0 || index >= std::ssize(_map.StageBridges)) return nullptr;
  return _map.StageBridges[static_cast<std::size_t>(index)].Get();
}

bool MapController::RunUnlockAnimation(int bridgeIndex, ui::Action onDone) {
  if (_isAnimationPlaying) return false;
  MapStageBridge* bridge = GetBridgeByIndex(bridgeIndex);
  // Nothing to animate, so call `onDone` immediately.
  if (!bridge || bridge->IsUnlocked()) {
    ui::Run(onDone);
    return true;
  }
  _isAnimationPlaying = true;
  _scroll->SetEnabled(false);
  constexpr bool IsUnlocked = true;
  bridge->SetState(IsUnlocked, Animated,
                   [this, bridge, onDone = std::move(onDone)](StageBridgeAnimationState state) {
                     if (state == StageBridgeAnimationState::LockerUnlock) ScrollPastBridge(*bridge, onDone);
                   });
  return true;
}

void MapController::ScrollPastBridge(const MapStageBridge& bridge, ui::Action onDone) {
  const float targetPosition = ToScrollPosition(bridge.Top() - _visualSettings.BridgeVerticalOffset);
  _scrollAnimation =
      engine::Animate(*this, _scroll->NormalisedPosition().y, targetPosition, _scrollAnimationDuration,
                      [this](float scrollPosition) { SetScrollPosition(scrollPosition); });
  _scrollAnimation.SetEase(_scrollAnimationEase).SetUnscaled().OnComplete([this, onDone = std::move(onDone)] {
    _isAnimationPlaying = false;
    _scroll->SetEnabled(true);
    ui::Run(onDone);
  });
}

// --- scrolling

float MapController::GetBridgeY(int stage) const {
  if (stage == 0) return 0;
  const MapStageBridge* bridgeBelow = GetBridgeByIndex(stage - 1);
  return bridgeBelow ? bridgeBelow->Top() + _visualSettings.BridgeVerticalOffset2 : _holder->Size().y;
}

float MapController::ToScrollPosition(float y) const {
  const float scrollRange = std::max(_holder->Size().y - ViewHeight(), 1.0f);
  return std::clamp(y / scrollRange, 0.0f, 1.0f);
}

void MapController::GoToLevel(int index, int stage, bool isAnimated, ui::Action onAnimationDone) {
  constexpr float ScrollTime = 0.3f;
  // The height at which the level appears, as a fraction of the view. The last level is near the lower edge,
  // so that the goal of the path is visible above it.
  const bool isLastLevel = index + 1 == LevelsCount();
  const float heightInView = isLastLevel ? 0.15f : 0.5f;
  const base::Rect level = GetLevel(index).node().BoundsIn(*_holder);
  const float levelY = level.y + level.height / 2 - _holder->LocalRect().y;
  const float minY = GetBridgeY(stage);
  const float maxY = GetBridgeY(stage + 1) - ViewHeight();
  const float lowerEdgeY = std::min(std::max(levelY - ViewHeight() * heightInView, minY), maxY);
  const float scrollPosition = ToScrollPosition(lowerEdgeY);
  if (!isAnimated) return SetScrollPosition(scrollPosition);
  _scrollAnimation = engine::ScrollTo(*_scroll, {_scroll->NormalisedPosition().x, scrollPosition}, ScrollTime)
                         .OnComplete(std::move(onAnimationDone));
}

void MapController::GoToBridge(int stage) {
  SetScrollPosition(ToScrollPosition(GetBridgeY(stage) - ViewHeight()));
}

void MapController::SetScrollPosition(float scrollPosition) {
  _scroll->Stop();
  _scroll->SetNormalisedPosition({_scroll->NormalisedPosition().x, scrollPosition});
  _scrollPosition = scrollPosition;
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges)
    bridge->SetPercent(scrollPosition, NotAnimated);
}

void MapController::OnScrolled(base::Vec2 position) {
  if (!_isRotation) _scrollPosition = position.y;
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges) bridge->SetPercent(position.y, Animated);
}

void MapController::OnRotate(ui::VardScreenOrientation orientation, ui::Action onDone) {
  _isRotation = true;
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges) {
    bridge->Clouds().SetDevice(_isTablet, orientation == ui::VardScreenOrientation::Landscape);
    bridge->ApplyScrollRectValues(ViewHeight(), _holder->Size().y);
  }
  for (const base::Ref<MapNode>& node : _map.Nodes) node->OnOrientationChanged(orientation);
  SetScrollPosition(_scrollPosition);
  Start(FinishRotation(std::move(onDone)));
}

engine::Routine MapController::FinishRotation(ui::Action onDone) {
  co_await engine::Frames(2);
  _isRotation = false;
  SetScrollPosition(_scrollPosition);
  ui::Run(onDone);
}

}  // namespace seasons

#include "features/seasons/screens/map/debug_maps_builder.h"

#include <algorithm>

namespace seasons {

void DebugMapsBuilder::Describe(engine::Fields& fields) {
  fields("map", _map);
  fields("stages", _buildSettings);
  fields("tablet", _isTablet);
  fields("landscape", _isLandscape);
  fields("levelToGo", _levelToGo);
  fields("stageToGo", _stageToGo);
}

void DebugMapsBuilder::Build() {
  const auto completeLevel = [this](int index, engine::Node&) {
    _map->SetLevelState(index, MapLevelStateType::Done, Animated, [this, index] { OnLevelDone(index); });
  };
  _map->CreateMap(_buildSettings, completeLevel, _isTablet, _isLandscape);
  _lastIndexesOfStages.clear();
  int lastIndex = -1;
  for (const int levelCount : _buildSettings.LevelsByStage) {
    lastIndex += levelCount;
    _lastIndexesOfStages.push_back(lastIndex);
  }
}

void DebugMapsBuilder::OnLevelDone(int index) {
  if (index + 1 < _map->LevelsCount()) _map->SetLevelState(index + 1, MapLevelStateType::Current);
  const bool isLastOfStage = std::ranges::count(_lastIndexesOfStages, index) > 0;
  if (isLastOfStage) _map->RunUnlockAnimation(0, {});
}

void DebugMapsBuilder::Complete49() {
  constexpr int CompletedCount = 49;
  for (int index = 0; index <= CompletedCount && index < _map->LevelsCount(); ++index)
    _map->SetLevelState(index, index < CompletedCount ? MapLevelStateType::Done : MapLevelStateType::Current);
}

void DebugMapsBuilder::DoAll() {
  Build();
  Complete49();
  GoToBridge();
}

}  // namespace seasons

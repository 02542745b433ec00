#include "features/seasons/screens/map/map_builder.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "features/seasons/screens/live_ops_localization.h"

namespace seasons {

void BuiltMap::SetColours(const MapVisualSettings& visual, MapType type) const {
  if (Bottom)
    Bottom->Setup(type == MapType::WithBackObjects, visual.BottomObjectTop, visual.BottomObjectBottom);
  for (const base::Ref<MapNode>& node : Nodes) node->SetPathColor(visual.PathColor);
  for (const base::Ref<MapStageBridge>& bridge : StageBridges)
    bridge->Clouds().SetColors(visual.CloudsTransparentColor, visual.CloudsSolidColor);
}

BuiltMap LiveOpsMapBuilder::Build(const BuildParameters& parameters) {
  const std::vector<int>& stages = parameters.Stages.LevelsByStage;
  if (std::accumulate(stages.begin(), stages.end(), 0) <= 0) throw std::invalid_argument("LevelsByStage<=0");
  LiveOpsMapBuilder builder(parameters);
  builder.BuildAll();
  return std::move(builder._map);
}

void LiveOpsMapBuilder::BuildAll() {
  _parameters.Background.Setup(_parameters.Stages.MapType, _visualSettings.SingleBack);
  const MapCapacities capacities = GetNodeCapacities();
  _map.Bottom = _visualSettings.BeforeStart.Make<MapBottomObject>(_parameters.Holder);
  AppendPiece(*_map.Bottom);
  AddStages(capacities);
  AppendPiece(_visualSettings.AfterFinish.Make<MapElementWithBackground>(_parameters.Holder));

  _parameters.Holder.SetSize(engine::Axis::Vertical, _offset);
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges)
    bridge->ApplyScrollRectValues(_parameters.ViewHeight, _offset);
  _parameters.Background.SetColours(_visualSettings);
  _map.SetColours(_visualSettings, _parameters.Stages.MapType);
}

void LiveOpsMapBuilder::AddStages(const MapCapacities& capacities) {
  std::optional<std::size_t> finishIndexIfNoneFits;
  int stage = 0;
  for (const int levelCount : _parameters.Stages.LevelsByStage) {
    if (stage > 0) AddBridge(stage - 1);
    const StagePlan plan = PlanStage(levelCount, capacities, finishIndexIfNoneFits);
    finishIndexIfNoneFits = plan.FinishIndex;
    for (const PlannedNode& node : plan.Nodes)
      AddNode(GetNodeLayout(node.Type, plan.FinishIndex), node.LevelCount);
    ++stage;
  }
}

const engine::Template& LiveOpsMapBuilder::GetNodeLayout(MapNodeType type, std::size_t finishIndex) const {
  if (type == MapNodeType::Start) return _visualSettings.Start;
  if (type == MapNodeType::Middle) return _visualSettings.Middle;
  return _visualSettings.FinishPieces[finishIndex];
}

// Counts how many levels fit on each kind of path piece, by creating one of each and destroying it again.
MapCapacities LiveOpsMapBuilder::GetNodeCapacities() const {
  const auto measure = [this](const engine::Template& layout) {
    MapNode& sample = layout.Make<MapNode>(_parameters.Holder);
    const int capacity = sample.LevelsCapacity();
    sample.node().Destroy();
    return capacity;
  };
  MapCapacities capacities{measure(_visualSettings.Start), measure(_visualSettings.Middle)};
  std::ranges::transform(_visualSettings.FinishPieces, std::back_inserter(capacities.FinishPieces), measure);
  return capacities;
}

void LiveOpsMapBuilder::AddNode(const engine::Template& layout, int levelCount) {
  MapNode& node = layout.Make<MapNode>(_parameters.Holder);
  node.DecreaseCapacity(levelCount);
  AppendPiece(node);
  _map.Nodes.emplace_back(node);
  const bool isPhone = !_parameters.IsTablet;
  const auto orientation =
      _parameters.IsLandscape ? ui::VardScreenOrientation::Landscape : ui::VardScreenOrientation::Portrait;
  for (const base::Ref<MapNodeBackgroundObject>& slot : node.Slots())
    slot->Setup(ChooseNextScenery(slot->Positioning()), orientation, isPhone);
  AddLevels(node);
}

void LiveOpsMapBuilder::AddLevels(const MapNode& node) {
  for (const base::Ref<engine::Node>& holder : node.LevelHolders()) {
    const int index = static_cast<int>(_map.Levels.size());
    MapLevel& level = _visualSettings.Level.Make<MapLevel>(*holder);
    const MapLevelStateType state = index == 0 ? MapLevelStateType::Current : MapLevelStateType::Locked;
    level.Setup(index, state, GetMedalPicture(index + 1), _parameters.OnClick);
    _map.Levels.emplace_back(level);
  }
}

void LiveOpsMapBuilder::AddBridge(int stage) {
  const int stageCount = static_cast<int>(_parameters.Stages.LevelsByStage.size());
  MapStageBridge& bridge = _visualSettings.StageBridge.Make<MapStageBridge>(_parameters.Holder);
  bridge.Clouds().SetDevice(_parameters.IsTablet, _parameters.IsLandscape);
  const int nextStageNumber = stage + 2;
  constexpr bool isUnlocked = false;
  bridge.Setup(stage, LiveOpsLocalization::FormatMapStageLocker(nextStageNumber, stageCount), isUnlocked);
  AppendPiece(bridge);
  _map.StageBridges.emplace_back(bridge);
}

void LiveOpsMapBuilder::AppendPiece(MapElementWithBackground& element) {
  const float availableWidth = _parameters.Holder.Size().x - 2 * _visualSettings.PathMinIndent;
  element.PlaceOnMap(_offset, std::min(_visualSettings.PathMaxWidth, availableWidth), _parameters.IsTablet);
  _offset += element.MapElementHeight();
  _parameters.Background.AddBackgroundElement(element);
  _map.Objects.emplace_back(element);
}

std::string LiveOpsMapBuilder::ChooseNextScenery(MapSlotPosition position) {
  if (_parameters.Stages.MapType != MapType::WithBackObjects) return {};
  const std::size_t usedCount = _usedSceneryCounts[static_cast<int>(position)];
  ++_usedSceneryCounts[static_cast<int>(position)];
  if (position == MapSlotPosition::Bottom)
    return usedCount == 0 ? _visualSettings.BackgroundBottomObject : "";
  const auto& sprites = position == MapSlotPosition::Left ? _visualSettings.BackgroundObjectsLeft
                                                          : _visualSettings.BackgroundObjectsRight;
  return sprites.empty() ? "" : sprites[usedCount % sprites.size()];
}

std::string LiveOpsMapBuilder::GetMedalPicture(int levelNumber) const {
  const std::vector<int>& medals = _parameters.Stages.MedalsByIncreasing;
  const auto found = std::ranges::find(medals, levelNumber);
  if (found == medals.end() || _visualSettings.MapMedals.empty()) return {};
  const auto medalIndex = static_cast<std::size_t>(found - medals.begin());
  const std::size_t lastPicture = _visualSettings.MapMedals.size() - 1;
  return _visualSettings.MapMedals[std::min(medalIndex, lastPicture)];
}

}  // namespace seasons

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

BuiltMap LiveOpsMapBuilder::Build(const Order& order) {
  const std::vector<int>& stages = order.Stages.LevelsByStage;
  if (std::accumulate(stages.begin(), stages.end(), 0) <= 0) throw std::invalid_argument("LevelsByStage<=0");
  LiveOpsMapBuilder builder(order);
  builder.BuildAll();
  return std::move(builder._map);
}

void LiveOpsMapBuilder::BuildAll() {
  _order.Background.Setup(_order.Stages.MapType, _visual.SingleBack);
  const MapCapacities capacities = MeasureNodes();
  _map.Bottom = _visual.BeforeStart.Make<MapBottomObject>(_order.Holder);
  Place(*_map.Bottom);

  std::optional<std::size_t> finish;
  int stage = 0;
  for (const int levels : _order.Stages.LevelsByStage) {
    if (stage > 0) AddBridge(stage - 1);
    const StagePlan plan = PlanStage(levels, capacities, finish);
    finish = plan.Finish;
    const engine::Template* layouts[] = {&_visual.Start, &_visual.Middle, &_visual.Finishes[plan.Finish]};
    for (const PlannedNode& node : plan.Nodes) AddNode(*layouts[static_cast<int>(node.Type)], node.Levels);
    ++stage;
  }
  Place(_visual.AfterFinish.Make<MapElementWithBackground>(_order.Holder));

  _order.Holder.SetSize(engine::Axis::Vertical, _offset);
  for (const base::Ref<MapStageBridge>& bridge : _map.StageBridges)
    bridge->ApplyScrollRectValues(_order.ViewHeight, _offset);
  _order.Background.SetColours(_visual);
  _map.SetColours(_visual, _order.Stages.MapType);
}

// Finds out how many levels fit on each kind of path piece. The layouts define this, so one sample of each
// kind is created and destroyed again.
MapCapacities LiveOpsMapBuilder::MeasureNodes() const {
  const auto measure = [this](const engine::Template& layout) {
    MapNode& sample = layout.Make<MapNode>(_order.Holder);
    const int capacity = sample.LevelsCapacity();
    sample.node().Destroy();
    return capacity;
  };
  MapCapacities capacities{measure(_visual.Start), measure(_visual.Middle)};
  std::ranges::transform(_visual.Finishes, std::back_inserter(capacities.Finishes), measure);
  return capacities;
}

void LiveOpsMapBuilder::AddNode(const engine::Template& layout, int levels) {
  MapNode& node = layout.Make<MapNode>(_order.Holder);
  node.DecreaseCapacity(levels);
  Place(node);
  _map.Nodes.emplace_back(node);
  const auto orientation =
      _order.IsLandscape ? ui::VardScreenOrientation::Landscape : ui::VardScreenOrientation::Portrait;
  for (const base::Ref<MapNodeBackgroundObject>& slot : node.Slots())
    slot->Setup(NextScenery(slot->Positioning()), orientation, !_order.IsTablet);
  for (const base::Ref<engine::Node>& holder : node.LevelHolders()) {
    const int index = static_cast<int>(_map.Levels.size());
    MapLevel& level = _visual.Level.Make<MapLevel>(*holder);
    level.Setup(index, index == 0 ? MapLevelStateType::Current : MapLevelStateType::Locked,
                BadgeOf(index + 1), _order.OnClick);
    _map.Levels.emplace_back(level);
  }
}

void LiveOpsMapBuilder::AddBridge(int stage) {
  const int stages = static_cast<int>(_order.Stages.LevelsByStage.size());
  MapStageBridge& bridge = _visual.StageBridge.Make<MapStageBridge>(_order.Holder);
  bridge.Clouds().SetDevice(_order.IsTablet, _order.IsLandscape);
  bridge.Setup(stage, LiveOpsLocalization::FormatMapStageLocker(stage + 2, stages), false);
  Place(bridge);
  _map.StageBridges.emplace_back(bridge);
}

void LiveOpsMapBuilder::Place(MapElementWithBackground& element) {
  engine::Node& node = element.node();
  node.SetSiblingIndex(1);  // in front of the background, behind all lower pieces
  node.SetPivot({0.5f, 0});
  node.SetAnchors({{0, 0}, {1, 0}});
  node.SetPosition({0, _offset});
  node.SetSizeDelta({0, node.SizeDelta().y});
  _offset += element.MapElementHeight;
  _order.Background.AddBackgroundElement(element);
  if (element.TabletOnly) element.TabletOnly->SetActive(_order.IsTablet);
  if (element.ScalableContent)
    element.ScalableContent->SetSize(
        engine::Axis::Horizontal,
        std::min(_visual.PathMaxWidth, _order.Holder.Size().x - 2 * _visual.PathMinIndent));
  _map.Objects.emplace_back(element);
}

std::string LiveOpsMapBuilder::NextScenery(MapSlotPosition position) {
  if (_order.Stages.MapType != MapType::WithBackObjects) return {};
  const std::size_t used = _sceneryUsed[static_cast<int>(position)]++;
  if (position == MapSlotPosition::Bottom) return used == 0 ? _visual.BackgroundBottomObject : "";
  const auto& sprites =
      position == MapSlotPosition::Left ? _visual.BackgroundObjectsLeft : _visual.BackgroundObjectsRight;
  return sprites.empty() ? "" : sprites[used % sprites.size()];
}

std::string LiveOpsMapBuilder::BadgeOf(int levelNumber) const {
  const std::vector<int>& medals = _order.Stages.MedalsByIncreasing;
  const auto found = std::ranges::find(medals, levelNumber);
  if (found == medals.end() || _visual.MapMedals.empty()) return {};
  return _visual
      .MapMedals[std::min(static_cast<std::size_t>(found - medals.begin()), _visual.MapMedals.size() - 1)];
}

}  // namespace seasons

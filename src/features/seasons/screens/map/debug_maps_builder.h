// For those who draw a map: it shows one without an event, and a tap completes the level.
#pragma once

#include "features/seasons/screens/map/map_controller.h"

namespace seasons {

class DebugMapsBuilder final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // map, stages, tablet, landscape, levelToGo, stageToGo

  void Build();
  void Complete49();  // as far as there are so many
  void GoToBridge() { _map->GoToBridge(0); }
  void GoToLevel() { _map->GoToLevel(_levelToGo, _stageToGo, false); }
  void DoAll();

 private:
  void OnLevelDone(int index);

  base::Ref<MapController> _map;
  MapBuildSettings _buildSettings;
  bool _isTablet = false;
  bool _isLandscape = false;
  int _levelToGo = 0;
  int _stageToGo = 0;
  std::vector<int> _lastIndexesOfStages;
};

}  // namespace seasons

// Shows a map without a real event, so that designers can test it. Tapping a level completes it.
#pragma once

#include "features/seasons/screens/flag_names.h"
#include "features/seasons/screens/map/map_controller.h"

namespace seasons {

class DebugMapsBuilder final : public engine::Component {
 public:
  // Fields: map, stages, tablet, landscape, levelToGo, stageToGo
  void Describe(engine::Fields& fields) override;

  void Build();
  // Completes the first 49 levels, or all if there are fewer.
  void Complete49();
  void GoToBridge() { _map->GoToBridge(0); }
  void GoToLevel() { _map->GoToLevel(_levelToGo, _stageToGo, NotAnimated); }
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

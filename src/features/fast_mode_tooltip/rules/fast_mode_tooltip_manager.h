// Decides when to show a tooltip that recommends fast mode. In fast mode, a digit stays selected and each tap
// writes it into a cell. The tooltip appears after several taps in a row on cells that contain the correct
// digit.
#pragma once

#include <functional>

#include "base/runtime.h"
#include "core/saves/data_provider.h"

namespace fast_mode_tooltip {

class FastModeTooltipManager {
 public:
  struct Services {
    core::IDataProvider& Store;
    const base::Clock& Clock;
    std::function<bool()> TryShow;  // returns false if the tooltip can't be shown now
  };
  // Create a new instance for each level.
  FastModeTooltipManager(Services services, int levelId, int maxCorrectTaps);

  void OnCellClick(bool isCorrect);
  void OnFastModeChosen();

 private:
  bool HasReachedShowLimit() const;
  bool HasWaitedLongEnough() const;
  bool TryShowTooltip();

  Services _services;
  int _maxCorrectTaps;
  int _tapSequence = 0;
};

}  // namespace fast_mode_tooltip

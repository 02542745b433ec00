// Decides when to recommend fast mode: after several taps in a row on cells that already contain the correct
// digit. The tooltip appears at most once in 24 hours and three times in total, and never after the player
// has turned on fast mode.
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
  // Each level needs its own instance. When a level is continued, the previous taps in this level still
  // count.
  FastModeTooltipManager(Services services, int levelId, int maxCorrectTaps);

  void OnCellClick(bool isCorrect);
  void OnFastModeChosen();

 private:
  bool IsOver() const;
  bool HasWaitedLongEnough() const;
  bool TryShowTooltip();

  Services _services;
  int _maxCorrectTaps;
  int _tapSequence = 0;
};

}  // namespace fast_mode_tooltip

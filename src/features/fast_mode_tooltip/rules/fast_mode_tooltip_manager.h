// When fast mode is recommended: after a few taps in a row on cells that hold their right digit, at most once
// a day and three times in all, and never to a player who has found it.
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
    std::function<bool()> TryShow;  // false when the screen has no room for it now
  };
  // For one level. A run of taps that was left in the same level goes on.
  FastModeTooltipManager(Services services, int levelId, int maxCorrectTaps);

  void OnCellClick(bool isCorrect);
  void OnFastModeChosen();

 private:
  bool IsOver() const;
  bool IsDue() const;
  bool TryShowTooltip();

  Services _services;
  int _maxCorrectTaps;
  int _tapSequence = 0;
};

}  // namespace fast_mode_tooltip

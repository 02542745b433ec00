// Receives reports from levels and from the tutorial, and passes them on to the seasonal events as signals.
#pragma once

#include "base/scope.h"
#include "features/seasons/host.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace engine {
class Engine;
}

namespace seasons {

// Inherits part of its signals from AppStateSignals and adds two of its own. LiveOpsGameStrategy
// keeps a plain reference to this object, so it must outlive the strategy.
class SudokuAppStateListener final : public game::ISudokuAppStateListener, public AppStateSignals {
 public:
  explicit SudokuAppStateListener(engine::Engine& engine);
  base::Signal<base::GameType> OnLevelComplete;
  base::Signal<bool> ApplicationPause;

  void OnTutorialComplete() override { TutorialComplete.Invoke(); }
  void OnAnyLevelComplete(base::GameType gameType) override;
  void OnNotLiveOpsLevelComplete() { NotLiveOpsLevelComplete.Invoke(); }
  // LiveOpsGameStrategy makes this call and the three below after checking that the level carries
  // LiveOpsLevelInfo, so `info` describes an event level.
  void OnLiveOpsLevelStarted(const game::LiveOpsLevelInfo& info);
  void OnLiveOpsLevelProgressChanged(const game::LiveOpsLevelInfo& info, float progress);
  void OnLiveOpsLevelFailed(const game::LiveOpsLevelInfo& info, float progress, int secondsPlayed);
  // The strategy passes MaxLevelProgress as `progress` here, not a measured value.
  void OnLiveOpsLevelComplete(const game::LiveOpsLevelInfo& info, float progress, int secondsPlayed,
                              const game::SudokuAnalytics::Boosters& usedBoosters);

 private:
  // Declared last, so it is destroyed before the signals above.
  base::Scope _scope;
};

}  // namespace seasons

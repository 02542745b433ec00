// Updates the bar above the board. Also raises signals when a change on the board may trigger an
// advertisement.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/window_features.h"

namespace game {

class GameWindowBarComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // The second argument is true if a hint placed the digit.
  base::Signal<GameInterTriggerType, bool> InterRequestedOnCellChanged;
  // The third argument is the number of cells that aren't solved yet.
  base::Signal<GameInterTriggerType, base::LevelDifficulty, int> InterRequestedOnCellStateChanged;

  void UnSubscribe() override;

 private:
  void OnInitialize() override;
  void SetupInGameBar();
  void UpdateFromLocalSettings();
  void OnAfterCellChanged();
  void OnAfterCellStateChanged(const CellChangedMeta& meta, CellState state);
};

}  // namespace game

// Updates the bar above the board, and reports changes on the board after which an advertisement could be
// shown.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/window_features.h"

namespace game {

class GameWindowBarComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // The second argument is true if the digit comes from a hint.
  base::Signal<GameInterTriggerType, bool> InterRequestedOnCellChanged;
  // The third argument is the number of cells that are still unsolved.
  base::Signal<GameInterTriggerType, base::LevelDifficulty, int> InterRequestedOnCellStateChanged;

  void UnSubscribe() override;

 private:
  void OnInitialize() override;
  void SetupInGameBar();
  void FollowLocalSettings();
  void OnAfterCellChanged();
  void OnAfterCellStateChanged(const CellChangedMeta& meta, CellState state);
};

}  // namespace game

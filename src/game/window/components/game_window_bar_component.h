// Feeds the bar above the board, and tells when the player has done something after which an advertisement
// could come.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/window_features.h"

namespace game {

class GameWindowBarComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // With whether it was a hint.
  base::Signal<GameInterTriggerType, bool> InterRequestedOnCellChanged;
  // With the number of cells that are still to be solved.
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

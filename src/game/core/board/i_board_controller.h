// The board in play: turns taps and digits into moves. The level controller starts it; the tool buttons,
// the pad and the window talk to it.
#pragma once

#include <functional>
#include <memory>

#include "game/core/board/i_board_model.h"
#include "game/core/board/i_board_view.h"
#include "game/core/board/i_game_window.h"
#include "game/core/level/level_meta_info.h"

namespace game {

class IBoardController {
 public:
  virtual ~IBoardController() = default;

  // A new game, or one to continue.
  virtual void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;
  virtual void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                          std::shared_ptr<ILevelMetaInfo> metaInfo) = 0;
  virtual void UnInitialize() = 0;

  // None before the first game. A caller that needs the board after the game was closed keeps the pointer.
  virtual std::shared_ptr<IBoardModel> Model() const = 0;
  virtual IBoardView& View() = 0;

  virtual bool IsInteractive() const = 0;
  virtual void SetIsInteractive(bool value) = 0;  // a won board stays closed
  virtual void CloseWonBoard() = 0;               // to cells and pad alike, until the next game
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  virtual void MockPauseState(bool value) = 0;
  virtual void OnApplicationPause(bool paused) = 0;
  virtual void OnApplicationFocus(bool hasFocus) = 0;
  virtual void OnOrientationChange(bool isLandscape) = 0;

  virtual void RefreshBoardSize(float zoom) = 0;
  virtual void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) = 0;
  virtual void AnimateFullBoard(CellPosition start) = 0;

  // One digit into one cell: places it, clears it when it stands there already, toggles a note, or
  // refuses. True when the board changed.
  virtual bool TrySetValue(int x, int y, int number, bool editsMode) = 0;
  // Mistakes are checked, so a right digit is protected and a refusal is explained.
  virtual bool NeedShowPopup() const = 0;
  virtual void ShowInfoPopup(int x, int y, bool isConst, ReasonType reason) = 0;
  virtual void UpdateNumberInput() = 0;                  // which digits the pad offers
  virtual void UpdateSquareZoomState(int x, int y) = 0;  // the magnified cell of large boards
  virtual void SetSoundsCooldown() = 0;                  // a second without the pad's sounds
  // Fills the cells of the sequence while the player watches; classic boards only.
  virtual void PlayAutocompleteAnimation(const AutocompleteSequence& sequence) = 0;
  virtual void SetSkipAutocompleteButton(bool active, std::function<void()> onSkip) = 0;
};

// The tool buttons around the pad: undo, erase, notes, hint.
class IBoardButtonsPanel {
 public:
  virtual ~IBoardButtonsPanel() = default;
  virtual void Initialize(IBoardController& controller, const std::shared_ptr<ILevelMetaInfo>& metaInfo) = 0;
  virtual void UnInitialize() = 0;
  virtual void SetSkipAutocompleteButtonCallback(std::function<void()> onSkip) = 0;
};

}  // namespace game

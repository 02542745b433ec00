// Controls the board of a running level. It turns taps on cells and on the number pad into moves, and
// explains to the player why a move is rejected.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "base/terms/sound_type.h"
#include "game/core/autocomplete/autocomplete_playback.h"
#include "game/core/board/board_model.h"
#include "game/core/board/i_board_buttons_panel.h"
#include "game/core/board/i_board_view.h"
#include "game/core/board/i_game_window.h"
#include "game/core/board/i_input_controller.h"
#include "game/core/play/level_services.h"

namespace game {

// The objects that BoardController works with. They must outlive it.
struct BoardDependencies {
  IBoardView& View;
  IInputController& Input;
  IGameWindow& Window;
  IBoardButtonsPanel& Buttons;
  base::GlobalSignals& Signals;
  base::ISettings& Settings;
  const IGameplayRules& Rules;
  ILevelReports& Reports;
  std::function<void(base::SoundType)> PlaySound;
  bool IsTablet = false;
  int ScreenWidth = 0;  // pixels
};

class BoardController {
 public:
  explicit BoardController(const BoardDependencies& dependencies);
  ~BoardController();
  BoardController(const BoardController&) = delete;
  BoardController& operator=(const BoardController&) = delete;

  // Starts a new level, or continues a saved one if `data` is passed.
  void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo);
  void UnInitialize();

  // Null before the first level. Each level has its own model.
  std::shared_ptr<BoardModel> Model() const { return _model; }
  IBoardView& View() { return _dependencies.View; }
  IInputController& Input() { return _dependencies.Input; }

  // Returns true if the player can change the board. This isn't possible while autocomplete is filling cells.
  bool IsInteractive() const { return _dependencies.View.IsInteractive() && !_autocomplete.IsPlaying(); }
  void SetIsInteractive(bool value);  // a solved board can't become interactive again
  void DisableWonBoard();             // disables the cells and the number pad until the next level starts
  void Pause();
  void Resume();
  void MockPauseState(bool value) { _dependencies.View.MockPauseState(value); }
  void OnApplicationPause(bool paused);
  void OnApplicationFocus(bool hasFocus);
  void OnOrientationChange();

  void RefreshBoardSize();
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time);
  void AnimateFullBoard(CellPosition start) { _dependencies.View.AnimateFullBoard(start); }

  // Enters a digit into a cell, or clears the cell if it already contains the digit. If `asNote` is true,
  // toggles a note instead. Returns false if the cell can't be changed.
  bool TrySetValue(CellPosition position, int digit, bool asNote);
  // Returns true if the game tells the player why a move is rejected. It only does so if mistakes are
  // checked.
  bool NeedShowPopup() const;
  // Shows a speech bubble that explains why a move was rejected. Does nothing on boards with more or fewer
  // than nine digits.
  void ShowInfoPopup(CellPosition position, bool isUnchangeable, ReasonType reason);
  void UpdateNumberInput();                           // updates which digits the player can choose
  void UpdateSquareZoomState(CellPosition position);  // shows or hides the magnified cell of large boards
  void SetSoundsCooldown();                           // mutes the sound of choosing a digit for one second
  // Fills the cells in `sequence` one after another, with an animation. Only classic boards support this.
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence);
  void SetSkipAutocompleteButton(bool active, std::function<void()> onSkip);

 private:
  void InitializeInternal(std::shared_ptr<BoardModel> model, const std::shared_ptr<ILevelMetaInfo>& metaInfo);
  std::shared_ptr<BoardModel> CreateBoardModel(LevelConfig config, std::shared_ptr<LevelData> data);
  void HideCombinationsOnSmallScreens(LevelData& data);

  void OnCellClick(CellPosition position);
  void SelectCell(CellPosition position);
  void EnterDigit(CellPosition position, int digit, bool asNote);
  bool IsReportedAsMistake(CellPosition position, int digit) const;
  ReasonType FindRejectionReason(CellPosition position, int digit, bool asNote) const;
  bool ExplainRejection(CellPosition position, ReasonType reason);
  void OnCellChanged(const CellChangedMeta& meta);
  void OnLocalSettingsChanged();
  void OnNumberFirstInputChanged(std::optional<int> chosenDigit);

  NumericInputType GetNumericInputType() const;
  bool IsSettingOn(base::SettingsItemType item) const { return _model->GetSettingsValue(item); }
  void PlaySoundWithFreeze(base::SoundType sound);

  BoardDependencies _dependencies;
  AutocompletePlayback _autocomplete;
  std::shared_ptr<BoardModel> _model;
  base::Scope _subscriptions;  // empty while no level is running
  bool _squareZoomEnabled = false;
  double _soundsFreezeEnd = 0;
};

using IBoardController = BoardController;

}  // namespace game

// The board in play, for all six variants: turns taps and digits into moves, keeps the number pad in step,
// explains refused moves. The level controller starts it; the tool buttons, the pad and the window talk to
// it. The autocomplete's playback has a class of its own.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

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

// All of it outlives the controller.
struct BoardSurroundings {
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
  explicit BoardController(const BoardSurroundings& around);
  ~BoardController();
  BoardController(const BoardController&) = delete;
  BoardController& operator=(const BoardController&) = delete;

  // A new game, or one to continue.
  void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo);
  void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo);
  void UnInitialize();

  // None before the first game. A caller that needs the board after the game was closed keeps the pointer.
  std::shared_ptr<BoardModel> Model() const { return _model; }
  IBoardView& View() { return _around.View; }
  IInputController& Input() { return _around.Input; }

  // To moves. A cell may be selected also while others fill by themselves.
  bool IsInteractive() const { return _around.View.IsInteractive() && !_autocomplete.IsPlaying(); }
  void SetIsInteractive(bool value);  // a won board stays closed
  void CloseWonBoard();               // to cells and pad alike, until the next game
  void Pause();
  void Resume();
  void MockPauseState(bool value) { _around.View.MockPauseState(value); }
  void OnApplicationPause(bool paused);
  void OnApplicationFocus(bool hasFocus);
  void OnOrientationChange();

  void RefreshBoardSize();
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time);
  void AnimateFullBoard(CellPosition start) { _around.View.AnimateFullBoard(start); }

  // One digit into one cell: places it, clears it when it stands there already, toggles a note, or
  // refuses. True when the board changed.
  bool TrySetValue(CellPosition at, int number, bool editsMode);
  // Mistakes are checked, so a right digit is protected and a refusal is explained.
  bool NeedShowPopup() const;
  void ShowInfoPopup(CellPosition at, bool isConst, ReasonType reason);
  void UpdateNumberInput();                     // which digits the pad offers
  void UpdateSquareZoomState(CellPosition at);  // the magnified cell of large boards
  void SetSoundsCooldown();                     // a second without the pad's sounds
  // Fills the cells of the sequence while the player watches; classic boards only.
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence);
  void SetSkipAutocompleteButton(bool active, std::function<void()> onSkip);

 private:
  void InitializeInternal(std::shared_ptr<BoardModel> model, const std::shared_ptr<ILevelMetaInfo>& metaInfo);
  std::shared_ptr<BoardModel> CreateModel(LevelConfig config, std::shared_ptr<LevelData> data);
  void HideCombinationsOnSmallScreens(LevelData& data);

  void OnCellClick(CellPosition at);
  void SelectCell(CellPosition at);
  void EnterNumber(CellPosition at, int number, bool editsMode);
  bool RefuseNumber(CellPosition at, bool isConst, ReasonType reason);
  void OnCellChanged(const CellChangedMeta& meta);
  void OnLocalSettingsChanged();
  void OnNumberFirstInputChanged(std::optional<int> number);

  NumericInputType GetNumericInputType() const;
  bool IsOn(base::SettingsItemType item) const { return _model->GetSettingsValue(item); }
  bool HasRightParity(int number) const;
  void PlaySoundWithFreeze(base::SoundType sound);

  BoardSurroundings _around;
  AutocompletePlayback _autocomplete;
  std::shared_ptr<BoardModel> _model;
  base::Scope _subscriptions;  // empty while no game is on the board
  std::vector<int> _usedNumbers;
  bool _squareZoomEnabled = false;
  double _soundsFreezeEnd = 0;
};

using IBoardController = BoardController;

}  // namespace game

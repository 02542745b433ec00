// The board in play, for all six variants: taps and digits become moves, the number pad follows the board,
// refused moves are explained. The autocomplete's playback has a class of its own.
#pragma once

#include <vector>

#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "base/terms/sound_type.h"
#include "game/core/autocomplete/autocomplete_playback.h"
#include "game/core/board/board_model.h"
#include "game/core/board/i_board_controller.h"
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

class BoardController final : public IBoardController {
 public:
  explicit BoardController(const BoardSurroundings& around);
  ~BoardController() override;
  BoardController(const BoardController&) = delete;
  BoardController& operator=(const BoardController&) = delete;

  void Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo) override;
  void Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                  std::shared_ptr<ILevelMetaInfo> metaInfo) override;
  void UnInitialize() override;

  std::shared_ptr<IBoardModel> Model() const override { return _model; }
  IBoardView& View() override { return _around.View; }

  bool IsInteractive() const override { return _around.View.IsInteractive(); }
  void SetIsInteractive(bool value) override;
  void CloseWonBoard() override;
  void Pause() override;
  void Resume() override;
  void MockPauseState(bool value) override { _around.View.MockPauseState(value); }
  void OnApplicationPause(bool paused) override;
  void OnApplicationFocus(bool hasFocus) override;
  void OnOrientationChange(bool isLandscape) override;

  void RefreshBoardSize(float zoom) override;
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void AnimateFullBoard(CellPosition start) override { _around.View.AnimateFullBoard(start); }

  bool TrySetValue(int x, int y, int number, bool editsMode) override;
  bool NeedShowPopup() const override;
  void ShowInfoPopup(int x, int y, bool isConst, ReasonType reason) override;
  void UpdateNumberInput() override;
  void UpdateSquareZoomState(int x, int y) override;
  void SetSoundsCooldown() override;
  void PlayAutocompleteAnimation(const AutocompleteSequence& sequence) override;
  void SetSkipAutocompleteButton(bool active, std::function<void()> onSkip) override;

 private:
  void InitializeInternal(std::shared_ptr<BoardModel> model, const std::shared_ptr<ILevelMetaInfo>& metaInfo);
  std::shared_ptr<BoardModel> CreateModel(LevelConfig config, std::shared_ptr<LevelData> data);
  void HideCombinationsOnSmallScreens(LevelData& data);

  void OnCellClick(int x, int y);
  void SelectCell(int x, int y);
  void EnterNumber(CellPosition at, int number, bool editsMode);
  bool RefuseNumber(CellPosition at, bool isConst, ReasonType reason);
  void OnCellChanged(const CellChangedMeta& meta);
  void OnLocalSettingsChanged();
  void OnNumberFirstInputChanged(std::optional<int> number);

  NumericInputType GetNumericInputType() const;
  bool IsOn(base::SettingsItemType item) const { return _model->GetSettingsValue(item); }
  void DisableWrongParity();
  void HighlightAllMistakeCell(int number);
  void PlaySoundWithFreeze(base::SoundType sound);

  BoardSurroundings _around;
  AutocompletePlayback _autocomplete;
  std::shared_ptr<BoardModel> _model;
  base::Scope _subscriptions;  // empty while no game is on the board
  std::vector<int> _usedNumbers;
  bool _squareZoomEnabled = false;
  double _soundsFreezeEnd = 0;
};

}  // namespace game

// Turns what the player presses on the number pad into moves on the running board: undo, erase, notes, fast
// mode, hints and digits, with their sounds, counters and reports. Notes and fast mode are kept with the
// game.
#pragma once

#include "base/scope.h"
#include "base/terms/sound_type.h"
#include "game/core/board/board_controller.h"
#include "game/screen/input/i_smart_hint.h"
#include "game/screen/input/input_controller.h"

namespace game {

class BoardButtonsPanel final : public IBoardButtonsPanel {
 public:
  // All of it outlives the panel.
  struct Surroundings {
    InputController& Input;
    HintsData& Hints;
    ISmartHint* SmartHint = nullptr;  // none: a hint places the digit
    std::function<void(base::SoundType)> PlaySound;
  };
  explicit BoardButtonsPanel(Surroundings around) : _around(std::move(around)) {}

  void Initialize(BoardController& controller, const std::shared_ptr<ILevelMetaInfo>& metaInfo) override;
  void UnInitialize() override { _subscriptions.Clear(); }
  void SetSkipAutocompleteButtonCallback(std::function<void()> onSkip) override {
    _skipAutocomplete = std::move(onSkip);
  }

 private:
  void OnUndoPressed();
  void OnClearPressed();
  void OnEditsPressed(bool isOn);
  void OnFastModePressed(std::optional<bool> isOn);
  void OnHintPressed(bool hintsAvailable);
  void OnNumberPressed(int number);

  bool IsPaused() const { return _controller->View().IsPaused(); }
  BoardModel& Model() const { return *_controller->Model(); }
  CellPosition SelectedCell() const { return Model().Data().SelectedCellPosition; }
  // Whether the cell holds its digit already and the player may know it. Then they are told why nothing
  // happens.
  bool ExplainSolved(CellPosition cell);
  void GiveSmartHint();
  void GiveHint();
  void UseHint(std::string_view hintType);
  void Count(LevelAnalytics::Counter counter) { Model().Data().Analytics.Add(counter); }

  Surroundings _around;
  BoardController* _controller = nullptr;
  base::GameType _gameType = base::GameType::Default;
  std::function<void()> _skipAutocomplete;
  double _nextHint = 0;  // not before this moment
  base::Scope _subscriptions;
};

}  // namespace game

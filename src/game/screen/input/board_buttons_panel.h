// Carries out the player's actions on the number pad, plays their sounds and sends analytics events.
#pragma once

#include "base/scope.h"
#include "base/terms/sound_type.h"
#include "game/core/board/board_controller.h"
#include "game/screen/input/i_smart_hint.h"
#include "game/screen/input/input_controller.h"

namespace game {

class BoardButtonsPanel final : public IBoardButtonsPanel {
 public:
  // All of these objects must outlive the panel.
  struct Dependencies {
    InputController& Input;
    HintsData& Hints;
    // Explains hints. If null, a hint just enters a digit.
    ISmartHint* SmartHint = nullptr;
    std::function<void(base::SoundType)> PlaySound;
  };
  explicit BoardButtonsPanel(Dependencies dependencies) : _dependencies(std::move(dependencies)) {}

  void Initialize(BoardController& controller, const std::shared_ptr<ILevelMetaInfo>& metaInfo) override;
  void UnInitialize() override { _subscriptions.Clear(); }
  void SetSkipAutocompleteButtonCallback(std::function<void()> onSkip) override {
    _skipAutocomplete = std::move(onSkip);
  }

 private:
  void OnUndoPressed();
  void OnClearPressed();
  void OnEditsPressed(bool isOn);
  void OnFastModePressed(std::optional<bool> fastMode);
  void PlaySwitchSound(bool isOn) const;
  void OnHintPressed(bool hasHints);
  void OnNumberPressed(int number);
  void SkipAutocomplete() const;

  bool IsPaused() const { return _controller->View().IsPaused(); }
  BoardModel& Model() const { return *_controller->Model(); }
  CellPosition SelectedCell() const { return Model().Data().SelectedCellPosition; }
  // Returns true if mistakes are checked and the cell already contains its correct digit. If the board uses
  // the digits 1 to 9, a message then tells the player why this digit can't be erased.
  bool ExplainIfSolved(CellPosition cell);
  void ExplainNextStep();
  void EnterHintedDigit();
  // Spends a hint and reports it to analytics. `hintType` is "default" or the solving technique.
  void UseHint(std::string_view hintType, LevelAnalytics::Counter counter);
  void CountAction(LevelAnalytics::Counter counter) { Model().Data().Analytics.Add(counter); }

  Dependencies _dependencies;
  BoardController* _controller = nullptr;
  base::GameType _gameType = base::GameType::Default;
  std::function<void()> _skipAutocomplete;
  double _nextHintTime = 0;  // monotonic time in seconds; hints don't enter a digit before then
  base::Scope _subscriptions;
};

}  // namespace game

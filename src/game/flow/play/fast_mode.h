// The fast way to enter digits: a digit stays chosen, and each tap on a cell places it. Whether this player
// has it at all, and what the number pad must know of the board meanwhile.
#pragma once

#include <functional>
#include <memory>

#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "core/saves/data_provider.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// One for the application.
class FastModeHelper {
 public:
  // `isOffered` is asked once, `openPopup` introduces it to the player the first time that they turn it on.
  FastModeHelper(core::IDataProvider& store, std::function<bool()> isOffered, std::function<void()> openPopup)
      : _store(store), _isOffered(std::move(isOffered)), _openPopup(std::move(openPopup)) {}

  bool IsEnabled() const;
  void ShowPopupIfNeed();

  // Of the running level; none: there is no level, and both values are 0.
  void UpdateBoardController(BoardController* board) { _board = board; }
  int SelectedCellValue() const;
  int SelectedCellAnswer() const;
  // The next time that the board opens, the first cell with this digit is selected.
  void SaveSelectedCell(int number);

 private:
  core::IDataProvider& _store;
  std::function<bool()> _isOffered;
  std::function<void()> _openPopup;
  mutable std::optional<bool> _isEnabled;
  BoardController* _board = nullptr;
};

// `None`: the level has begun.
enum class BoardUpdateType { None = 0, Select = 1, SetValue = 2, Undo = 3 };

// Tells the number pad when the board is there, each tap on a cell, each move in the selected one and
// whatever undo changes. One for each scene of a game.
class FastModeController final : public ILevelCompanion {
 public:
  FastModeController(FastModeHelper& helper, base::GlobalSignals& signals)
      : _helper(helper), _signals(signals) {}

  // Digit and right digit of the selected cell, which need not be the one that changed.
  base::Signal<int, int, BoardUpdateType> BoardUpdated;

  void Subscribe(LevelController& level, base::GameType gameType) override;
  void Unsubscribe() override;

 private:
  void Tell(BoardUpdateType type) const {
    BoardUpdated.Invoke(_helper.SelectedCellValue(), _helper.SelectedCellAnswer(), type);
  }

  FastModeHelper& _helper;
  base::GlobalSignals& _signals;
  base::Scope _subscriptions;
};

}  // namespace game

// The interface through which BoardController controls the window that contains the board.
#pragma once

#include <functional>

#include "base/enum_names.h"
#include "base/signal.h"
#include "game/core/board/board_terms.h"

namespace game {

// Why a move is rejected. A speech bubble next to the cell tells the player.
enum class ReasonType { Erase = 0, Notes = 1, Hint = 2, Wrong_digit = 3, Same_digit = 4, Preinst_digit = 5 };
constexpr auto NamesOf(ReasonType) {
  using enum ReasonType;
  return base::EnumNames<ReasonType>({{Erase, "erase"},
                                      {Notes, "notes"},
                                      {Hint, "hint"},
                                      {Wrong_digit, "wrong_digit"},
                                      {Same_digit, "same_digit"},
                                      {Preinst_digit, "preinst_digit"}});
}

class IGameWindow {
 public:
  virtual ~IGameWindow() = default;
  // `isUnchangeable` is true if the cell can never be changed.
  virtual void ShowInfoMessage(CellPosition cell, bool isUnchangeable, ReasonType reason) = 0;
  virtual void ShowAutocompleteStreak(int cells, std::function<void()> onComplete) = 0;
  // Called when the autocomplete animation starts or ends, to disable or enable the buttons in the header.
  virtual void UpdateAutocompleteInteractions() = 0;

  base::Signal<bool> OnPause;
};

}  // namespace game

// The state of the number pad. On tablets, the number pads of both orientations show the same state.
#pragma once

#include <algorithm>
#include <array>
#include <optional>

#include "base/signal.h"
#include "game/core/board/i_input_controller.h"

namespace game {

struct InputModel {
  static constexpr int LargestNumber = 16;

  struct Number {
    bool IsVisible = true;
    // False if the digit can't be entered, for example because all its copies are already on the board.
    bool IsAvailable = true;
  };
  // Indexed by digit. Index 0 isn't used.
  std::array<Number, LargestNumber + 1> Numbers;
  int MaxNumber = 0;  // the highest digit of the current board

  game::NumericInputType NumericInputType = game::NumericInputType::None;
  // The digit that the next tap on a cell enters, if any.
  std::optional<int> NumberFirstInput;
  bool EditsMode = false;        // whether notes are on
  std::optional<bool> FastMode;  // empty if fast mode isn't available in this level

  int HintsCount = 0;                 // hints of the level and of the player together
  bool HintRewardedAvailable = true;  // whether the player can watch a video to get another hint
  int InactivityReasons = 0;
  bool Paused = false;
  bool PlayGameInter = false;            // an advertisement interrupts the level or is about to
  bool IsSkipAutocompleteShown = false;  // the button that skips autocomplete is shown instead of the digits

  bool Interactable() const { return InactivityReasons == 0; }
  bool IsInactiveBecauseOf(InactivityReason reason) const {
    return (InactivityReasons & static_cast<int>(reason)) != 0;
  }
  // Returns true if the player can turn notes and fast mode on and off, and choose a digit in fast mode. This
  // also works while autocomplete fills cells, unless the skip button is shown.
  bool AllowsChoices() const {
    return !Paused && !IsSkipAutocompleteShown &&
           (InactivityReasons & ~static_cast<int>(InactivityReason::Autocomplete)) == 0;
  }
  bool IsAvailable(int number) const {
    return number >= 1 && number <= MaxNumber && Numbers.at(static_cast<std::size_t>(number)).IsAvailable;
  }

  base::Signal<> Changed;  // the pad must be updated
  // The following signals are raised before Changed. Each reports a single value.
  base::Signal<game::NumericInputType> NumericInputTypeChanged;
  // Raised whenever an InactivityReason is added or removed, even if the value stays the same.
  base::Signal<bool> InteractableChanged;
  base::Signal<bool> HintRewardedAvailableChanged;
};

}  // namespace game

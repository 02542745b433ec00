// What the number pad shows, and how it works just now. The input controller writes it and the pad of the
// present layout draws it, so the pad of a turned tablet looks like the one before.
#pragma once

#include <algorithm>
#include <array>
#include <optional>

#include "base/signal.h"
#include "game/core/board/i_input_controller.h"

namespace game {

struct InputModel {
  static constexpr int MostNumbers = 16;

  struct Number {
    bool IsVisible = true;
    bool IsAvailable = true;  // not used up
  };
  // By their digit, from 1 on.
  std::array<Number, MostNumbers + 1> Numbers;
  int MaxNumber = 0;  // the highest of this board

  game::NumericInputType NumericInputType = game::NumericInputType::None;
  // What the next tap on a cell places: the digit that was chosen by holding it, or the active one of fast
  // mode.
  std::optional<int> NumberFirstInput;
  bool EditsMode = false;        // notes
  std::optional<bool> FastMode;  // none: not offered in this game

  int HintsCount = 0;                 // of this game and of the player together
  bool HintRewardedAvailable = true;  // a video can be offered for another
  int InactivityReasons = 0;
  bool Paused = false;
  bool PlayGameInter = false;            // an advertisement is about to cover the game
  bool IsSkipAutocompleteShown = false;  // the digits make room for that button

  bool Interactable() const { return InactivityReasons == 0; }
  // Notes, fast mode and its digit are choices, not moves: they stay free while cells fill by themselves,
  // unless these are the last.
  bool AllowsChoices() const {
    return !Paused && !IsSkipAutocompleteShown &&
           (InactivityReasons & ~static_cast<int>(InactivityReason::Autocomplete)) == 0;
  }
  bool IsAvailable(int number) const {
    return number >= 1 && number <= MaxNumber && Numbers.at(static_cast<std::size_t>(number)).IsAvailable;
  }

  base::Signal<> Changed;  // any of it
  // For those who watch one thing. They hear of it before the pad does.
  base::Signal<game::NumericInputType> NumericInputTypeChanged;
  base::Signal<bool> InteractableChanged;  // with every reason that is added or removed
  base::Signal<bool> HintRewardedAvailableChanged;
};

}  // namespace game

// The interface through which BoardController uses the number pad.
#pragma once

#include <optional>

#include "base/signal.h"

namespace game {

struct LevelData;

// How digits are entered. In all modes except `FastMode`, the player selects a cell and then taps a digit.
// With `NumberFirstInput`, the player can also hold a digit to choose it. Each tap on a cell then enters this
// digit. In `FastMode`, a tap on a digit always chooses it for the next cells.
enum class NumericInputType { None = 0, NumberFirstInput = 1, FastMode = 2 };

// The reasons why the number pad can't change the board. If `Autocomplete` is the only reason, the player can
// usually still choose a digit and switch notes and fast mode. Only `Common` makes the pad look disabled.
enum class InactivityReason { Common = 2, Autocomplete = 4, Won = 8 };

class IInputController {
 public:
  virtual ~IInputController() = default;

  virtual void Initialize(LevelData& data) = 0;
  virtual void UnInitialize() = 0;

  virtual void SetMaxNumber(int number) = 0;
  virtual game::NumericInputType NumericInputType() const = 0;
  virtual void SetNumericInputType(game::NumericInputType type) = 0;
  virtual std::optional<int> NumberFirstInput() const = 0;  // the chosen digit
  virtual bool IsActiveFastMode() const = 0;
  virtual bool IsAutocompleteButtonActive() const = 0;
  virtual void SetSkipAutocompleteButtonActive(bool active) = 0;

  virtual void SetNumberVisible(int number, bool visible) = 0;
  virtual void SetNumberAvailable(int number, bool available) = 0;
  virtual bool NumberIsActive(int number) const = 0;

  virtual bool Paused() const = 0;
  virtual void SetPaused(bool value) = 0;
  virtual void AddInactivityReason(InactivityReason reason) = 0;
  virtual void RemoveInactivityReason(InactivityReason reason) = 0;

  base::Signal<std::optional<int>> NumberFirstInputChanged;
};

}  // namespace game

// The interface through which BoardController controls the number pad.
#pragma once

#include <optional>

#include "base/signal.h"

namespace game {

struct LevelData;

// How the player enters digits:
//   None              select a cell, then tap a digit
//   NumberFirstInput  like `None`, but holding a digit chooses it, and each tap on a cell then enters it
//   FastMode          tap a digit to choose it, then tap the cells
enum class NumericInputType { None = 0, NumberFirstInput = 1, FastMode = 2 };

// Why the number pad doesn't accept input. `Common`: the whole window doesn't, for example because a popup is
// open. Only then does the number pad look disabled.
enum class InactivityReason { Common = 2, Autocomplete = 4, Won = 8 };

class IInputController {
 public:
  virtual ~IInputController() = default;

  virtual void Initialize(LevelData& data) = 0;
  virtual void UnInitialize() = 0;

  virtual void SetMaxNumber(int number) = 0;
  virtual game::NumericInputType NumericInputType() const = 0;
  virtual void SetNumericInputType(game::NumericInputType type) = 0;
  virtual std::optional<int> NumberFirstInput() const = 0;  // the digit chosen on the number pad, if any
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

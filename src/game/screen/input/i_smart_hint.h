// Shows hints that explain the next step to the player. A component of the game window implements this
// interface.
#pragma once

#include <string>

namespace game {

class ISmartHint {
 public:
  virtual ~ISmartHint() = default;
  // Returns true if hints on this board explain a step instead of just entering a digit.
  virtual bool SmartHintAvailable() const = 0;
  // Starts the explanation. Returns false if no step can be explained.
  virtual bool ActivateSmartHint() = 0;
  // Returns the name of the explained technique for analytics, for example "hidden_singles".
  virtual std::string SmartHintActive() const = 0;
};

}  // namespace game

// The hint that explains the next step, as the game's window has it.
#pragma once

#include <string>

namespace game {

class ISmartHint {
 public:
  virtual ~ISmartHint() = default;
  // Whether this board can be explained.
  virtual bool SmartHintAvailable() const = 0;
  // False when there is no step to explain.
  virtual bool ActivateSmartHint() = 0;
  // The technique that is explained now, as analytics knows it: "hidden_singles".
  virtual std::string SmartHintActive() const = 0;
};

}  // namespace game

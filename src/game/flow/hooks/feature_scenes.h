// What the start asks of features, to go on with the game that a killed process has left.
#pragma once

#include <string>

namespace game {

// Each is bound by its feature. Without them the start ends in the plain menu.

class IMathPuzzleResume {
 public:
  virtual ~IMathPuzzleResume() = default;
  virtual void OpenWindowWithoutFade() = 0;  // with its present level, over the menu
};

class ISudokuOfTheDayTimeManager {
 public:
  virtual ~ISudokuOfTheDayTimeManager() = default;
  virtual bool TimeIsSet() const = 0;  // until then nobody knows which day a saved game would be for
};

// Reports the levels of the daily challenge; of one that it has not started itself it is told the id.
class ISudokuDcAppStateSender {
 public:
  virtual ~ISudokuDcAppStateSender() = default;
  virtual void SetLevelId(std::string gameId) = 0;
};

}  // namespace game

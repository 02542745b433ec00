// Interfaces that are used when the game starts after it was killed, to continue where the player was.
#pragma once

#include <string>

namespace game {

// Features implement these interfaces and add them to the service container. Without them, the game starts in
// the menu.

class IMathPuzzleResume {
 public:
  virtual ~IMathPuzzleResume() = default;
  virtual void OpenWindowWithoutFade() = 0;  // opens the current level over the menu
};

class ISudokuOfTheDayTimeManager {
 public:
  virtual ~ISudokuOfTheDayTimeManager() = default;
  // Returns false until the current day is known. Before that, it isn't clear whether a saved game belongs
  // to the current day.
  virtual bool TimeIsSet() const = 0;
};

// Reports the levels of the daily challenge. If another class has started a level, it must pass the level's
// id here.
class ISudokuDcAppStateSender {
 public:
  virtual ~ISudokuDcAppStateSender() = default;
  virtual void SetLevelId(std::string gameId) = 0;
};

}  // namespace game

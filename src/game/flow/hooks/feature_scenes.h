// Interfaces for taking players back to where they were before the game was killed.
#pragma once

#include <string>

namespace game {

// Features implement these interfaces and add them to the service container. If an interface is missing, the
// game starts in the menu.

class IMathPuzzleResume {
 public:
  virtual ~IMathPuzzleResume() = default;
  virtual void OpenWindowWithoutFade() = 0;  // opens the current level over the menu
};

class ISudokuOfTheDayTimeManager {
 public:
  virtual ~ISudokuOfTheDayTimeManager() = default;
  // Returns false until the game knows today's date, which decides whether a saved game belongs to today's
  // puzzle.
  virtual bool TimeIsSet() const = 0;
};

// Stores the id of the daily challenge's current level for analytics. Call SetLevelId() when the game reopens
// a saved level at startup. For all other levels, the daily challenge does this itself.
class ISudokuDcAppStateSender {
 public:
  virtual ~ISudokuDcAppStateSender() = default;
  virtual void SetLevelId(std::string gameId) = 0;
};

}  // namespace game

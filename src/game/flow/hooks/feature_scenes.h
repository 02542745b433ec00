// Interfaces for taking players back to where they were when the game was killed.
#pragma once

#include <string>

namespace game {

// Features implement these interfaces and add them to the service container. On launch, the game uses them to
// reopen the level that the player was in. If the level's feature is missing, the game opens the menu
// instead.

class IMathPuzzleResume {
 public:
  virtual ~IMathPuzzleResume() = default;
  virtual void OpenWindowWithoutFade() = 0;  // opens the current level over the menu
};

class ISudokuOfTheDayTimeManager {
 public:
  virtual ~ISudokuOfTheDayTimeManager() = default;
  // Returns false until the game knows today's date. Before that, it can't tell whether a saved game is
  // today's puzzle.
  virtual bool TimeIsSet() const = 0;
};

// Stores the id of the current daily challenge level for analytics. Call SetLevelId() when a saved level is
// reopened on launch.
class IDailyChallengeAnalytics {
 public:
  virtual ~IDailyChallengeAnalytics() = default;
  virtual void SetLevelId(std::string gameId) = 0;
};

}  // namespace game

// A simulated player who decides what to do by looking at the screen. New features are tested automatically
// if they have a banner or a tab in the main menu.
#pragma once

#include <functional>

#include "tools/play-year/test_device.h"
#include "tools/play-year/visible_screen.h"

namespace game {
class EquationGrid;
}

namespace year {

class TestPlayer {
 public:
  // `interruption` is called before each step. It may do anything, for example kill the game, but the game
  // must be running again afterwards.
  TestPlayer(TestDevice& device, base::Random& random, std::function<void()> interruption)
      : _device(device), _random(random), _interruptSometimes(std::move(interruption)) {}

  // Goes to the main menu from any screen. Throws a Failure if this takes more than four minutes.
  void ToMenu();
  // Returns the names of the banners, tabs and buttons that lead from the main menu to other screens.
  std::vector<std::string> FindMenuEntrances();
  // Limits for what the player does on a screen that was opened from the main menu.
  struct VisitPlan {
    int taps = 0;    // the maximum number of random buttons to tap
    int levels = 0;  // the maximum number of levels to play, if the screen leads to levels
  };
  // Opens another screen from the main menu, for example with the button "tab_daily", and plays there.
  void VisitScreen(const std::string& entrance, VisitPlan plan);

 private:
  VisibleScreen LookAtScreen();  // also checks the game, and sometimes interrupts it first
  void CheckAndCountScreen(const VisibleScreen& screen);
  void UpdateMaximum(const std::string& name, int count);
  bool Tap(const std::string& path);  // returns false if the path is empty or the tap has failed
  void Wait(double seconds);
  bool IsAtMenu(const VisibleScreen& screen) const;
  void StepTowardsMenu(const VisibleScreen& screen, int stepsOnScreen);
  bool StepTowardsLevel(const VisibleScreen& screen);

  void PlayOpenLevel(const VisibleScreen& screen, const std::string& entrance);
  void PlaySudoku();
  void CloseMessagesOverBoard();
  void WinSudoku();
  void WaitForScreenAfterWin();
  void LoseSudoku();
  void PlaySomeMoves();
  void PlayMath();
  bool DropNextTile(const game::EquationGrid& grid);

  TestDevice& _device;
  base::Random& _random;
  std::function<void()> _interruptSometimes;
  std::string _previousWindowId;
};

}  // namespace year

// A simulated player who has never seen the game and decides by what is on the screen. They know the usual
// names of buttons, but no features. So they try out every new banner as soon as it appears.
#pragma once

#include <functional>

#include "tools/play-year/test_device.h"
#include "tools/play-year/visible_screen.h"

namespace year {

class TestPlayer {
 public:
  // `interruption` is called before each look at the screen. It may do anything, for example kill the game,
  // but the game must be running again afterwards.
  TestPlayer(TestDevice& device, base::Random& random, std::function<void()> interruption)
      : _device(device), _random(random), _interruption(std::move(interruption)) {}

  // Goes to the main menu from any screen, and closes all popups. Throws a Failure if that takes more than
  // four minutes.
  void ToMenu();
  // Returns the names of the banners, tabs and buttons that lead from the main menu to other screens.
  std::vector<std::string> Entrances();
  // Opens another screen from the main menu. There, taps up to `taps` random buttons, and plays up to `games`
  // levels if the screen leads to any.
  void Visit(const std::string& entrance, int taps, int games);

 private:
  VisibleScreen Look();
  void NoteRecord(const std::string& what, int count);
  bool Tap(const std::string& path);  // returns false if the path is empty or the tap was refused
  void Wait(double seconds);
  bool IsAtMenu(const VisibleScreen& glance) const;
  void StepToMenu(const VisibleScreen& glance, int stepsOnScreen);
  bool StepToGame(const VisibleScreen& glance);

  void PlaySudoku();
  void Win();
  void Lose();
  void PlaySomeMoves();
  void PlayMath();

  TestDevice& _device;
  base::Random& _random;
  std::function<void()> _interruption;
  std::string _lastScreen;
};

}  // namespace year

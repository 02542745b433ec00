// A simulated player who has never seen the game, and decides what to do by looking at the screen. They know
// the usual names of buttons, but nothing about specific features. So they try out every new banner as soon
// as it appears.
#pragma once

#include <functional>

#include "tools/play-year/test_device.h"
#include "tools/play-year/visible_screen.h"

namespace year {

class TestPlayer {
 public:
  // `interruption` is called whenever the player is about to look at the screen. It may do anything, for
  // example kill the game, but the game must be running again afterwards.
  TestPlayer(TestDevice& device, base::Random& random, std::function<void()> interruption)
      : _device(device), _random(random), _interruption(std::move(interruption)) {}

  // Goes to the main menu from any screen, and closes all popups. Throws a Failure if this takes more than
  // four minutes.
  void ToMenu();
  // Returns the names of the banners, tabs and buttons that lead from the main menu to other screens.
  std::vector<std::string> Entrances();
  // Opens another screen from the main menu. Taps up to `taps` random buttons there. If the screen leads to
  // levels, also plays up to `games` of them.
  void Visit(const std::string& entrance, int taps, int games);

 private:
  VisibleScreen Look();
  void NoteRecord(const std::string& what, int count);
  bool Tap(const std::string& path);  // returns false if the path is empty or the tap has failed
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

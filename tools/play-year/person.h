// Somebody who has never seen the game, and finds their way by what is on the screen. They know the usual
// names of buttons and no feature, so a new banner is played as soon as it is there.
#pragma once

#include <functional>

#include "tools/play-year/glance.h"
#include "tools/play-year/handset.h"

namespace year {

class Person {
 public:
  // `interruption` is called before every look at the screen. It may do anything, but leaves the game
  // running.
  Person(Handset& handset, base::Random& random, std::function<void()> interruption)
      : _handset(handset), _random(random), _interruption(std::move(interruption)) {}

  // From anywhere, past all popups. Throws a Failure when it can't be done in some minutes.
  void ToMenu();
  // The banners, tabs and buttons by which the menu is left.
  std::vector<std::string> Entrances();
  // From the menu. Behind the entrance they tap so many buttons out of curiosity, and play so many games if
  // there are any.
  void Visit(const std::string& entrance, int taps, int games);

 private:
  Glance Look();
  void NoteRecord(const std::string& what, int count);
  bool Tap(const std::string& path);  // false for an empty one
  void Wait(double seconds);
  bool IsAtMenu(const Glance& glance) const;
  void StepToMenu(const Glance& glance, int stepsOnScreen);
  bool StepToGame(const Glance& glance);

  void PlaySudoku();
  void Win();
  void Lose();
  void Dabble();
  void PlayMath();

  Handset& _handset;
  base::Random& _random;
  std::function<void()> _interruption;
  std::string _lastScreen;
};

}  // namespace year

// Lets the player enter several notes by sliding a finger over the digit buttons. The first note is entered
// when the finger leaves its button or is lifted, the others when the finger reaches their buttons.
#pragma once

#include <functional>
#include <utility>

namespace game {

class NoteSwipe {
 public:
  explicit NoteSwipe(std::function<void(int digit)> enterNote) : _enterNote(std::move(enterNote)) {}

  // A finger was put on a digit button, or has slid there from another one.
  void OnDigitReached(int digit) {
    // Ignore a second touch of the first digit, because one thumb is sometimes detected as two touches.
    const bool isSecondTouch = _touch.FirstDigit == digit && !_touch.IsFirstNoted;
    if (_touch.FirstDigit == 0)
      _touch.FirstDigit = digit;
    else if (!isSecondTouch)
      _enterNote(digit);
  }
  void OnDigitLeft() {
    if (_touch.FirstDigit == 0 || _touch.IsFirstNoted) return;
    _touch.IsFirstNoted = true;
    _enterNote(_touch.FirstDigit);
  }
  void OnFingerLifted() {
    const Touch endedTouch = std::exchange(_touch, {});
    if (endedTouch.FirstDigit != 0 && !endedTouch.IsFirstNoted) _enterNote(endedTouch.FirstDigit);
  }
  void Cancel() { _touch = {}; }

 private:
  struct Touch {
    int FirstDigit = 0;
    bool IsFirstNoted = false;
  };
  std::function<void(int)> _enterNote;
  Touch _touch;
};

}  // namespace game

// A digit key. The pad says how it stands (Show) and hears what a finger does with it; how that looks is
// here, and the colours in its layout.
//
// A key on a phone lies under the finger, so a pressed one shows its digit in a bubble above. A key that may
// be held says so on every device: for a moment the digit jumps into the bubble and the dot stretches.
#pragma once

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/controls/press_button.h"

namespace game {

class NumberButton final : public engine::Component,
                           public engine::IPointerDown,
                           public engine::IPointerUp,
                           public engine::IPointerEnter,
                           public engine::IPointerExit {
 public:
  // button, face, shadow, digit, dot, bubble, bubbleDigit, bubbleWhilePressed; digitSize, lowDigitSize (of a
  // key lower than 64);
  // the colours faceColour, pressedColour, usedColour, colour, notesColour, and what multiplies them:
  // usedTint, tint, notesTint
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { Draw(); }
  void OnCreate() override;
  void OnRectChanged() override;

  int Number() const { return _number; }
  void SetNumber(int number);

  struct State {
    bool IsVisible = true;
    bool IsAvailable = true;     // not used up
    bool IsInteractable = true;  // the pad takes touches
    bool IsDimmed = false;       // all of the pad rests
    bool IsEditsMode = false;
    bool IsFastMode = false;
    // The chosen or active digit, or one that stands back behind it.
    bool IsChosen = false;
    bool IsTinted = false;
    friend bool operator==(const State&, const State&) = default;
  };
  void Show(const State& state);
  const State& GetState() const { return _state; }

  // Only while it can be used.
  base::Signal<int> Click;
  base::Signal<int> Pressed;  // by a finger that may come to hold it
  base::Signal<int> LongPress;
  base::Signal<int> Entered;  // by a finger that came down on it or on another key
  // Of any finger that came down on it, or left it.
  base::Signal<engine::Pointer&> PointerUp;
  base::Signal<> PointerExit;

  // Whether a finger that leaves the key takes its press back.
  bool IsExitEnabled = false;

  ui::PressButton& Button() const { return *_button; }
  void SetLongPressEnabled(bool isEnabled) { _button->SetLongPressEnabled(isEnabled); }
  void ScaleAnimation();
  // As if no finger were on it.
  void ResetSelect();

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnPointerEnter(engine::Pointer& pointer) override;
  void OnPointerExit(engine::Pointer& pointer) override;

 private:
  bool CanBeUsed() const;
  bool IsPale() const;
  base::Colour DigitColour() const;
  void PlayPress();
  void SetPressed(bool isPressed);
  void Draw();

  base::Ref<ui::PressButton> _button;
  base::Ref<engine::Image> _face;
  base::Ref<engine::Node> _shadow;
  base::Ref<engine::Text> _digit;
  base::Ref<engine::Image> _dot;
  base::Ref<engine::Node> _bubble;
  base::Ref<engine::Text> _bubbleDigit;
  bool _hasBubbleWhilePressed = false;
  float _digitSize = 31;
  float _lowDigitSize = 31;
  base::Colour _faceColour, _pressedColour, _usedColour;
  base::Colour _colour, _notesColour;
  base::Colour _usedTint, _tint, _notesTint;

  int _number = 0;
  State _state;
  bool _isPressed = false;
  engine::Sequence _press;
  engine::Tween _scale;
};

}  // namespace game

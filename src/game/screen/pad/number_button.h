// A digit button of the number pad.
//
// On phones, the finger covers the button, so a pressed button shows its digit in a bubble above it.
#pragma once

#include "engine/draw/image.h"
#include "engine/text/text.h"
#include "ui/controls/press_button.h"
#include "ui/controls/raised_edge.h"

namespace game {

class NumberButton final : public engine::Component,
                           public engine::IPointerDown,
                           public engine::IPointerUp,
                           public engine::IPointerEnter,
                           public engine::IPointerExit {
 public:
  // Fields:
  //   button, face, edge, shadow, digit, dot, bubble, bubbleDigit, bubbleWhilePressed
  //   digitSize, lowDigitSize: font sizes. The second one is used if the button is less than 64 high
  //   faceColour, pressedColour: the button's normal colour, and its colour while it is pressed
  //   chosenColour: the button's colour while its digit is chosen
  //   usedColour: the button's colour if the digit can't be entered
  //   activeColour, activeDigitColour: the colours of the button and its digit while the digit is chosen in
  //     fast mode
  //   colour, notesColour: the digit's colour. The second one is used while the player enters notes
  //   usedTint: multiplies the digit's colour if the digit can't be entered
  //   tint, notesTint: multiply `colour` and `notesColour` if the digit is shown paler
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { UpdateAppearance(); }
  void OnCreate() override;
  void OnRectChanged() override;

  int Number() const { return _number; }
  void SetNumber(int number);

  struct State {
    bool IsVisible = true;
    // False if the digit can't be entered, for example because all its copies are already on the board.
    bool IsAvailable = true;
    bool IsInteractable = true;  // whether the number pad accepts touches
    bool IsEditsMode = false;
    bool IsFastMode = false;
    bool IsChosen = false;  // the player has chosen this digit
    bool IsPale = false;    // the digit is shown paler, for example because another one is chosen
    bool IsDimmed = false;  // the whole number pad is switched off, for example during a pause
    friend bool operator==(const State&, const State&) = default;
  };
  void Show(const State& state);
  const State& GetState() const { return _state; }

  // These signals are only raised while the digit can be used.
  base::Signal<int> Click;
  base::Signal<int> Pressed;  // only raised by buttons with long presses
  base::Signal<int> LongPress;
  base::Signal<int> Entered;  // a finger was put on this button or moved here from another digit button
  // These two signals are raised even if the digit can't be used.
  base::Signal<engine::Pointer&> PointerUp;
  base::Signal<> PointerExit;

  // If true, moving the finger away from the button cancels the press.
  bool IsExitEnabled = false;

  ui::PressButton& Button() const { return *_button; }
  void SetLongPressEnabled(bool isEnabled) { _button->SetLongPressEnabled(isEnabled); }
  void ScaleAnimation();
  // Shows the button as not pressed.
  void ResetSelect();

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnPointerEnter(engine::Pointer& pointer) override;
  void OnPointerExit(engine::Pointer& pointer) override;

 private:
  bool CanBeUsed() const;
  bool IsActiveInFastMode() const { return _state.IsFastMode && _state.IsChosen; }
  base::Colour FaceColour() const;
  base::Colour DigitColour() const;
  void PlayPress();
  void SetPressed(bool isPressed);
  void UpdateAppearance();
  void UpdateDot(bool isVisible);

  base::Ref<ui::PressButton> _button;
  base::Ref<engine::Image> _face;
  base::Ref<ui::RaisedEdge> _edge;
  base::Ref<engine::Node> _shadow;
  base::Ref<engine::Text> _digit;
  base::Ref<engine::Image> _dot;
  base::Ref<engine::Node> _bubble;
  base::Ref<engine::Text> _bubbleDigit;
  bool _hasBubbleWhilePressed = false;
  float _digitSize = 31;
  float _lowDigitSize = 31;
  base::Colour _faceColour, _pressedColour, _chosenColour, _usedColour, _activeColour;
  base::Colour _digitColour, _notesColour, _activeDigitColour;
  base::Colour _usedTint, _paleTint, _paleNotesTint;

  int _number = 0;
  State _state;
  bool _isPressed = false;
  engine::Sequence _pressAnimation;
  engine::Tween _scaleAnimation;
};

}  // namespace game

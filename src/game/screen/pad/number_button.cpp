#include "game/screen/pad/number_button.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "game/core/board/board_number_formatter.h"

namespace game {

namespace {
constexpr float LowButtonHeight = 64;
constexpr float DimmedOpacity = 0.5f;
// If long presses are enabled, pressing a button turns its dot into a line and then into a dot again. Each
// change takes this many seconds.
constexpr float PressTime = 0.1f;
constexpr float PulseScale = 1.2f;
constexpr float PulseTime = 0.2f;
}  // namespace

void NumberButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("face", _face);
  fields("edge", _edge);
  fields("shadow", _shadow);
  fields("digit", _digit);
  fields("dot", _dot);
  fields("bubble", _bubble);
  fields("bubbleDigit", _bubbleDigit);
  fields("bubbleWhilePressed", _hasBubbleWhilePressed);
  fields("digitSize", _digitSize);
  fields("lowDigitSize", _lowDigitSize);
  fields("faceColour", _faceColour);
  fields("pressedColour", _pressedColour);
  fields("chosenColour", _chosenColour);
  fields("usedColour", _usedColour);
  fields("activeColour", _activeColour);
  fields("activeDigitColour", _activeDigitColour);
  fields("colour", _digitColour);
  fields("notesColour", _notesColour);
  fields("usedTint", _usedTint);
  fields("tint", _paleTint);
  fields("notesTint", _paleNotesTint);
}

void NumberButton::OnCreate() {
  Listen(_button->Click, [this](ui::PressButton&) {
    if (CanBeUsed()) Click.Invoke(_number);
  });
  Listen(_button->Pressed, [this](ui::PressButton&) {
    if (!CanBeUsed()) return;
    PlayPress();
    Pressed.Invoke(_number);
  });
  Listen(_button->LongPress, [this](ui::PressButton&) {
    if (CanBeUsed()) LongPress.Invoke(_number);
  });
  UpdateAppearance();
}

void NumberButton::SetNumber(int number) {
  _number = number;
  node().SetName("digit_" + std::to_string(number));
  for (const auto& text : {_digit, _bubbleDigit}) text->SetText(BoardNumberFormatter::ToString(number));
}

void NumberButton::Show(const State& state) {
  if (state == _state) return;
  _state = state;
  _button->SetInteractable(state.IsInteractable);
  _isPressed = false;
  UpdateAppearance();
}

bool NumberButton::CanBeUsed() const {
  return _state.IsVisible && _state.IsAvailable && _state.IsInteractable;
}

// --- touches

void NumberButton::OnPointerDown(engine::Pointer& pointer) {
  pointer.endsWhenOtherFingerPresses = true;
  if (!CanBeUsed()) return;
  const bool showsPress = !_state.IsPale && !_state.IsFastMode;
  SetPressed(showsPress);
  Entered.Invoke(_number);
}

void NumberButton::OnPointerUp(engine::Pointer& pointer) {
  ResetSelect();
  PointerUp.Invoke(pointer);
}

void NumberButton::OnPointerEnter(engine::Pointer& pointer) {
  const bool cameFromDigitButton =
      pointer.isClick && pointer.pressedNode && pointer.pressedNode->Get<NumberButton>();
  if (cameFromDigitButton && CanBeUsed()) Entered.Invoke(_number);
}

void NumberButton::OnPointerExit(engine::Pointer&) {
  if (IsExitEnabled) _button->ForgetPress();
  SetPressed(false);
  PointerExit.Invoke();
}

void NumberButton::ResetSelect() {
  _pressAnimation.Kill();
  SetPressed(false);
}

// --- appearance

void NumberButton::OnRectChanged() {
  _digit->SetSize(node().Size().y < LowButtonHeight ? _lowDigitSize : _digitSize);
}

void NumberButton::SetPressed(bool isPressed) {
  _isPressed = isPressed;
  UpdateAppearance();
}

void NumberButton::PlayPress() {
  engine::Node& dot = _dot->node();
  const float dotHeight = dot.Size().y;
  const float lineWidth = _face->node().Size().x / 2;
  _pressAnimation.Kill();
  _dot->SetEnabled(true);
  _pressAnimation = engine::MakeSequence(*this);
  _pressAnimation.Append(engine::SizeTo(dot, {lineWidth, dotHeight}, PressTime))
      .Join(engine::FadeTo(*_dot, 1, PressTime).From(0))
      .Append(engine::SizeTo(dot, {dotHeight, dotHeight}, PressTime));
  _pressAnimation.OnComplete([this] {
    _pressAnimation = {};
    UpdateAppearance();
  });
  UpdateAppearance();
}

void NumberButton::ScaleAnimation() {
  engine::Node& digit = _digit->node();
  _scaleAnimation.Kill();
  digit.SetScale(1);
  constexpr int OnceBackAndForth = 2;
  _scaleAnimation = engine::ScaleTo(digit, PulseScale, PulseTime)
                        .SetLoops(OnceBackAndForth, engine::LoopKind::BackAndForth);
}

base::Colour NumberButton::FaceColour() const {
  if (_isPressed) return _pressedColour;
  if (IsActiveInFastMode()) return _activeColour;
  if (_state.IsChosen) return _chosenColour;
  return _state.IsAvailable ? _faceColour : _usedColour;
}

base::Colour NumberButton::DigitColour() const {
  base::Colour colour = _state.IsEditsMode ? _notesColour : _digitColour;
  if (IsActiveInFastMode()) colour = _activeDigitColour;
  if (!_state.IsAvailable) colour = colour * _usedTint;
  if (_state.IsPale) colour = colour * (_state.IsEditsMode ? _paleNotesTint : _paleTint);
  if (_state.IsDimmed) colour.a *= DimmedOpacity;
  return colour;
}

void NumberButton::UpdateAppearance() {
  if (!IsCreated()) return;
  _face->SetEnabled(_state.IsVisible);
  _face->SetColour(FaceColour());
  _edge->SetPressed(_isPressed || !_state.IsAvailable, /*isInstant*/ true);
  _shadow->SetActive(_state.IsVisible && _state.IsAvailable);
  const bool isPressAnimationPlaying = _pressAnimation.IsActive();
  _digit->SetVisible(_state.IsVisible && !isPressAnimationPlaying);
  _digit->SetColour(DigitColour());
  _digit->SetBold(_state.IsChosen);
  const bool needsBubble = isPressAnimationPlaying || (_isPressed && _hasBubbleWhilePressed);
  _bubble->SetActive(_state.IsVisible && needsBubble);
  _bubbleDigit->SetColour(_state.IsEditsMode ? _notesColour : _digitColour);
  // The press animation changes the size of the dot.
  if (!isPressAnimationPlaying) UpdateDot(_state.IsVisible && _state.IsChosen && !_state.IsFastMode);
}

void NumberButton::UpdateDot(bool isVisible) {
  _dot->SetEnabled(isVisible);
  _dot->SetColour(DigitColour());
  const float dotHeight = _dot->node().Size().y;
  _dot->node().SetSize({dotHeight, dotHeight});
}

}  // namespace game

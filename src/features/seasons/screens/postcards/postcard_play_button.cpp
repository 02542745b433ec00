/*
 * Compares the shown card with the playable one and turns the result into a label, colours and a
 * font style. SetPlayIndex() only stores its index, so the button changes with the
 * SetCurrentIndex() that follows. ShowState() draws from the stored state alone and can be
 * repeated when the colours change.
 */
#include "features/seasons/screens/postcards/postcard_play_button.h"

namespace seasons {

void PostcardPlayButton::Appearance::Describe(engine::Fields& fields) {
  fields("face", background);
  fields("text", text);
  fields("style", style);
}

void PostcardPlayButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("label", _label);
  fields("keyGoNext", _keyGoNext);
  fields("keyCurrent", _keyCurrent);
  fields("keyGoBack", _keyGoBack);
  fields("current", _currentCardAppearance);
  fields("other", _otherCardAppearance);
}

void PostcardPlayButton::SetCurrentIndex(int index) {
  // With play index 3, card 1 gives GoNext, card 3 Current and card 5 GoBack.
  if (index == _playIndex)
    _state = State::Current;
  else
    _state = index < _playIndex ? State::GoNext : State::GoBack;
  ShowState();
}

void PostcardPlayButton::SetWon() {
  _state = State::GoNext;
  ShowState();
}

void PostcardPlayButton::ShowState() {
  constexpr float PressedShade = 0.92f;
  // The colours can change before a card has been shown, when there is no state to draw yet.
  if (_state == State::None) return;
  const Appearance& appearance = _state == State::Current ? _currentCardAppearance : _otherCardAppearance;
  const base::Colour background = appearance.background;
  // A pressed button is 8% darker, for example 0.5 becomes 0.46, with the same alpha.
  _button->SetButtonColours(background, {background.r * PressedShade, background.g * PressedShade,
                                         background.b * PressedShade, background.a});
  _label->SetColour(appearance.text);
  _label->SetFontStyle(appearance.style);
  const std::string& moveKey = _state == State::GoNext ? _keyGoNext : _keyGoBack;
  _label->SetKey(_state == State::Current ? _keyCurrent : moveKey);
}

}  // namespace seasons

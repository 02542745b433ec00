#include "game/screen/bar/sudoku_timer_view.h"

#include <algorithm>
#include <string_view>

namespace game {

namespace {
// The font's colon is designed for lowercase letters, so it must be raised between digits.
constexpr std::string_view Seconds = "<voffset=1>:</voffset>00";
constexpr std::size_t FewestDigitsInMinutes = 2;
constexpr std::size_t MostDigitsInMinutes = 5;
// Returns the width of the text, measured in digits. A colon is half as wide as a digit.
constexpr float WidthInDigits(std::size_t digitsInMinutes) {
  return static_cast<float>(digitsInMinutes) + 2.5f;
}

std::size_t CountDigits(int minutes) {
  std::size_t digits = FewestDigitsInMinutes;
  for (int least = 100; minutes >= least && digits < MostDigitsInMinutes; least *= 10) ++digits;
  return digits;
}

char ToChar(int digit) {
  return static_cast<char>('0' + digit % 10);
}
}  // namespace

void SudokuTimerView::Describe(engine::Fields& fields) {
  fields("text", _timeText);
  fields.Optional("transform", _transform);
  fields.Optional("layout", _layout);
}

void SudokuTimerView::InitRef() {
  if (std::exchange(_isInited, true)) return;
  _initialTextWidth = _timeText->node().Size().x;
  if (_transform) _initialWidth = _transform->Size().x;
}

void SudokuTimerView::SetTime(int seconds) {
  InitRef();
  const int minutes = seconds / 60;
  const std::size_t digits = CountDigits(minutes);
  const bool hasNewLength = _text.size() != digits + Seconds.size();
  if (hasNewLength) _text.assign(digits, '0').append(Seconds);
  int remaining = minutes;
  for (std::size_t position = digits; position-- > 0; remaining /= 10) _text[position] = ToChar(remaining);
  _text[_text.size() - 2] = ToChar(seconds % 60 / 10);
  _text[_text.size() - 1] = ToChar(seconds);
  _timeText->SetText(_text);
  if (hasNewLength) UpdateLayout(digits);
}

void SudokuTimerView::UpdateLayout(std::size_t digitsInMinutes) {
  if (_layout && digitsInMinutes > FewestDigitsInMinutes)
    _layout->SetPreferred({digitsInMinutes > 3 ? 53.0f : 45.0f, _layout->Preferred().y});
  if (!_transform) return;
  const float growth = WidthInDigits(digitsInMinutes) / WidthInDigits(FewestDigitsInMinutes);
  const float padding = _initialWidth - _initialTextWidth;
  _transform->SetSize(engine::Axis::Horizontal, _initialTextWidth * growth + padding);
}

}  // namespace game

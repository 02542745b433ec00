#include "game/screen/bar/sudoku_timer_view.h"

#include <algorithm>
#include <string_view>

namespace game {

namespace {
// The font's colon is designed for lowercase letters, so it must be raised between digits.
constexpr std::string_view SecondsTemplate = "<voffset=1>:</voffset>00";
constexpr std::size_t MinDigitsInMinutes = 2;
constexpr std::size_t MaxDigitsInMinutes = 5;
// Returns the width of the text, measured in digits. A colon is half as wide as a digit.
constexpr float WidthInDigits(std::size_t digitsInMinutes) {
  return static_cast<float>(digitsInMinutes) + 2.5f;
}

std::size_t CountDigitsInMinutes(int minutes) {
  std::size_t digitsInMinutes = MinDigitsInMinutes;
  for (int limit = 100; minutes >= limit && digitsInMinutes < MaxDigitsInMinutes; limit *= 10)
    ++digitsInMinutes;
  return digitsInMinutes;
}

char ToLastDigit(int digit) {
  return static_cast<char>('0' + digit % 10);
}
}  // namespace

void SudokuTimerView::Describe(engine::Fields& fields) {
  fields("text", _timeText);
  fields.Optional("transform", _transform);
  fields.Optional("layout", _layout);
}

void SudokuTimerView::InitRef() {
  if (_isInited) return;
  _isInited = true;
  _initialTextWidth = _timeText->node().Size().x;
  if (_transform) _initialWidth = _transform->Size().x;
}

void SudokuTimerView::SetTime(int seconds) {
  InitRef();
  const int minutes = seconds / 60;
  const std::size_t digitsInMinutes = CountDigitsInMinutes(minutes);
  const bool hasNewLength = _text.size() != digitsInMinutes + SecondsTemplate.size();
  if (hasNewLength) _text.assign(digitsInMinutes, '0').append(SecondsTemplate);
  int remainingMinutes = minutes;
  for (std::size_t position = digitsInMinutes; position-- > 0; remainingMinutes /= 10)
    _text[position] = ToLastDigit(remainingMinutes);
  _text[_text.size() - 2] = ToLastDigit(seconds % 60 / 10);
  _text[_text.size() - 1] = ToLastDigit(seconds);
  _timeText->SetText(_text);
  if (hasNewLength) UpdateLayout(digitsInMinutes);
}

void SudokuTimerView::UpdateLayout(std::size_t digitsInMinutes) {
  if (_layout && digitsInMinutes > MinDigitsInMinutes)
    _layout->SetPreferred({digitsInMinutes > 3 ? 53.0f : 45.0f, _layout->Preferred().y});
  if (!_transform) return;
  const float scale = WidthInDigits(digitsInMinutes) / WidthInDigits(MinDigitsInMinutes);
  const float padding = _initialWidth - _initialTextWidth;
  _transform->SetSize(engine::Axis::Horizontal, _initialTextWidth * scale + padding);
}

}  // namespace game

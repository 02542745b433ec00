#include "game/screen/bar/sudoku_timer_view.h"

#include <algorithm>
#include <string_view>

namespace game {

namespace {
// The font's colon is too low between digits, so raise it.
constexpr std::string_view SecondsTemplate = "<voffset=1>:</voffset>00";
constexpr std::size_t MinDigitsInMinutes = 2;
constexpr std::size_t MaxDigitsInMinutes = 5;
constexpr std::size_t DigitsInSeconds = 2;
// The preferred widths of the timer's layout element for times of 100 minutes or more.
constexpr float WidthForThreeDigitMinutes = 45;
constexpr float WidthForLongerMinutes = 53;
// Returns the width of the text, measured in digits. A colon is half as wide as a digit.
constexpr float WidthInDigits(std::size_t digitsInMinutes) {
  return static_cast<float>(digitsInMinutes) + 2.5f;
}

std::size_t CountDigitsInMinutes(int minutes) {
  const std::size_t digitCount = std::to_string(minutes).size();
  return std::clamp(digitCount, MinDigitsInMinutes, MaxDigitsInMinutes);
}

// Overwrites this part of the text with the last digits of `number`.
void WriteLastDigits(std::string& text, std::size_t start, std::size_t digitCount, int number) {
  for (std::size_t i = digitCount; i > 0; --i) {
    text[start + i - 1] = static_cast<char>('0' + number % 10);
    number /= 10;
  }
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
  constexpr std::size_t StartOfText = 0;
  const std::size_t startOfSeconds = _text.size() - DigitsInSeconds;
  WriteLastDigits(_text, StartOfText, digitsInMinutes, minutes);
  WriteLastDigits(_text, startOfSeconds, DigitsInSeconds, seconds % 60);
  _timeText->SetText(_text);
  if (hasNewLength) UpdateLayout(digitsInMinutes);
}

void SudokuTimerView::UpdateLayout(std::size_t digitsInMinutes) {
  if (_layout && digitsInMinutes > MinDigitsInMinutes) {
    const float width = digitsInMinutes == 3 ? WidthForThreeDigitMinutes : WidthForLongerMinutes;
    _layout->SetPreferred({width, _layout->Preferred().y});
  }
  if (!_transform) return;
  const float scale = WidthInDigits(digitsInMinutes) / WidthInDigits(MinDigitsInMinutes);
  const float padding = _initialWidth - _initialTextWidth;
  _transform->SetSize(engine::Axis::Horizontal, _initialTextWidth * scale + padding);
}

}  // namespace game

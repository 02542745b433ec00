#include "game/screen/bar/sudoku_timer_view.h"

#include <algorithm>
#include <string_view>

namespace game {

namespace {
// The font's colon is too low between digits, so raise it.
constexpr std::string_view RaisedColon = "<voffset=1>:</voffset>";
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

// Appends the last `digitCount` digits of `number`, with leading zeros.
void AppendDigits(std::string& text, int number, std::size_t digitCount) {
  const std::size_t start = text.size();
  text.append(digitCount, '0');
  for (std::size_t i = text.size(); i > start; --i) {
    text[i - 1] = static_cast<char>('0' + number % 10);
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
  const std::size_t previousLength = _text.size();
  _text.clear();
  AppendDigits(_text, minutes, digitsInMinutes);
  _text += RaisedColon;
  AppendDigits(_text, seconds % 60, DigitsInSeconds);
  _timeText->SetText(_text);
  const bool hasNewLength = _text.size() != previousLength;
  if (hasNewLength) UpdateLayout(digitsInMinutes);
}

void SudokuTimerView::UpdateLayout(std::size_t digitsInMinutes) {
  const bool needsMoreSpace = digitsInMinutes > MinDigitsInMinutes;
  if (_layout && needsMoreSpace) {
    const float width = digitsInMinutes == 3 ? WidthForThreeDigitMinutes : WidthForLongerMinutes;
    _layout->SetPreferred({width, _layout->Preferred().y});
  }
  if (!_transform) return;
  const float padding = _initialWidth - _initialTextWidth;
  const float textWidth =
      _initialTextWidth * (WidthInDigits(digitsInMinutes) / WidthInDigits(MinDigitsInMinutes));
  _transform->SetSize(engine::Axis::Horizontal, textWidth + padding);
}

}  // namespace game

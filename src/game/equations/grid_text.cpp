/*
 * Reads custom grids and handwritten equations, and turns them into the form in which a number
 * takes up a single character.
 */
#include "game/equations/grid_text.h"

#include <algorithm>

#include "base/text.h"

namespace game {

std::optional<GridText> GridText::FromCustomCode(std::string_view code) {
  const std::vector<std::string> parts = base::Split(code, ',');
  if (parts.size() != 3 || std::ranges::any_of(parts, &std::string::empty)) return std::nullopt;
  const std::string& field = parts[0];
  const std::string& clues = parts[1];
  const std::string& encodedSize = parts[2];
  const char16_t sizeCharacter = base::ToUtf16(encodedSize)[0];
  GridText grid{
      .Field = base::ToUtf16(field), .Clues = base::ToUtf16(clues), .Size = GridChar::ValueOf(sizeCharacter)};
  // "L" gives size 11, so the field needs 121 characters. "A" and the characters below it give 0
  // or less and must be rejected before the cast to an unsigned type.
  if (grid.Size <= 0) return std::nullopt;
  const std::size_t cellCount = static_cast<std::size_t>(grid.Size) * grid.Size;
  if (grid.Field.size() != cellCount) return std::nullopt;
  return grid;
}

namespace {

char32_t ToOperatorSign(char32_t character) {
  if (character == '/') return GridChar::Divided;
  return character == '*' ? GridChar::Times : character;
}

}  // namespace

std::string ConvertEquationToGridText(std::string_view equation, bool skipsLineBreaks) {
  constexpr int LargestNumber = 9999;
  std::u32string text;
  int number = 0;
  bool isInNumber = false;
  const auto finishNumber = [&] {
    if (isInNumber) text += GridChar::Of(number);
    isInNumber = false;
    number = 0;
  };
  for (const char32_t character : base::ToCodePoints(equation)) {
    const bool isDigit = character >= '0' && character <= '9';
    if (isDigit) {
      isInNumber = true;
      // The cap applies after each digit, so a long row of digits can't overflow, and 'A' + number
      // still fits into 16 bits. "12345" becomes 9999.
      number = std::min(number * 10 + static_cast<int>(character - '0'), LargestNumber);
      continue;
    }
    finishNumber();
    const bool isSkipped = character == '\n' && skipsLineBreaks;
    if (!isSkipped) text += ToOperatorSign(character);
  }
  // A number at the end of the text has no following character that would finish it, such as the
  // 15 in "10+5=15".
  finishNumber();
  return base::ToUtf8(text);
}

}  // namespace game

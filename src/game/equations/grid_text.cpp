#include "game/equations/grid_text.h"

#include <algorithm>

#include "base/text.h"

namespace game {

std::optional<GridText> GridText::FromCustomCode(std::string_view code) {
  const std::vector<std::string> parts = base::Split(code, ',');
  if (parts.size() != 3 || std::ranges::any_of(parts, &std::string::empty)) return std::nullopt;
  GridText grid{base::ToUtf16(parts[0]), base::ToUtf16(parts[1]),
                GridChar::ValueOf(base::ToUtf16(parts[2])[0])};
  if (grid.Size <= 0 || grid.Field.size() != static_cast<std::size_t>(grid.Size) * grid.Size)
    return std::nullopt;
  return grid;
}

namespace {

char32_t ToOperatorSign(char32_t character) {
  if (character == '/') return GridChar::Divided;
  return character == '*' ? GridChar::Times : character;
}

}  // namespace

std::string TranslateToGridText(std::string_view equation, bool skipsLines) {
  constexpr int LargestValue = 9999;
  std::u32string text;
  bool isInNumber = false;
  for (const char32_t character : base::ToCodePoints(equation)) {
    const bool isDigit = character >= '0' && character <= '9';
    if (isDigit && !isInNumber) text += GridChar::Of(0);
    isInNumber = isDigit;
    if (isDigit) {
      const int value =
          GridChar::ValueOf(static_cast<char16_t>(text.back())) * 10 + static_cast<int>(character - '0');
      text.back() = GridChar::Of(std::min(value, LargestValue));
    } else if (character != '\n' || !skipsLines) {
      text += ToOperatorSign(character);
    }
  }
  return base::ToUtf8(text);
}

}  // namespace game

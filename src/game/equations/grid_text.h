// A grid as text: one 16-bit character a cell, row by row. Numbers stand where row and column are both even,
// as the character 'A' + value; so the same character can be a number or a sign, and its position decides.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

struct GridChar {
  static constexpr char16_t Nothing = u' ';
  static constexpr char16_t Hole = u'.';
  static constexpr char16_t Equals = u'=';
  static constexpr char16_t Plus = u'+';
  static constexpr char16_t Minus = u'-';
  static constexpr char16_t Times = u'×';
  static constexpr char16_t Divided = u'÷';

  static constexpr char16_t Of(int value) { return static_cast<char16_t>(u'A' + value); }
  static constexpr int ValueOf(char16_t number) { return number - u'A'; }
};

struct GridText {
  std::u16string Field;
  std::u16string Clues;  // the numbers that were cut out
  int Size = 0;

  // "field,clues,L" in UTF-8, the last being 'A' + size. None when it is anything else.
  static std::optional<GridText> FromCustomCode(std::string_view code);
  friend bool operator==(const GridText&, const GridText&) = default;
};

// What a designer writes, "10+5=15", in the characters of a grid: "K+F=P". "*" and "/" are the other signs.
std::string TranslateToGridText(std::string_view written, bool skipsLines);

}  // namespace game

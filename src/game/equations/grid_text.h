// A grid as text, with one 16-bit character per cell, row by row. Numbers are stored as 'A' + value, and only
// in cells whose row and column are both even (counted from 0). Only the position shows whether '×' is an
// operator or the number 150, and whether '÷' is an operator or the number 182.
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
  std::u16string Clues;  // the numbers that were removed to create holes
  int Size = 0;

  // Parses UTF-8 text of the form "field,clues,L", where L is the character 'A' + size. Returns std::nullopt
  // if the text is invalid.
  static std::optional<GridText> FromCustomCode(std::string_view code);
  friend bool operator==(const GridText&, const GridText&) = default;
};

// Converts an equation written by a designer to the characters of a grid. Each number becomes a single
// character, so "10+5=15" becomes "K+F=P". "*" and "/" become "×" and "÷". If `skipsLineBreaks` is true, line
// breaks are removed.
std::string ConvertEquationToGridText(std::string_view equation, bool skipsLineBreaks);

}  // namespace game

// Converts a digit to the text shown on the board. Large boards have up to 16 digits, which are written as 1
// to 9 and A to G.
#pragma once

#include <stdexcept>
#include <string_view>

namespace game {

struct BoardNumberFormatter {
  static constexpr std::string_view ToString(int value) {
    constexpr std::string_view Symbols = "0123456789ABCDEFG";
    if (value < 0 || value >= static_cast<int>(Symbols.size())) throw std::out_of_range("value");
    return Symbols.substr(static_cast<std::size_t>(value), 1);
  }
};

}  // namespace game

// Formats whole numbers for the screen: "12,480", or "1.23M" if there is only space for six characters.
#pragma once

#include <cstdint>
#include <string>

namespace ui {

class CultureNumberFormatter;

// Uses the separators of the player's language, but always Western digits.
std::string FormatWithSeparators(std::int64_t number);

struct StringFormatUtils {
  static constexpr int MIN_CHAR_LIMIT = 3;  // smaller limits are ignored
  // Shortens numbers that have more than `digitLimit` characters.
  static std::string GetShort(std::int64_t amount, int digitLimit, const CultureNumberFormatter* formatter);
};

}  // namespace ui

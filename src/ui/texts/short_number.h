// Whole numbers as the screens show them: "12,480", and "1.23M" where only six characters fit.
#pragma once

#include <cstdint>
#include <string>

namespace ui {

class CultureNumberFormatter;

// With the separators of the player's language; not yet shaped.
std::string WithSeparators(std::int64_t number);

struct StringFormatUtils {
  static constexpr int MIN_CHAR_LIMIT = 3;  // a smaller limit never shortens
  // What fits is written out, with the separators of the player's language if there is a formatter.
  static std::string GetShort(std::int64_t value, int digitLimit, const CultureNumberFormatter* formatter);
};

}  // namespace ui

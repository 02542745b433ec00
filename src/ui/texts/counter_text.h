// Amounts for small places, with one decimal that is cut off and not rounded: 999, 1K, 12.3K, 1.2M.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ui {

class LocalizationController;

struct CounterTexts {
  std::string Mask;  // {0} the sign, {1} the number, {2} the unit; empty: the three side by side
  std::string Thousands;
  std::string Millions;
  std::string DecimalSeparator = ".";

  // The texts of `prefix` + "mask", "k" and "m"; those of a type first, when one is named.
  static CounterTexts Read(const LocalizationController& localization, std::string_view prefix,
                           std::string_view type = {});
};

std::string FormatCounter(std::int64_t amount, const CounterTexts& texts, bool withPlus = false);

}  // namespace ui

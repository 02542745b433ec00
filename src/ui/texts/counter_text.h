// Formats amounts in a compact form: 999, 1K, 12.3K, 1.2M. Further decimals are truncated, not rounded.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ui {

class LocalizationController;

struct CounterTexts {
  // {0} is the sign, {1} the number and {2} the unit. An empty mask means "{0}{1}{2}".
  std::string Mask;
  std::string Thousands;
  std::string Millions;
  std::string DecimalSeparator = ".";

  // Reads the localization keys "mask", "k" and "m", each preceded by `prefix`. Strings that features have
  // added under `type` take precedence.
  static CounterTexts Read(const LocalizationController& localization, std::string_view prefix,
                           std::string_view type = {});
};

std::string FormatCounter(std::int64_t amount, const CounterTexts& texts, bool withPlus = false);

}  // namespace ui

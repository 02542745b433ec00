/*
 * Turns an integer into a short text in two steps: Read collects the mask, the unit texts and the
 * decimal separator for the current language, and FormatCounter combines them with an amount.
 * CounterTexts holds copies, so it must be read again after a language change.
 */
#include "ui/texts/counter_text.h"

#include "base/text.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace ui {

CounterTexts CounterTexts::Read(const LocalizationController& localization, std::string_view prefix,
                                std::string_view type) {
  const auto getText = [&](const char* keySuffix) {
    const std::string key = std::string(prefix) + keySuffix;
    const bool useMainAsFallback = true;
    return type.empty() ? localization.GetValueByKey(key)
                        : localization.GetValueByKey(key, type, useMainAsFallback);
  };
  const auto getDisplayText = [&](const char* keySuffix) {
    return ToDisplayText(localization, getText(keySuffix));
  };
  const std::string separator = localization.Provider().GetSeparator(SeparatorType::NumberDecimalSeparator);
  // The mask is stored as it was read, with its placeholders, which FormatCounter fills later.
  return {.Mask = getText("mask"),
          .Thousands = getDisplayText("k"),
          .Millions = getDisplayText("m"),
          .DecimalSeparator = separator.empty() ? "." : separator};
}

std::string FormatCounter(std::int64_t amount, const CounterTexts& texts, bool withPlus) {
  constexpr std::int64_t Thousand = 1000;
  constexpr std::int64_t Million = Thousand * Thousand;
  std::string number = std::to_string(amount);
  std::string unit;
  // Negative amounts and amounts below 1000 skip this block, so they keep all their digits and get
  // an empty unit.
  if (amount >= Thousand) {
    const std::int64_t unitSize = amount >= Million ? Million : Thousand;
    // Integer division drops the further digits: 12,345 leaves 345, and 345 / 100 gives 3, so the
    // number is 12.3. For the same reason 999,999 becomes 999.9 thousands and not 1 million.
    const std::int64_t tenths = amount % unitSize / (unitSize / 10);
    unit = amount >= Million ? texts.Millions : texts.Thousands;
    number = std::to_string(amount / unitSize);
    if (tenths != 0) number += texts.DecimalSeparator + std::to_string(tenths);
  }
  return base::Format(texts.Mask.empty() ? "{0}{1}{2}" : texts.Mask, withPlus ? "+" : "", number, unit);
}

}  // namespace ui

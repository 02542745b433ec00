#include "ui/texts/short_number.h"

#include <cmath>

#include "ui/texts/culture_info.h"
#include "ui/texts/localization_controller.h"

namespace ui {

namespace {
struct Abbreviation {
  std::size_t longerThan;  // number of characters
  const char* suffix;
  float divider;
};
constexpr Abbreviation Abbreviations[] = {{9, "B", 1e9f}, {6, "M", 1e6f}, {3, "K", 1e3f}};

const Abbreviation* FindAbbreviation(std::size_t digitCount) {
  for (const Abbreviation& abbreviation : Abbreviations)
    if (digitCount > abbreviation.longerThan) return &abbreviation;
  return nullptr;
}

std::string FormatWithPattern(const base::FormatValue& number, std::string_view pattern,
                              const CultureNumberFormatter* formatter) {
  if (formatter) return formatter->FormatNumber(number, pattern);
  return base::FormatValues("{0:" + std::string(pattern) + "}", std::span(&number, 1));
}
}  // namespace

std::string FormatWithSeparators(std::int64_t number) {
  return LocalizationController::Instance()->NumberFormatter().FormatNumber(number, "N0");
}

std::string StringFormatUtils::GetShort(std::int64_t amount, int digitLimit,
                                        const CultureNumberFormatter* formatter) {
  const std::string digits = std::to_string(amount);
  const bool isTooLong = digitLimit >= MIN_CHAR_LIMIT && digits.size() > static_cast<std::size_t>(digitLimit);
  const Abbreviation* abbreviation = isTooLong ? FindAbbreviation(digits.size()) : nullptr;
  if (!abbreviation) return formatter ? formatter->FormatNumber(amount, "N0") : digits;
  const double shortAmount = static_cast<float>(amount) / abbreviation->divider;
  // Round halves to the nearest even number.
  const double roundedAmount = std::nearbyint(shortAmount * 100) / 100;
  return FormatWithPattern(roundedAmount, "0.##", formatter) + abbreviation->suffix;
}

}  // namespace ui

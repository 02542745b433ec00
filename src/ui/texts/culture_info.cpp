/*
 * Looks up the number separators of a language and puts them into numbers that were first
 * formatted in the English style. The formatter keeps copies of both separators, so FormatNumber
 * goes on using the old ones until ConfigureCultureInfo runs again.
 */
#include "ui/texts/culture_info.h"

#include "ui/texts/localization_text_file_provider.h"

namespace ui {

void SeparatorInfo::Describe(engine::Fields& fields) {
  fields("type", type);
  fields("text", separator);
}

void CultureInfoData::Describe(engine::Fields& fields) {
  fields("languages", languageCode);
  fields("separator", separators);
}

void CultureInfoConfig::Describe(engine::Fields& fields) {
  fields("culture", CulturesInfo);
}

std::string CultureInfoConfig::FindSeparator(std::string_view code, SeparatorType type) const {
  for (const CultureInfoData& culture : CulturesInfo) {
    // One entry can list several codes in a single string, so the code is searched for inside it:
    // "de" matches "es de".
    if (culture.languageCode.empty() || culture.languageCode.find(code) == std::string::npos) continue;
    // If a matching entry lacks this type, the search goes on with the next entry.
    for (const SeparatorInfo& info : culture.separators)
      if (info.type == type) return info.separator;
  }
  return "";
}

CultureNumberFormatter::CultureNumberFormatter(const LocalizationTextFileProvider& provider)
    : _provider(provider) {
  ConfigureCultureInfo();
}

void CultureNumberFormatter::ConfigureCultureInfo() {
  const auto getSeparator = [&](SeparatorType type, std::string_view defaultSeparator) {
    const std::string separator = _provider.GetSeparator(type);
    // An empty string means that no separator was found, so the English one is used.
    return separator.empty() ? std::string(defaultSeparator) : separator;
  };
  _groupSeparator = getSeparator(SeparatorType::NumberGroupSeparator, ",");
  _decimalSeparator = getSeparator(SeparatorType::NumberDecimalSeparator, ".");
}

std::string CultureNumberFormatter::FormatNumber(base::FormatValue number, std::string_view pattern) const {
  const std::string englishText = base::FormatValues("{0:" + std::string(pattern) + "}", {&number, 1});
  std::string localisedText;
  // A single pass keeps the two separators apart. With "." for groups and "," for decimals,
  // 1,234.5 becomes 1.234,5, whereas two replacements in a row would also change characters that
  // the first had just inserted.
  for (const char character : englishText) {
    if (character == ',')
      localisedText += _groupSeparator;
    else if (character == '.')
      localisedText += _decimalSeparator;
    else
      localisedText += character;
  }
  return localisedText;
}

}  // namespace ui

// Formats numbers with the separators of the game's current language.
//
//   formatter.FormatNumber(1234567, "N0")   "1.234.567" in German
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/enum_names.h"
#include "base/text.h"
#include "engine/scene/fields.h"

namespace ui {

class LocalizationTextFileProvider;

enum class SeparatorType { NumberGroupSeparator = 0, NumberDecimalSeparator = 1 };
constexpr auto NamesOf(SeparatorType) {
  using enum SeparatorType;
  return base::EnumNames<SeparatorType>(
      {{NumberGroupSeparator, "group"}, {NumberDecimalSeparator, "decimal"}});
}

struct SeparatorInfo {
  SeparatorType type = SeparatorType::NumberGroupSeparator;
  std::string separator;
  void Describe(engine::Fields& fields);  // Fields: type, text
};

struct CultureInfoData {
  std::string languageCode;  // one or more codes, such as "es de"
  std::vector<SeparatorInfo> separators;
  void Describe(engine::Fields& fields);  // Fields: languages, separator (list)
};

struct CultureInfoConfig {
  static constexpr std::string_view RecordName = "CultureInfoConfig";

  std::vector<CultureInfoData> CulturesInfo;
  void Describe(engine::Fields& fields);  // Fields: culture (list)

  // Returns the separator of a language, or an empty string if there is none.
  std::string FindSeparator(std::string_view code, SeparatorType type) const;
};

class CultureNumberFormatter {
 public:
  explicit CultureNumberFormatter(const LocalizationTextFileProvider& provider);
  void ConfigureCultureInfo();  // call this after every language change

  // `pattern` is a number pattern of base::Format, such as "N0", "#,0" or "0.##".
  std::string FormatNumber(base::FormatValue number, std::string_view pattern) const;

 private:
  const LocalizationTextFileProvider& _provider;
  std::string _groupSeparator;
  std::string _decimalSeparator;
};

}  // namespace ui

// Numbers with the separators of the player's language, whatever the device's own settings say.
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
  void Describe(engine::Fields& fields);  // type, text
};

struct CultureInfoData {
  std::string languageCode;  // one or more: "es de"
  std::vector<SeparatorInfo> separators;
  void Describe(engine::Fields& fields);  // languages, separator (list)
};

struct CultureInfoConfig {
  static constexpr std::string_view RecordName = "CultureInfoConfig";

  std::vector<CultureInfoData> CulturesInfo;
  void Describe(engine::Fields& fields);  // culture (list)

  // Of the first entry whose languages contain the code, also as a part of a longer one, and that has it.
  std::string FindSeparator(std::string_view code, SeparatorType type) const;
};

class CultureNumberFormatter {
 public:
  explicit CultureNumberFormatter(const LocalizationTextFileProvider& provider);
  void ConfigureCultureInfo();  // after every change of language

  // The patterns of base::Format: "N0", "#,0", "0.##".
  std::string FormatNumber(base::FormatValue number, std::string_view pattern) const;

 private:
  const LocalizationTextFileProvider& _provider;
  std::string _group;
  std::string _decimal;
};

}  // namespace ui

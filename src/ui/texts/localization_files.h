// The list of language files that the game or a pack contains, and functions that find the best file for a
// language. The strings themselves are stored as JSON:
//
//   { "LocalizationList": [ { "Key": "common_ok", "Value": "OK" }, … ] }
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/fields.h"

namespace ui {

// A language as specified by the device or by a settings file. All parts are in lower case, and unknown parts
// are empty.
struct LocalizationLanguage {
  std::string Code;
  std::string Country;
  std::string Script;

  void Describe(engine::Fields& fields);                            // Fields: code, country, script
  void FixValues();                                                 // converts all parts to lower case
  std::string ToString() const { return Code + Country + Script; }  // for example "ptbr"

  bool IsMatchCodeAndScript(const LocalizationLanguage& other) const;
  bool IsMatchCodeAndCountry(const LocalizationLanguage& other) const;
  // Whether the codes match and this language has neither a country nor a script.
  bool IsMatchOnlyOneCode(const LocalizationLanguage& other) const;
  bool IsMatchCode(const LocalizationLanguage& other) const;
  friend bool operator==(const LocalizationLanguage&, const LocalizationLanguage&) = default;
};

using LocalizationData = std::map<std::string, std::string, std::less<>>;

// A language file and the languages that it can be used for.
struct LocalizationTextFile {
  std::vector<LocalizationLanguage> Languages;
  std::string LanguageCode;  // the main language, by default the first of `Languages`
  // The path of the file, for example "texts/en". Also loads files with the same name in subfolders, such as
  // "texts/daily/en".
  std::string File;
  std::string Text;       // JSON to use instead of a file
  bool IsArabic = false;  // written from right to left
  bool IsDefault = false;

  void Describe(engine::Fields& fields);  // Fields: language (list), code, name, arabic, default
  std::vector<std::string> LanguageCodes() const;
  std::string FileCode() const;  // for example "en"
  // Returns std::nullopt and logs the reason if a file is missing or damaged, or if a key occurs twice.
  std::optional<LocalizationData> CreateData() const;
};

struct LocalizationTextFiles {
  static constexpr std::string_view RecordName = "LocalizationTextFiles";

  std::vector<LocalizationTextFile> FilesList;
  // Whether right-to-left languages use Arabic-Indic digits and dates of the Islamic calendar.
  bool UseHindu = false;
  bool UseHijriCalendar = false;

  void Describe(engine::Fields& fields);  // Fields: file (list), useHindu, useHijriCalendar
};

// The best file for each match quality, or null if there is none. The closest match comes first:
//   0: code, country and script match
//   1: code and script match
//   2: code and country match
//   3: the code matches, and the file specifies neither a country nor a script
//   4: only the code matches
using PreferredFiles = std::array<const LocalizationTextFile*, 5>;
PreferredFiles SelectPreferredFiles(LocalizationLanguage deviceLanguage, const LocalizationTextFiles& files);
const LocalizationTextFile* SelectPreferredFile(const LocalizationLanguage& deviceLanguage,
                                                const LocalizationTextFiles& files);

// Converts a language code in any spelling, such as "pt-BR" or "zh_Hant_TW", to the LanguageCode of the
// matching file. Returns an empty string if there is none.
std::string FixCode(std::string_view code, const LocalizationTextFiles& files);

}  // namespace ui

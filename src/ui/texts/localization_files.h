// The list of language files that the game or a pack contains, and functions that find the best file for a
// language. The list comes from a settings file. The texts themselves are stored as JSON:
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

// A language as the device or a settings file names it. All parts are in lower case, and unknown parts are
// empty.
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
  // For example "texts/en". Files with the same name in subfolders, such as "texts/daily/en", are added to
  // it.
  std::string File;
  std::string Text;       // the JSON itself, used instead of a file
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
  // Whether texts in right-to-left languages use Hindu digits and dates of the Islamic calendar.
  bool UseHindu = false;
  bool UseHijriCalendar = false;

  void Describe(engine::Fields& fields);  // Fields: file (list), useHindu, useHijriCalendar
};

// The best file for each of the five ways in which a file can match a language, or null. From best to worst:
// all parts match; code and script; code and country; the code, and the file names no country or script; only
// the code. If several files match equally well, the last one is used.
using PreferredFiles = std::array<const LocalizationTextFile*, 5>;
PreferredFiles SelectPreferredFiles(LocalizationLanguage deviceLanguage, const LocalizationTextFiles& files);
const LocalizationTextFile* SelectPreferredFile(const LocalizationLanguage& deviceLanguage,
                                                const LocalizationTextFiles& files);

// Returns the main code of the file for a language whose code may have any spelling, such as "pt-BR" or
// "zh_Hant_TW". Returns an empty string if there is no such file.
std::string FixCode(std::string_view code, const LocalizationTextFiles& files);

}  // namespace ui

// The language files of the game or of a downloaded package, and how well each serves a language of the
// device. Which files there are is listed in a settings file; the texts themselves are JSON:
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

// Written in lower case; an empty part is not given.
struct LocalizationLanguage {
  std::string Code;
  std::string Country;
  std::string Script;

  void Describe(engine::Fields& fields);                            // code, country, script
  void FixValues();                                                 // to lower case
  std::string ToString() const { return Code + Country + Script; }  // "ptbr"

  bool IsMatchCodeAndScript(const LocalizationLanguage& other) const;
  bool IsMatchCodeAndCountry(const LocalizationLanguage& other) const;
  bool IsMatchOnlyOneCode(const LocalizationLanguage& other) const;  // this one is a bare code
  bool IsMatchCode(const LocalizationLanguage& other) const;
  friend bool operator==(const LocalizationLanguage&, const LocalizationLanguage&) = default;
};

using LocalizationData = std::map<std::string, std::string, std::less<>>;

// One language file and the languages that it serves.
struct LocalizationTextFile {
  std::vector<LocalizationLanguage> Languages;
  std::string LanguageCode;  // the main one; the first language's unless it is given
  std::string File;          // "texts/en"; files of that name in subfolders, "texts/daily/en", belong to it
  std::string Text;          // the JSON itself, where there is no such file
  bool IsArabic = false;     // written from right to left
  bool IsDefault = false;

  void Describe(engine::Fields& fields);  // language (list), code, name, arabic, default
  std::vector<std::string> LanguageCodes() const;
  std::string FileCode() const;  // "en"
  // None for a file that is missing, damaged or holds a key twice, with a log line that says why.
  std::optional<LocalizationData> CreateData() const;
};

struct LocalizationTextFiles {
  static constexpr std::string_view RecordName = "LocalizationTextFiles";

  std::vector<LocalizationTextFile> FilesList;
  // In right-to-left texts: digits of their own, dates of the Islamic calendar.
  bool UseHindu = false;
  bool UseHijriCalendar = false;

  void Describe(engine::Fields& fields);  // file (list), useHindu, useHijriCalendar
};

// The best file for each of the five degrees in which a file can match a language: all the same, code and
// script, code and country, a file for the bare code, the code alone. Of equals the later one.
using PreferredFiles = std::array<const LocalizationTextFile*, 5>;
PreferredFiles SelectPreferredFiles(LocalizationLanguage deviceLanguage, const LocalizationTextFiles& files);
const LocalizationTextFile* SelectPreferredFile(const LocalizationLanguage& deviceLanguage,
                                                const LocalizationTextFiles& files);

// The main code of the file that a code in any spelling means ("pt-BR", "zh_Hant_TW"); empty when there is
// none.
std::string FixCode(std::string_view code, const LocalizationTextFiles& files);

}  // namespace ui

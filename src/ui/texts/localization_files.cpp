/*
 * Describes the available language files, picks the one that suits a language and loads its
 * strings. A device language goes through SelectPreferredFiles, which ranks matches by code,
 * country and script, while a code given as a single string goes through FixCode, which returns
 * the LanguageCode of a file. CreateData then merges the chosen file and its namesakes in
 * subfolders into one map, or returns nothing if any part fails. The selection functions return
 * pointers into FilesList, so the list must not change while they are in use.
 */
#include "ui/texts/localization_files.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "core/json/json_value.h"
#include "engine/content/assets.h"

namespace ui {

void LocalizationLanguage::Describe(engine::Fields& fields) {
  fields("code", Code);
  fields("country", Country);
  fields("script", Script);
}

void LocalizationLanguage::FixValues() {
  for (std::string* languagePart : {&Code, &Country, &Script}) *languagePart = base::ToLower(*languagePart);
}

// An empty code means that the language is unknown, so it matches nothing, not even another empty
// code. The three stricter checks rely on this.
bool LocalizationLanguage::IsMatchCode(const LocalizationLanguage& other) const {
  return !Code.empty() && Code == other.Code;
}
bool LocalizationLanguage::IsMatchCodeAndScript(const LocalizationLanguage& other) const {
  return IsMatchCode(other) && !Script.empty() && Script == other.Script;
}
bool LocalizationLanguage::IsMatchCodeAndCountry(const LocalizationLanguage& other) const {
  return IsMatchCode(other) && !Country.empty() && Country == other.Country;
}
bool LocalizationLanguage::IsMatchOnlyOneCode(const LocalizationLanguage& other) const {
  return Country.empty() && Script.empty() && IsMatchCode(other);
}

void LocalizationTextFile::Describe(engine::Fields& fields) {
  fields("language", Languages);
  // Runs between the two fields because it needs the languages, and because an explicit "code"
  // must still be able to replace this default. If the first language is "pt" with the country
  // "br", the default is "ptbr".
  if (LanguageCode.empty() && !Languages.empty()) LanguageCode = Languages.front().ToString();
  fields("code", LanguageCode);
  fields("name", File);
  fields("arabic", IsArabic);
  fields("default", IsDefault);
}

std::vector<std::string> LocalizationTextFile::LanguageCodes() const {
  std::vector<std::string> codes;
  for (const LocalizationLanguage& language : Languages) codes.push_back(language.ToString());
  return codes;
}

std::string LocalizationTextFile::FileCode() const {
  // Without a slash, rfind returns npos, and npos + 1 wraps around to 0, so the whole name is
  // returned.
  return File.substr(File.rfind('/') + 1);
}

// Adds the strings of a JSON file to `textsByKey`. Logs an error and returns false if the file is missing or
// damaged, or if a key already exists.
static bool TryAddTexts(LocalizationData& textsByKey, const std::string& fileName,
                        const std::optional<std::string>& fileContent) {
  const auto reportError = [&](const std::string& reason) {
    base::LogError("[Localization]", fileName + ": " + reason);
    return false;
  };
  if (!fileContent) return reportError("no such file");
  std::string parseError;
  const auto json = core::Json::Parse(*fileContent, &parseError);
  if (!json) return reportError(parseError);
  const core::Json& list = json->Get("LocalizationList");
  if (!list.IsList()) return reportError("LocalizationList is missing");
  for (const core::Json& item : list.Items()) {
    const core::Json& key = item.Get("Key");
    if (!key.IsText()) return reportError("a text has no key");
    const std::string text = item.Get("Value").AsText().value_or("");
    // emplace doesn't overwrite, so a repeated key is noticed whether it comes from this file or
    // from one added to the same map before. Texts added before an error stay in the map, so the
    // caller has to discard it.
    const bool isNewKey = textsByKey.emplace(*key.AsText(), text).second;
    if (!isNewKey) return reportError("duplicate key " + *key.AsText());
  }
  return true;
}

// Adds the strings of all files named like `mainFile` in subfolders, such as "texts/daily/en" for "texts/en".
static bool TryAddSameNamedFilesInSubfolders(LocalizationData& textsByKey, const engine::Assets& assets,
                                             const std::string& mainFile) {
  const std::size_t slash = mainFile.rfind('/');
  if (slash == std::string::npos) return true;
  const std::string folder = mainFile.substr(0, slash + 1);
  // Keeps the slash so that only whole file names match: "/en" fits "texts/daily/en" but not
  // "texts/daily/children".
  const std::string fileNameWithSlash = mainFile.substr(slash);
  for (const std::string& file : assets.FindNames(folder)) {
    // The main file also ends with this name. It is already loaded, and adding it again would fail
    // with a duplicate key.
    const bool isInSubfolder = file != mainFile && file.ends_with(fileNameWithSlash);
    if (isInSubfolder && !TryAddTexts(textsByKey, file, assets.ReadText(file))) return false;
  }
  return true;
}

std::optional<LocalizationData> LocalizationTextFile::CreateData() const {
  LocalizationData textsByKey;
  const std::string& name = File.empty() ? LanguageCode : File;
  // Embedded JSON takes precedence. In that case, neither the file nor its subfolders are read.
  if (!Text.empty()) {
    if (!TryAddTexts(textsByKey, name, Text)) return std::nullopt;
    return textsByKey;
  }
  const engine::Assets& assets = engine::Engine::Current().GetAssets();
  if (!TryAddTexts(textsByKey, name, assets.ReadText(File))) return std::nullopt;
  if (!TryAddSameNamedFilesInSubfolders(textsByKey, assets, File)) return std::nullopt;
  return textsByKey;
}

void LocalizationTextFiles::Describe(engine::Fields& fields) {
  fields("file", FilesList);
  fields("useHindu", UseHindu);
  fields("useHijriCalendar", UseHijriCalendar);
}

PreferredFiles SelectPreferredFiles(LocalizationLanguage deviceLanguage, const LocalizationTextFiles& files) {
  // The comparisons are case-sensitive. The parameter is a copy, so the caller's language stays as
  // it is.
  deviceLanguage.FixValues();
  PreferredFiles filesFromBestToWorstMatch{};
  constexpr std::size_t NoMatch = std::tuple_size_v<PreferredFiles>;
  const auto getMatchLevel = [&](const LocalizationLanguage& language) -> std::size_t {
    // The checks go from strict to loose because a close match would also pass the last one. For a
    // device with zh, tw and hant, a file language with zh and hant gives 1, plain zh gives 3, and
    // zh with cn and hans gives 4.
    if (language == deviceLanguage) return 0;
    if (language.IsMatchCodeAndScript(deviceLanguage)) return 1;
    if (language.IsMatchCodeAndCountry(deviceLanguage)) return 2;
    if (language.IsMatchOnlyOneCode(deviceLanguage)) return 3;
    if (language.IsMatchCode(deviceLanguage)) return 4;
    return NoMatch;
  };
  for (const LocalizationTextFile& file : files.FilesList)
    for (const LocalizationLanguage& language : file.Languages) {
      const std::size_t level = getMatchLevel(language);
      // A later file replaces an earlier one with the same level, so the last one in the list
      // wins.
      if (level != NoMatch) filesFromBestToWorstMatch[level] = &file;
    }
  return filesFromBestToWorstMatch;
}

const LocalizationTextFile* SelectPreferredFile(const LocalizationLanguage& deviceLanguage,
                                                const LocalizationTextFiles& files) {
  for (const LocalizationTextFile* file : SelectPreferredFiles(deviceLanguage, files))
    if (file) return file;
  return nullptr;
}

static const LocalizationTextFile* FindFileByCode(const LocalizationTextFiles& files,
                                                  const std::string& languageCode) {
  // Every string starts with the empty string, so without this check the second loop would return
  // the first file in the list.
  if (languageCode.empty()) return nullptr;
  // All files are checked for the exact code before prefixes are tried. So "pt" finds a file that
  // lists "pt" even if one for "ptbr" comes earlier, and finds "ptbr" only if there is no exact
  // match.
  for (const LocalizationTextFile& file : files.FilesList)
    if (std::ranges::count(file.LanguageCodes(), languageCode) > 0) return &file;
  for (const LocalizationTextFile& file : files.FilesList)
    if (file.LanguageCode.starts_with(languageCode)) return &file;
  return nullptr;
}

std::string FixCode(std::string_view code, const LocalizationTextFiles& files) {
  std::string normalisedCode = base::ToLower(code);
  for (char& character : normalisedCode)
    if (character == ' ' || character == '-') character = '_';
  const std::vector<std::string> codeParts = base::Split(normalisedCode, '_');
  const std::string& language = codeParts[0];
  // ToString writes codes without separators, so the parts are joined: "pt-BR" becomes "ptbr".
  // Parts after the second are ignored: "zh_Hant_TW" is looked up as "zhhant" and, if that fails,
  // as "zh".
  const std::string languageWithRegion = codeParts.size() > 1 ? language + codeParts[1] : language;
  const LocalizationTextFile* file = FindFileByCode(files, languageWithRegion);
  if (!file) file = FindFileByCode(files, language);
  return file ? file->LanguageCode : "";
}

}  // namespace ui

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
  return File.substr(File.rfind('/') + 1);
}

// Adds the texts of a JSON file to `data`. Logs an error and returns false if the file is missing or damaged,
// or if one of its keys already exists.
static bool AddTexts(LocalizationData& data, const std::string& name,
                     const std::optional<std::string>& text) {
  const auto reportError = [&](const std::string& reason) {
    base::LogError("[Localization]", name + ": " + reason);
    return false;
  };
  if (!text) return reportError("no such file");
  std::string error;
  const auto json = core::Json::Parse(*text, &error);
  if (!json) return reportError(error);
  const core::Json& list = json->Get("LocalizationList");
  if (!list.IsList()) return reportError("LocalizationList is missing");
  for (const core::Json& item : list.Items()) {
    const core::Json& key = item.Get("Key");
    if (!key.IsText()) return reportError("a text has no key");
    if (!data.emplace(*key.AsText(), item.Get("Value").AsText().value_or("")).second)
      return reportError("duplicate key " + *key.AsText());
  }
  return true;
}

std::optional<LocalizationData> LocalizationTextFile::CreateData() const {
  LocalizationData data;
  const std::string& name = File.empty() ? LanguageCode : File;
  if (!Text.empty()) return AddTexts(data, name, Text) ? std::optional(std::move(data)) : std::nullopt;

  const engine::Assets& assets = engine::Engine::Current().GetAssets();
  if (!AddTexts(data, name, assets.ReadText(File))) return std::nullopt;
  const std::size_t slash = File.rfind('/');
  if (slash == std::string::npos) return data;
  for (const std::string& additionalFile : assets.FindNames(File.substr(0, slash + 1)))
    if (additionalFile != File && additionalFile.ends_with(File.substr(slash)) &&
        !AddTexts(data, additionalFile, assets.ReadText(additionalFile)))
      return std::nullopt;
  return data;
}

void LocalizationTextFiles::Describe(engine::Fields& fields) {
  fields("file", FilesList);
  fields("useHindu", UseHindu);
  fields("useHijriCalendar", UseHijriCalendar);
}

PreferredFiles SelectPreferredFiles(LocalizationLanguage deviceLanguage, const LocalizationTextFiles& files) {
  deviceLanguage.FixValues();
  const auto getMatchLevel = [&](const LocalizationLanguage& language) -> std::size_t {
    if (language == deviceLanguage) return 0;
    if (language.IsMatchCodeAndScript(deviceLanguage)) return 1;
    if (language.IsMatchCodeAndCountry(deviceLanguage)) return 2;
    if (language.IsMatchOnlyOneCode(deviceLanguage)) return 3;
    return language.IsMatchCode(deviceLanguage) ? 4 : 5;
  };
  PreferredFiles preferred{};
  for (const LocalizationTextFile& file : files.FilesList)
    for (const LocalizationLanguage& language : file.Languages)
      if (const std::size_t level = getMatchLevel(language); level < preferred.size())
        preferred[level] = &file;
  return preferred;
}

const LocalizationTextFile* SelectPreferredFile(const LocalizationLanguage& deviceLanguage,
                                                const LocalizationTextFiles& files) {
  for (const LocalizationTextFile* file : SelectPreferredFiles(deviceLanguage, files))
    if (file) return file;
  return nullptr;
}

std::string FixCode(std::string_view code, const LocalizationTextFiles& files) {
  std::string normalised = base::ToLower(code);
  for (char& c : normalised)
    if (c == ' ' || c == '-') c = '_';
  const std::vector<std::string> parts = base::Split(normalised, '_');
  for (const std::string& wantedCode : {parts.size() > 1 ? parts[0] + parts[1] : parts[0], parts[0]}) {
    if (wantedCode.empty()) continue;
    for (const LocalizationTextFile& file : files.FilesList)
      if (std::ranges::count(file.LanguageCodes(), wantedCode) > 0) return file.LanguageCode;
    for (const LocalizationTextFile& file : files.FilesList)
      if (file.LanguageCode.starts_with(wantedCode)) return file.LanguageCode;
  }
  return "";
}

}  // namespace ui

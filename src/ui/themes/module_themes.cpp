#include "ui/themes/module_themes.h"

#include <algorithm>

#include "base/number_text.h"
#include "engine/content/assets.h"
#include "ui/themes/theme_table.h"

namespace ui {

using base::Colour;

namespace {
std::optional<Colour> ParseColour(std::string_view text, const Palette& palette) {
  if (text.starts_with('#')) return Colour::Parse(text);
  const std::size_t separator = text.find('@');
  const std::optional<Colour> colour = palette.Find(text.substr(0, separator));
  if (!colour || separator == std::string_view::npos) return colour;
  constexpr int Hexadecimal = 16;
  constexpr int MaximumAlpha = 255;
  const auto alpha = base::ParseExactNumber<int>(text.substr(separator + 1), Hexadecimal);
  if (!alpha || *alpha < 0 || *alpha > MaximumAlpha) return std::nullopt;
  return colour->WithAlpha(static_cast<float>(*alpha) / MaximumAlpha);
}

std::optional<ThemeSprite> ParseSprite(std::string_view text) {
  const std::size_t separator = text.find('@');
  ThemeSprite sprite{engine::Asset<engine::Picture>(std::string(text.substr(0, separator)))};
  if (separator == std::string_view::npos) return sprite;
  const auto multiplier = base::ParseExactNumber<float>(text.substr(separator + 1));
  if (!multiplier) return std::nullopt;
  sprite.PPUMultiplier = *multiplier;
  return sprite;
}
}  // namespace

void ThemeSprite::Describe(engine::Fields& fields) {
  fields("value", Value);
  fields("ppuMultiplier", PPUMultiplier);
}

// --- the settings of one module

// Returns false if there is no value to add.
template <class Value>
bool ThemeStringKeysSetting::AddIfValid(std::string_view key, std::optional<Value> value) {
  if (value) std::get<ValuesByKey<Value>>(_values).emplace_back(key, *std::move(value));
  return value.has_value();
}

bool ThemeStringKeysSetting::TryAddValue(std::string_view key, std::string_view value,
                                         const Palette& palette) {
  const bool isSwitch = value == "true" || value == "false";
  const bool isPicture = value.find('/') != std::string_view::npos;
  if (isSwitch) return AddIfValid(key, std::optional(value == "true"));
  if (isPicture) return AddIfValid(key, ParseSprite(value));
  return AddIfValid(key, ParseColour(value, palette));
}

ThemeStringKeysSetting ThemeStringKeysSetting::Read(std::string_view table, std::string_view name,
                                                    const Palette& palette, std::size_t theme) {
  constexpr std::size_t ThemeCount = 3;
  ThemeStringKeysSetting setting;
  setting._settingName = name.substr(name.rfind('/') + 1);
  for (const ThemeTableRow& row : ReadThemeTable(table)) {
    std::string_view value;
    if (row.values.size() == ThemeCount) value = row.values[theme];
    if (row.values.size() == 1) value = row.values[0];
    if (!setting.TryAddValue(row.name, value, palette))
      ReportThemeError(name, row, "'" + std::string(value) + "' is not a valid value for a theme");
  }
  return setting;
}

void ThemeStringKeysSetting::Describe(engine::Fields& fields) {
  fields("name", _settingName);
  fields("color", std::get<ValuesByKey<Colour>>(_values));
  fields("sprite", std::get<ValuesByKey<ThemeSprite>>(_values));
  fields("state", std::get<ValuesByKey<bool>>(_values));
}

// --- all themes

// Returns the theme files of all modules. The shared file comes last, so that its values are searched last.
static std::vector<std::string> FindModuleThemeFiles(const engine::Assets& assets) {
  constexpr std::string_view SharedFile = "themes/modules/Common";
  std::vector<std::string> files = assets.FindNames("themes/modules/");
  std::ranges::stable_partition(files, [&](const std::string& file) { return file != SharedFile; });
  return files;
}

ThemesCatalog ThemesCatalog::Load(const engine::Engine& engine, const PaletteDictionary& palettes) {
  const std::vector<std::string> files = FindModuleThemeFiles(engine.GetAssets());
  ThemesCatalog catalog;
  for (const ThemeState theme : {ThemeState::White, ThemeState::Sepia, ThemeState::Black}) {
    const std::size_t themeIndex = catalog.Themes.size();
    ThemeSettings& settings = catalog.Themes.emplace_back();
    settings.ThemeName = base::NameOf(theme);
    if (theme == ThemeState::Black) settings.DefaultStatusBarStyle = StatusBarStyle::Light;
    for (const std::string& file : files) {
      const std::string table = engine.GetAssets().ReadText(file).value_or("");
      settings.Settings.push_back(ThemeStringKeysSetting::Read(table, file, palettes[theme], themeIndex));
    }
  }
  return catalog;
}

namespace {
template <class Value>
std::optional<Value> FindInTheme(const ThemeSettings& theme, std::string_view key,
                                 std::string_view requiredSetting) {
  for (const ThemeStringKeysSetting& setting : theme.Settings) {
    if (!requiredSetting.empty() && setting.SettingName() != requiredSetting) continue;
    if (auto value = setting.GetValue<Value>(key)) return value;
  }
  return std::nullopt;
}
}  // namespace

const ThemeSettings* ThemesCatalog::FindTheme(int index) const {
  const bool isValid = index >= 0 && index < static_cast<int>(Themes.size());
  return isValid ? &Themes[static_cast<std::size_t>(index)] : nullptr;
}

// Searches the theme first, then the default theme. If `settingName` isn't empty, only searches the module
// with this name.
template <class Value>
std::optional<Value> ThemesCatalog::Find(int theme, std::string_view key,
                                         std::string_view settingName) const {
  const ThemeSettings* settings = FindTheme(theme);
  if (!settings) return std::nullopt;
  if (auto value = FindInTheme<Value>(*settings, key, settingName)) return value;
  const ThemeSettings* defaultSettings = FindTheme(DefaultThemeIndex);
  return defaultSettings ? FindInTheme<Value>(*defaultSettings, key, settingName) : std::nullopt;
}

std::optional<Colour> ThemesCatalog::GetColor(int theme, std::string_view key) const {
  return Find<Colour>(theme, key);
}
std::optional<Colour> ThemesCatalog::GetColor(int theme, std::string_view settingName,
                                              std::string_view key) const {
  return Find<Colour>(theme, key, settingName);
}
std::optional<ThemeSprite> ThemesCatalog::GetSprite(int theme, std::string_view key) const {
  return Find<ThemeSprite>(theme, key);
}
std::optional<bool> ThemesCatalog::GetState(int theme, std::string_view key) const {
  return Find<bool>(theme, key);
}
std::optional<StatusBarStyle> ThemesCatalog::GetStatusBarStyle(int theme, bool useDefault) const {
  const ThemeSettings* settings = FindTheme(theme);
  if (!settings) return std::nullopt;
  return useDefault ? settings->DefaultStatusBarStyle : settings->AlternativeStatusBarStyle;
}

}  // namespace ui

/*
 * Turns the text tables of the feature modules into typed values that can be looked up by key.
 * ThemesCatalog::Load reads each file once per theme, and ThemeStringKeysSetting::Read sorts its
 * rows into colours, pictures and switches. Lookups then go through ThemesCatalog::Find, which
 * takes the first match in the requested theme and then in the default theme. Palette names are
 * resolved while loading, so the palettes must be complete before that, and later changes to them
 * have no effect here.
 */
#include "ui/themes/module_themes.h"

#include <algorithm>

#include "base/number_text.h"
#include "engine/content/assets.h"
#include "ui/themes/theme_table.h"

namespace ui {

using base::Colour;

namespace {
template <class T>
std::optional<T> FindValue(const std::vector<std::pair<std::string, T>>& valuesByKey, std::string_view key) {
  // The first match wins. Rows are appended in file order, so if a key occurs twice with the same
  // type of value, the earlier row counts.
  for (const auto& [listedKey, value] : valuesByKey)
    if (listedKey == key) return value;
  return std::nullopt;
}

std::optional<Colour> ParseColour(std::string_view text, const Palette& palette) {
  if (text.starts_with('#')) return Colour::Parse(text);
  const std::size_t separator = text.find('@');
  // Without an '@', `separator` is npos and substr returns the whole text.
  const std::optional<Colour> colour = palette.Find(text.substr(0, separator));
  if (!colour || separator == std::string_view::npos) return colour;
  constexpr int Hexadecimal = 16;
  constexpr int MaximumAlpha = 255;
  const auto alpha = base::ParseExactNumber<int>(text.substr(separator + 1), Hexadecimal);
  if (!alpha || *alpha < 0 || *alpha > MaximumAlpha) return std::nullopt;
  // "Hint.Scrim@33" has the alpha 0x33 = 51, which gives 51 / 255 = 0.2. The cast prevents an
  // integer division, which would turn every alpha below 255 into 0.
  return colour->WithAlpha(static_cast<float>(*alpha) / MaximumAlpha);
}

std::optional<ThemeSprite> ParseSprite(std::string_view text) {
  const std::size_t separator = text.find('@');
  ThemeSprite sprite{engine::Asset<engine::Picture>(std::string(text.substr(0, separator)))};
  if (separator == std::string_view::npos) return sprite;
  // Unlike the alpha of a colour, this number isn't hexadecimal: "shapes/card@2" sets
  // PPUMultiplier to 2.
  const auto multiplier = base::ParseExactNumber<float>(text.substr(separator + 1));
  if (!multiplier) return std::nullopt;
  sprite.PPUMultiplier = *multiplier;
  return sprite;
}

// Returns false if there is no value to add.
template <class T>
bool AddIfValid(std::vector<std::pair<std::string, T>>& valuesByKey, std::string_view key,
                std::optional<T> value) {
  // Moving the value out doesn't empty the optional, so has_value() below is still right.
  if (value) valuesByKey.emplace_back(key, *std::move(value));
  return value.has_value();
}
}  // namespace

void ThemeSprite::Describe(engine::Fields& fields) {
  fields("value", Value);
  fields("ppuMultiplier", PPUMultiplier);
}

// --- the settings of one module

bool ThemeStringKeysSetting::TryAddValue(std::string_view key, std::string_view value,
                                         const Palette& palette) {
  // The spelling of a value alone decides its type. A picture therefore needs a '/' in its name:
  // "card" would be looked up as a palette colour and reported as invalid.
  const bool isSwitch = value == "true" || value == "false";
  const bool isPicture = value.find('/') != std::string_view::npos;
  if (isSwitch) return AddIfValid(_states, key, std::optional(value == "true"));
  if (isPicture) return AddIfValid(_sprites, key, ParseSprite(value));
  return AddIfValid(_colors, key, ParseColour(value, palette));
}

ThemeStringKeysSetting ThemeStringKeysSetting::Read(std::string_view table, std::string_view name,
                                                    const Palette& palette, std::size_t theme) {
  constexpr std::size_t ThemeCount = 3;
  ThemeStringKeysSetting setting;
  // "themes/modules/Common" becomes "Common". If there is no '/', npos + 1 is 0 and the whole name
  // is kept.
  setting._settingName = name.substr(name.rfind('/') + 1);
  for (const ThemeTableRow& row : ReadThemeTable(table)) {
    std::string_view value;
    // With any other number of values than three or one, `value` stays empty and the row is
    // reported below.
    if (row.values.size() == ThemeCount) value = row.values[theme];
    if (row.values.size() == 1) value = row.values[0];
    if (!setting.TryAddValue(row.name, value, palette))
      ReportThemeError(name, row, "'" + std::string(value) + "' is not a valid value for a theme");
  }
  return setting;
}

void ThemeStringKeysSetting::Describe(engine::Fields& fields) {
  fields("name", _settingName);
  fields("color", _colors);
  fields("sprite", _sprites);
  fields("state", _states);
}

std::optional<Colour> ThemeStringKeysSetting::GetColor(std::string_view key) const {
  return FindValue(_colors, key);
}
std::optional<ThemeSprite> ThemeStringKeysSetting::GetSprite(std::string_view key) const {
  return FindValue(_sprites, key);
}
std::optional<bool> ThemeStringKeysSetting::GetState(std::string_view key) const {
  return FindValue(_states, key);
}

// --- all themes

// Returns the theme files of all modules. The shared file comes last, so that its values are searched last.
static std::vector<std::string> FindModuleThemeFiles(const engine::Assets& assets) {
  constexpr std::string_view SharedFile = "themes/modules/Common";
  std::vector<std::string> files = assets.FindNames("themes/modules/");
  // The partition is stable, so modules that share a key are still searched in the order of
  // FindNames.
  std::ranges::stable_partition(files, [&](const std::string& file) { return file != SharedFile; });
  return files;
}

ThemesCatalog ThemesCatalog::Load(const engine::Engine& engine, const PaletteDictionary& palettes) {
  const std::vector<std::string> files = FindModuleThemeFiles(engine.GetAssets());
  ThemesCatalog catalog;
  // The position in this list is both the column in the tables and the index that callers get by
  // casting a ThemeState to int, so the order must match the enum.
  for (const ThemeState theme : {ThemeState::White, ThemeState::Sepia, ThemeState::Black}) {
    const std::size_t themeIndex = catalog.Themes.size();
    ThemeSettings& settings = catalog.Themes.emplace_back();
    settings.ThemeName = base::NameOf(theme);
    if (theme == ThemeState::Black) settings.DefaultStatusBarStyle = StatusBarStyle::Light;
    for (const std::string& file : files) {
      // An unreadable file counts as an empty table, so its lookups fall back to the default
      // theme.
      const std::string table = engine.GetAssets().ReadText(file).value_or("");
      settings.Settings.push_back(ThemeStringKeysSetting::Read(table, file, palettes[theme], themeIndex));
    }
  }
  return catalog;
}

const ThemeSettings* ThemesCatalog::FindTheme(int index) const {
  const bool isValid = index >= 0 && index < static_cast<int>(Themes.size());
  return isValid ? &Themes[static_cast<std::size_t>(index)] : nullptr;
}

// Returns the first value that `getValue` finds in the modules of the theme, or else of the default theme. If
// `settingName` isn't empty, only searches the module with this name.
template <class GetValue>
auto ThemesCatalog::Find(int theme, std::string_view settingName, const GetValue& getValue) const {
  decltype(getValue(ThemeStringKeysSetting())) value;
  // An unknown theme gets no value at all, not even from the default theme.
  if (!FindTheme(theme)) return value;
  // All modules of `theme` come first, so its shared value beats a module's own value in the
  // default theme.
  for (const int index : {theme, DefaultThemeIndex}) {
    const ThemeSettings* settings = FindTheme(index);
    if (!settings) continue;
    for (const ThemeStringKeysSetting& setting : settings->Settings) {
      if (!settingName.empty() && setting.SettingName() != settingName) continue;
      // This tests whether a value was found, not the value itself, so a switch that is false also
      // ends the search.
      if ((value = getValue(setting))) return value;
    }
  }
  return value;
}

std::optional<Colour> ThemesCatalog::GetColor(int theme, std::string_view key) const {
  return GetColor(theme, {}, key);
}
std::optional<Colour> ThemesCatalog::GetColor(int theme, std::string_view settingName,
                                              std::string_view key) const {
  return Find(theme, settingName, [&](const auto& setting) { return setting.GetColor(key); });
}
std::optional<ThemeSprite> ThemesCatalog::GetSprite(int theme, std::string_view key) const {
  return Find(theme, {}, [&](const auto& setting) { return setting.GetSprite(key); });
}
std::optional<bool> ThemesCatalog::GetState(int theme, std::string_view key) const {
  return Find(theme, {}, [&](const auto& setting) { return setting.GetState(key); });
}
std::optional<StatusBarStyle> ThemesCatalog::GetStatusBarStyle(int theme, bool useDefault) const {
  const ThemeSettings* settings = FindTheme(theme);
  if (!settings) return std::nullopt;
  // Load changes only the default style, so the Black theme gives Light in both cases.
  return useDefault ? settings->DefaultStatusBarStyle : settings->AlternativeStatusBarStyle;
}

}  // namespace ui

#include "ui/packs/pack_colours.h"

#include <algorithm>

#include "base/text.h"
#include "ui/themes/theme_table.h"

namespace ui {

std::unique_ptr<PackColours> PackColours::Read(std::string table, const std::string& prefix,
                                               const PaletteDictionary& palettes,
                                               const ThemeManager& themes) {
  table = base::Replace(std::move(table), "./", prefix);
  auto colours = std::make_unique<PackColours>(prefix, themes);
  for (const ThemeState theme : {ThemeState::White, ThemeState::Sepia, ThemeState::Black}) {
    const std::size_t themeIndex = colours->_settingsByTheme.size();
    const auto& setting = colours->_settingsByTheme.emplace_back(
        ThemeStringKeysSetting::Read(table, prefix + "themes/colours", palettes[theme], themeIndex));
    const auto hasValidValue = [&setting](const ThemeTableRow& row) {
      return setting.GetColor(row.name) || setting.GetSprite(row.name) || setting.GetState(row.name);
    };
    if (!std::ranges::all_of(ReadThemeTable(table), hasValidValue)) return nullptr;
  }
  return colours;
}

const ThemeStringKeysSetting& PackColours::CurrentSetting() const {
  const auto theme = static_cast<std::size_t>(_themes.Theme());
  return _settingsByTheme[theme < _settingsByTheme.size() ? theme : 0];
}

std::string_view PackColours::WithoutPrefix(std::string_view key) const {
  return key.starts_with(_prefix) ? key.substr(_prefix.size()) : key;
}

std::optional<base::Colour> PackColours::GetColor(std::string_view key) const {
  return CurrentSetting().GetColor(WithoutPrefix(key));
}
std::optional<ThemeSprite> PackColours::GetSprite(std::string_view key) const {
  return CurrentSetting().GetSprite(WithoutPrefix(key));
}
std::optional<bool> PackColours::GetState(std::string_view key) const {
  return CurrentSetting().GetState(WithoutPrefix(key));
}

}  // namespace ui

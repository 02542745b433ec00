#include "ui/packs/pack_colours.h"

#include <algorithm>

#include "base/text.h"
#include "ui/themes/theme_table.h"

namespace ui {

std::unique_ptr<PackColours> PackColours::Read(std::string tableText, const std::string& prefix,
                                               const PaletteDictionary& palettes,
                                               const ThemeManager& themes) {
  tableText = base::Replace(std::move(tableText), "./", prefix);
  const std::vector<ThemeTableRow> rows = ReadThemeTable(tableText);
  auto colours = std::make_unique<PackColours>(prefix, themes);
  for (const ThemeState theme : {ThemeState::White, ThemeState::Sepia, ThemeState::Black}) {
    const std::size_t themeIndex = colours->_valuesByTheme.size();
    const auto& values = colours->_valuesByTheme.emplace_back(
        ThemeStringKeysSetting::Read(tableText, prefix + "themes/colours", palettes[theme], themeIndex));
    const auto hasValidValue = [&values](const ThemeTableRow& row) {
      return values.GetColor(row.name) || values.GetSprite(row.name) || values.GetState(row.name);
    };
    if (!std::ranges::all_of(rows, hasValidValue)) return nullptr;
  }
  return colours;
}

const ThemeStringKeysSetting& PackColours::CurrentValues() const {
  const auto theme = static_cast<std::size_t>(_themes.Theme());
  return _valuesByTheme[theme < _valuesByTheme.size() ? theme : 0];
}

std::string_view PackColours::WithoutPrefix(std::string_view key) const {
  return key.starts_with(_prefix) ? key.substr(_prefix.size()) : key;
}

std::optional<base::Colour> PackColours::GetColor(std::string_view key) const {
  return CurrentValues().GetColor(WithoutPrefix(key));
}
std::optional<ThemeSprite> PackColours::GetSprite(std::string_view key) const {
  return CurrentValues().GetSprite(WithoutPrefix(key));
}
std::optional<bool> PackColours::GetState(std::string_view key) const {
  return CurrentValues().GetState(WithoutPrefix(key));
}

}  // namespace ui

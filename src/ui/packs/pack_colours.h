// Provides the colours, pictures and on/off settings that a pack contains for the current theme.
#pragma once

#include <memory>

#include "ui/themes/game_theme_manager.h"

namespace ui {

class PackColours final : public IThemeProvider {
 public:
  // Parses the pack's colour table. Returns null if a line is invalid.
  static std::unique_ptr<PackColours> Read(std::string tableText, const std::string& prefix,
                                           const PaletteDictionary& palettes, const ThemeManager& themes);
  PackColours(std::string prefix, const ThemeManager& themes) : _prefix(std::move(prefix)), _themes(themes) {}

  std::optional<base::Colour> GetColor(std::string_view key) const override;
  std::optional<ThemeSprite> GetSprite(std::string_view key) const override;
  std::optional<bool> GetState(std::string_view key) const override;
  void ThemeChanged(std::string_view) override {}

 private:
  const ThemeStringKeysSetting& CurrentValues() const;
  std::string_view WithoutPrefix(std::string_view key) const;

  std::string _prefix;
  const ThemeManager& _themes;
  std::vector<ThemeStringKeysSetting> _valuesByTheme;
};

}  // namespace ui

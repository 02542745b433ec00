// Theme values for feature modules: colours, pictures and on/off settings, looked up by string key. Each
// module has its own file in assets/themes/modules.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/fields.h"
#include "ui/themes/palette.h"
#include "ui/windows/window.h"

namespace engine {
class Picture;
}

namespace ui {

struct ThemeSprite {
  engine::Asset<engine::Picture> Value;
  float PPUMultiplier = 1;  // a higher value makes the corners of a nine-slice picture smaller
  void Describe(engine::Fields& fields);
};

class ThemeStringKeysSetting {
 public:
  static constexpr std::string_view RecordName = "ThemeStringKeysSetting";
  ThemeStringKeysSetting() = default;
  // Reads a table. Each line consists of a key and one of these values:
  //   "#RRGGBB"                        a colour
  //   "Hint.Scrim", "Hint.Scrim@33"    a colour of the palette, optionally with a hexadecimal alpha
  //   "shapes/card", "shapes/card@2"   a picture, optionally with a PPUMultiplier
  //   "true", "false"                  a switch
  // A line can also have three values, one for each theme. `theme` is the index of the value to use.
  static ThemeStringKeysSetting Read(std::string_view table, std::string_view name, const Palette& palette,
                                     std::size_t theme = 0);
  void Describe(engine::Fields& fields);  // Fields: name, color, sprite, state

  const std::string& SettingName() const { return _settingName; }
  std::optional<base::Colour> GetColor(std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(std::string_view key) const;
  std::optional<bool> GetState(std::string_view key) const;

 private:
  bool TryAddValue(std::string_view key, std::string_view value, const Palette& palette);

  std::string _settingName;
  std::vector<std::pair<std::string, base::Colour>> _colors;
  std::vector<std::pair<std::string, ThemeSprite>> _sprites;
  std::vector<std::pair<std::string, bool>> _states;
};

struct ThemeSettings {
  std::string ThemeName;
  StatusBarStyle DefaultStatusBarStyle = StatusBarStyle::Dark;
  StatusBarStyle AlternativeStatusBarStyle = StatusBarStyle::Light;
  std::vector<ThemeStringKeysSetting> Settings;  // searched in this order
};

// The theme values of all feature modules. Values that a theme lacks come from the default theme.
class ThemesCatalog {
 public:
  // Loads the values that feature modules use in the White, Sepia and Black themes.
  static ThemesCatalog Load(const engine::Engine& engine, const PaletteDictionary& palettes);

  std::optional<base::Colour> GetColor(int theme, std::string_view key) const;
  // Only searches the values of one module. `settingName` is the name of its file in assets/themes/modules.
  std::optional<base::Colour> GetColor(int theme, std::string_view settingName, std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(int theme, std::string_view key) const;
  std::optional<bool> GetState(int theme, std::string_view key) const;
  std::optional<StatusBarStyle> GetStatusBarStyle(int theme, bool useDefault) const;

  int DefaultThemeIndex = 0;
  std::vector<ThemeSettings> Themes;

 private:
  const ThemeSettings* FindTheme(int index) const;  // null if there is no such theme
  template <class GetValue>
  auto Find(int theme, std::string_view settingName, const GetValue& getValue) const;
};

}  // namespace ui

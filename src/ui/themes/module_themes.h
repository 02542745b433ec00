// Colours, pictures and switches that feature modules know by text keys. A theme consists of one setting for
// each module; files below assets/themes/modules name them by the game's own colours, so that a module looks
// like the rest in every theme. Downloaded content brings settings of its own as XML.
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
  float PPUMultiplier = 1;  // corners of a nine-slice shrink with it
  void Describe(engine::Fields& fields);
};

class ThemeStringKeysSetting {
 public:
  static constexpr std::string_view RecordName = "ThemeStringKeysSetting";
  ThemeStringKeysSetting() = default;
  // From lines of a key and its value: "#RRGGBB", a colour of the palette ("Hint.Scrim@33" with that alpha),
  // a picture ("shapes/card", "shapes/card@2" with that multiplier), "true" or "false". A line with three
  // values has one for each theme, and `theme` says which is wanted.
  static ThemeStringKeysSetting Read(std::string_view table, std::string_view name, const Palette& palette,
                                     std::size_t theme = 0);
  void Describe(engine::Fields& fields);  // name, color, sprite, state

  const std::string& SettingName() const { return _settingName; }
  std::optional<base::Colour> GetColor(std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(std::string_view key) const;
  std::optional<bool> GetState(std::string_view key) const;

 private:
  std::string _settingName;
  std::vector<std::pair<std::string, base::Colour>> _colors;
  std::vector<std::pair<std::string, ThemeSprite>> _sprites;
  std::vector<std::pair<std::string, bool>> _states;
};

struct ThemeSettings {
  std::string ThemeName;
  StatusBarStyle DefaultStatusBarStyle = StatusBarStyle::Dark;
  StatusBarStyle AlternativeStatusBarStyle = StatusBarStyle::Light;
  std::vector<ThemeStringKeysSetting> Settings;  // the first that knows a key answers
};

// What the theme asked for doesn't know, the default one answers.
class ThemesCatalog {
 public:
  // Modules have three themes: White, Sepia and Black.
  static ThemesCatalog Load(const engine::Engine& engine, const PaletteDictionary& palettes);

  std::optional<base::Colour> GetColor(int theme, std::string_view key) const;
  // Only from that module's setting.
  std::optional<base::Colour> GetColor(int theme, std::string_view settingName, std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(int theme, std::string_view key) const;
  std::optional<bool> GetState(int theme, std::string_view key) const;
  std::optional<StatusBarStyle> GetStatusBarStyle(int theme, bool useDefault) const;

  int DefaultThemeIndex = 0;
  std::vector<ThemeSettings> Themes;

 private:
  template <class Get>
  auto Find(int theme, const Get& get) const;
};

}  // namespace ui

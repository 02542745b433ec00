// Manages the theme that the player has selected, for the whole user interface.
//
//   FollowTheme(*this, [this](const Palette& palette) { _board->SetColour(palette.Board.NotesBackColor); });
#pragma once

#include "core/settings/global_settings.h"
#include "engine/scene/theme_colours.h"
#include "ui/themes/palette.h"
#include "ui/themes/theme_manager.h"

namespace ui {

class GameThemeManager final : public engine::IColourSource {
 public:
  GameThemeManager(engine::Engine& engine, core::GlobalSettingsSerializationController& settings,
                   ThemeManager& featureThemes, PaletteDictionary palettes);
  ~GameThemeManager() override;

  ThemeState CurrentTheme() const { return _theme; }
  // Changes and saves the theme.
  void SetTheme(ThemeState theme);
  const Palette& CurrentThemePalette() const { return _palettes[_theme]; }
  const PaletteDictionary& Palettes() const { return _palettes; }
  base::Signal<const Palette&> ThemeChanged;

  // The status bar has light icons in the black theme, and dark ones in all other themes.
  StatusBarStyle StatusBar() const;
  base::Signal<StatusBarStyle> StatusBarSet;

  // Whether the player wants the game to follow the device's theme. Only analytics use this setting: the game
  // never changes its theme by itself.
  bool SyncThemeSwitchValue() const { return _settings.SyncThemeSwitch() == 1; }
  void SetSyncThemeSwitchValue(bool value) { _settings.SetSyncThemeSwitch(value ? 1 : 0); }

  // Returns the font that the player has chosen for the digits of classic boards, or 0 if this device doesn't
  // offer the choice.
  int CurrentStyle() const;
  void SetCurrentStyle(int index);
  base::Signal<int> StyleChanged;

  std::optional<base::Colour> FindColour(std::string_view theme, std::string_view key) const override;
  // Shows `root` and everything below it in the colours of the black theme, for example in front of a night
  // sky. A theme change undoes this.
  void ApplyNightColours(engine::Node& root) const;

 private:
  void UpdateLayoutColours() { Changed.Invoke(); }

  engine::Engine& _engine;
  core::GlobalSettingsSerializationController& _settings;
  ThemeManager& _featureThemes;
  PaletteDictionary _palettes;
  ThemeState _theme;
  base::Subscription _featureThemesSubscription;
};
using IThemeManager = GameThemeManager;

// Calls `recolour` now and after each theme change, as long as `view` exists.
void FollowTheme(engine::Component& view, std::function<void(const Palette&)> recolour);

}  // namespace ui

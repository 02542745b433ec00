// The game's theme: its palette, its change and the player's choice, which lasts. The themes of modules, the
// status bar and every colour in a layout follow it.
//
//   FollowTheme(*this, [this](const IPalette& palette) { _board->SetColour(palette.Board.NotesBackColor); });
#pragma once

#include "core/settings/global_settings.h"
#include "engine/scene/layout.h"
#include "ui/themes/palette.h"
#include "ui/themes/theme_manager.h"

namespace ui {

class GameThemeManager final : public engine::IColourSource {
 public:
  GameThemeManager(engine::Engine& engine, core::GlobalSettingsSerializationController& settings,
                   ThemeManager& modules, PaletteDictionary palettes);
  ~GameThemeManager() override;

  ThemeState CurrentTheme() const { return _theme; }
  // Saved at once. Also the theme that is there already sets those of the modules and the status bar again.
  void SetTheme(ThemeState theme);
  const IPalette& CurrentThemePalette() const { return _palettes[_theme]; }
  const PaletteDictionary& Palettes() const { return _palettes; }
  base::Signal<const IPalette&> ThemeChanged;

  // Light signs for the dark theme, dark ones for all others.
  StatusBarStyle StatusBar() const;
  base::Signal<StatusBarStyle> StatusBarSet;

  // The player's wish that the theme follows the device's; nothing acts on it.
  bool SyncThemeSwitchValue() const { return _settings.SyncThemeSwitch() == 1; }
  void SetSyncThemeSwitchValue(bool value) { _settings.SetSyncThemeSwitch(value ? 1 : 0); }

  // Which font the digits of the board have; 0 while there is no choice.
  int CurrentStyle() const;
  void SetCurrentStyle(int index);
  base::Signal<int> StyleChanged;

  std::optional<base::Colour> FindColour(std::string_view theme, std::string_view key) const override;

 private:
  void WriteColours();

  engine::Engine& _engine;
  core::GlobalSettingsSerializationController& _settings;
  ThemeManager& _modules;
  PaletteDictionary _palettes;
  ThemeState _theme;
  bool _areColoursWritten = true;
  base::Subscription _modulesChanged;
};
using IThemeManager = GameThemeManager;

// Colours a component now and whenever the theme changes, as long as it lives. Nothing happens without
// themes.
void FollowTheme(engine::Component& view, std::function<void(const IPalette&)> recolour);

}  // namespace ui

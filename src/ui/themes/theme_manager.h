// The themes of feature modules as they are now: by text keys, first from the theme, then from whoever else
// brings some, as downloaded content does. The game's own theme drives it, see game_theme_manager.h.
//
//   if (const auto colour = ThemeManager::GetColorStatic("toast_background")) card.SetColour(*colour);
#pragma once

#include <optional>
#include <string>

#include "base/ref.h"
#include "core/saves/data_provider.h"
#include "ui/themes/module_themes.h"

namespace ui {

// A source of values outside the themes.
class IThemeProvider : public base::Tracked {
 public:
  virtual ~IThemeProvider() = default;
  virtual std::optional<base::Colour> GetColor(std::string_view key) const = 0;
  virtual std::optional<ThemeSprite> GetSprite(std::string_view key) const = 0;
  virtual std::optional<bool> GetState(std::string_view key) const = 0;
  virtual void ThemeChanged(std::string_view themeName) = 0;
};

struct ThemeManagerData {
  std::optional<std::string> ThemeName;
  int CurrentTheme = 0;
  bool IsLocked = false;
};

class ThemeManager {
 public:
  static constexpr std::string_view DATA_KEY = "ThemeManager.Data";
  ThemeManager(core::IDataProvider& dataProvider, ThemesCatalog catalog);

  int Theme() const { return _data.CurrentTheme; }
  void SetTheme(int index);
  std::string_view ThemeName() const;  // empty for an index without a theme
  int ThemeCount() const { return static_cast<int>(_catalog.Themes.size()); }
  const ThemesCatalog& Catalog() const { return _catalog; }
  base::Signal<> OnThemeChanged;

  std::optional<base::Colour> GetColor(std::string_view key) const;
  // Of one module: "@UiElements:toast_background" in a layout.
  std::optional<base::Colour> GetColor(std::string_view settingName, std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(std::string_view key) const;
  std::optional<bool> GetState(std::string_view key) const;

  // They are asked in this order.
  void RegisterThemeProvider(IThemeProvider& provider);
  bool UnregisterThemeProvider(IThemeProvider& provider);  // whether it was registered

  // Of the running game; none while there are no themes.
  static ThemeManager* Instance();
  static std::optional<base::Colour> GetColorStatic(std::string_view key);
  static std::optional<ThemeSprite> GetSpriteStatic(std::string_view key);
  static std::optional<bool> GetStateStatic(std::string_view key);

 private:
  template <class Value>
  std::optional<Value> OrFromProviders(std::optional<Value> found,
                                       std::optional<Value> (IThemeProvider::*get)(std::string_view) const,
                                       std::string_view key) const;

  core::IDataProvider& _dataProvider;
  ThemeManagerData _data;
  ThemesCatalog _catalog;
  std::vector<base::Ref<IThemeProvider>> _providers;
};

}  // namespace ui

template <>
struct core::JsonRecord<ui::ThemeManagerData> {
  static constexpr std::tuple Fields{JsonField{"ThemeName", &ui::ThemeManagerData::ThemeName},
                                     JsonField{"CurrentTheme", &ui::ThemeManagerData::CurrentTheme},
                                     JsonField{"IsLocked", &ui::ThemeManagerData::IsLocked}};
};

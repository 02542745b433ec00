// Provides the colours, pictures and on/off settings of the current theme to feature modules. Values that the
// theme lacks can come from other sources, such as downloaded packs.
//
//   if (const auto colour = ThemeManager::GetColorStatic("toast_background")) card.SetColour(*colour);
#pragma once

#include <optional>
#include <string>

#include "base/ref.h"
#include "core/saves/data_provider.h"
#include "ui/themes/module_themes.h"

namespace ui {

// An additional source of values, for keys that the themes don't contain.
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
  std::string_view ThemeName() const;  // empty if there is no theme with the current index
  int ThemeCount() const { return static_cast<int>(_catalog.Themes.size()); }
  const ThemesCatalog& Catalog() const { return _catalog; }
  base::Signal<> OnThemeChanged;

  std::optional<base::Colour> GetColor(std::string_view key) const;
  // Searches the values of the module `settingName`, then the registered providers. In layouts, write
  // "@UiElements:toast_background".
  std::optional<base::Colour> GetColor(std::string_view settingName, std::string_view key) const;
  std::optional<ThemeSprite> GetSprite(std::string_view key) const;
  std::optional<bool> GetState(std::string_view key) const;

  // Providers are searched in the order they were registered.
  void RegisterThemeProvider(IThemeProvider& provider);
  bool UnregisterThemeProvider(IThemeProvider& provider);  // returns false if it wasn't registered

  // Shortcuts to the running game's theme manager. Without one, they return null or std::nullopt.
  static ThemeManager* Instance();
  static std::optional<base::Colour> GetColorStatic(std::string_view key);
  static std::optional<ThemeSprite> GetSpriteStatic(std::string_view key);
  static std::optional<bool> GetStateStatic(std::string_view key);
  // Returns the name of the picture that replaces `picture` in the current theme, or `picture` itself. Packs
  // list these pictures in their colour table, for example those that show the night in the theme Black.
  static std::string FindThemedPicture(const std::string& picture);

 private:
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

#include "ui/themes/theme_manager.h"

#include <algorithm>

#include "core/services/project_context.h"

namespace ui {

ThemeManager::ThemeManager(core::IDataProvider& dataProvider, ThemesCatalog catalog)
    : _dataProvider(dataProvider),
      _data(dataProvider.GetValue<ThemeManagerData>(DATA_KEY)),
      _catalog(std::move(catalog)) {}

void ThemeManager::SetTheme(int index) {
  if (index == _data.CurrentTheme) return;
  _data.CurrentTheme = index;
  _dataProvider.SetValue(DATA_KEY, _data);
  if (index >= 0 && index < ThemeCount())
    for (const base::Ref<IThemeProvider>& provider : std::vector(_providers))
      if (provider) provider->ThemeChanged(ThemeName());
  OnThemeChanged.Invoke();
}

std::string_view ThemeManager::ThemeName() const {
  const int index = _data.CurrentTheme;
  if (index < 0 || index >= ThemeCount()) return {};
  return _catalog.Themes[static_cast<std::size_t>(index)].ThemeName;
}

// --- searching for values

// Returns the value from the catalogue. If it is std::nullopt, returns the first one that `getValue` finds in
// a provider.
template <class Value, class GetValue>
static std::optional<Value> OrFromProviders(std::optional<Value> catalogValue,
                                            const std::vector<base::Ref<IThemeProvider>>& providers,
                                            const GetValue& getValue) {
  std::optional<Value> value = std::move(catalogValue);
  for (const base::Ref<IThemeProvider>& provider : providers)
    if (!value && provider) value = getValue(*provider);
  return value;
}

std::optional<base::Colour> ThemeManager::GetColor(std::string_view key) const {
  return GetColor({}, key);
}
std::optional<base::Colour> ThemeManager::GetColor(std::string_view settingName, std::string_view key) const {
  return OrFromProviders(_catalog.GetColor(Theme(), settingName, key), _providers,
                         [&](const auto& provider) { return provider.GetColor(key); });
}
std::optional<ThemeSprite> ThemeManager::GetSprite(std::string_view key) const {
  return OrFromProviders(_catalog.GetSprite(Theme(), key), _providers,
                         [&](const auto& provider) { return provider.GetSprite(key); });
}
std::optional<bool> ThemeManager::GetState(std::string_view key) const {
  return OrFromProviders(_catalog.GetState(Theme(), key), _providers,
                         [&](const auto& provider) { return provider.GetState(key); });
}

// --- additional sources

void ThemeManager::RegisterThemeProvider(IThemeProvider& provider) {
  if (std::ranges::find(_providers, &provider, &base::Ref<IThemeProvider>::Get) == _providers.end())
    _providers.emplace_back(provider);
}

bool ThemeManager::UnregisterThemeProvider(IThemeProvider& provider) {
  return std::erase(_providers, &provider) > 0;
}

// --- access to the running game

ThemeManager* ThemeManager::Instance() {
  return core::ProjectContext::GetInstance<ThemeManager>();
}
std::optional<base::Colour> ThemeManager::GetColorStatic(std::string_view key) {
  const ThemeManager* themes = Instance();
  return themes ? themes->GetColor(key) : std::nullopt;
}
std::optional<ThemeSprite> ThemeManager::GetSpriteStatic(std::string_view key) {
  const ThemeManager* themes = Instance();
  return themes ? themes->GetSprite(key) : std::nullopt;
}
std::optional<bool> ThemeManager::GetStateStatic(std::string_view key) {
  const ThemeManager* themes = Instance();
  return themes ? themes->GetState(key) : std::nullopt;
}
std::string ThemeManager::FindThemedPicture(const std::string& picture) {
  const auto themed = GetSpriteStatic(picture);
  return themed ? themed->Value.Name() : picture;
}

}  // namespace ui

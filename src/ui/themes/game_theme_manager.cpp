#include "ui/themes/game_theme_manager.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/content/content_package.h"
#include "engine/engine.h"
#include "ui/themes/styles_controller.h"

namespace ui {

namespace {
bool IsTheme(int number) {
  return !base::NameOf(static_cast<ThemeState>(number)).empty();
}

// Feature modules don't have the theme `Color`, so they use the white one instead.
int GetThemeForFeatureModules(ThemeState theme) {
  return theme == ThemeState::Color ? 0 : static_cast<int>(theme);
}

class NightColours final : public engine::IColourSource {
 public:
  NightColours(const Palette& palette, const ThemesCatalog& featureThemes)
      : _palette(palette), _featureThemes(featureThemes) {}
  // Returns std::nullopt for the colours of downloaded packs, so that they don't change.
  std::optional<base::Colour> FindColour(std::string_view theme, std::string_view key) const override {
    if (theme.empty()) return _palette.Find(key);
    return _featureThemes.GetColor(static_cast<int>(ThemeState::Black), theme, key);
  }

 private:
  const Palette& _palette;
  const ThemesCatalog& _featureThemes;
};
}  // namespace

GameThemeManager::GameThemeManager(engine::Engine& engine,
                                   core::GlobalSettingsSerializationController& settings,
                                   ThemeManager& featureThemes, PaletteDictionary palettes)
    : _engine(engine), _settings(settings), _featureThemes(featureThemes), _palettes(std::move(palettes)) {
  if (!IsTheme(_settings.Theme())) _settings.SetTheme(static_cast<int>(ThemeState::White));
  _theme = static_cast<ThemeState>(_settings.Theme());
  // The theme of feature modules is saved separately and may be outdated, so set it again.
  _featureThemes.SetTheme(GetThemeForFeatureModules(_theme));
  _engine.SetColours(this);
  // Subscribe first, so that the colours in layouts are updated before other subscribers are notified.
  _featureThemesSubscription = _featureThemes.OnThemeChanged.Subscribe([this] { UpdateLayoutColours(); });
}

GameThemeManager::~GameThemeManager() {
  _engine.SetColours(nullptr);
}

void GameThemeManager::SetTheme(ThemeState theme) {
  if (!IsTheme(static_cast<int>(theme))) {
    base::LogError("GameThemeManager.SetTheme", base::Format("Unhandled theme {0}", static_cast<int>(theme)));
    return;
  }
  _settings.SetTheme(static_cast<int>(theme));
  const bool isChanged = _theme != theme;
  _theme = theme;
  const int featureTheme = GetThemeForFeatureModules(theme);
  // The layout colours are also updated whenever the theme of the feature modules changes.
  const bool updatesLayoutColours = _featureThemes.Theme() != featureTheme;
  _featureThemes.SetTheme(featureTheme);
  if (isChanged && !updatesLayoutColours) UpdateLayoutColours();
  if (isChanged) ThemeChanged.Invoke(CurrentThemePalette());
  StatusBarSet.Invoke(StatusBar());
}

StatusBarStyle GameThemeManager::StatusBar() const {
  return _theme == ThemeState::Black ? StatusBarStyle::Light : StatusBarStyle::Dark;
}

int GameThemeManager::CurrentStyle() const {
  const auto* styles = core::ProjectContext::GetInstance<StylesController>();
  return styles ? styles->StyleIndex() : 0;
}

void GameThemeManager::SetCurrentStyle(int index) {
  if (auto* styles = core::ProjectContext::GetInstance<StylesController>()) styles->SetStyleIndex(index);
  StyleChanged.Invoke(index);
}

std::optional<base::Colour> GameThemeManager::FindColour(std::string_view theme, std::string_view key) const {
  if (!engine::PackPrefixOf(key).empty()) return _featureThemes.GetColor(key);
  return theme.empty() ? CurrentThemePalette().Find(key) : _featureThemes.GetColor(theme, key);
}

void GameThemeManager::ApplyNightColours(engine::Node& root) const {
  engine::ApplyThemeColours(root, NightColours(_palettes[ThemeState::Black], _featureThemes.Catalog()));
}

void FollowTheme(engine::Component& view, std::function<void(const Palette&)> recolour) {
  auto* themes = core::ProjectContext::GetInstance<GameThemeManager>();
  if (!themes) return;
  recolour(themes->CurrentThemePalette());
  view.Listen(themes->ThemeChanged, std::move(recolour));
}

}  // namespace ui

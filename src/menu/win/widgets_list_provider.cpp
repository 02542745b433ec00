#include "menu/win/widgets_list_provider.h"

#include <algorithm>
#include <optional>

#include "base/type_name.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "menu/win/win_features.h"
#include "platform/services/feature_config.h"

namespace menu {

using core::ProjectContext;
using game::WinWidget;
using platform::Feature;

namespace {
// The widgets in their order on the screen, and the features that they need.
constexpr std::array<std::pair<WinWidget, std::optional<Feature>>, 7> WidgetOrder{{
    {WinWidget::Avatars, Feature::Avatars},
    {WinWidget::SudokuOfTheDay, Feature::SudokuOfTheDay},
    {WinWidget::BestScores, Feature::BestScores},
    {WinWidget::UserProgress, Feature::UserProgress},
    {WinWidget::Events, std::nullopt},
    {WinWidget::Tournaments, Feature::Tournaments},
    {WinWidget::Statistics, std::nullopt},
}};
}  // namespace

void WidgetsListProvider::Initialize() {
  _providers.clear();
  const auto* features = ProjectContext::GetInstance<game::WinWidgetFeatures>();
  const auto* config = ProjectContext::GetInstance<platform::FeatureConfig>();
  if (!features) return;
  for (const auto& [widget, feature] : WidgetOrder) {
    const bool isDisabled = feature && config && config->IsAlwaysDisabled(*feature);
    if (const auto& createProvider = features->Find(widget); createProvider && !isDisabled)
      _providers.push_back(createProvider());
  }
}

game::WinScreenWidgets WidgetsListProvider::GetAllWidgetsWrappers() {
  if (_providers.empty()) Initialize();
  game::WinScreenWidgets widgets;
  for (const auto& ownedProvider : _providers) {
    game::IWidgetProvider& provider = *ownedProvider;
    engine::RunSafely(base::UnqualifiedName(typeid(provider)) + ".AddWidgets",
                      [&] { provider.AddWidgets(widgets); });
  }
  return widgets;
}

std::vector<engine::Template> WidgetsListProvider::GetAllWidgetsFromWrappers(
    const game::WinScreenWidgets& wrappers) {
  std::vector<engine::Template> templates;
  for (const auto& wrapper : wrappers) templates.push_back(wrapper->WidgetController());
  return templates;
}

void StatsWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(
      engine::Template("layouts/win/statistics_widget")));
}

void TournamentsWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  const auto* tournaments = ProjectContext::GetInstance<ITournamentsWinScreen>();
  if (tournaments && tournaments->IsVisible())
    widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(tournaments->Widget()));
}

}  // namespace menu

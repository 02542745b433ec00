#include "menu/win/widgets_list_provider.h"

#include "base/type_name.h"
#include "core/services/project_context.h"
#include "engine/engine.h"

namespace menu {

void WidgetsListProvider::Initialize() {
  _providers = core::ProjectContext::Get<game::WinWidgetFeatures>().CreateProviders();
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

}  // namespace menu

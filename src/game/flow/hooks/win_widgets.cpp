#include "game/flow/hooks/win_widgets.h"

#include <algorithm>

#include "core/services/project_context.h"

namespace game {

void WinScreenWidgetWrapper::CreateInstance(engine::Node& parent, ui::Action onStateChanged) {
  SetInstance(&_widgetController.Make<ui::AbstractWidgetController>(parent));
  ui::AbstractWidgetController* widget = Instance();
  if (!widget) return;
  Init();
  widget->Group().SetAlpha(0);
  _stateChanges = {widget->OnShow.Subscribe(onStateChanged), widget->OnHide.Subscribe(onStateChanged)};
  widget->Hide();
}

void WinScreenWidgetWrapper::DestroyInstance() {
  _stateChanges = {};
  if (auto* widget = Instance()) widget->node().Destroy();
}

BaseWidgetProvider::BaseWidgetProvider(std::vector<base::GameType> excludedGameTypes)
    : _crossSceneData(core::ProjectContext::Get<CrossSceneData>()),
      _excludedGameTypes(std::move(excludedGameTypes)) {}

void BaseWidgetProvider::AddWidgets(WinScreenWidgets& widgets) {
  const ILevelMetaInfo* info = _crossSceneData.LevelMetaInfo.get();
  if (info && std::ranges::find(_excludedGameTypes, info->GameType()) != _excludedGameTypes.end()) return;
  AddWidgetsInternal(widgets);
}

}  // namespace game

#include "game/flow/hooks/win_widgets.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "engine/engine.h"

namespace game {

void WinScreenWidgetWrapper::CreateInstance(engine::Node& parent, ui::Action onStateChanged) {
  SetInstance(&_widgetController.Make<ui::AbstractWidgetController>(parent));
  ui::AbstractWidgetController* widget = Instance();
  if (!widget) return;
  const bool isSound = engine::Guard(*widget, "Init", [&] {
    Init();
    widget->Group().SetAlpha(0);
    _stateChanges = {widget->OnShow.Subscribe(onStateChanged), widget->OnHide.Subscribe(onStateChanged)};
    widget->Hide();
  });
  if (!isSound) DestroyInstance();
}

void WinScreenWidgetWrapper::DestroyInstance() {
  _stateChanges = {};
  if (auto* widget = Instance()) widget->node().Destroy();
}

bool WinScreenWidgetWrapper::TryShow(bool firstShow) {
  ui::AbstractWidgetController& widget = *Instance();
  if (engine::Guard(widget, "Show", [&] { Show(firstShow); })) return true;
  widget.node().SetActive(false);
  widget.OnHide.Invoke();  // the screen closes its gap
  DestroyInstance();
  return false;
}

void WinScreenWidgetWrapper::TryAnimate(ui::Action onComplete) {
  const auto complete = [once = std::make_shared<ui::Action>(std::move(onComplete))] {
    ui::Run(std::exchange(*once, nullptr));
  };
  ui::AbstractWidgetController* widget = Instance();  // none: it has gone while the list scrolled to it
  if (!widget || !engine::Guard(*widget, "Animate", [&] { Animate(complete); })) complete();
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

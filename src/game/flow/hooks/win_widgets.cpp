#include "game/flow/hooks/win_widgets.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "engine/engine.h"

namespace game {

void WinScreenWidgetWrapper::CreateInstance(engine::Node& parent, ui::Action onStateChanged) {
  SetInstance(&_widgetController.Make<AbstractWidgetController>(parent));
  Try("Init", [&](AbstractWidgetController& widget) {
    Init();
    widget.Group().SetAlpha(0);
    _stateChanges = {widget.OnShow.Subscribe(onStateChanged), widget.OnHide.Subscribe(onStateChanged)};
    widget.Hide();
    engine::Template("layouts/win/card_shadow").Make(widget.node()).SetAsFirstSibling();
  });
}

void WinScreenWidgetWrapper::DestroyInstance() {
  _stateChanges = {};
  if (auto* widget = Instance()) widget->node().Destroy();
}

bool WinScreenWidgetWrapper::Try(std::string_view actionName,
                                 const std::function<void(AbstractWidgetController&)>& action) {
  AbstractWidgetController* widget = Instance();
  if (!widget) return false;
  const bool hasSucceeded = engine::RunSafely(*widget, actionName, [&] { action(*widget); });
  if (!hasSucceeded) RemoveFromScreen(*widget);
  return hasSucceeded;
}

void WinScreenWidgetWrapper::RemoveFromScreen(AbstractWidgetController& widget) {
  widget.node().SetActive(false);
  widget.OnHide.Invoke();  // the screen then closes the gap
  DestroyInstance();
}

void WinScreenWidgetWrapper::TryAnimate(ui::Action onComplete) {
  const auto completeOnce = [callback = std::make_shared<ui::Action>(std::move(onComplete))] {
    const ui::Action pendingCallback = std::move(*callback);
    *callback = nullptr;
    ui::Run(pendingCallback);
  };
  const bool isAnimating = Try("Animate", [&](auto&) { Animate(completeOnce); });
  if (!isAnimating) completeOnce();
}

BaseWidgetProvider::BaseWidgetProvider(std::vector<base::GameType> excludedGameTypes)
    : _crossSceneData(core::ProjectContext::Get<CrossSceneData>()),
      _excludedGameTypes(std::move(excludedGameTypes)) {}

void BaseWidgetProvider::AddWidgets(WinScreenWidgets& widgets) {
  const ILevelMetaInfo* info = _crossSceneData.LevelMetaInfo.get();
  if (info && std::ranges::find(_excludedGameTypes, info->GameType()) != _excludedGameTypes.end()) return;
  AddWidgetsInternal(widgets);
}

std::vector<std::unique_ptr<IWidgetProvider>> WinWidgetFeatures::CreateProviders() const {
  std::vector<std::unique_ptr<IWidgetProvider>> providers;
  for (const ProviderFactory& createProvider : _providerFactories)
    if (createProvider) providers.push_back(createProvider());
  return providers;
}

}  // namespace game

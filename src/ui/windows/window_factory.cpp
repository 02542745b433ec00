#include "ui/windows/window_factory.h"

#include <algorithm>

#include "engine/engine.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void WindowFactory::Initialize(std::vector<UiSceneSettingsBase*> settings,
                               ILocalizationListener* localization) {
  _settings = std::move(settings);
  _localization = localization;
}

void WindowFactory::AddSettings(UiSceneSettingsBase& settings) {
  if (std::ranges::count(_settings, &settings) == 0) _settings.push_back(&settings);
}

void WindowFactory::RemoveSettings(UiSceneSettingsBase& settings,
                                   const std::function<void(IWindowController&)>& beforeUnload) {
  if (std::erase(_settings, &settings) == 0) return;
  for (const Window& window : std::vector(_windows)) {
    if (window.source != &settings || !window.controller) continue;
    IWindowController& controller = *window.controller;
    beforeUnload(controller);
    UnloadController(controller);
  }
  UnloadRemainingViewsOf(settings);
}

// Unloads views that no window is using, such as those for the other orientation.
void WindowFactory::UnloadRemainingViewsOf(const UiSceneSettingsBase& settings) {
  std::vector<const engine::Template*> removedBlueprints;
  for (const bool isTablet : {false, true})
    std::ranges::copy(settings.GetAllBlueprints(engine::TypeOf<AbstractWindowView>(), isTablet),
                      std::back_inserter(removedBlueprints));
  const auto isRemoved = [&](const ViewInstance& viewInstance) {
    return std::ranges::count(removedBlueprints, viewInstance.blueprint) > 0;
  };
  for (const ViewInstance& viewInstance : std::vector(_views))
    if (viewInstance.view && isRemoved(viewInstance)) viewInstance.view->Unload();
  std::erase_if(_views, isRemoved);
}

void WindowFactory::Unload() {
  // Unload the views last, because the controllers still use them.
  for (Window& window : std::exchange(_windows, {})) UnloadWindow(std::move(window));
  for (const ViewInstance& viewInstance : std::exchange(_views, {}))
    if (viewInstance.view) viewInstance.view->Unload();
}

void WindowFactory::UnloadWindow(Window window) {
  if (window.controller) window.controller->Unload();
  // Destroy the controller later, because it may be the caller.
  if (window.owned) _manager.engine().Post([keepsAlive = std::move(window.owned)] {});
}

WindowFactory::FoundBlueprint WindowFactory::FindBlueprint(const engine::TypeInfo& type) const {
  const bool isTablet = _manager.IsTablet();
  for (UiSceneSettingsBase* settings : _settings)
    if (const engine::Template* found = settings->GetBlueprint(type, isTablet, _manager.Orientation()))
      return {found, settings};
  return {};
}

const engine::Template* WindowFactory::GetBlueprint(const engine::TypeInfo& type) const {
  return FindBlueprint(type).blueprint;
}

AbstractWindowView* WindowFactory::GetView(const engine::TypeInfo& type) {
  const FoundBlueprint found = FindBlueprint(type);
  if (!found.blueprint) return nullptr;
  for (const ViewInstance& viewInstance : _views)
    if (viewInstance.blueprint == found.blueprint && viewInstance.view) return viewInstance.view.Get();
  AbstractWindowView& view = found.blueprint->Make<AbstractWindowView>(_manager.node());
  view.Init();
  _views.push_back({found.blueprint, view});
  return &view;
}

IWindowController* WindowFactory::GetController(const WindowType& type) {
  for (const Window& window : _windows)
    if (window.type == &type && window.controller) return window.controller.Get();
  return type.component ? CreateComponentWindow(type) : CreateWindowWithView(type);
}

IWindowController* WindowFactory::CreateComponentWindow(const WindowType& type) {
  const FoundBlueprint found = FindBlueprint(*type.component);
  if (!found.blueprint) {
    base::LogError("WindowsManager.GetController", "[VardUI] No blueprint of type: " + type.name);
    return nullptr;
  }
  auto& controller = found.blueprint->Make<IWindowController>(_manager.node());
  _windows.push_back({.type = &type, .owned = nullptr, .controller = &controller, .source = found.source});
  controller.Init(_manager, nullptr, _localization);
  return &controller;
}

IWindowController* WindowFactory::CreateWindowWithView(const WindowType& type) {
  if (!type.make) {
    base::LogError("WindowsManager.GetController",
                   "[VardUI] IWindowController: " + type.name + " hasn't public parameterless constructor");
    return nullptr;
  }
  std::shared_ptr<IWindowController> controller = type.make();
  const engine::TypeInfo& viewType = static_cast<WindowControllerBase&>(*controller).ViewType();
  const FoundBlueprint found = FindBlueprint(viewType);
  AbstractWindowView* view = GetView(viewType);
  if (!view) {
    const bool isLandscape = _manager.Orientation() == VardScreenOrientation::Landscape;
    base::LogError("WindowsManager.GetController",
                   "[VardUI] No blueprint of type: " + viewType.name +
                       " for orientation: " + (isLandscape ? "Landscape" : "Portrait"));
    return nullptr;
  }
  _windows.push_back(
      {.type = &type, .owned = controller, .controller = controller.get(), .source = found.source});
  controller->Init(_manager, view, _localization);
  return controller.get();
}

void WindowFactory::UnloadController(IWindowController& controller) {
  const auto position = std::ranges::find(_windows, &controller, &Window::controller);
  if (position == _windows.end()) return controller.Unload();
  Window window = std::move(*position);
  _windows.erase(position);
  const bool hasSeparateView = !window.type->component;
  const auto isViewOfWindow = [&](const ViewInstance& viewInstance) {
    return viewInstance.view && &viewInstance.view->node() == controller.GetView();
  };
  if (hasSeparateView) std::erase_if(_views, isViewOfWindow);
  UnloadWindow(std::move(window));
}

}  // namespace ui

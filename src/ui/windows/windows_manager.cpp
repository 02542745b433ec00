#include "ui/windows/windows_manager.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "ui/windows/canvas_scaler_util.h"

namespace ui {

void WindowsManager::Describe(engine::Fields& fields) {
  fields("settings", _settingsNames);
}

void WindowsManager::OnDestroy() {
  Unload();
}

void WindowsManager::Initialize(ILocalizationListener* localization, GlobalEvents* events) {
  std::vector<UiSceneSettingsBase*> settings;
  std::vector<std::unique_ptr<UiSceneSettings>> loadedSettings;
  for (const std::string& name : _settingsNames) {
    loadedSettings.push_back(UiSceneSettings::Load(engine(), name));
    settings.push_back(loadedSettings.back().get());
  }
  Initialize(std::move(settings), localization, nullptr, events);
  _ownSettings = std::move(loadedSettings);
}

void WindowsManager::Initialize(std::vector<UiSceneSettingsBase*> settings,
                                ILocalizationListener* localization, const IDeviceTypeProvider* device,
                                GlobalEvents* events) {
  Unload();
  _orientation = ScreenOrientation();
  _settings = std::move(settings);
  _localization = localization;
  _deviceTypeProvider = device;
  _events = events;
  _stack = std::make_unique<NavigationStack>(*this);
  _stack->WindowClosed = [this](IWindowController& controller) { NotifyClosed(controller); };
  if (auto* listener = node().Get<IBackButtonListener>()) listener->BackClick = [this] { BackClick(); };
}

void WindowsManager::AddUiSceneSettings(UiSceneSettingsBase& settings) {
  if (std::find(_settings.begin(), _settings.end(), &settings) == _settings.end())
    _settings.push_back(&settings);
}

void WindowsManager::RemoveSceneSettings(UiSceneSettingsBase& settings) {
  if (std::erase(_settings, &settings) == 0) return;
  const bool hadTopWindow = GetTop();
  UnloadWindowsOf(settings);
  UnloadRemainingViewsOf(settings);
  const bool hasRemovedTopWindow = hadTopWindow && !GetTop();
  if (!hasRemovedTopWindow) return;
  OnEscape = {};
  // The caller usually opens the next window itself. If it doesn't, show the topmost remaining window.
  engine().Post(WhileAlive([this] { NotifyOpened(_stack->ShowHighestRemaining()); }));
}

void WindowsManager::UnloadWindowsOf(const UiSceneSettingsBase& settings) {
  for (const Window& window : std::vector(_windows)) {
    if (window.source != &settings || !window.controller) continue;
    IWindowController& controller = *window.controller;
    _stack->Unload(controller);
    UnloadController(controller);
  }
}

// Unloads views that no window is using, such as those for the other orientation.
void WindowsManager::UnloadRemainingViewsOf(const UiSceneSettingsBase& settings) {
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

void WindowsManager::Unload() {
  if (!_stack) return;
  _stack->Unload();
  // Unload the views last, because the controllers still use them.
  for (Window& window : std::exchange(_windows, {})) UnloadWindow(std::move(window));
  for (const ViewInstance& viewInstance : std::exchange(_views, {}))
    if (viewInstance.view) viewInstance.view->Unload();
}

void WindowsManager::UnloadWindow(Window window) {
  if (window.controller) window.controller->Unload();
  // Destroy the controller later, because it may be the caller.
  if (window.owned) engine().Post([keepsAlive = std::move(window.owned)] {});
}

// --- creating windows

bool WindowsManager::IsTablet() const {
  return _deviceTypeProvider ? _deviceTypeProvider->IsTablet() : engine().GetDevice().Profile().isTablet;
}

WindowsManager::FoundBlueprint WindowsManager::FindBlueprint(const engine::TypeInfo& type) const {
  const bool isTablet = IsTablet();
  for (UiSceneSettingsBase* settings : _settings)
    if (const engine::Template* found = settings->GetBlueprint(type, isTablet, _orientation))
      return {found, settings};
  return {};
}

const engine::Template* WindowsManager::GetBlueprint(const engine::TypeInfo& type) const {
  return FindBlueprint(type).blueprint;
}

AbstractWindowView* WindowsManager::CreateView(const engine::Template& blueprint) {
  AbstractWindowView& view = blueprint.Make<AbstractWindowView>(node());
  view.Init();
  _views.push_back({&blueprint, view});
  return &view;
}

AbstractWindowView* WindowsManager::GetView(const engine::TypeInfo& type) {
  const FoundBlueprint found = FindBlueprint(type);
  if (!found.blueprint) return nullptr;
  for (const ViewInstance& viewInstance : _views)
    if (viewInstance.blueprint == found.blueprint && viewInstance.view) return viewInstance.view.Get();
  return CreateView(*found.blueprint);
}

IWindowController* WindowsManager::GetController(const WindowType& type) {
  for (const Window& window : _windows)
    if (window.type == &type && window.controller) return window.controller.Get();

  return type.component ? CreateComponentWindow(type) : CreateWindowWithView(type);
}

IWindowController* WindowsManager::CreateComponentWindow(const WindowType& type) {
  const FoundBlueprint found = FindBlueprint(*type.component);
  if (!found.blueprint) {
    base::LogError("WindowsManager.GetController", "[VardUI] No blueprint of type: " + type.name);
    return nullptr;
  }
  auto& controller = found.blueprint->Make<IWindowController>(node());
  _windows.push_back({.type = &type,
                      .viewType = type.component,
                      .owned = nullptr,
                      .controller = &controller,
                      .source = found.source});
  controller.Init(*this, nullptr, _localization);
  return &controller;
}

IWindowController* WindowsManager::CreateWindowWithView(const WindowType& type) {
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
    const char* orientation = _orientation == VardScreenOrientation::Landscape ? "Landscape" : "Portrait";
    base::LogError("WindowsManager.GetController",
                   "[VardUI] No blueprint of type: " + viewType.name + " for orientation: " + orientation);
    return nullptr;
  }
  _windows.push_back({.type = &type,
                      .viewType = &viewType,
                      .owned = controller,
                      .controller = controller.get(),
                      .source = found.source});
  controller->Init(*this, view, _localization);
  return controller.get();
}

void WindowsManager::UnloadController(IWindowController& controller) {
  const auto position = std::find_if(_windows.begin(), _windows.end(),
                                     [&](const Window& window) { return window.controller == &controller; });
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

// --- opening and closing

IWindowController* WindowsManager::NotifyOpened(IWindowController* controller) {
  if (!controller) return nullptr;
  OpenWindow.Invoke(*controller);
  if (_events) _events->OpenWindow.Invoke(*controller, *this);
  return controller;
}

void WindowsManager::NotifyClosed(IWindowController& controller) {
  WindowClosed.Invoke(controller);
  if (_events) _events->WindowClosed.Invoke(controller, *this);
}

IWindowController* WindowsManager::Open(const WindowType& type,
                                        const std::function<void(IWindowController&)>& open, bool isPopup,
                                        WindowTransition transition) {
  OnEscape = {};
  if (open) return NotifyOpened(_stack->Push(type, open, isPopup, std::move(transition)));
  return NotifyOpened(_stack->Push(type, isPopup, std::move(transition)));
}

IWindowController* WindowsManager::Back(WindowTransition transition) {
  OnEscape = {};
  return GetTop() ? NotifyOpened(_stack->Pop(std::move(transition), true)) : nullptr;
}

IWindowController* WindowsManager::Back(int count, WindowTransition transition) {
  OnEscape = {};
  return GetTop() ? NotifyOpened(_stack->Pop(count, std::move(transition))) : nullptr;
}

IWindowController* WindowsManager::BackTo(const WindowType& type, WindowTransition transition) {
  OnEscape = {};
  return NotifyOpened(_stack->BackToSelectedWindow(type, std::move(transition)));
}

bool WindowsManager::Close(const WindowType& type, bool withOpenPrevious) {
  OnEscape = {};
  return _stack->Close(type, withOpenPrevious);
}

bool WindowsManager::CloseTopmost(bool withOpenPrevious) {
  OnEscape = {};
  return _stack->Pop(WindowTransition(), withOpenPrevious) != nullptr;
}

void WindowsManager::CloseAll() {
  OnEscape = {};
  _stack->CloseAll();
}

bool WindowsManager::HandleBackKey() {
  // Call a copy, because the callback may open a window, which clears `OnEscape`.
  if (const Action onEscape = OnEscape) {
    onEscape();
    return true;
  }
  IWindowController* topWindow = GetTop();
  return topWindow && topWindow->IsSubscribed() && topWindow->OnBackKey();
}

void WindowsManager::BackClick() {
  if (!HandleBackKey()) Back();
}

// --- orientation

VardScreenOrientation WindowsManager::ScreenOrientation() const {
  const engine::Device& device = engine().GetDevice();
  return device.Height() < device.Width() ? VardScreenOrientation::Landscape
                                          : VardScreenOrientation::Portrait;
}

void WindowsManager::UpdateOrientation() {
  if (!_stack || !FollowsOrientation() || ScreenOrientation() == _orientation) return;
  _orientation = ScreenOrientation();
  if (auto* scaler = node().Get<CanvasScalerUtil>()) scaler->ApplyReferenceResolution();
  engine::LayoutNow(node());
  engine::LayoutAllNow(engine());
  OrientationChanged.Invoke(_orientation);
}

}  // namespace ui

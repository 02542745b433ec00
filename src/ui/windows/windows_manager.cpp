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
  std::vector<std::unique_ptr<UiSceneSettings>> own;
  for (const std::string& name : _settingsNames) {
    own.push_back(UiSceneSettings::Load(engine(), name));
    settings.push_back(own.back().get());
  }
  Initialize(std::move(settings), localization, nullptr, events);
  _ownSettings = std::move(own);
}

void WindowsManager::Initialize(std::vector<UiSceneSettingsBase*> settings,
                                ILocalizationListener* localization, const IDeviceTypeProvider* device,
                                GlobalEvents* events) {
  Unload();
  _orientation = ScreenOrientation();
  _settings = std::move(settings);
  _localization = localization;
  _device = device;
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
  for (const Window& window : std::vector(_windows)) {
    if (window.source != &settings || !window.controller) continue;
    IWindowController& controller = *window.controller;
    _stack->Unload(controller);
    UnloadController(controller);
  }
  // Also unload views that are currently unused, such as those for the other orientation.
  std::vector<const engine::Template*> removed;
  for (const bool isTablet : {false, true})
    std::ranges::copy(settings.GetAllBlueprints(engine::TypeOf<AbstractWindowView>(), isTablet),
                      std::back_inserter(removed));
  const auto isRemoved = [&](const ViewInstance& each) {
    return std::ranges::count(removed, each.blueprint) > 0;
  };
  for (const ViewInstance& each : std::vector(_views))
    if (each.view && isRemoved(each)) each.view->Unload();
  std::erase_if(_views, isRemoved);

  if (!hadTopWindow || GetTop()) return;
  OnEscape = {};
  // The caller usually opens the next window itself. If it doesn't, show the topmost remaining window.
  engine().Post(WhileAlive([this] { NotifyOpened(_stack->ShowHighestRemaining()); }));
}

void WindowsManager::Unload() {
  if (!_stack) return;
  _stack->Unload();
  // Unload the views last, because the controllers' Unload functions still use them.
  for (Window& window : std::exchange(_windows, {})) Release(std::move(window));
  for (const ViewInstance& each : std::exchange(_views, {}))
    if (each.view) each.view->Unload();
}

void WindowsManager::Release(Window window) {
  if (window.controller) window.controller->Unload();
  // Destroy the controller later, because one of its own functions may have called this one.
  if (window.owned) engine().Post([kept = std::move(window.owned)] {});
}

// --- creating windows

bool WindowsManager::IsTablet() const {
  return _device ? _device->IsTablet() : engine().GetDevice().Profile().isTablet;
}

WindowsManager::Found WindowsManager::FindBlueprint(const engine::TypeInfo& type) const {
  const bool isTablet = IsTablet();
  for (UiSceneSettingsBase* settings : _settings)
    if (const engine::Template* found = settings->GetBlueprint(type, isTablet, _orientation))
      return {found, settings};
  return {};
}

const engine::Template* WindowsManager::GetBlueprint(const engine::TypeInfo& type) const {
  return FindBlueprint(type).blueprint;
}

AbstractWindowView* WindowsManager::MakeView(const engine::Template& blueprint) {
  AbstractWindowView& view = blueprint.Make<AbstractWindowView>(node());
  view.Init();
  _views.push_back({&blueprint, view});
  return &view;
}

AbstractWindowView* WindowsManager::GetView(const engine::TypeInfo& type) {
  const Found found = FindBlueprint(type);
  if (!found.blueprint) return nullptr;
  for (const ViewInstance& each : _views)
    if (each.blueprint == found.blueprint && each.view) return each.view.Get();
  return MakeView(*found.blueprint);
}

IWindowController* WindowsManager::GetController(const WindowType& type) {
  for (const Window& window : _windows)
    if (window.type == &type && window.controller) return window.controller.Get();

  if (type.component) {
    const Found found = FindBlueprint(*type.component);
    if (!found.blueprint) {
      base::LogError("WindowsManager.GetController", "[VardUI] No blueprint of type: " + type.name);
      return nullptr;
    }
    auto& made = found.blueprint->Make<IWindowController>(node());
    _windows.push_back({&type, type.component, nullptr, &made, found.source});
    made.Init(*this, nullptr, _localization);
    return &made;
  }

  if (!type.make) {
    base::LogError("WindowsManager.GetController",
                   "[VardUI] IWindowController: " + type.name + " hasn't public parameterless constructor");
    return nullptr;
  }
  std::shared_ptr<IWindowController> made = type.make();
  const engine::TypeInfo& viewType = static_cast<WindowControllerBase&>(*made).ViewType();
  const Found found = FindBlueprint(viewType);
  AbstractWindowView* view = GetView(viewType);
  if (!view) {
    base::LogError("WindowsManager.GetController",
                   "[VardUI] No blueprint of type: " + viewType.name + " for orientation: " +
                       (_orientation == VardScreenOrientation::Landscape ? "Landscape" : "Portrait"));
    return nullptr;
  }
  _windows.push_back({&type, &viewType, made, made.get(), found.source});
  made->Init(*this, view, _localization);
  return made.get();
}

void WindowsManager::UnloadController(IWindowController& controller) {
  const auto found = std::find_if(_windows.begin(), _windows.end(),
                                  [&](const Window& window) { return window.controller == &controller; });
  if (found == _windows.end()) return controller.Unload();
  Window window = std::move(*found);
  _windows.erase(found);
  if (!window.type->component)
    std::erase_if(_views, [&](const ViewInstance& each) {
      return each.view && &each.view->node() == controller.GetView();
    });
  Release(std::move(window));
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
  if (const Action escape = OnEscape) {
    escape();
    return true;
  }
  IWindowController* top = GetTop();
  return top && top->IsSubscribed() && top->OnBackKey();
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

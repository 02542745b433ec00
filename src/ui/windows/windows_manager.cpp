#include "ui/windows/windows_manager.h"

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
  _deviceTypeProvider = device;
  _events = events;
  _factory.Initialize(std::move(settings), localization);
  _stack = std::make_unique<NavigationStack>(*this);
  _stack->WindowClosed = [this](IWindowController& controller) { NotifyClosed(controller); };
  if (auto* listener = node().Get<IBackButtonListener>()) listener->BackClick = [this] { BackClick(); };
}

void WindowsManager::RemoveSceneSettings(UiSceneSettingsBase& settings) {
  const bool hadTopWindow = GetTop();
  _factory.RemoveSettings(settings, [this](IWindowController& window) { _stack->Unload(window); });
  const bool hasRemovedTopWindow = hadTopWindow && !GetTop();
  if (!hasRemovedTopWindow) return;
  OnEscape = {};
  // The caller usually opens the next window itself. If it doesn't, show the topmost remaining window.
  engine().Post(WhileAlive([this] { NotifyOpened(_stack->ShowHighestRemaining()); }));
}

void WindowsManager::Unload() {
  if (!_stack) return;
  _stack->Unload();
  _factory.Unload();
}

bool WindowsManager::IsTablet() const {
  return _deviceTypeProvider ? _deviceTypeProvider->IsTablet() : engine().GetDevice().Profile().isTablet;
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
  return NotifyOpened(_stack->Push(type, open, isPopup, std::move(transition)));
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

#include "menu/popups/screen_popups_resolver.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "game/flow/absence/deep_link_helper.h"
#include "menu/features.h"
#include "ui/windows/window_history_manager.h"

namespace menu {

using base::WindowsId;
using core::ProjectContext;

namespace {
constexpr float RetryDelay = 0.1f;  // seconds

bool IsLoadingScreenOpened() {
  const auto* events = ProjectContext::GetInstance<ISudokuLiveOpsUiAdapter>();
  return events && events->IsLoadingScreenOpened();
}
}  // namespace

PopupsResolver::PopupsResolver(ui::WindowsManager& windowsManager, ResolverType type)
    : _windows(windowsManager), _type(type) {
  if (const auto* lasting = ProjectContext::GetInstance<ui::AdditionalWindowsManagerProvider>())
    _globalWindows = lasting->WindowsManager;
  for (const auto& windows : {_windows, _globalWindows})
    if (windows)
      _subscriptions.Listen(windows->WindowClosed, [this](ui::IWindowController&) { OnWindowClosed(); });
  if (auto* links = ProjectContext::GetInstance<game::DeepLinkHelper>())
    _subscriptions.Listen(links->AfterProcessDeepLinkFromBackground, [this, links](bool isLinkUsed) {
      if (!isLinkUsed && !links->IsStartLinkUnderWay()) OnBackInForeground();
    });
}

PopupsResolver::~PopupsResolver() {
  _nextPopup.Stop();
  _afterFrame.Stop();
}

void PopupsResolver::AddPopup(std::unique_ptr<IPopup> popup) {
  auto request = popup->ShowPopupRequest.Subscribe([this] {
    if (_requestByEventIsEnabled) ShowPopup(CallPlacement::Request);
  });
  auto closed = popup->PopupClosed.Subscribe([this](IPopup& which) { OnPopupClosed(which); });
  const auto isLower = [&](const Entry& entry) { return entry.popup->Priority() < popup->Priority(); };
  const auto place = std::ranges::find_if(_popups, isLower);
  _popups.insert(place, {std::move(popup), std::move(request), std::move(closed)});
}

void PopupsResolver::InitPopups() {
  for (const Entry& entry : _popups) entry.popup->Init();
}

// --- showing popups

bool PopupsResolver::IsSomethingOnTop() const {
  return _activePopup || (_windows && _windows->IsTopPopup()) ||
         (_globalWindows && _globalWindows->IsTopPopup());
}

std::optional<PopupPriority> PopupsResolver::ShowPopup(CallPlacement placement) {
  if (IsLoadingScreenOpened()) return {};
  // In the main menu, ignore requests from popups until the menu itself has called ShowPopup() once.
  if (placement == CallPlacement::Request && _type == ResolverType::MainScreen &&
      !_isAlreadyCalledFromOutside)
    return {};
  if (placement == CallPlacement::Outside) _isAlreadyCalledFromOutside = true;
  if (IsSomethingOnTop()) {
    _requestToShowWhenActivePopup = placement == CallPlacement::Request;
    return {};
  }
  _requestByEventIsEnabled = true;
  _requestToShowWhenActivePopup = false;

  if (placement == CallPlacement::SamePopup && _lastPopup) {
    const PopupPriority priority = _lastPopup->Priority();
    TryOpenPopup(*_lastPopup);
    return priority;
  }
  for (const Entry& entry : _popups)
    if (TryOpenPopup(*entry.popup)) return entry.popup->Priority();
  return {};
}

bool PopupsResolver::TryOpenPopup(IPopup& popup) {
  if (!popup.IsActive() || !popup.TryShow()) return false;
  if (_activePopup && _activePopup != &popup) _lastPopup = _activePopup;
  _activePopup = &popup;
  return true;
}

// --- reactions to closed windows

void PopupsResolver::OnPopupClosed(IPopup& popup) {
  PopupClosed.Invoke();
  if (_activePopup == &popup) _lastPopup = std::exchange(_activePopup, nullptr);
  TryAgainLater();
}

void PopupsResolver::OnWindowClosed() {
  if (_requestToShowWhenActivePopup) TryAgainLater();
}

void PopupsResolver::TryAgainLater() {
  if (_type == ResolverType::Undefined) return;
  _nextPopup.Stop();
  _nextPopup = core::CoroutineManager::StartCor(TryAgain());
}

bool PopupsResolver::IsOnOwnScreen() const {
  const ui::IWindowController* top = _windows ? _windows->GetTop() : nullptr;
  if (!top || !top->GetView() || !top->GetView()->IsActive()) return false;
  const std::string screen = top->ScreenId();
  if (_type == ResolverType::MainScreen) return screen == WindowsId::MainMenuWindow;
  return screen == WindowsId::WinWindow || screen == WindowsId::SudokuOfTheDayWinScreen ||
         screen == WindowsId::DcWinScreen;
}

engine::Routine PopupsResolver::TryAgain() {
  co_await engine::Seconds(RetryDelay);
  if (!IsOnOwnScreen()) co_return;
  if (_type == ResolverType::MainScreen) {
    ShowPopup(CallPlacement::NextPopup);
    co_return;
  }
  // Popups on the win screen don't report that they have closed, so do this for them.
  _lastPopup = std::exchange(_activePopup, nullptr);
  ShowPopup(CallPlacement::SamePopup);
}

void PopupsResolver::OnBackInForeground() {
  if (_type != ResolverType::MainScreen || !IsOnOwnScreen()) return;
  _afterFrame.Stop();
  _afterFrame = core::CoroutineManager::StartCor(ShowAfterFrame());
}

engine::Routine PopupsResolver::ShowAfterFrame() {
  co_await engine::EndOfFrame();
  ShowPopup(CallPlacement::FromBackground);
}

}  // namespace menu

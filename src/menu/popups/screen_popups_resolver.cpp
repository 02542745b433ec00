#include "menu/popups/screen_popups_resolver.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "game/flow/absence/deep_link_helper.h"
#include "menu/features.h"
#include "ui/windows/additional_windows_manager.h"

namespace menu {

using base::WindowsId;
using core::ProjectContext;

namespace {
constexpr float RetryDelaySeconds = 0.1f;

bool IsLoadingScreenOpened() {
  const auto* eventsAdapter = ProjectContext::GetInstance<ISudokuLiveOpsUiAdapter>();
  return eventsAdapter && eventsAdapter->IsLoadingScreenOpened();
}
}  // namespace

PopupsResolver::PopupsResolver(ui::WindowsManager& windowsManager, ResolverType type)
    : _windows(windowsManager), _type(type) {
  if (const auto* globalWindowsProvider = ProjectContext::GetInstance<ui::AdditionalWindowsManagerProvider>())
    _globalWindows = globalWindowsProvider->WindowsManager;
  ListenToClosedWindows();
  if (type == ResolverType::MainScreen) ListenToReturnsToGame();
}

void PopupsResolver::ListenToClosedWindows() {
  for (const auto& windows : {_windows, _globalWindows})
    if (windows)
      _subscriptions.Listen(windows->WindowClosed, [this](ui::IWindowController&) { OnWindowClosed(); });
}

PopupsResolver::~PopupsResolver() {
  _nextPopupRoutine.Stop();
  _foregroundRoutine.Stop();
}

void PopupsResolver::AddPopup(std::unique_ptr<IPopup> popup) {
  auto requestSubscription = popup->ShowPopupRequest.Subscribe([this] {
    if (_requestByEventIsEnabled) ShowPopup(CallPlacement::Request);
  });
  auto closeSubscription =
      popup->PopupClosed.Subscribe([this](IPopup& closedPopup) { OnPopupClosed(closedPopup); });
  const auto isLower = [&](const PopupEntry& entry) { return entry.popup->Priority() < popup->Priority(); };
  const auto position = std::ranges::find_if(_popups, isLower);
  _popups.insert(position, {std::move(popup), std::move(requestSubscription), std::move(closeSubscription)});
}

void PopupsResolver::InitPopups() {
  for (const PopupEntry& entry : _popups) entry.popup->Init();
}

// --- showing popups

bool PopupsResolver::IsAnyPopupOpen() const {
  return _activePopup || (_windows && _windows->IsTopPopup()) ||
         (_globalWindows && _globalWindows->IsTopPopup());
}

std::optional<PopupPriority> PopupsResolver::ShowPopup(CallPlacement trigger) {
  if (IsLoadingScreenOpened()) return {};
  const bool hasScreenOpened = trigger == CallPlacement::Outside;
  if (hasScreenOpened) _isAlreadyCalledFromOutside = true;
  const bool isMenuStillOpening = _type == ResolverType::MainScreen && !_isAlreadyCalledFromOutside;
  const bool isRequestedByPopup = trigger == CallPlacement::Request;
  if (isRequestedByPopup && isMenuStillOpening) return {};
  // If a popup requested this, try again after the open popup has closed.
  if (IsAnyPopupOpen()) {
    _requestToShowWhenActivePopup = isRequestedByPopup;
    return {};
  }
  _requestByEventIsEnabled = true;
  _requestToShowWhenActivePopup = false;
  const bool mustReopenLastPopup = trigger == CallPlacement::SamePopup && _lastPopup;
  return mustReopenLastPopup ? ReopenLastPopup() : OpenMostImportantPopup();
}

PopupPriority PopupsResolver::ReopenLastPopup() {
  const PopupPriority priority = _lastPopup->Priority();
  TryOpenPopup(*_lastPopup);
  return priority;
}

std::optional<PopupPriority> PopupsResolver::OpenMostImportantPopup() {
  for (const PopupEntry& entry : _popups)
    if (TryOpenPopup(*entry.popup)) return entry.popup->Priority();
  return {};
}

bool PopupsResolver::TryOpenPopup(IPopup& popup) {
  if (!popup.IsActive() || !popup.TryShow()) return false;
  if (_activePopup && _activePopup != &popup) _lastPopup = _activePopup;
  _activePopup = &popup;
  return true;
}

// --- after a popup or another window has closed

void PopupsResolver::OnPopupClosed(IPopup& popup) {
  PopupClosed.Invoke();
  if (_activePopup == &popup) MarkActivePopupAsClosed();
  ScheduleNextPopup();
}

void PopupsResolver::OnWindowClosed() {
  if (_requestToShowWhenActivePopup) ScheduleNextPopup();
}

void PopupsResolver::ScheduleNextPopup() {
  if (_type == ResolverType::Undefined) return;
  _nextPopupRoutine.Stop();
  _nextPopupRoutine = core::CoroutineManager::StartCor(
      _type == ResolverType::MainScreen ? ShowNextPopupInMenu() : ReopenPopupOnWinScreen());
}

bool PopupsResolver::IsOnTop(std::initializer_list<std::string_view> screenIds) const {
  const ui::IWindowController* topWindow = _windows ? _windows->GetTop() : nullptr;
  const bool isVisible = topWindow && topWindow->GetView() && topWindow->GetView()->IsActive();
  return isVisible && std::ranges::count(screenIds, topWindow->ScreenId()) > 0;
}

// --- main menu

void PopupsResolver::ListenToReturnsToGame() {
  auto* deepLinks = ProjectContext::GetInstance<game::DeepLinkHelper>();
  if (!deepLinks) return;
  const auto onReturnToGame = [this, deepLinks](bool wasLinkFollowed) {
    const bool isLinkOpeningAnotherScreen = wasLinkFollowed || deepLinks->IsStartLinkUnderWay();
    if (isLinkOpeningAnotherScreen || !IsMenuOnTop()) return;
    _foregroundRoutine.Stop();
    _foregroundRoutine = core::CoroutineManager::StartCor(ShowPopupAfterReturnToGame());
  };
  _subscriptions.Listen(deepLinks->AfterProcessDeepLinkFromBackground, onReturnToGame);
}

bool PopupsResolver::IsMenuOnTop() const {
  return IsOnTop({WindowsId::MainMenuWindow});
}

engine::Routine PopupsResolver::ShowPopupAfterReturnToGame() {
  co_await engine::EndOfFrame();
  ShowPopup(CallPlacement::FromBackground);
}

engine::Routine PopupsResolver::ShowNextPopupInMenu() {
  co_await engine::Seconds(RetryDelaySeconds);
  if (IsMenuOnTop()) ShowPopup(CallPlacement::NextPopup);
}

// --- win screen

bool PopupsResolver::IsWinScreenOnTop() const {
  return IsOnTop({WindowsId::WinWindow, WindowsId::SudokuOfTheDayWinScreen, WindowsId::DcWinScreen});
}

engine::Routine PopupsResolver::ReopenPopupOnWinScreen() {
  co_await engine::Seconds(RetryDelaySeconds);
  if (!IsWinScreenOnTop()) co_return;
  // Popups on the win screen don't raise PopupClosed, so reset the active popup here.
  MarkActivePopupAsClosed();
  ShowPopup(CallPlacement::SamePopup);
}

}  // namespace menu

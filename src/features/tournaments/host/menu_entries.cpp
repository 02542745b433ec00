/*
 * Connects tournaments to the main menu and the win screen. The banner adapter tries to show its
 * banner at once, and otherwise tries again on each TournamentUpdated signal until an attempt
 * succeeds. The popup class passes the UI adapter's signals on to the menu and opens the pending
 * popup in TryShow. The widget provider uses the same visibility condition as the banner.
 */
#include "features/tournaments/host/menu_entries.h"

namespace tournaments {

void TournamentBannerAdapter::OnInitialize(const menu::BannerContext&) {
  _tournaments = core::ProjectContext::Get<TournamentsWrapper>();
  auto animation =
      std::make_unique<menu::DefaultBannerAnimation>(_banner->GetRoot(), _banner->GetCanvasGroup());
  // Attach the listener before the move below, because `animation` is null afterwards.
  Listen(animation->BannerHidden, [this] { OnBannerHidden(); });
  _banner->Initialize(std::move(animation));
}

void TournamentBannerAdapter::Show() {
  if (Shown() || !_tournaments) return;
  if (TryShowBanner()) return;
  _tournamentSubscription =
      _tournaments->TournamentController().TournamentUpdated.Subscribe(base::CatchExceptions([this] {
        if (TryShowBanner()) _tournamentSubscription.Dispose();
      }));
}

bool TournamentBannerAdapter::TryShowBanner() {
  if (!_tournaments->HasVisibleTournament()) return false;
  _banner->SetBannerAllowed(true);
  _banner->Show();
  // If the tournament has no visible banner, don't reserve space for one in the menu.
  const bool hasVisibleBanner = _banner->State() != BannerState::Hidden;
  // The subscription made in Show stays active after this, so the next tournament update tries
  // again.
  if (!hasVisibleBanner) return false;
  SetShown(true);
  return true;
}

void TournamentBannerAdapter::Hide() {
  _tournamentSubscription = {};
  _banner->Hide();
  OnBannerHidden();
}

void TournamentBannerAdapter::OnBannerHidden() {
  // Hide can get here twice, through BannerHidden and by its direct call. The check makes sure
  // that SetShown(false) only runs for a banner that counts as shown.
  if (Shown()) SetShown(false);
  _banner->SetBannerAllowed(false);
}

// --- the popup

TournamentsMainScreenPopup::TournamentsMainScreenPopup(ui::WindowsManager& windows,
                                                       TournamentsUiAdapter& adapter)
    : _windows(windows), _adapter(adapter) {
  AddPopupCloseListener(windows, [](const ui::IWindowController& window) {
    return window.ScreenId().find("tournaments") != std::string::npos;
  });
  _scope.Listen(adapter.PopupRequested, [this] { ShowPopupRequest.Invoke(); });
  _scope.Listen(adapter.PopupCanceled, [this] { PopupClosed.Invoke(*this); });
}

bool TournamentsMainScreenPopup::TryShow() {
  if (!IsTournamentsEnabled() || !_adapter.CanShowPopUp()) return false;
  // ShowPopUp returns nothing and clears the pending request even if no window opens, so the top
  // window before and after the call is compared.
  const ui::IWindowController* topWindow = _windows.GetTop();
  _adapter.ShowPopUp();
  // If no popup was opened, return false, so that the menu can show popups of other features.
  return _windows.GetTop() != topWindow;
}

// --- the widget on the win screen

void TournamentsWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  if (IsTournamentsEnabled() && _tournaments.HasVisibleTournament())
    widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(
        engine::Template("layouts/tournaments/widget")));
}

}  // namespace tournaments

// Adds a banner and popups to the main menu, and a widget to the win screen.
#pragma once

#include "features/tournaments/host/tournaments_wrapper.h"
#include "features/tournaments/screens/banner.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/banners/banner_adapter.h"
#include "menu/popups/main_screen_popups.h"

namespace tournaments {

// Shows the tournament banner in the main menu as soon as there is a visible tournament. If the banner hides
// itself, it stays hidden until the menu is opened again.
class TournamentBannerAdapter final : public menu::BannerAdapterBase {
 public:
  void Describe(engine::Fields& fields) override { fields("banner", _banner); }
  void Show() override;
  void Hide() override;

 private:
  bool ShouldInit() const override { return IsTournamentsEnabled(); }
  void OnInitialize(const menu::BannerContext& context) override;
  void OnSubscribe() override { _banner->Subscribe(); }
  void OnUnsubscribe() override { _banner->Unsubscribe(); }

  bool TryShowBanner();
  void OnBannerHidden();

  base::Ref<TournamentsBanner> _banner;
  base::Ref<TournamentsWrapper> _tournaments;
  base::Subscription _tournamentSubscription;
};

class TournamentsMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  TournamentsMainScreenPopup(ui::WindowsManager& windows, TournamentsUiAdapter& adapter);

  menu::PopupPriority Priority() const override { return menu::PopupPriority::Tournaments; }
  bool TryShow() override;

 private:
  ui::WindowsManager& _windows;
  TournamentsUiAdapter& _adapter;
  base::Scope _scope;
};

// Adds the widget of the current tournament to the win screen, if there is one.
class TournamentsWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit TournamentsWidgetProvider(const TournamentsWrapper& tournaments) : _tournaments(tournaments) {}

 protected:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

 private:
  const TournamentsWrapper& _tournaments;
};

}  // namespace tournaments

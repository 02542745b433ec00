// Connects tournaments to the main menu: to its strip of banners, and to the popups that it shows in turn.
#pragma once

#include "features/tournaments/glue/tournaments_wrapper.h"
#include "features/tournaments/screens/banner.h"
#include "menu/banners/banner_adapter.h"
#include "menu/popups/main_screen_popups.h"

namespace tournaments {

// While the menu is shown, waits for a visible tournament and then shows its banner. If the banner hides
// itself, it only appears again when the menu is shown the next time.
class TournamentBannerAdapter final : public menu::BannerAdapterBase {
 public:
  void Describe(engine::Fields& fields) override { fields("banner", _banner); }
  void Show() override;
  void Hide() override;

 private:
  bool ShouldInit() const override { return IsTournamentsEnabled(true); }
  void OnInitialize(const menu::BannerContext& context) override;
  void OnSubscribe() override { _banner->Subscribe(); }
  void OnUnsubscribe() override { _banner->Unsubscribe(); }

  bool TryShowBanner();
  void OnBannerHidden();

  base::Ref<TournamentsBanner> _banner;
  base::Ref<TournamentsWrapper> _tournaments;
  base::Subscription _waiting;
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

}  // namespace tournaments

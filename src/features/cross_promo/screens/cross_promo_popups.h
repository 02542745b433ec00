// Lets the main menu and the win screen show the promotion popup.
#pragma once

#include "features/cross_promo/rules/cross_promo_controller.h"
#include "menu/popups/main_screen_popups.h"
#include "menu/popups/win_screen_popups.h"

namespace cross_promo {

class CrossPromoMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  CrossPromoMainScreenPopup(CrossPromoController& promo, const menu::MainScreenPopups::Menu& menu);
  menu::PopupPriority Priority() const override { return menu::PopupPriority::CrossPromo; }
  bool TryShow() override;

 private:
  CrossPromoController& _promo;
  ui::WindowsManager& _windows;
  std::string _from;
};

class CrossPromoWinScreenPopup final : public menu::WinScreenPopup {
 public:
  explicit CrossPromoWinScreenPopup(CrossPromoController& promo) : _promo(promo) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::CrossPromoWinScreen; }
  bool TryShow() override;

 private:
  bool TryShowCrossPromo(CrossPromoController::TriggerType trigger);

  CrossPromoController& _promo;
};

}  // namespace cross_promo

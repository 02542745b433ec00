#include "features/cross_promo/screens/cross_promo_popups.h"

#include "features/cross_promo/screens/cross_promo_window.h"
#include "ui/windows/windows_manager.h"

namespace cross_promo {

CrossPromoMainScreenPopup::CrossPromoMainScreenPopup(CrossPromoController& promo,
                                                     const menu::MainScreenPopups::Menu& menu)
    : _promo(promo), _windows(menu.Windows), _from(menu.From) {
  AddPopupCloseListener<CrossPromoPopupController>(_windows);
}

bool CrossPromoMainScreenPopup::TryShow() {
  if (!_promo.NeedCrossPromoShowMain(_from)) return false;
  // Show the popup at most once each time the player returns to the menu, even if the minimum time between
  // two popups is short.
  _from.clear();
  _promo.OnShow();
  return _windows.Open<CrossPromoPopupController>(ui::AsPopup) != nullptr;
}

bool CrossPromoWinScreenPopup::TryShow() {
  using enum CrossPromoController::TriggerType;
  return (GameType == base::GameType::LiveOps && TryShowCrossPromo(BrambleWin)) ||
         TryShowCrossPromo(LevelsWin);
}

bool CrossPromoWinScreenPopup::TryShowCrossPromo(CrossPromoController::TriggerType trigger) {
  return _promo.TryUseWinTrigger(trigger) &&
         WindowsManager->Open<CrossPromoPopupController>(ui::AsPopup) != nullptr;
}

}  // namespace cross_promo

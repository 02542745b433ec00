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
  return _windows.Open<CrossPromoPopupController>(true) != nullptr;
}

bool CrossPromoWinScreenPopup::TryShow() {
  using enum CrossPromoController::TriggerType;
  return (GameType == base::GameType::LiveOps && TryShowCrossPromo(BrambleWin)) ||
         TryShowCrossPromo(LevelsWin);
}

bool CrossPromoWinScreenPopup::TryShowCrossPromo(CrossPromoController::TriggerType trigger) {
  if (!_promo.NeedCrossPromoShowWin(trigger)) return false;
  _promo.SaveLevelsWinShown(trigger);
  _promo.OnShow();
  return WindowsManager->Open<CrossPromoPopupController>(true) != nullptr;
}

}  // namespace cross_promo

#include "platform/ads/ad_warning_controller.h"

#include "base/terms/game_modes.h"

namespace platform {

bool AdWarningController::TryShowAdWarning(std::string_view placement, std::function<void()> onClosed,
                                           const std::function<void()>& onStart) const {
  if (!_game.IsTutorialComplete(base::GameModeHelper::CurrentGameMode)) return false;
  if (!_ads.IsInterstitialReady(placement)) return false;
  if (onStart) onStart();
  _game.OpenWarning(std::move(onClosed));
  return true;
}

}  // namespace platform

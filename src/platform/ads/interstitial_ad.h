// Shows an interstitial advertisement and reports when it has ended. Gives up after a few seconds if the
// native module doesn't respond.
//
//   _interstitial.Show(ads, AdsPlacements::WinGameInterstitial, [this](bool) { StartWinAnimation(); });
#pragma once

#include "base/scope.h"
#include "engine/motion/routine.h"
#include "platform/ads/ads_manager.h"

namespace platform {

class InterstitialAd {
 public:
  ~InterstitialAd() { Cancel(); }
  // Calls `onFinished` once. If no advertisement can be shown, calls it immediately with false. Otherwise,
  // calls it with true when the advertisement has closed or hasn't opened in time. Cancels the previous call
  // of Show().
  void Show(AdsManager& ads, std::string_view placement, std::function<void(bool wasShown)> onFinished);
  // Prevents the call of `onFinished`. The advertisement stays open.
  void Cancel();

 private:
  void OnStateChanged(AdState state);
  void RestartTimeout(AdsManager& ads);
  void Finish();

  std::function<void(bool wasShown)> _onFinished;
  engine::RoutineHandle _timeout;
  base::Scope _scope;
};

}  // namespace platform

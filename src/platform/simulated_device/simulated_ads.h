// Simulates a phone's advertisements: full-screen sheets, one at a time, and a banner. Sends messages about
// the state of each sheet, the last of which is always `closed`.
#pragma once

#include "base/ref.h"
#include "engine/motion/routine.h"
#include "platform/simulated_device/device_script.h"
#include "platform/simulated_device/native_sheet.h"
#include "platform/simulated_device/simulated_messages.h"

namespace platform {

class SimulatedAds {
 public:
  enum class Kind { Interstitial, Rewarded };

  SimulatedAds(engine::Engine& engine, SimulatedMessages& messages, const DeviceScript::AdsScript& script)
      : _engine(engine), _messages(messages), _script(script) {}
  ~SimulatedAds() {
    _delayedAd.Stop();
    HideBanner();
  }

  bool IsReady(Kind kind) const;
  // Shows an advertisement after `delay` seconds. Returns false if none can be shown. While one is pending,
  // further requests of the same kind have no effect, but also return true.
  bool Show(Kind kind, std::string_view placement, float delay = 0);

  void ShowBanner(std::string_view position, int insetPixels);
  void HideBanner();
  void SetMaxBannerHeight(int pixels) { _maxBannerHeight = pixels; }
  int BannerHeight() const;  // pixels; 0 if banners are disabled

 private:
  void OpenSheet(Kind kind);
  void ReportOpenInterstitialWhenFocusReturns();

  engine::Engine& _engine;
  SimulatedMessages& _messages;
  const DeviceScript::AdsScript& _script;
  base::Ref<NativeSheet> _sheet;
  engine::RoutineHandle _delayedAd;  // the delayed advertisement
  Kind _delayedKind = Kind::Interstitial;
  base::Subscription _finishedSubscription;
  base::Subscription _closedSubscription;
  base::Subscription _focusSubscription;  // only set while an interstitial is open
  base::Ref<engine::Node> _banner;
  std::optional<int> _maxBannerHeight;
};

}  // namespace platform

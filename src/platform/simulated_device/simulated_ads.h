// Simulates a phone's advertisements: full-screen sheets, one at a time, and a banner. Sends messages about
// the state of each sheet, the last of which is always `closed`.
#pragma once

#include "base/ref.h"
#include "engine/motion/routine.h"
#include "platform/simulated_device/device_script.h"
#include "platform/simulated_device/native_sheet.h"
#include "platform/simulated_device/simulated_messages.h"

namespace platform {

class NativeAds {
 public:
  enum class Kind { Interstitial, Rewarded };

  NativeAds(engine::Engine& engine, NativeMessages& messages, const NativeScript::AdsScript& script)
      : _engine(engine), _messages(messages), _script(script) {}
  ~NativeAds() {
    _delayedAd.Stop();
    HideBanner();
  }

  bool IsReady(Kind kind) const;
  // Shows an advertisement after `delay` seconds. Returns false if none can be shown. While one is pending,
  // further requests of the same kind have no effect, but also return true.
  bool Show(Kind kind, std::string_view placement, float delay = 0);

  void ShowBanner(std::string_view position, int insetPixels);
  void HideBanner();
  // Returns the banner's height in pixels, or 0 if banners are disabled. `maxHeight` is the height that the
  // game allows. Later calls can leave it out.
  int GetBannerHeight(std::optional<int> maxHeight);

 private:
  void OpenSheet(Kind kind);
  void ReportOpenInterstitialWhenFocusReturns();

  engine::Engine& _engine;
  NativeMessages& _messages;
  const NativeScript::AdsScript& _script;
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

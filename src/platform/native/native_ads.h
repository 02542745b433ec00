// Simulates a phone's advertisements: full-screen sheets, one at a time, and a banner. Each sheet sends
// messages about its state. The last message is always `closed`, even if the sheet is destroyed together with
// its scene.
#pragma once

#include "base/ref.h"
#include "engine/motion/routine.h"
#include "platform/native/native_messages.h"
#include "platform/native/native_script.h"
#include "platform/native/native_sheet.h"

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
  // Shows an advertisement, either immediately or after `delay` seconds. Returns false if none can be shown.
  // While an advertisement is pending, further requests of the same kind also return true, but have no
  // effect.
  bool Show(Kind kind, std::string_view placement, float delay = 0);

  void ShowBanner(std::string_view position, int insetPixels);
  void HideBanner();
  // Returns the banner's height in pixels, or 0 if the script disables banners. `maxHeight` is the maximum
  // height that the game allows, and the banner uses all of it. Later calls can leave out this argument.
  int GetBannerHeight(std::optional<int> maxHeight);

 private:
  void OpenSheet(Kind kind);

  engine::Engine& _engine;
  NativeMessages& _messages;
  const NativeScript::AdsScript& _script;
  base::Ref<NativeSheet> _sheet;
  engine::RoutineHandle _delayedAd;  // the delayed advertisement
  Kind _delayedKind = Kind::Interstitial;
  base::Subscription _finished;
  base::Subscription _closed;
  base::Subscription _focusChanged;  // only set while an interstitial is open
  base::Ref<engine::Node> _banner;
  std::optional<int> _bannerHeight;
};

}  // namespace platform

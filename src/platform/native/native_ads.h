// Advertisements without a network to sell them: cards above the game, one at a time, and a strip for a
// banner. A card says what becomes of it; `closed` always comes, also when its scene takes it away.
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
    _coming.Stop();
    HideBanner();
  }

  bool IsReady(Kind kind) const;
  // Whether it comes, at once or later. One that is on its way also answers further requests for its kind.
  bool Show(Kind kind, std::string_view placement, float delay = 0);

  void ShowBanner(std::string_view position, int insetPixels);
  void HideBanner();
  // In pixels; 0 while there are none. A strip is as high as it may be.
  int GetBannerHeight(std::optional<int> highest);

 private:
  void Open(Kind kind);

  engine::Engine& _engine;
  NativeMessages& _messages;
  const NativeScript::AdsScript& _script;
  base::Ref<NativeSheet> _card;
  engine::RoutineHandle _coming;  // the next one, on its way
  Kind _comingKind = Kind::Interstitial;
  base::Subscription _watched;
  base::Subscription _gone;
  base::Subscription _focus;  // while an interstitial is there
  base::Ref<engine::Node> _banner;
  std::optional<int> _bannerHeight;
};

}  // namespace platform

#include "platform/native/native_ads.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace platform {

namespace {
constexpr int BannerOrder = NativeSheet::Order - 1;
constexpr float BannerPoints = 50;  // where nobody asks for another height
// Only tells that an interstitial was due and not there.
constexpr std::string_view ReportedPlacement = "gamescreen_progress_is_ready_false";

std::string StateOf(std::string_view state) {
  return "{\"state\":\"" + std::string(state) + "\"}";
}
}  // namespace

bool NativeAds::IsReady(Kind kind) const {
  return !_card && (kind == Kind::Rewarded ? _script.Rewarded : _script.Interstitial);
}

bool NativeAds::Show(Kind kind, std::string_view placement, float delay) {
  if (!IsReady(kind) || placement == ReportedPlacement) return false;
  if (_coming.IsRunning()) return kind == _comingKind;
  if (delay <= 0) return Open(kind), true;
  _comingKind = kind;
  _coming = core::InvokeAction([this, kind] { Open(kind); }, delay, core::RealTime::Yes);
  return true;
}

void NativeAds::Open(Kind kind) {
  const bool isRewarded = kind == Kind::Rewarded;
  const std::string message = isRewarded ? "EARewardedStateChanged" : "EAInterstitialStateChanged";
  _card = NativeSheet::Open(_engine, "layouts/native/advertisement");
  _messages.Answer(message, StateOf("shown"));
  _watched = _card->Watched.Subscribe([=, this] { _messages.Tell(message, StateOf("completed")); });
  _gone = _card->Gone.Subscribe([=, this] {
    _card = nullptr;
    _focus = {};
    _messages.Tell(message, StateOf("closed"));
  });
  if (isRewarded) return _card->Play(_script.RewardedSeconds);
  // On a device the focus returns only when the advertisement has gone.
  _focus = _engine.FocusChanged.Subscribe(base::Guarded([=, this](bool hasFocus) {
    if (hasFocus) _messages.Answer(message, StateOf("shown"));
  }));
}

void NativeAds::ShowBanner(std::string_view position, int insetPixels) {
  HideBanner();
  const int height = GetBannerHeight(_bannerHeight);
  if (height == 0) return;
  engine::Node& banner =
      CreateLayout(_engine, "layouts/native/banner", &_engine.GetScenes().PersistentRoot());
  banner.SetOrder(BannerOrder);
  const float unit = 1 / banner.Get<engine::Canvas>()->PixelsPerUnit();
  banner.Find("strip")->SetInsetFromEdge(position == "TOP" ? engine::Edge::Top : engine::Edge::Bottom,
                                         static_cast<float>(insetPixels) * unit,
                                         static_cast<float>(height) * unit);
  _banner = banner;
}

void NativeAds::HideBanner() {
  if (_banner) _banner->Destroy();
}

int NativeAds::GetBannerHeight(std::optional<int> highest) {
  if (highest) _bannerHeight = highest;
  return _script.Banner ? _bannerHeight.value_or(_engine.GetDevice().PointsToPixels(BannerPoints)) : 0;
}

}  // namespace platform

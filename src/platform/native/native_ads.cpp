#include "platform/native/native_ads.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace platform {

namespace {
constexpr int BannerOrder = NativeSheet::Order - 1;
constexpr float BannerPoints = 50;  // used if the game doesn't specify a maximum height
// A request for this placement shows nothing. It only reports that no interstitial was ready when the game
// wanted to show one.
constexpr std::string_view ReportedPlacement = "gamescreen_progress_is_ready_false";

std::string StateOf(std::string_view state) {
  return "{\"state\":\"" + std::string(state) + "\"}";
}
}  // namespace

bool NativeAds::IsReady(Kind kind) const {
  return !_sheet && (kind == Kind::Rewarded ? _script.Rewarded : _script.Interstitial);
}

bool NativeAds::Show(Kind kind, std::string_view placement, float delay) {
  if (!IsReady(kind) || placement == ReportedPlacement) return false;
  if (_pending.IsRunning()) return kind == _pendingKind;
  if (delay <= 0) return Open(kind), true;
  _pendingKind = kind;
  _pending = core::InvokeAction([this, kind] { Open(kind); }, delay, core::RealTime::Yes);
  return true;
}

void NativeAds::Open(Kind kind) {
  const bool isRewarded = kind == Kind::Rewarded;
  const std::string message = isRewarded ? "EARewardedStateChanged" : "EAInterstitialStateChanged";
  _sheet = NativeSheet::Open(_engine, "layouts/native/advertisement");
  _messages.Answer(message, StateOf("shown"));
  _watched = _sheet->Watched.Subscribe([=, this] { _messages.Tell(message, StateOf("completed")); });
  _closed = _sheet->Gone.Subscribe([=, this] {
    _sheet = nullptr;
    _focus = {};
    _messages.Tell(message, StateOf("closed"));
  });
  if (isRewarded) return _sheet->Play(_script.RewardedSeconds);
  // On a phone, the game only regains focus after the advertisement has closed. A desktop window can regain
  // focus earlier, and the game would then stop waiting for the advertisement. Therefore, report again that
  // the advertisement is open.
  _focus = _engine.FocusChanged.Subscribe(base::CatchExceptions([=, this](bool hasFocus) {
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

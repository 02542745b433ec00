#include "platform/simulated_device/simulated_ads.h"

#include "base/scope.h"
#include "core/scene/frames.h"
#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace platform {

namespace {
constexpr int BannerOrder = NativeSheet::Order - 1;
constexpr float DefaultBannerPoints = 50;  // used if the game doesn't specify a maximum height
// A request for this placement shows nothing. It only reports that no interstitial was ready.
constexpr std::string_view PlacementWithoutAd = "gamescreen_progress_is_ready_false";

constexpr const char* InterstitialMessage = "EAInterstitialStateChanged";
constexpr const char* RewardedMessage = "EARewardedStateChanged";

std::string MakeStateJson(std::string_view state) {
  return "{\"state\":\"" + std::string(state) + "\"}";
}
}  // namespace

bool SimulatedAds::IsReady(Kind kind) const {
  return !_sheet && (kind == Kind::Rewarded ? _script.Rewarded : _script.Interstitial);
}

bool SimulatedAds::Show(Kind kind, std::string_view placement, float delay) {
  if (!IsReady(kind) || placement == PlacementWithoutAd) return false;
  if (_delayedAd.IsRunning()) return kind == _delayedKind;
  if (delay <= 0) {
    OpenSheet(kind);
    return true;
  }
  _delayedKind = kind;
  _delayedAd = core::InvokeAction([this, kind] { OpenSheet(kind); }, delay, core::RealTime::Yes);
  return true;
}

void SimulatedAds::OpenSheet(Kind kind) {
  const bool isRewarded = kind == Kind::Rewarded;
  const std::string message = isRewarded ? RewardedMessage : InterstitialMessage;
  _sheet = NativeSheet::Open(_engine, "layouts/native/advertisement");
  _messages.SendResponse(message, MakeStateJson("shown"));
  _finishedSubscription =
      _sheet->Finished.Subscribe([=, this] { _messages.SendMessage(message, MakeStateJson("completed")); });
  _closedSubscription = _sheet->Closed.Subscribe([=, this] {
    _sheet = nullptr;
    _focusSubscription = {};
    _messages.SendMessage(message, MakeStateJson("closed"));
  });
  if (isRewarded)
    _sheet->CloseAfterProgress(_script.RewardedSeconds);
  else
    ReportOpenInterstitialWhenFocusReturns();
}

// On a phone, the game regains focus when the advertisement has closed. A desktop window can regain focus
// earlier, so report again that the advertisement is still open.
void SimulatedAds::ReportOpenInterstitialWhenFocusReturns() {
  _focusSubscription = _engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
    if (hasFocus) _messages.SendResponse(InterstitialMessage, MakeStateJson("shown"));
  }));
}

void SimulatedAds::ShowBanner(std::string_view position, int insetPixels) {
  HideBanner();
  const int height = BannerHeight();
  if (height == 0) return;
  engine::Node& banner =
      CreateLayout(_engine, "layouts/native/banner", &_engine.GetScenes().PersistentRoot());
  banner.SetOrder(BannerOrder);
  const float unitsPerPixel = 1 / banner.Get<engine::Canvas>()->PixelsPerUnit();
  const engine::Edge edge = position == "TOP" ? engine::Edge::Top : engine::Edge::Bottom;
  const float insetUnits = static_cast<float>(insetPixels) * unitsPerPixel;
  const float heightUnits = static_cast<float>(height) * unitsPerPixel;
  banner.Find("strip")->SetInsetFromEdge(edge, insetUnits, heightUnits);
  _banner = banner;
}

void SimulatedAds::HideBanner() {
  if (_banner) _banner->Destroy();
}

int SimulatedAds::BannerHeight() const {
  if (!_script.Banner) return 0;
  return _maxBannerHeight.value_or(_engine.GetDevice().PointsToPixels(DefaultBannerPoints));
}

}  // namespace platform

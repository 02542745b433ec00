#include "menu/banners/banner_controller.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "platform/ads/ads_manager.h"

namespace menu {

void BannerController::Initialize(ui::WindowsManager& windows) {
  if (_isInitialized) return;
  _isInitialized = true;
  Listen(_scroller->UserActed, [] {
    if (auto* ads = core::ProjectContext::GetInstance<platform::AdsManager>()) ads->TrackUserAction();
  });
  for (const BannerEntry& entry : core::ProjectContext::Get<MenuBanners>().Entries)
    CreateBanner(entry, windows);
}

// --- a single banner

void BannerController::CreateBanner(const BannerEntry& entry, ui::WindowsManager& windows) {
  engine::Node& content = _scroller->Content();
  base::Ref<engine::Node> bannerNode;
  const bool isValid = engine::RunSafely(*this, entry.Layout, [&] {
    bannerNode = engine::Template(entry.Layout).Make(content);
    auto* adapter = bannerNode->GetInChildren<IBannerAdapter>();
    if (!adapter) throw std::logic_error("the layout of the banner contains no banner adapter");
    adapter->Initialize({entry.Data, windows, content});
    adapter->InitHide();
    _adapters.push_back({adapter, entry.IsMathPuzzleBanner});
  });
  if (!isValid && bannerNode) bannerNode->Destroy();
}

void BannerController::KeepOnStripWhileVisible(AdapterEntry& entry) {
  entry.shownSubscription =
      entry.adapter->BannerShown.Subscribe([this](BannerBase& banner) { _scroller->OnBannerShown(banner); });
  entry.hiddenSubscription = entry.adapter->BannerHidden.Subscribe(
      [this](BannerBase& banner) { _scroller->OnBannerHidden(banner); });
}

void BannerController::ShowBanner(AdapterEntry& entry) {
  const bool isAlreadyShown = bool(entry.shownSubscription);
  if (isAlreadyShown || !entry.adapter || !entry.adapter->Initialized()) return;
  KeepOnStripWhileVisible(entry);
  engine::RunSafely(*this, "ShowBanner", [this, &adapter = *entry.adapter] {
    adapter.Show();
    // The adapter of a feature with only one banner is also that banner.
    auto* adapterAsBanner = dynamic_cast<BannerBase*>(&adapter);
    if (adapterAsBanner && adapter.Shown()) _scroller->OnBannerShown(*adapterAsBanner);
    adapter.Subscribe();
  });
}

void BannerController::HideBanner(AdapterEntry& entry) {
  if (!entry.adapter || !entry.adapter->Initialized()) return;
  engine::RunSafely(*this, "HideBanner", [&] { entry.adapter->Hide(); });
  entry.shownSubscription.Dispose();
  entry.hiddenSubscription.Dispose();
}

// --- all banners

void BannerController::ShowMathPuzzleBanner(bool isShown) {
  for (AdapterEntry& entry : _adapters) {
    if (!entry.isMathPuzzleBanner) continue;
    if (isShown)
      ShowBanner(entry);
    else
      HideBanner(entry);
  }
}

void BannerController::ShowAllOnce() {
  if (!_isShown) ShowAll();
}

void BannerController::ShowAll() {
  _isShown = true;
  for (AdapterEntry& entry : _adapters)
    if (!entry.isMathPuzzleBanner) ShowBanner(entry);
  _scroller->Show();
  if (_scroller->Order() != _lastState) _scroller->ScrollToHighestPriorityActiveBanner();
}

void BannerController::HideAll() {
  if (_isShown) _lastState = _scroller->Order();
  _isShown = false;
  _scroller->Hide();
  for (AdapterEntry& entry : _adapters) HideBanner(entry);
}

void BannerController::Subscribe() {
  for (const AdapterEntry& entry : _adapters)
    if (entry.shownSubscription && entry.adapter)
      engine::RunSafely(*this, "Subscribe", [&] { entry.adapter->Subscribe(); });
}

void BannerController::Unsubscribe() {
  for (const AdapterEntry& entry : _adapters)
    if (entry.shownSubscription && entry.adapter)
      engine::RunSafely(*this, "Unsubscribe", [&] { entry.adapter->Unsubscribe(); });
  _scroller->InterruptDragging();
}

}  // namespace menu

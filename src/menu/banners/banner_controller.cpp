#include "menu/banners/banner_controller.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "menu/banners/menu_banners.h"
#include "platform/ads/ads_manager.h"

namespace menu {

void BannerController::Initialize(ui::WindowsManager& windows) {
  if (std::exchange(_isInitialized, true)) return;
  Listen(_scroller->UserActed, [] {
    if (auto* ads = core::ProjectContext::GetInstance<platform::AdsManager>()) ads->TrackUserAction();
  });
  const auto* banners = core::ProjectContext::GetInstance<MenuBanners>();
  if (!banners) return;
  engine::Node& content = _scroller->Content();
  for (const BannerEntry& entry : banners->Entries) {
    base::Ref<engine::Node> made;
    const bool isValid = engine::RunSafely(*this, entry.Layout, [&] {
      made = engine::Template(entry.Layout).Make(content);
      auto* adapter = made->GetInChildren<IBannerAdapter>();
      if (!adapter) throw std::logic_error("the layout of the banner contains no banner adapter");
      adapter->Initialize({entry.Data, windows, content});
      adapter->InitHide();
      _adapters.push_back({adapter, entry.HasOwnSwitch});
    });
    if (!isValid && made) made->Destroy();
  }
}

// --- a single banner

void BannerController::ShowBanner(Entry& entry) {
  if (entry.onShown || !entry.adapter || !entry.adapter->Initialized()) return;
  IBannerAdapter& adapter = *entry.adapter;
  entry.onShown =
      adapter.BannerShown.Subscribe([this](BannerBase& banner) { _scroller->OnBannerShown(banner); });
  entry.onHidden =
      adapter.BannerHidden.Subscribe([this](BannerBase& banner) { _scroller->OnBannerHidden(banner); });
  engine::RunSafely(*this, "ShowBanner", [&] {
    adapter.Show();
    if (auto* place = dynamic_cast<BannerBase*>(&adapter); place && adapter.Shown())
      _scroller->OnBannerShown(*place);
    adapter.Subscribe();
  });
}

void BannerController::HideBanner(Entry& entry) {
  if (!entry.adapter || !entry.adapter->Initialized()) return;
  engine::RunSafely(*this, "HideBanner", [&] { entry.adapter->Hide(); });
  entry.onShown.Dispose();
  entry.onHidden.Dispose();
}

// --- all banners

void BannerController::ShowMathPuzzleBanner(bool isShown) {
  for (Entry& entry : _adapters)
    if (entry.hasOwnSwitch) isShown ? ShowBanner(entry) : HideBanner(entry);
}

void BannerController::ShowAllOnce() {
  if (!_isShown) ShowAll();
}

void BannerController::ShowAll() {
  _isShown = true;
  for (Entry& entry : _adapters)
    if (!entry.hasOwnSwitch) ShowBanner(entry);
  _scroller->Show();
  if (_scroller->Order() != _lastState) _scroller->ScrollToHighestPriorityActiveBanner();
}

void BannerController::HideAll() {
  if (std::exchange(_isShown, false)) _lastState = _scroller->Order();
  _scroller->Hide();
  for (Entry& entry : _adapters) HideBanner(entry);
}

void BannerController::Subscribe() {
  for (const Entry& entry : _adapters)
    if (entry.onShown && entry.adapter)
      engine::RunSafely(*this, "Subscribe", [&] { entry.adapter->Subscribe(); });
}

void BannerController::Unsubscribe() {
  for (const Entry& entry : _adapters)
    if (entry.onShown && entry.adapter)
      engine::RunSafely(*this, "Unsubscribe", [&] { entry.adapter->Unsubscribe(); });
  _scroller->InterruptDragging();
}

}  // namespace menu

// The strip of banners as the main menu sees it. It makes the adapters that features have added (see
// menu_banners.h), shows and hides them with the menu, and turns to the most important banner when the set of
// banners has changed since the menu was last seen. An adapter that throws is reported; the others go on.
#pragma once

#include <vector>

#include "menu/banners/banner_adapter.h"
#include "menu/banners/banner_scroller.h"
#include "menu/main_menu_slots.h"

namespace menu {

class BannerController final : public engine::Component, public IMenuBanners {
 public:
  void Describe(engine::Fields& fields) override { fields("scroller", _scroller); }

  void Initialize(ui::WindowsManager& windows) override;
  void ShowMathPuzzleBanner(bool isShown) override;
  void ShowAllOnce() override;
  void ShowAll();
  void HideAll() override;
  void Subscribe() override;
  void Unsubscribe() override;
  void OnOrientationChanged() override { _scroller->OnOrientationChanged(); }

  // None when no feature has added one of that class.
  template <class Adapter>
  Adapter* GetBannerAdapter() const {
    for (const Entry& entry : _adapters)
      if (auto* adapter = dynamic_cast<Adapter*>(entry.adapter.Get())) return adapter;
    return nullptr;
  }
  template <class Adapter>
  void ScrollToBanner() {
    if (auto* adapter = GetBannerAdapter<Adapter>())
      _scroller->ScrollToBanner(adapter->GetTargetBanner(), true);
  }
  int GetShownBannersCount() const { return static_cast<int>(_scroller->Order().size()); }

 private:
  struct Entry {
    base::Ref<IBannerAdapter> adapter;
    bool hasOwnSwitch = false;
    base::Subscription onShown;  // both are held from its Show to its Hide
    base::Subscription onHidden;
  };
  void ShowBanner(Entry& entry);
  void HideBanner(Entry& entry);

  base::Ref<BannerScroller> _scroller;
  std::vector<Entry> _adapters;
  BannerScroller::Banners _lastState;  // the shown banners when the strip was last hidden
  bool _isInitialized = false;
  bool _isShown = false;
};

// For a popup of the menu that belongs to a banner. None without a strip, or without such an adapter.
template <class Adapter>
Adapter* FindBannerAdapter(IMenuBanners* banners) {
  const auto* controller = dynamic_cast<BannerController*>(banners);
  return controller ? controller->GetBannerAdapter<Adapter>() : nullptr;
}

}  // namespace menu

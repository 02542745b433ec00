// Controls the strip of banners in the main menu. Creates the banners that features have added (see
// menu_banners.h). If the banners have changed since the menu was last open, scrolls to the most important
// one.
#pragma once

#include <vector>

#include "menu/banners/banner_adapter.h"
#include "menu/banners/banner_scroller.h"
#include "menu/banners/menu_banners.h"

namespace menu {

class BannerController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("scroller", _scroller); }

  // Creates the banners. Their windows open in `windows`.
  void Initialize(ui::WindowsManager& windows);
  // Shows or hides the banner of the math puzzle, which ShowAll() and ShowAllOnce() don't show.
  void ShowMathPuzzleBanner(bool isShown);
  void ShowAll();
  void ShowAllOnce();  // does nothing if the strip is already shown
  void HideAll();      // including the banner of the math puzzle
  // Call these when the menu starts or stops accepting input.
  void Subscribe();
  void Unsubscribe();
  void OnOrientationChanged() { _scroller->OnOrientationChanged(); }

  // Returns null if no feature has added this kind of adapter.
  template <class Adapter>
  Adapter* GetBannerAdapter() const {
    for (const AdapterEntry& entry : _adapters)
      if (auto* adapter = dynamic_cast<Adapter*>(entry.adapter.Get())) return adapter;
    return nullptr;
  }
  template <class Adapter>
  void ScrollToBanner() {
    if (auto* adapter = GetBannerAdapter<Adapter>())
      _scroller->ScrollToBanner(adapter->GetTargetBanner(), true);
  }

  // Currently unused
  int GetShownBannersCount() const { return static_cast<int>(_scroller->Order().size()); }

 private:
  struct AdapterEntry {
    base::Ref<IBannerAdapter> adapter;
    bool isMathPuzzleBanner = false;
    base::Subscription shownSubscription;  // set while the banner is shown
    base::Subscription hiddenSubscription;
  };
  void CreateBanner(const BannerEntry& entry, ui::WindowsManager& windows);
  void KeepOnStripWhileVisible(AdapterEntry& entry);
  void ShowBanner(AdapterEntry& entry);
  void HideBanner(AdapterEntry& entry);

  base::Ref<BannerScroller> _scroller;
  std::vector<AdapterEntry> _adapters;
  BannerScroller::Banners _lastState;  // the visible banners when the strip was last hidden
  bool _isInitialized = false;
  bool _isShown = false;
};

}  // namespace menu

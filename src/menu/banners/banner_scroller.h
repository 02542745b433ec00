// The strip of banners in the main menu. It sorts the visible banners, sets their positions, and scrolls when
// the player swipes.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/controls/scroll_view.h"
#include "menu/banners/banner_base.h"
#include "menu/banners/strip_geometry.h"
#include "ui/device/device_specific.h"

namespace menu {

class BannerScroller final : public engine::ScrollView {
 public:
  using Banners = std::vector<base::Ref<BannerBase>>;

  BannerScroller() { isVertical = false; }
  // Additional field: settings (one value for each device type)
  void Describe(engine::Fields& fields) override;
  void OnLateUpdate() override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;
  void OnWheel(engine::Pointer& pointer) override;  // scrolls by one banner
  base::Signal<> UserActed;

  // While the strip is hidden, it doesn't scroll when banners are added or removed.
  void Show();
  void Hide();
  void OnBannerShown(BannerBase& banner);
  void OnBannerHidden(BannerBase& banner);
  void OnOrientationChanged();
  void InterruptDragging();

  const Banners& Order() const { return _banners; }
  int Position() const { return _geometry.ClampPosition(_position); }  // the index of the last visible banner
  bool IsScrolling() const { return _scrollTween.IsActive(); }
  // Does nothing if the banner isn't on the strip.
  void ScrollToBanner(const BannerBase* banner, bool instant);
  void SnapToElement(int position, bool instant);
  void ScrollToHighestPriorityActiveBanner();

 protected:
  bool MovesByItself() const override { return false; }

 private:
  StripGeometry CalculateGeometry() const;
  void AddSorted(BannerBase& banner);
  void RemoveDestroyedBanners();
  void UpdateLayout();
  void RememberLastVisibleBanner();
  void RestoreScrollPosition();
  int GetPositionAfterSwipe(float distance) const;

  ui::DeviceSpecificValue<BannerScrollSettings> _settings;
  StripGeometry _geometry;  // the current layout
  Banners _banners;
  // The position that the strip last scrolled to, or −1 at first. May be out of range after a rotation.
  int _position = -1;
  std::uint32_t _lastBannerIndex = 0;  // the `Index` of the banner at `_position`
  bool _isShown = false;
  engine::Tween _scrollTween;
};

}  // namespace menu

// The strip itself: keeps the shown banners in order, places them, and turns by swipes. It is as wide as the
// screen, whatever place it stands in. It places its banners inside each call, so no move waits for a layout.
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
  void Describe(engine::Fields& fields) override;  // and: settings (for each kind of device)
  void OnLateUpdate() override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;
  void OnWheel(engine::Pointer& pointer) override;  // a banner at a time
  base::Signal<> UserActed;

  // While it is hidden, banners come and go without moving it.
  void Show();
  void Hide();
  void OnBannerShown(BannerBase& banner);
  void OnBannerHidden(BannerBase& banner);
  void OnOrientationChanged();
  void InterruptDragging();

  const Banners& Order() const { return _banners; }
  int Position() const { return _geometry.Clamp(_position); }  // of the last banner in view
  bool IsScrolling() const { return _scroll.IsActive(); }
  void ScrollToBanner(const BannerBase* banner, bool instant);  // nothing for one that is not shown
  void SnapToElement(int position, bool instant);
  void ScrollToHighestPriorityActiveBanner();

 protected:
  bool SettlesItself() const override { return false; }

 private:
  StripGeometry Measure() const;
  void ForgetDestroyed();
  void Arrange();
  void WarpToLastBanner();
  int PositionAfterSwipe(float way) const;

  ui::DeviceSpecificValue<BannerScrollSettings> _settings;
  StripGeometry _geometry;  // as they are placed
  Banners _banners;
  int _position = -1;  // as it was chosen: −1 until then, and a turned screen may have no such position
  std::uint32_t _lastBannerIndex = 0;  // the Index of the banner at that position
  bool _isShown = false;
  engine::Tween _scroll;
};

}  // namespace menu

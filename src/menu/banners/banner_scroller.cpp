#include "menu/banners/banner_scroller.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "engine/canvas/canvas.h"
#include "engine/motion/animate.h"

namespace menu {

namespace {
constexpr float BannerScrollTime = 0.3f;
constexpr float OutOfSight = -10000;  // the position of active banners that aren't on the strip
constexpr std::uint32_t NeverFocused = std::numeric_limits<std::int32_t>::max();

bool ComesBefore(const base::Ref<BannerBase>& a, const base::Ref<BannerBase>& b) {
  return std::tie(a->Data.Order, a->StartDate) > std::tie(b->Data.Order, b->StartDate);
}
}  // namespace

void BannerScroller::Describe(engine::Fields& fields) {
  ScrollView::Describe(fields);
  fields("settings", _settings);
}

// --- list of banners

void BannerScroller::ForgetDestroyed() {
  std::erase_if(_banners, [](const auto& banner) { return !banner; });
}

void BannerScroller::Show() {
  _isShown = true;
  OnOrientationChanged();
}

void BannerScroller::Hide() {
  InterruptDragging();
  _isShown = false;
}

void BannerScroller::OnBannerShown(BannerBase& banner) {
  ForgetDestroyed();
  if (std::ranges::count(_banners, base::Ref(banner)) > 0) return;
  _banners.emplace_back(banner);
  std::ranges::stable_sort(_banners, ComesBefore);
  for (std::size_t i = 0; i < _banners.size(); ++i) {
    if (_banners.size() > 1) _banners[i]->Index = static_cast<std::uint32_t>(i);
    _banners[i]->node().SetSiblingIndex(static_cast<int>(i));
  }
  if (!_isShown) return banner.ApplySize(Measure().GetBannerSize());
  Arrange();
  if (_geometry.IsScrollActive() && banner.Index > _lastBannerIndex) return ScrollToBanner(&banner, true);
  JumpToLastBanner();
}

void BannerScroller::OnBannerHidden(BannerBase& banner) {
  if (std::erase(_banners, base::Ref(banner)) == 0 || !_isShown) return;
  Arrange();
  JumpToLastBanner();
}

// --- layout

StripGeometry BannerScroller::Measure() const {
  const auto* screen = node().GetInParents<engine::Canvas>();
  return {_settings.Value(), (screen ? screen->node() : node()).Size().x, static_cast<int>(_banners.size())};
}

void BannerScroller::Arrange() {
  ForgetDestroyed();
  _geometry = Measure();
  isHorizontal = _geometry.IsScrollActive();
  node().SetSize(engine::Axis::Horizontal, _geometry.Width);
  Content().SetSize(engine::Axis::Horizontal, _geometry.ContentWidth());
  for (engine::Node* child : Content().Children()) child->SetX(OutOfSight);
  const base::Vec2 size = _geometry.GetBannerSize();
  for (std::size_t i = 0; i < _banners.size(); ++i) {
    engine::PlaceChild(_banners[i]->node(), engine::Axis::Horizontal, _geometry.StartOf(static_cast<int>(i)),
                       size.x);
    engine::PlaceChild(_banners[i]->node(), engine::Axis::Vertical, 0, size.y);
    _banners[i]->ApplySize(size);
  }
}

void BannerScroller::OnOrientationChanged() {
  if (!_isShown) return;
  Arrange();
  if (_position < 0) return SnapToElement(0, true);
  _scroll.Kill();
  Content().SetX(-_geometry.OffsetOf(Position()));
}

void BannerScroller::OnLateUpdate() {
  // Update the layout if the screen size has changed, which happens some time after the device was rotated,
  // or if a banner has been destroyed.
  const bool isBannerMissing = std::ranges::any_of(_banners, [](const auto& banner) { return !banner; });
  if (isBannerMissing || Measure() != _geometry) OnOrientationChanged();
  ScrollView::OnLateUpdate();
}

// --- scrolling

void BannerScroller::SnapToElement(int position, bool instant) {
  _scroll.Kill();
  if (_banners.empty()) return Content().SetX(0);
  _position = _geometry.Clamp(position);
  if (const auto& last = _banners[std::min(static_cast<std::size_t>(_position), _banners.size() - 1)])
    _lastBannerIndex = last->Index;
  const float x = -_geometry.OffsetOf(_position);
  if (instant) return Content().SetX(x);
  _scroll = engine::MoveXTo(Content(), x, BannerScrollTime);
  _scroll.SetEase(engine::Ease::OutBack).SetUnscaled();
}

void BannerScroller::ScrollToBanner(const BannerBase* banner, bool instant) {
  const auto found = std::ranges::find_if(_banners, [&](const auto& each) { return each.Get() == banner; });
  if (banner && found != _banners.end()) SnapToElement(static_cast<int>(found - _banners.begin()), instant);
}

// Scrolls back to the banner that was last chosen, or to the next one if that banner was removed. This works
// because `Index` doesn't change when other banners are removed.
void BannerScroller::JumpToLastBanner() {
  const auto last = std::ranges::find_if(
      _banners, [this](const auto& banner) { return banner->Index >= _lastBannerIndex; });
  SnapToElement(static_cast<int>(last - _banners.begin()), true);
}

void BannerScroller::ScrollToHighestPriorityActiveBanner() {
  const auto focusOf = [](const base::Ref<BannerBase>& banner) {
    return banner && banner->IsVisible() ? banner->Data.FocusPriority : NeverFocused;
  };
  auto best = std::ranges::min_element(_banners, {}, focusOf);
  if (best == _banners.end() || focusOf(*best) >= NeverFocused) return;
  // Choose a position that also shows the neighbour with the higher priority.
  const bool isBetween = best != _banners.begin() && best + 1 != _banners.end();
  if (isBetween && best[1]->Data.FocusPriority < best[-1]->Data.FocusPriority) ++best;
  SnapToElement(static_cast<int>(best - _banners.begin()), true);
}

// --- input

void BannerScroller::OnDragBegin(engine::Pointer& pointer) {
  ScrollView::OnDragBegin(pointer);
  if (IsDraggedBy(pointer)) _scroll.Kill();
}

// Returns the position that the strip scrolls to after a swipe. Even a swipe that is too short to reach
// another banner scrolls by one banner.
int BannerScroller::PositionAfterSwipe(float distance) const {
  const int nearest = _geometry.NearestPosition(-Content().Position().x);
  if (nearest != Position() || distance == 0) return nearest;
  return nearest + (distance < 0 ? 1 : -1);
}

void BannerScroller::OnDragEnd(engine::Pointer& pointer) {
  if (!IsDraggedBy(pointer)) return;
  if (pointer.isCancelled) return InterruptDragging();
  ScrollView::OnDragEnd(pointer);
  Stop();
  UserActed.Invoke();
  if (!_geometry.IsScrollActive()) return;
  // Measure the distance in the strip's own coordinates, because the menu may be mirrored.
  const float distance = engine::ScreenToLocal(Viewport(), pointer.position).x -
                         engine::ScreenToLocal(Viewport(), pointer.pressPosition).x;
  SnapToElement(PositionAfterSwipe(distance), false);
}

void BannerScroller::OnWheel(engine::Pointer& pointer) {
  const float turned = pointer.wheel.x != 0 ? pointer.wheel.x : -pointer.wheel.y;
  if (!_geometry.IsScrollActive() || IsDragging() || IsScrolling() || turned == 0) return;
  UserActed.Invoke();
  SnapToElement(Position() + (turned > 0 ? 1 : -1), false);
}

void BannerScroller::InterruptDragging() {
  if (!IsDragging()) return;
  StopDragging();
  SnapToElement(_position, false);
}

}  // namespace menu

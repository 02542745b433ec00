/*
 * Implements two ways of paging a dragged strip. SnappedScrollRect lets its base class scroll
 * freely, then animates to the page nearest to where the drag ended. ScrollSnap only compares the
 * content's position at the start and end of a drag and turns one slide in that direction. Both
 * keep their tween in a member so that a new movement can kill the old one.
 */
#include "ui/controls/snapped_scroll_rect.h"

#include <algorithm>

#include "engine/canvas/groups.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace ui {

// --- SnappedScrollRect

void SnappedScrollRect::Refresh() {
  // Counts children without checking whether they are active, unlike ScrollSnap::Slides.
  _itemsCount = static_cast<int>(Content().Children().size());
}

void SnappedScrollRect::OnDragBegin(engine::Pointer& pointer) {
  _anim.Kill();
  ScrollView::OnDragBegin(pointer);
  BeginDrag.Invoke();
}

void SnappedScrollRect::OnDragEnd(engine::Pointer& pointer) {
  ScrollView::OnDragEnd(pointer);
  Stop();
  // With fewer than two children there is nothing to snap to, and `step` would divide by zero.
  if (_itemsCount > 1) {
    const float step = 1 / static_cast<float>(_itemsCount - 1);
    const float position = NormalisedPosition().x;
    // With five children, `step` is 0.25. A position of 0.6 gives 2.4, so page 2 with target 0.5,
    // reached in 0.1 / 0.25 = 0.4 seconds.
    const int page = std::clamp(base::RoundToInt(position / step), 0, _itemsCount - 1);
    const float target = static_cast<float>(page) * step;
    _anim = engine::ScrollTo(*this, {target, NormalisedPosition().y}, std::abs(position - target) / step);
    _anim.OnComplete([this] { Snapped.Invoke(); });
  }
  EndDrag.Invoke();
}

// --- ScrollSnap

void ScrollSnap::Describe(engine::Fields& fields) {
  fields("listener", _dragListener);
  fields("viewport", _viewPortRect);
  fields("content", _contentRect);
}

void ScrollSnap::OnCreate() {
  Listen(_dragListener->DragStarted,
         [this](engine::Pointer&) { _slideContentStartPosition = _contentRect->Position(); });
  Listen(_dragListener->DragEnded, [this](engine::Pointer&) {
    const float moved = _contentRect->Position().x - std::exchange(_slideContentStartPosition, {}).x;
    const int last = static_cast<int>(Slides().size()) - 1;
    // Content that moved right uncovers the previous slide. A drag that ends where it began turns
    // nothing.
    if (moved > 0) MoveTo(std::max(_currentSlideIndex - 1, 0));
    if (moved < 0) MoveTo(std::min(_currentSlideIndex + 1, std::max(last, 0)));
  });
  Listen(engine().GetLayout().LaidOut, [this] { OnContentRect(); });
}

std::vector<engine::Node*> ScrollSnap::Slides() const {
  std::vector<engine::Node*> slides;
  for (engine::Node* child : _contentRect->Children())
    if (child->IsSelfActive() && child->Get<ScrollSnapSlide>()) slides.push_back(child);
  return slides;
}

void ScrollSnap::MoveTo(int slide) {
  if (_viewPortRect->Size().x >= _contentRect->Size().x) return;
  const std::vector<engine::Node*> slides = Slides();
  _currentSlideIndex = slides.empty() ? 0 : slide % static_cast<int>(slides.size());
  const auto* row = _contentRect->Get<engine::Row>();
  float x = 0;
  // Sums the widths of the slides before the target. With 300 wide slides and a spacing of 20,
  // slide 2 puts the content at −640.
  for (int i = 0; i < _currentSlideIndex; ++i)
    x -= slides[static_cast<std::size_t>(i)]->Size().x + (row ? row->spacing : 0);
  _scrollAnimation.Kill();
  _scrollAnimation = engine::MoveTo(*_contentRect, {x, 0}, MoveDuration);
  _scrollAnimation.SetUnscaled();
}

void ScrollSnap::OnContentRect() {
  if (!_contentRect || !node().IsActive() || _contentRect->Size() == _knownSize) return;
  _knownSize = _contentRect->Size();
  // A view of 800 with content of 500 is moved to 150; wider content gives 0.
  _viewPortRect->SetX(std::max(0.0f, (_viewPortRect->Size().x - _knownSize.x) / 2));
}

}  // namespace ui

#include "engine/controls/snap_pager.h"

#include <algorithm>

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace engine {

namespace {
// A flick turns the page though the finger went less than half of the way; in views a second.
constexpr float FlickSpeed = 0.6f;
}  // namespace

void SnapPager::Describe(Fields& fields) {
  ScrollView::Describe(fields);
  fields("snapTime", _snapTime);
  fields("swipes", canSwipe);
}

int SnapPager::CountPages() const {
  const auto children = Content().Children();
  return static_cast<int>(std::count_if(children.begin(), children.end(),
                                        [](const Node* child) { return TakesPartInLayout(*child); }));
}

void SnapPager::AddPage(Node& page) {
  if (page.Parent() != &Content()) page.SetParent(&Content());
  Remeasure();
}

void SnapPager::Remeasure() {
  const float width = Viewport().Size().x;
  int pages = 0;
  for (Node* child : Content().Children())
    if (TakesPartInLayout(*child))
      PlaceChild(*child, Axis::Horizontal, width * static_cast<float>(pages++), width);
  Content().SetSize(Axis::Horizontal, width * static_cast<float>(std::max(pages, 1)));
  _page = std::clamp(_page, 0, std::max(pages - 1, 0));
  Rest();
}

float SnapPager::PlaceOf(int page) const {
  return -Viewport().Size().x * static_cast<float>(page);
}

void SnapPager::GoToPage(int page, bool atOnce) {
  _page = std::clamp(page, 0, std::max(CountPages() - 1, 0));
  _snap.Kill();
  _isSnapping = true;
  PageChangeStarted.Invoke(_page);
  if (atOnce || !IsActiveAndEnabled()) {
    Rest();
    return;
  }
  _snap = Animate(*this, ContentBounds().x, PlaceOf(_page), _snapTime, [this](float place) {
    MoveContent({place - ContentBounds().x, 0});
    TellMoves();
  });
  _snap.SetUnscaled().OnComplete([this] { Rest(); });
}

// Stands on the page, and reports it if it was moving.
void SnapPager::Rest() {
  _snap.Kill();
  MoveContent({PlaceOf(_page) - ContentBounds().x, 0});
  TellMoves();
  if (std::exchange(_isSnapping, false)) PageChanged.Invoke(_page);
}

void SnapPager::OnDisable() {
  ScrollView::OnDisable();
  Rest();
}

void SnapPager::OnDragPossible(Pointer& pointer) {
  if (canSwipe) ScrollView::OnDragPossible(pointer);
}

void SnapPager::OnDragBegin(Pointer& pointer) {
  if (!canSwipe) return;
  _snap.Kill();
  ScrollView::OnDragBegin(pointer);
}

void SnapPager::OnDragEnd(Pointer& pointer) {
  if (!IsDragging()) return;
  ScrollView::OnDragEnd(pointer);
  GoToPage(pointer.isCancelled ? _page : PageToRestOn());
}

void SnapPager::OnWheel(Pointer& pointer) {
  const float turned = pointer.wheel.x != 0 ? pointer.wheel.x : -pointer.wheel.y;
  if (canSwipe && !_isSnapping && turned != 0) GoToPage(_page + (turned > 0 ? 1 : -1));
}

int SnapPager::PageToRestOn() const {
  const float width = std::max(Viewport().Size().x, 1.0f);
  const float passed = -ContentBounds().x / width;
  const float speed = -Velocity().x / width;
  if (std::abs(speed) < FlickSpeed) return base::RoundToInt(passed);
  return static_cast<int>(speed > 0 ? std::floor(passed) + 1 : std::ceil(passed) - 1);
}

}  // namespace engine

#include "ui/views/action_sheet_view.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_system.h"
#include "engine/draw/image.h"
#include "engine/motion/animate.h"
#include "ui/views/dimming.h"
#include "ui/windows/window_transitions.h"

namespace ui {

namespace {
constexpr base::Vec2 PopDistance{0, 10};
constexpr base::Curve SheetEase = AnimationCurves::DefaultCurve;
}  // namespace

void BaseActionSheetView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("tabletAnimation", _tabletAnimation);
  fields.Optional("content", _content);
  fields("back", _back);
}

void BaseActionSheetView::UpdateColor(base::Colour dimmed) {
  _back->SetColour(dimmed);
}

void BaseActionSheetView::UseContent(engine::OpacityGroup& content, bool popsOverTarget) {
  _content = content;
  _tabletAnimation = popsOverTarget;
}

bool BaseActionSheetView::PopsOverTarget() const {
  return _tabletAnimation && core::ScreenUtils::IsTablet();
}

void BaseActionSheetView::OnOrientationChanged(VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (_tabletAnimation) Start(PlaceOnTarget({}));
}

// The button has its place only when the frame has been laid out. Without one the sheet stands in the middle
// of the screen, which is the world's origin.
engine::Routine BaseActionSheetView::PlaceOnTarget(Action onPlaced) {
  co_await engine::EndOfFrame();
  _rise.Complete();  // it would go on to the old place
  base::Vec2 middle;
  if (TargetRect) {
    const auto corners = TargetRect->WorldCorners();
    middle = (corners[0] + corners[2]) / 2;
  }
  _content->node().SetWorldPosition(middle);
  Run(onPlaced);
}

void BaseActionSheetView::PlayShow(Action showLogic, Action onComplete) {
  SetStrength(*_back, 0);
  _content->SetAlpha(0);
  Run(showLogic);
  if (PopsOverTarget())
    Start(PlaceOnTarget([this, onComplete = std::move(onComplete)] { RiseOverTarget(onComplete); }));
  else
    RiseFromEdge(std::move(onComplete));
  FadeStrength(*_back, 1, AnimationDuration).SetEase(SheetEase);
}

void BaseActionSheetView::RiseOverTarget(const Action& onComplete) {
  engine::Node& sheet = _content->node();
  const base::Vec2 place = sheet.Position();
  sheet.SetPosition(place - PopDistance);
  _rise = engine::MoveTo(sheet, place, AnimationDuration);
  _rise.SetEase(SheetEase).SetUnscaled().OnComplete(onComplete);
  engine::FadeTo(*_content, 1, AnimationDuration).SetEase(SheetEase).SetUnscaled();
}

void BaseActionSheetView::RiseFromEdge(Action onComplete) {
  engine::Node& sheet = _content->node();
  engine::LayoutNow(sheet);
  sheet.SetPosition({0, -sheet.Size().y});
  _content->SetAlpha(1);
  engine::MoveTo(sheet, {}, AnimationDuration)
      .SetEase(SheetEase)
      .SetUnscaled()
      .OnComplete(std::move(onComplete));
}

void BaseActionSheetView::PlayHide(Action hideLogic, Action onComplete) {
  engine::Node& sheet = _content->node();
  const bool popsOverTarget = PopsOverTarget();
  const base::Vec2 rest = popsOverTarget ? sheet.Position() : base::Vec2{};
  const base::Vec2 away = popsOverTarget ? PopDistance : base::Vec2{0, sheet.Size().y};
  SetStrength(*_back, 1);
  FadeStrength(*_back, 0, AnimationDuration).SetUnscaled(false);
  if (popsOverTarget) {
    engine::FadeTo(*_content, 0, AnimationDuration).SetEase(SheetEase).SetUnscaled();
    TargetRect = nullptr;
  }
  engine::MoveTo(sheet, rest - away, AnimationDuration)
      .SetEase(SheetEase)
      .SetUnscaled()
      .OnComplete([this, rest, hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
        Run(hideLogic);
        // As it was, also for an opening without animation.
        _content->node().SetPosition(rest);
        _content->SetAlpha(1);
        SetStrength(*_back, 1);
        Run(onComplete);
      });
}

}  // namespace ui

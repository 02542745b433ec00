#include "ui/device/safe_area.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"

namespace ui {

void SafeAreaFitter::OnCreate() {
  Listen(engine().GetDevice().ScreenChanged, [this] { Apply(); });
  Listen(engine().GetLayout().LaidOut, [this] {
    if (const engine::Node* fullScreen = FullScreen(); fullScreen && fullScreen->Size() != _fullScreenSize)
      Apply();
  });
  node().RequestLayout();
}

void SafeAreaFitter::Apply() {
  const engine::Node* fullScreen = FullScreen();
  if (!fullScreen || !IsEnabled()) return;
  _fullScreenSize = fullScreen->Size();
  Fit(core::ScreenUtils::ScaledSafeArea(_fullScreenSize), _fullScreenSize);
  _isApplied = true;
  Applied.Invoke();
}

// --- SafeAreaBorders

void SafeAreaBorders::Describe(engine::Fields& fields) {
  fields.Optional("fullScreen", _fullScreen);
  fields("top", _top);
  fields("bottom", _bottom);
  fields.Optional("left", _left);
  fields.Optional("right", _right);
}

void SafeAreaBorders::Fit(const base::Rect& safeArea, base::Vec2 fullScreen) {
  const base::Vec2 topRightInsets = fullScreen - safeArea.Max();
  if (_top) _top->SetSize(engine::Axis::Vertical, topRightInsets.y);
  if (_bottom) _bottom->SetSize(engine::Axis::Vertical, safeArea.y);
  if (_left) _left->SetSize(engine::Axis::Horizontal, safeArea.x);
  if (_right) _right->SetSize(engine::Axis::Horizontal, topRightInsets.x);
}

// --- SafeAreaContent

void SafeAreaContent::Describe(engine::Fields& fields) {
  fields("ignoreTop", _ignoreTop);
  fields("ignoreBottom", _ignoreBottom);
}

void SafeAreaContent::Fit(const base::Rect& safeArea, base::Vec2 fullScreen) {
  _bottomSize = safeArea.y;
  _topSize = fullScreen.y - safeArea.Max().y;
  const float bottomInset = _ignoreBottom ? 0 : _bottomSize;
  const float topInset = _ignoreTop ? 0 : _topSize;
  node().SetInsetFromEdge(engine::Edge::Bottom, bottomInset, fullScreen.y - bottomInset - topInset);
}

}  // namespace ui

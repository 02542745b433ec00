#include "ui/device/game_layouts.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "ui/device/follow_size.h"

namespace ui {

using engine::Axis;
using engine::RequestedSize;

namespace {
float On(Axis axis, base::Vec2 both) {
  return axis == Axis::Horizontal ? both.x : both.y;
}
Axis Other(Axis axis) {
  return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
}
}  // namespace

// --- GameWindowLayoutTabletLandscape

void GameWindowLayoutTabletLandscape::Describe(engine::Fields& fields) {
  LinearLayout::Describe(fields);
  fields("board", _board);
  fields("expandElements", _expandElements);
}

void GameWindowLayoutTabletLandscape::Arrange(Axis axis) {
  _isPlacing = true;
  _isPlacingAcross = axis == Axis::Vertical;
  LinearLayout::Arrange(axis);
  _isPlacing = _isPlacingAcross = false;
}

RequestedSize GameWindowLayoutTabletLandscape::SizeOf(const engine::Node& child, Axis axis) const {
  const auto sizeOn = [&](Axis on) {
    RequestedSize size = LinearLayout::SizeOf(child, on);
    if (std::ranges::find(_expandElements, &child, &base::Ref<engine::Node>::Get) != _expandElements.end())
      size.flexible = std::max(size.flexible, 1.0f);
    return size;
  };
  RequestedSize size = sizeOn(axis);
  if (_board != &child || _isPlacingAcross) return size;
  size.preferred = std::min(size.preferred, sizeOn(Other(axis)).preferred);
  const float most = size.flexible > 0 ? On(_isPlacing ? axis : Other(axis), node().Size()) : size.preferred;
  size.preferred = std::min(size.preferred, AvailableAcross(axis, size.minimum, most));
  return size;
}

float GameWindowLayoutTabletLandscape::AvailableAcross(Axis axis, float minimum, float most) const {
  const float paddingAcross =
      axis == Axis::Horizontal ? padding.top + padding.bottom : padding.left + padding.right;
  return std::min(std::max(On(Other(axis), node().Size()) - paddingAcross, minimum), most);
}

// --- PercentOfParentLayoutElement

void PercentOfParentLayoutElement::Describe(engine::Fields& fields) {
  fields("offsets", _offsets);
  fields("useHorizontal", _useHorizontal);
  fields("useVertical", _useVertical);
  fields("horizontal", _percentOfParentHorizontal);
  fields("vertical", _percentOfParentVertical);
}

void PercentOfParentLayoutElement::OnCreate() {
  FollowParentSize(*this, [this] { node().RequestLayout(); });
}

RequestedSize PercentOfParentLayoutElement::GetRequestedSize(Axis axis) {
  const engine::Node* parent = node().Parent();
  const bool isHorizontal = axis == Axis::Horizontal;
  if (!parent || !(isHorizontal ? _useHorizontal : _useVertical)) return {-1, -1, 0};
  const float percent = isHorizontal ? _percentOfParentHorizontal : _percentOfParentVertical;
  const float size = On(axis, parent->Size()) * percent / 100 - On(axis, _offsets);
  return {size, size, 0};
}

// --- ScaleFitter

void ScaleFitter::Describe(engine::Fields& fields) {
  fields("horizontal", _fitHorizontal);
  fields("vertical", _fitVertical);
  fields("largest", _largest);
}

void ScaleFitter::OnCreate() {
  FollowParentSize(*this, [this] { node().RequestLayout(); });
}

void ScaleFitter::SetFitHorizontal(bool fits) {
  _fitHorizontal = fits;
  node().RequestLayout();
}
void ScaleFitter::SetFitVertical(bool fits) {
  _fitVertical = fits;
  node().RequestLayout();
}

// Fits the node only in the layout's vertical pass. During the horizontal pass, which comes first, the height
// isn't known yet.
void ScaleFitter::Fit(Axis axis) {
  const engine::Node* parent = node().Parent();
  if (axis == Axis::Horizontal || !parent || (!_fitHorizontal && !_fitVertical)) return;
  const base::Vec2 size = node().Size();
  if (size.x <= 0 || size.y <= 0) return;
  const base::Vec2 scales = parent->Size() / size;
  node().SetScale(
      std::min({_fitHorizontal ? scales.x : _largest, _fitVertical ? scales.y : _largest, _largest}));
}

// --- PixelPerfectParentFitter

void PixelPerfectParentFitter::Describe(engine::Fields& fields) {
  fields("fitPixelPosHorizontal", _fitPixelPosHorizontal);
  fields("fitPixelPosVertical", _fitPixelPosVertical);
  fields("roundToPixels", _roundToPixels);
}

void PixelPerfectParentFitter::OnFieldsChanged() {
  if (IsCreated()) UpdateRect();
}

void PixelPerfectParentFitter::OnCreate() {
  FollowParentSize(*this, [this] { UpdateRect(); });
}

void PixelPerfectParentFitter::UpdateRect() {
  const engine::Node* parent = node().Parent();
  const engine::Node* root = nullptr;  // the node of the outermost canvas
  for (const engine::Node* above = parent; above; above = above->Parent())
    if (above->Get<engine::Canvas>()) root = above;
  if (!root) return;
  const float pixel = root->Size().y / static_cast<float>(engine().GetDevice().Height());
  const auto roundUp = [](float value, float step) {
    constexpr float Rounding = 0.001f;  // tolerance for rounding errors
    return std::ceil(value / step - Rounding) * step;
  };

  const float step = pixel * static_cast<float>(_roundToPixels);
  node().SetAnchors({{0, 0}, {1, 1}});
  node().SetPosition({0, 0});
  node().SetSize({roundUp(parent->Size().x, step), roundUp(parent->Size().y, step)});
  base::Vec2 position = root->WorldTransform().Inverse().Apply(node().WorldPosition());
  if (_fitPixelPosHorizontal) position.x = roundUp(position.x, pixel);
  if (_fitPixelPosVertical) position.y = roundUp(position.y, pixel);
  node().SetWorldPosition(root->WorldTransform().Apply(position));
}

}  // namespace ui

#include "ui/device/game_layouts.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "ui/device/follow_size.h"

namespace ui {

using engine::Axis;
using engine::RequestedSize;

namespace {
float GetSizeAlong(Axis axis, base::Vec2 size) {
  return axis == Axis::Horizontal ? size.x : size.y;
}
Axis GetOtherAxis(Axis axis) {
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
  _isPlacingVertically = axis == Axis::Vertical;
  LinearLayout::Arrange(axis);
  _isPlacing = _isPlacingVertically = false;
}

RequestedSize GameWindowLayoutTabletLandscape::SizeOf(const engine::Node& child, Axis axis) const {
  const auto getRequestedSize = [&](Axis sizeAxis) {
    RequestedSize size = LinearLayout::SizeOf(child, sizeAxis);
    if (std::ranges::find(_expandElements, &child, &base::Ref<engine::Node>::Get) != _expandElements.end())
      size.flexible = std::max(size.flexible, 1.0f);
    return size;
  };
  RequestedSize size = getRequestedSize(axis);
  if (_board != &child || _isPlacingVertically) return size;
  size.preferred = std::min(size.preferred, getRequestedSize(GetOtherAxis(axis)).preferred);
  const float maximum = size.flexible > 0
                            ? GetSizeAlong(_isPlacing ? axis : GetOtherAxis(axis), node().Size())
                            : size.preferred;
  size.preferred = std::min(size.preferred, LimitByCrossSize(axis, size.minimum, maximum));
  return size;
}

float GameWindowLayoutTabletLandscape::LimitByCrossSize(Axis axis, float minimum, float maximum) const {
  const float crossPadding =
      axis == Axis::Horizontal ? padding.top + padding.bottom : padding.left + padding.right;
  return std::min(std::max(GetSizeAlong(GetOtherAxis(axis), node().Size()) - crossPadding, minimum), maximum);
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
  const float size = GetSizeAlong(axis, parent->Size()) * percent / 100 - GetSizeAlong(axis, _offsets);
  return {size, size, 0};
}

// --- ScaleFitter

void ScaleFitter::Describe(engine::Fields& fields) {
  fields("horizontal", _fitHorizontal);
  fields("vertical", _fitVertical);
  fields("largest", _maximumScale);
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
  const base::Vec2 scaleToFill = parent->Size() / size;
  node().SetScale(std::min({_fitHorizontal ? scaleToFill.x : _maximumScale,
                            _fitVertical ? scaleToFill.y : _maximumScale, _maximumScale}));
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
  const engine::Node* canvasNode = nullptr;  // the node of the outermost canvas
  for (const engine::Node* ancestor = parent; ancestor; ancestor = ancestor->Parent())
    if (ancestor->Get<engine::Canvas>()) canvasNode = ancestor;
  if (!canvasNode) return;
  const float pixelSize = canvasNode->Size().y / static_cast<float>(engine().GetDevice().Height());
  const auto roundUp = [](float length, float step) {
    constexpr float RoundingTolerance = 0.001f;  // tolerance for rounding errors
    return std::ceil(length / step - RoundingTolerance) * step;
  };

  const float step = pixelSize * static_cast<float>(_roundToPixels);
  node().SetAnchors({{0, 0}, {1, 1}});
  node().SetPosition({0, 0});
  node().SetSize({roundUp(parent->Size().x, step), roundUp(parent->Size().y, step)});
  base::Vec2 position = canvasNode->WorldTransform().Inverse().Apply(node().WorldPosition());
  if (_fitPixelPosHorizontal) position.x = roundUp(position.x, pixelSize);
  if (_fitPixelPosVertical) position.y = roundUp(position.y, pixelSize);
  node().SetWorldPosition(canvasNode->WorldTransform().Apply(position));
}

}  // namespace ui

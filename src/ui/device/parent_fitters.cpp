#include "ui/device/parent_fitters.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "ui/device/follow_size.h"

namespace ui {

using engine::Axis;
using engine::RequestedSize;

namespace {
const engine::Node* FindOutermostCanvasNode(const engine::Node* node) {
  const engine::Node* canvasNode = nullptr;
  for (const engine::Node* ancestor = node; ancestor; ancestor = ancestor->Parent())
    if (ancestor->Get<engine::Canvas>()) canvasNode = ancestor;
  return canvasNode;
}
float RoundUpToMultiple(float length, float step) {
  constexpr float RoundingErrorTolerance = 0.001f;
  return std::ceil(length / step - RoundingErrorTolerance) * step;
}
}  // namespace

// --- PercentOfParentLayoutElement

void PercentOfParentLayoutElement::Describe(engine::Fields& fields) {
  fields("offsets", _offsets);
  fields("useHorizontal", _useHorizontal);
  fields("useVertical", _useVertical);
  fields("horizontal", _percentOfParentHorizontal);
  fields("vertical", _percentOfParentVertical);
}

void PercentOfParentLayoutElement::OnCreate() {
  ListenToParentSize(*this, [this] { node().RequestLayout(); });
}

RequestedSize PercentOfParentLayoutElement::GetRequestedSize(Axis axis) {
  const engine::Node* parent = node().Parent();
  const bool isHorizontal = axis == Axis::Horizontal;
  if (!parent || !(isHorizontal ? _useHorizontal : _useVertical)) return {-1, -1, 0};
  const float length = isHorizontal ? parent->Size().x * _percentOfParentHorizontal / 100 - _offsets.x
                                    : parent->Size().y * _percentOfParentVertical / 100 - _offsets.y;
  return {length, length, 0};
}

// --- ScaleFitter

void ScaleFitter::Describe(engine::Fields& fields) {
  fields("horizontal", _fitHorizontal);
  fields("vertical", _fitVertical);
  fields("largest", _maximumScale);
}

void ScaleFitter::OnCreate() {
  ListenToParentSize(*this, [this] { node().RequestLayout(); });
}

void ScaleFitter::SetFitHorizontal(bool fits) {
  _fitHorizontal = fits;
  node().RequestLayout();
}
void ScaleFitter::SetFitVertical(bool fits) {
  _fitVertical = fits;
  node().RequestLayout();
}

// The height is only known in the layout's vertical pass, which comes last.
void ScaleFitter::Fit(Axis axis) {
  const engine::Node* parent = node().Parent();
  const bool isHeightKnown = axis == Axis::Vertical;
  if (!isHeightKnown || !parent || (!_fitHorizontal && !_fitVertical)) return;
  const base::Vec2 size = node().Size();
  if (size.x <= 0 || size.y <= 0) return;
  const base::Vec2 scaleToFill = parent->Size() / size;
  float scale = _maximumScale;
  if (_fitHorizontal) scale = std::min(scale, scaleToFill.x);
  if (_fitVertical) scale = std::min(scale, scaleToFill.y);
  node().SetScale(scale);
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
  ListenToParentSize(*this, [this] { UpdateRect(); });
}

void PixelPerfectParentFitter::UpdateRect() {
  const engine::Node* parent = node().Parent();
  const engine::Node* canvasNode = FindOutermostCanvasNode(parent);
  if (!canvasNode) return;
  const float pixelSize = canvasNode->Size().y / static_cast<float>(engine().GetDevice().Height());
  const float sizeStep = pixelSize * static_cast<float>(_roundToPixels);
  node().SetAnchors({{0, 0}, {1, 1}});
  node().SetPosition({0, 0});
  node().SetSize(
      {RoundUpToMultiple(parent->Size().x, sizeStep), RoundUpToMultiple(parent->Size().y, sizeStep)});
  base::Vec2 position = canvasNode->WorldTransform().Inverse().Apply(node().WorldPosition());
  if (_fitPixelPosHorizontal) position.x = RoundUpToMultiple(position.x, pixelSize);
  if (_fitPixelPosVertical) position.y = RoundUpToMultiple(position.y, pixelSize);
  node().SetWorldPosition(canvasNode->WorldTransform().Apply(position));
}

}  // namespace ui

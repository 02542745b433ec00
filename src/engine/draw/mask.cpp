#include "engine/draw/mask.h"

#include <algorithm>

#include "engine/content/assets.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/engine.h"
#include "engine/scene/node.h"

namespace engine {

namespace {
// Returns whether the distance between `point` and the border is at least `minDistance`.
bool IsInRoundedRect(const Rect& rect, float radius, float minDistance, Vec2 point) {
  const Vec2 halfSize = rect.Size() * 0.5f;
  radius = std::min({radius, halfSize.x, halfSize.y});
  const Vec2 fromMiddle = point - rect.Center();
  const Vec2 fromArcCentre{std::abs(fromMiddle.x) - halfSize.x + radius,
                           std::abs(fromMiddle.y) - halfSize.y + radius};
  const bool isNearCorner = fromArcCentre.x > 0 && fromArcCentre.y > 0;
  if (isNearCorner) return fromArcCentre.Length() <= radius - minDistance;
  return std::max(fromArcCentre.x, fromArcCentre.y) <= radius - minDistance;
}

bool IsInPicture(const Picture& picture, const Rect& rect, Vec2 point) {
  if (!rect.Contains(point)) return false;
  const Rect& pixels = picture.Pixels();
  const float x = pixels.x + (point.x - rect.x) / rect.width * pixels.width;
  const float y = pixels.y + (rect.y + rect.height - point.y) / rect.height * pixels.height;
  return picture.GetTexture().IsOpaqueAt(static_cast<int>(x), static_cast<int>(y));
}
}  // namespace

void Mask::Describe(Fields& fields) {
  fields("radius", _radius);
  fields("soft", _softness);
  fields("picture", _asset);
  fields("inverted", _isInverted);
}

void Mask::OnEnable() {
  if (_clippedSubtree) engine().GetRenderer().AddSubtreeMask(*this);
  node().RequestRedraw();
}

void Mask::OnDisable() {
  engine().GetRenderer().RemoveSubtreeMask(*this);
  engine().GetRenderer().RequestRedraw();
}

void Mask::OnFieldsChanged() {
  node().RequestRedraw();
}

void Mask::SetRadius(float radius) {
  _radius = radius;
  node().RequestRedraw();
}

void Mask::SetPicture(Picture* picture) {
  _asset = {};
  _picture = picture;
  node().RequestRedraw();
}

Picture* Mask::GetPicture() const {
  return _picture ? _picture.Get() : _asset.Get();
}

void Mask::SetSoftness(float softness) {
  _softness = softness;
  node().RequestRedraw();
}

void Mask::SetInverted(bool isInverted) {
  _isInverted = isInverted;
  node().RequestRedraw();
}

void Mask::ClipSubtree(Node* subtree) {
  engine().GetRenderer().RemoveSubtreeMask(*this);
  _clippedSubtree = subtree;
  if (subtree && IsActiveAndEnabled()) engine().GetRenderer().AddSubtreeMask(*this);
  node().RequestRedraw();
}

bool Mask::Shows(Vec2 world) const {
  const Vec2 point = node().WorldTransform().Inverse().Apply(world);
  const Picture* picture = GetPicture();
  const Rect rect = node().LocalRect();
  const bool isInside =
      picture ? IsInPicture(*picture, rect, point) : IsInRoundedRect(rect, _radius, _softness / 2, point);
  return isInside != _isInverted;
}

}  // namespace engine

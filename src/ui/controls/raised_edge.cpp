#include "ui/controls/raised_edge.h"

#include "engine/motion/animate.h"

namespace ui {

namespace {
constexpr float NormalHeight = 4;
constexpr float LowHeight = 3;  // for buttons lower than `NormalButton`
constexpr float NormalButton = 44;
// How much richer the edge's colour is than the face's. Without this, the edges of yellow buttons look green.
constexpr float Richness = 0.5f;
constexpr float PressDuration = 0.08f;
constexpr float ReleaseDuration = 0.12f;
}  // namespace

void RaisedEdge::Describe(engine::Fields& fields) {
  fields("color", _colour);
  fields.Optional("surface", _surface);
}

void RaisedEdge::OnFieldsChanged() {
  if (auto* face = node().Get<engine::Graphic>()) face->InvalidateMesh();
}

float RaisedEdge::Height() const {
  return node().Size().y < NormalButton ? LowHeight : NormalHeight;
}

void RaisedEdge::ModifyMesh(engine::Mesh& mesh) {
  const auto* face = node().Get<engine::Image>();
  if (!face || face->GetTexture() || !mesh.shape) return;
  base::Rect& faceRect = mesh.shape->rect;
  faceRect.height -= Height();
  if (_depth < 1) {
    engine::Mesh& edge = mesh.below.emplace_back();
    edge.shape = mesh.shape;
    edge.AddQuad(faceRect, {}, EdgeColour(*face));
  }
  faceRect.y += Height() * (1 - _depth);
  mesh.Clear();
  mesh.AddQuad(faceRect, {}, face->GetColour());
}

base::Colour RaisedEdge::EdgeColour(const engine::Image& face) const {
  const base::Colour shownColour = face.GetColour() * face.StateColour();
  const base::Colour richness = Lerp(base::Colour::White(), shownColour.WithAlpha(1), Richness);
  return face.GetColour() * _colour * richness;
}

void RaisedEdge::SetPressed(bool isPressed, bool isInstant) {
  OnFieldsChanged();
  if (isPressed == _isPressed) return;
  _isPressed = isPressed;
  _movement.Kill();
  const float depth = isPressed ? 1 : 0;
  if (isInstant) return SetDepth(depth);
  const float duration = isPressed ? PressDuration : ReleaseDuration;
  _movement = engine::Animate(*this, _depth, depth, duration, [this](float value) { SetDepth(value); });
  _movement.SetUnscaled();
}

void RaisedEdge::SetDepth(float depth) {
  _depth = depth;
  OnFieldsChanged();
  PlaceSurface();
}

void RaisedEdge::PlaceSurface() {
  if (!_surface || !IsEnabled()) return;
  _surface->SetSizeDelta({0, -Height()});
  _surface->SetPosition({0, Height() * (0.5f - _depth)});
}

}  // namespace ui

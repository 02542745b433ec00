#include "ui/controls/raised_edge.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace ui {

namespace {
constexpr float NormalHeight = 4;
constexpr float LowHeight = 3;  // for buttons lower than `NormalButton`
constexpr float NormalButton = 44;
constexpr float PressedHeight = 1;
// How much richer the edge's colour is than the face's. Without this, the edges of yellow buttons look green.
constexpr float Richness = 0.35f;
constexpr float PressDuration = 0.08f;
constexpr float ReleaseDuration = 0.12f;

// A point on the border between the face and the edge. `softness` is half the height of the transition
// between their colours, which smooths the border.
struct BorderPoint {
  base::Vec2 position;
  float softness;
};

// Returns the lower border of a face with rounded corners, from left to right.
std::vector<BorderPoint> FindBorder(const base::Rect& face, float leftRadius, float rightRadius,
                                    float edgeHeight) {
  constexpr int StepsPerCorner = 8;
  constexpr float Softness = 0.2f;
  std::vector<BorderPoint> border;
  const auto addPoint = [&](int step, float cornerX, float radius) {
    const float angle = static_cast<float>(step) / StepsPerCorner * std::numbers::pi_v<float> / 2;
    const float steepness = 1 / std::max(std::sin(angle), 0.01f);
    const float fromCorner = std::abs(radius) * (1 - std::sin(angle));
    border.push_back({{cornerX + radius * (1 - std::cos(angle)), face.y + fromCorner},
                      std::min(Softness * steepness, edgeHeight / 2)});
  };
  for (int step = 0; step <= StepsPerCorner; ++step) addPoint(step, face.x, leftRadius);
  for (int step = StepsPerCorner; step >= 0; --step) addPoint(step, face.Max().x, -rightRadius);
  return border;
}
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
  engine::Shape& shape = *mesh.shape;
  shape.rect.height -= _depth;
  const float edgeHeight = Height() - _depth;
  const float maxRadius = std::min(shape.rect.width, shape.rect.height - edgeHeight) / 2;
  for (float& radius : shape.radii) radius = std::min(radius, maxRadius);

  const base::Rect& whole = shape.rect;
  const base::Rect upperPart{whole.x, whole.y + edgeHeight, whole.width, whole.height - edgeHeight};
  const auto border = FindBorder(upperPart, shape.radii[0], shape.radii[3], edgeHeight);
  const std::uint32_t faceColour = face->GetColour().ToRgba8();
  const base::Colour shownColour = face->GetColour() * face->StateColour();
  const base::Colour richness = Lerp(base::Colour::White(), shownColour.WithAlpha(1), Richness);
  const std::uint32_t edgeColour = (face->GetColour() * _colour * richness).ToRgba8();
  mesh.Clear();
  for (std::size_t i = 1; i < border.size(); ++i) {
    const BorderPoint &left = border[i - 1], &right = border[i];
    const auto addStrip = [&](float leftBottom, float leftTop, float rightBottom, float rightTop,
                              std::uint32_t bottomColour, std::uint32_t topColour) {
      mesh.AddQuad({engine::Vertex{{left.position.x, leftBottom}, {}, bottomColour},
                    engine::Vertex{{left.position.x, leftTop}, {}, topColour},
                    engine::Vertex{{right.position.x, rightTop}, {}, topColour},
                    engine::Vertex{{right.position.x, rightBottom}, {}, bottomColour}});
    };
    const float leftLow = left.position.y - left.softness, leftHigh = left.position.y + left.softness;
    const float rightLow = right.position.y - right.softness, rightHigh = right.position.y + right.softness;
    addStrip(whole.y, leftLow, whole.y, rightLow, edgeColour, edgeColour);
    addStrip(leftLow, leftHigh, rightLow, rightHigh, edgeColour, faceColour);
    addStrip(leftHigh, whole.Max().y, rightHigh, whole.Max().y, faceColour, faceColour);
  }
}

void RaisedEdge::SetPressed(bool isPressed, bool isInstant) {
  OnFieldsChanged();
  if (isPressed == _isPressed) return;
  _isPressed = isPressed;
  _movement.Kill();
  const float depth = isPressed ? Height() - PressedHeight : 0;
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
  _surface->SetPosition({0, Height() / 2 - _depth});
}

}  // namespace ui

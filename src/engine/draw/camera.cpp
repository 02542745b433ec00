#include "engine/draw/camera.h"

#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

void Camera::Describe(Fields& fields) {
  fields("halfHeight", _halfHeight);
  fields("background", _background);
  fields("isMain", _isMain);
}

void Camera::OnEnable() {
  engine().GetRenderer().AddCamera(*this);
  engine().GetRenderer().RequestRedraw();
}

void Camera::OnDisable() {
  engine().GetRenderer().RemoveCamera(*this);
  engine().GetRenderer().RequestRedraw();
}

void Camera::OnFieldsChanged() {
  node().RequestRedraw();
}

void Camera::SetBackground(Colour colour) {
  if (colour == _background) return;
  _background = colour;
  node().RequestRedraw();
}

std::shared_ptr<Picture> DrawToPicture(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                       int width, int height) {
  std::shared_ptr<Texture> texture = engine.GetRenderer().MakeTarget(width, height);
  if (!engine.GetRenderer().DrawInto(*texture, subtrees, view)) return nullptr;
  return std::make_shared<Picture>(std::move(texture));
}

ScreenPart DrawScreenToPicture(Engine& engine, std::span<Node* const> subtrees, const base::Rect& area,
                               Colour background) {
  return engine.GetRenderer().DrawScreenPart(subtrees, area, background);
}

}  // namespace engine

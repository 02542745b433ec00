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
  engine().GetRenderer().MarkChanged();
}

void Camera::OnDisable() {
  engine().GetRenderer().RemoveCamera(*this);
  engine().GetRenderer().MarkChanged();
}

void Camera::OnFieldsChanged() {
  node().MarkDrawing();
}

void Camera::SetHalfHeight(float units) {
  _halfHeight = units;
}

void Camera::SetBackground(Colour colour) {
  if (colour == _background) return;
  _background = colour;
  node().MarkDrawing();
}

std::shared_ptr<Picture> Photograph(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                    int width, int height) {
  std::shared_ptr<Texture> texture = engine.GetRenderer().Photograph(subtrees, view, width, height);
  if (!texture) return nullptr;
  const base::Rect whole{0, 0, static_cast<float>(width), static_cast<float>(height)};
  return std::make_shared<Picture>(std::move(texture), whole);
}

}  // namespace engine

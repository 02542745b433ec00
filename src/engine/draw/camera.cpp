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

}  // namespace engine

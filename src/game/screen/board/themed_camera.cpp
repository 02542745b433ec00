#include "game/screen/board/themed_camera.h"

#include "engine/scene/node.h"

namespace game {

void ThemedCamera::Describe(engine::Fields& fields) {
  fields("key", _key);
  fields.Optional("camera", _camera);
}

void ThemedCamera::OnApply(const ui::ThemeManager& themes) {
  if (!_camera) _camera = node().Get<engine::Camera>();
  const auto colour = themes.GetColor(_key);
  if (_camera && colour) _camera->SetBackground(*colour);
}

}  // namespace game

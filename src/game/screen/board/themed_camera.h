// Sets the background of a camera to a colour of the current theme.
#pragma once

#include "engine/draw/camera.h"
#include "ui/themes/themed_components.h"

namespace game {

class ThemedCamera final : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: key, camera

 protected:
  void OnApply(const ui::ThemeManager& themes) override;

 private:
  std::string _key;
  base::Ref<engine::Camera> _camera;  // if the layout doesn't set it, the camera of the same node is used
};

}  // namespace game

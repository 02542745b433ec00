// Sets the background colour of a camera to a colour of the current theme.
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
  base::Ref<engine::Camera> _camera;  // the camera of the same node if the layout names none
};

}  // namespace game

// The ground that everything stands on, in a colour of the theme.
#pragma once

#include "engine/draw/camera.h"
#include "ui/themes/themed_components.h"

namespace game {

class ThemedCamera final : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override;  // key, camera

 protected:
  void OnApply(const ui::ThemeManager& themes) override;

 private:
  std::string _key;
  base::Ref<engine::Camera> _camera;  // none: that of its node
};

}  // namespace game

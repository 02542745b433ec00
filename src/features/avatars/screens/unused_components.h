// Components that no layout uses at the moment.
#pragma once

#include "engine/scene/fields.h"
#include "ui/controls/turning.h"
#include "ui/themes/themed_components.h"

namespace avatars {

// Rotates while it is visible. When it is shown again, it continues from the same angle.
class AvatarsRotatingObject final : public ui::SteadyRotation {};

// Applies one of two lists of theme colours, depending on whether the object is selected.
class AvatarsThemedSelectableObject final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: normal, selected
  void Initialize(const ui::ThemeManager& themes) { _themes = &themes; }
  void SetState(bool isSelected);

 private:
  std::vector<ui::ThemedColorData> _normal;
  std::vector<ui::ThemedColorData> _selected;
  const ui::ThemeManager* _themes = nullptr;
};

}  // namespace avatars

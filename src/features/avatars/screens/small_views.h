// Helper components for avatar layouts: a progress bar, a rotating node, and theme colours.
#pragma once

#include "engine/scene/fields.h"
#include "ui/controls/turning.h"
#include "ui/themes/themed_components.h"

namespace avatars {

class AvatarsProgressBar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("line", _progressLine); }
  void SetProgress(float progress);  // limited to 1
  float Progress() const { return _progress; }

 private:
  base::Ref<engine::Node> _progressLine;
  float _progress = 0;
};

// Rotates while it is visible. When it is shown again, it continues from the same angle.
class AvatarsRotatingObject final : public ui::SteadyRotation {};

// Applies a theme colour. Call SetKey to change to another colour.
class AvatarsThemedComponent final : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { _colour.Describe(fields); }
  void SetKey(std::string key);  // takes effect immediately

 private:
  void OnApply(const ui::ThemeManager& themes) override { _colour.Apply(themes); }

  ui::ThemedColorData _colour;
};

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

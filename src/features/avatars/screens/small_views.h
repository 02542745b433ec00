// Small parts of the module's layouts.
#pragma once

#include "engine/scene/fields.h"
#include "ui/controls/turning.h"
#include "ui/themes/themed_components.h"

namespace avatars {

class AvatarsProgressBar final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("line", _progressLine); }
  void SetProgress(float progress);  // more than 1 is 1
  float Progress() const { return _progress; }

 private:
  base::Ref<engine::Node> _progressLine;
  float _progress = 0;
};

// Turns for as long as it is shown, and goes on where it stopped.
class AvatarsRotatingObject final : public ui::SteadyRotation {};

// A colour of the theme whose key code changes.
class AvatarsThemedComponent final : public ui::ThemedComponent {
 public:
  void Describe(engine::Fields& fields) override { _colour.Describe(fields); }
  void SetKey(std::string key);  // shows at once

 private:
  void OnApply(const ui::ThemeManager& themes) override { _colour.Apply(themes); }

  ui::ThemedColorData _colour;
};

// Two looks, each a list of colours. A list ends at the first entry that lacks its graphic or its colour.
class AvatarsThemedSelectableObject final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // normal, selected
  void Initialize(const ui::ThemeManager& themes) { _themes = &themes; }
  void SetState(bool isSelected);

 private:
  std::vector<ui::ThemedColorData> _normal;
  std::vector<ui::ThemedColorData> _selected;
  const ui::ThemeManager* _themes = nullptr;
};

}  // namespace avatars

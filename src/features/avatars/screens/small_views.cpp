/*
 * Draws progress by stretching a node and recolours graphics from the theme. SetState changes
 * nothing until Initialize has supplied the themes.
 */
#include "features/avatars/screens/small_views.h"

#include <cmath>

#include "engine/engine.h"

namespace avatars {

void AvatarsProgressBar::SetProgress(float progress) {
  // Larger values are cut, so 1.25 fills the bar exactly. The fraction is used directly as an
  // anchor, so 0.4 gives 40% of the parent.
  _progress = std::min(progress, 1.0f);
  _progressLine->SetAnchors({{0, 0}, {_progress, 1}});
}

void AvatarsThemedComponent::SetKey(std::string key) {
  _colour.Key = std::move(key);
  if (const auto* themes = ui::ThemeManager::Instance()) OnApply(*themes);
}

void AvatarsThemedSelectableObject::Describe(engine::Fields& fields) {
  fields("normal", _normal);
  fields("selected", _selected);
}

void AvatarsThemedSelectableObject::SetState(bool isSelected) {
  for (const ui::ThemedColorData& colour : isSelected ? _selected : _normal) {
    if (!_themes || !colour.Graphic || !_themes->GetColor(colour.Key)) return;
    colour.Apply(*_themes);
  }
}

}  // namespace avatars

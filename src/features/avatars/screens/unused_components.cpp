/*
 * Switches a group of graphics between two sets of theme colours. SetState changes nothing until
 * Initialize has supplied the theme manager.
 */
#include "features/avatars/screens/unused_components.h"

namespace avatars {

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

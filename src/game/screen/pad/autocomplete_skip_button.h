// Disables the button that skips the autocomplete animation after the first tap, until the number pad next
// updates its buttons.
#pragma once

#include "engine/scene/component.h"

namespace game {

class AutocompleteSkipButton final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game

// Prevents a second tap on the button that skips the autocomplete animation. After a tap, the button stays
// disabled until the number pad next updates its buttons.
#pragma once

#include "engine/scene/component.h"

namespace game {

class AutocompleteSkipButton final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game

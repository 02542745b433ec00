// Added to the button that skips the autocomplete animation. It disables the button after a tap. The number
// pad enables it again the next time it updates its buttons.
#pragma once

#include "engine/scene/component.h"

namespace game {

class AutocompleteSkipButton final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game

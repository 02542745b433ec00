// Added to the button that skips the autocomplete animation. It disables the button after the first tap. The
// number pad enables it again when it shows the button.
#pragma once

#include "engine/scene/component.h"

namespace game {

class AutocompleteSkipButton final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game

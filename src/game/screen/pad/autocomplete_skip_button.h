// Beside the button that ends the filling of the last cells: one tap is enough. Whoever shows the button
// makes it interactable again.
#pragma once

#include "engine/scene/component.h"

namespace game {

class AutocompleteSkipButton final : public engine::Component {
 public:
  void OnCreate() override;
};

}  // namespace game

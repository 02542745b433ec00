// A button or switch with a signal that is raised when it is enabled or disabled.
#pragma once

#include <utility>

#include "base/signal.h"
#include "engine/controls/control.h"

namespace game {

template <class Control>
class InteractableButton : public Control {
 public:
  base::Signal<bool> OnInteractableChanged;

 protected:
  void OnStateChanged(engine::ControlState state, bool isImmediate) override {
    Control::OnStateChanged(state, isImmediate);
    const bool isInteractable = state != engine::ControlState::Disabled;
    if (isInteractable == _wasInteractable) return;
    _wasInteractable = isInteractable;
    OnInteractableChanged.Invoke(isInteractable);
  }

 private:
  bool _wasInteractable = true;
};

}  // namespace game

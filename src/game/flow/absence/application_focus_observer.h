// Notifies subscribers when the game gains or loses focus, and provides the current state.
#pragma once

#include "base/scope.h"
#include "engine/engine.h"

namespace game {

class ApplicationFocusObserver {
 public:
  explicit ApplicationFocusObserver(engine::Engine& engine)
      : _focus(engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
          _hasFocus = hasFocus;
          FocusChanged.Invoke(hasFocus);
        }))) {}

  bool HasFocus() const { return _hasFocus; }
  base::Signal<bool> FocusChanged;

 private:
  bool _hasFocus = true;
  base::Subscription _focus;
};

}  // namespace game

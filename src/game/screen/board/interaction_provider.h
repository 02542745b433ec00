// Reports touches on the game area, which contains the board. On tablets, each orientation has its own game
// area with an InteractionProviderListener. InteractionProvider forwards the signals of the current one.
//
//   _provider.SetListener(layout.GameAreaListener);     // the window does this for each new layout
//   Listen(provider.PointerDown, [this](engine::Pointer& pointer) { Press(pointer); });   // the board
//
// PointerUp passes null if a touch was interrupted, for example because the area was disabled.
#pragma once

#include "base/scope.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace game {

class InteractionProviderListener final : public engine::Component,
                                          public engine::IPointerDown,
                                          public engine::IPointerUp,
                                          public engine::IDrag {
 public:
  base::Signal<engine::Pointer&> PointerDown;
  base::Signal<const engine::Pointer*> PointerUp;
  base::Signal<engine::Pointer&> PointerMove;

  bool IsActive() const { return _isActive; }
  void SetIsActive(bool isActive);
  // If the area is pressed, ends the press and raises PointerUp with null instead of a pointer.
  void ReleaseEvents();

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override { PointerMove.Invoke(pointer); }
  void OnDisable() override { ReleaseEvents(); }

 private:
  bool _isPressed = false;  // set when a finger presses the area, cleared when any finger is lifted
  bool _isActive = false;
};

class InteractionProvider {
 public:
  base::Signal<engine::Pointer&> PointerDown;
  base::Signal<const engine::Pointer*> PointerUp;
  base::Signal<engine::Pointer&> PointerMove;

  InteractionProviderListener* Listener() const { return _listener.Get(); }
  // Ends any touch on the previous listener, without raising PointerUp.
  void SetListener(InteractionProviderListener& listener);

  bool IsActive() const { return _isActive; }
  void SetIsActive(bool isActive);

 private:
  base::Ref<InteractionProviderListener> _listener;
  bool _isActive = false;
  base::Scope _subscriptions;
};

}  // namespace game

// The fingers on the game area. Each layout of the window has an area with a listener; the provider passes on
// what the one of the present layout hears, so a board that listened once goes on when the device is turned.
//
//   _provider.SetListener(layout.GameAreaListener);     // the window, whenever it picks a layout
//   Listen(provider.PointerDown, [this](engine::Pointer& finger) { Press(finger); });   // the board
//
// An `up` without a finger ends a press that has no place: the area went away or was switched off.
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
  // Ends a press under way, without a place.
  void ReleaseEvents();

  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override { PointerMove.Invoke(pointer); }
  void OnDisable() override { ReleaseEvents(); }

 private:
  bool _pressed = false;  // one for all fingers
  bool _isActive = false;
};

class InteractionProvider {
 public:
  base::Signal<engine::Pointer&> PointerDown;
  base::Signal<const engine::Pointer*> PointerUp;
  base::Signal<engine::Pointer&> PointerMove;

  InteractionProviderListener* Listener() const { return _listener.Get(); }
  // A press on the old one ends there; nobody hears of it here.
  void SetListener(InteractionProviderListener& listener);

  bool IsActive() const { return _isActive; }
  void SetIsActive(bool isActive);

 private:
  base::Ref<InteractionProviderListener> _listener;
  bool _isActive = false;
  base::Scope _relays;
};

}  // namespace game

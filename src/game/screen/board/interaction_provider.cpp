#include "game/screen/board/interaction_provider.h"

namespace game {

void InteractionProviderListener::SetIsActive(bool isActive) {
  _isActive = isActive;
  if (!isActive) ReleaseEvents();
}

void InteractionProviderListener::ReleaseEvents() {
  if (!_isPressed) return;
  _isPressed = false;
  PointerUp.Invoke(nullptr);
}

void InteractionProviderListener::OnPointerDown(engine::Pointer& pointer) {
  _isPressed = true;
  PointerDown.Invoke(pointer);
}

void InteractionProviderListener::OnPointerUp(engine::Pointer& pointer) {
  if (pointer.isCancelled) return ReleaseEvents();
  _isPressed = false;
  PointerUp.Invoke(&pointer);
}

void InteractionProvider::SetListener(InteractionProviderListener& listener) {
  _subscriptions.Clear();
  if (_listener) _listener->ReleaseEvents();
  _listener = listener;
  listener.SetIsActive(_isActive);
  _subscriptions.Listen(listener.PointerDown,
                        [this](engine::Pointer& pointer) { PointerDown.Invoke(pointer); });
  _subscriptions.Listen(listener.PointerUp,
                        [this](const engine::Pointer* pointer) { PointerUp.Invoke(pointer); });
  _subscriptions.Listen(listener.PointerMove,
                        [this](engine::Pointer& pointer) { PointerMove.Invoke(pointer); });
}

void InteractionProvider::SetIsActive(bool isActive) {
  _isActive = isActive;
  if (_listener) _listener->SetIsActive(isActive);
}

}  // namespace game

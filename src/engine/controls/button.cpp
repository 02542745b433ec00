#include "engine/controls/button.h"

namespace engine {

void Button::OnPointerClick(Pointer& pointer) {
  if (pointer.isPrimary) Click();
}

void Button::OnSubmit() {
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  ShowPressedForAMoment();
  Clicked.Invoke();
}

void Button::Click() {
  if (IsActiveAndEnabled() && IsInteractable()) Clicked.Invoke();
}

}  // namespace engine

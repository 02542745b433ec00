/*
 * Tracks how far a service has started, and throws if a step is repeated.
 */
#include "core/services/initialize.h"

namespace core {

void EInitializeBase::Initialize() {
  if (_state != InitState::None) throw EMultipleInitializationException(TypeKey::OfObject(*this).Name());
  // Set before OnInitialize(), which may call SetInitialized() immediately; setting it afterwards
  // would overwrite Initialized.
  _state = InitState::Started;
  OnInitialize();
}

void EInitializeBase::SetInitialized() {
  if (_state == InitState::Initialized)
    throw EMultipleInitializationException(TypeKey::OfObject(*this).Name() +
                                           " SetInitialized called multiple times");
  // Changed before the signal, because waiting requests check IsInitialized() in their handlers.
  _state = InitState::Initialized;
  Initialized.Invoke(*this);
}

}  // namespace core

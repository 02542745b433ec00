/*
 * Disposal first ends what the scope holds, owned helpers included, and only then runs
 * OnDispose().
 */
#include "base/disposable.h"

#include <stdexcept>

namespace base {

void DisposableObject::Dispose() {
  _scope.Clear();
  OnDispose();
  _disposed = true;
}

void DisposableObject::AddDisposable(Subscription subscription) {
  if (!subscription) throw std::invalid_argument("disposable");
  _scope.Own(std::move(subscription));
}

void DisposableObject::AddOwned(std::unique_ptr<DisposableObject> owned) {
  if (!owned) throw std::invalid_argument("disposable");
  // Capture the object, not the pointer, which is moved into the vector below.
  AddDisposable([&object = *owned] { object.Dispose(); });
  _ownedObjects.push_back(std::move(owned));
}

}  // namespace base

#include "base/disposable.h"

#include <stdexcept>

namespace base {

namespace {
class OwnedObjectLink final : public Subscription::Link {
 public:
  explicit OwnedObjectLink(DisposableObject& object) : _object(object) {}
  void End(bool) override { _object.Dispose(); }

 private:
  DisposableObject& _object;
};
}  // namespace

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
  _scope.Own(Subscription(std::make_unique<OwnedObjectLink>(*owned)));
  _ownedObjects.push_back(std::move(owned));
}

}  // namespace base

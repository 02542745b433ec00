// The base class of services and controllers that subscribe to signals. It stores their subscriptions and
// ends them, in the order in which they were added, when the object is disposed or destroyed.
//
//   Subscribe(signals.LevelResolved, [this](const LevelSignalData& level) { Count(level); });
#pragma once

#include <memory>
#include <vector>

#include "base/scope.h"

namespace base {

class DisposableObject {
 public:
  DisposableObject() = default;
  DisposableObject(const DisposableObject&) = delete;
  DisposableObject& operator=(const DisposableObject&) = delete;
  virtual ~DisposableObject() = default;

  // The service container calls this before it deletes a service, while the members of derived classes still
  // exist. If you create such an object yourself, do the same.
  virtual void Dispose();
  bool Disposed() const { return _disposed; }

 protected:
  // These functions forward to Scope::Listen and Scope::WhileAlive.
  template <class... Args, class Handler>
  void Subscribe(Signal<Args...>& signal, Handler handler, Caller caller = Caller::current()) {
    _scope.Listen(signal, std::move(handler), caller);
  }
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _scope.WhileAlive(std::move(actions)...);
  }
  virtual void OnDispose() {}  // called after all subscriptions have ended

  // --- Currently unused

  // Dispose() ends the subscription or calls `undo`. If `undo` adds anything to this object, that is disposed
  // of, too.
  void AddDisposable(Subscription subscription);
  void AddDisposable(std::function<void()> undo) { AddDisposable(Subscription(std::move(undo))); }
  // Takes ownership of a helper object, and disposes of it together with this one.
  template <class T>
  T& AddDisposable(std::unique_ptr<T> owned) {
    T& object = *owned;
    AddOwned(std::move(owned));
    return object;
  }

 private:
  void AddOwned(std::unique_ptr<DisposableObject> owned);

  std::vector<std::unique_ptr<DisposableObject>> _ownedObjects;
  Scope _scope;
  bool _disposed = false;
};

}  // namespace base

// The base of services and controllers that listen to others: it keeps what must be undone and undoes
// it, first to last, when it is disposed or destroyed.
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

  // For whoever deletes it, just before: what is undone may still use the members of derived classes. What is
  // added while this runs is disposed in the same call.
  virtual void Dispose();
  bool Disposed() const { return _disposed; }

 protected:
  virtual void OnDispose() {}

  void AddDisposable(Subscription subscription);
  void AddDisposable(std::function<void()> undo) { AddDisposable(Subscription(std::move(undo))); }
  // A helper that this object owns and disposes.
  template <class T>
  T& AddDisposable(std::unique_ptr<T> owned) {
    T& helper = *owned;
    AddOwned(std::move(owned));
    return helper;
  }

  // See Scope::Listen and Scope::Guard.
  template <class... Args, class Handler>
  void Subscribe(Signal<Args...>& signal, Handler handler, Caller caller = Caller::current()) {
    _scope.Listen(signal, std::move(handler), caller);
  }
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _scope.Guard(std::move(actions)...);
  }

 private:
  void AddOwned(std::unique_ptr<DisposableObject> owned);

  std::vector<std::unique_ptr<DisposableObject>> _helpers;
  Scope _scope;
  bool _disposed = false;
};

}  // namespace base

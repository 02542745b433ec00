// Ties subscriptions and callbacks to the lifetime of their owner. When the scope is cleared or destroyed,
// the subscriptions end and the callbacks no longer run. Make the scope the last member of its owner, so that
// it is destroyed first.
//
//   _scope.Listen(signals.LevelResolved, [this](const LevelSignalData& level) { Count(level); });
//   settings.OnClosed = _scope.WhileAlive([this] { Resume(); });
#pragma once

#include <memory>
#include <source_location>
#include <string_view>
#include <utility>
#include <vector>

#include "base/signal.h"

namespace base {

using Caller = std::source_location;

// These functions log the current exception as "type: reason". Call them only inside a `catch` block.
void LogCurrentException(std::string_view source);
void LogCurrentException(const Caller& subscriber);

// Wraps a handler so that its exceptions don't reach the caller. They are logged together with the line of
// code that subscribed the handler.
template <class Handler>
auto CatchExceptions(Handler handler, Caller caller = Caller::current()) {
  return [handler = std::move(handler), caller](auto&&... arguments) mutable {
    try {
      handler(arguments...);
    } catch (...) {
      LogCurrentException(caller);
    }
  };
}

class Scope {
 public:
  Scope() = default;
  Scope(const Scope&) = delete;
  Scope& operator=(const Scope&) = delete;
  ~Scope() { Clear(); }

  // Subscribes the handler until the scope is cleared. If the handler throws an exception, it is logged, and
  // the signal's other handlers are still called.
  template <class... Args, class Handler>
  void Listen(Signal<Args...>& signal, Handler handler, Caller caller = Caller::current()) {
    Own(signal.Subscribe(CatchExceptions(std::move(handler), caller)));
  }
  // Subscribes the handler until the scope is cleared, and calls it immediately with the current value unless
  // `silent` is true.
  template <class T, class Handler>
  void Listen(RxProperty<T>& property, Handler handler, bool silent = false,
              Caller caller = Caller::current()) {
    Own(property.Subscribe(CatchExceptions(std::move(handler), caller), silent));
  }
  void Own(Subscription subscription);

  // Returns a callback that runs `action`, or `ifExpired` once the scope has been cleared or destroyed.
  // `ifExpired` must not use the owner of the scope, which may no longer exist. Exceptions are passed on to
  // the caller.
  template <class Action, class Otherwise>
  auto WhileAlive(Action action, Otherwise ifExpired) const {
    return [action = std::move(action), ifExpired = std::move(ifExpired),
            lifeToken = LifeToken()](auto&&... arguments) {
      if (lifeToken.expired())
        ifExpired(arguments...);
      else
        action(arguments...);
    };
  }
  template <class Action>
  auto WhileAlive(Action action) const {
    return WhileAlive(std::move(action), [](auto&&...) {});
  }

  // Disables the callbacks returned by WhileAlive(), then ends all subscriptions in the order in which they
  // were added. The scope can be used again afterwards.
  void Clear();
  // Like Clear(), but a signal that is being raised at this moment still calls this scope's handlers. See
  // signal.h.
  void Dispose();
  bool HasSubscriptions() const { return !_subscriptions.empty(); }

 private:
  std::weak_ptr<const void> LifeToken() const;

  std::vector<Subscription> _subscriptions;
  // Created by the first call to WhileAlive(), because most scopes never need it.
  mutable std::shared_ptr<const void> _lifeToken;
};

}  // namespace base

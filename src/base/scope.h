// Holds what runs on somebody's behalf: subscriptions, and callbacks that others keep. All of it ends when
// the scope is cleared or destroyed, so it is its owner's last member.
//
//   _scope.Listen(signals.LevelResolved, [this](const LevelSignalData& level) { Count(level); });
//   settings.OnClosed = _scope.Guard([this] { Resume(); });
#pragma once

#include <memory>
#include <source_location>
#include <string_view>
#include <utility>
#include <vector>

#include "base/signal.h"

namespace base {

using Caller = std::source_location;

// Within a `catch`: logs the exception as "type: reason".
void ReportEscaped(std::string_view place);
void ReportEscaped(const Caller& subscriber);

// A listener whose exceptions are logged, with the place where it was subscribed, and go no further.
template <class Handler>
auto Guarded(Handler handler, Caller caller = Caller::current()) {
  return [handler = std::move(handler), caller](auto&&... arguments) mutable {
    try {
      handler(arguments...);
    } catch (...) {
      ReportEscaped(caller);
    }
  };
}

class Scope {
 public:
  Scope() = default;
  Scope(const Scope&) = delete;
  Scope& operator=(const Scope&) = delete;
  ~Scope() { Clear(); }

  // What the handler throws is logged, and the signal's other listeners still run.
  template <class... Args, class Handler>
  void Listen(Signal<Args...>& signal, Handler handler, Caller caller = Caller::current()) {
    Own(signal.Subscribe(Guarded(std::move(handler), caller)));
  }
  // The handler hears the present value at once, unless `silent`.
  template <class T, class Handler>
  void Listen(RxProperty<T>& property, Handler handler, bool silent = false,
              Caller caller = Caller::current()) {
    Own(property.Subscribe(Guarded(std::move(handler), caller), silent));
  }
  void Own(Subscription subscription);

  // A callback that runs `action` until the scope is cleared, and afterwards `otherwise`, which must do
  // without the owner. Exceptions reach whoever calls it.
  template <class Action, class Otherwise>
  auto Guard(Action action, Otherwise otherwise) const {
    return
        [action = std::move(action), otherwise = std::move(otherwise), life = Life()](auto&&... arguments) {
          if (life.expired())
            otherwise(arguments...);
          else
            action(arguments...);
        };
  }
  template <class Action>
  auto Guard(Action action) const {
    return Guard(std::move(action), [](auto&&...) {});
  }

  // Ends everything, first to last; nothing of it runs again. The scope can be used anew.
  void Clear();
  // The same, but a signal that is being raised still reaches its listener: see Subscription::Dispose.
  void Dispose();
  bool HasSubscriptions() const { return !_subscriptions.empty(); }

 private:
  std::weak_ptr<const void> Life() const;

  std::vector<Subscription> _subscriptions;
  mutable std::shared_ptr<const void> _life;  // made for the first callback: most scopes have none
};

}  // namespace base

// Stores a screen's button and signal subscriptions. Buttons added here also play the click sound.
//
//   _clicks.Add(_resume, [this] { Resume(); });
//   _clicks.Clear();  // when the screen no longer takes input
#pragma once

#include <functional>

#include "base/ref.h"
#include "base/scope.h"
#include "base/signal.h"

namespace ui {

class VardButton;

class Clicks {
 public:
  // Does nothing if `button` is null, so that layouts may omit the button.
  void Add(const base::Ref<VardButton>& button, std::function<void()> onClick = {});
  template <class... Args, class Handler>
  void Listen(base::Signal<Args...>& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _subscriptions.Listen(signal, std::move(handler), caller);
  }
  void Add(base::Subscription subscription) { _subscriptions.Own(std::move(subscription)); }
  void Clear() { _subscriptions.Clear(); }

 private:
  base::Scope _subscriptions;
};

}  // namespace ui

// Delivers every message of the native modules to all listeners, in the order in which they were registered.
//
//   NativeListener _native;
//   _native.On("EConsent", [this](const core::Json& data) { … });
//   // Call the module after On, so that its response isn't missed.
//   AndroidInvoker::CallStatic(AndroidModule::Consent, "ConsentInit");
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/enum_names.h"
#include "base/ref.h"
#include "base/signal.h"
#include "core/json/json_value.h"

namespace platform {

class VardDispatcher : public base::Tracked {
 public:
  using Listener = std::function<void(const std::string& message, const std::string& data)>;

  static constexpr std::string_view WrapperVersion = "2.0.0";
  static std::string ModuleVersion();

  // The first call creates the dispatcher. A listener that is added during a message still receives that
  // message.
  [[nodiscard]] static base::Subscription RegisterListener(Listener listener);

  VardDispatcher();

 private:
  struct RegisteredListener {
    Listener listener;
    bool isListening = true;
  };

  static VardDispatcher& Current();
  void OnMessage(const std::string& message, const std::string& data);

  std::vector<std::shared_ptr<RegisteredListener>> _listeners;
  std::string _moduleVersion;
};

// Calls a separate handler for each message that a service needs. The handlers are removed together with this
// object.
class NativeListener {
 public:
  using Handler = std::function<void(const core::Json& data)>;

  NativeListener() = default;
  NativeListener(const NativeListener&) = delete;
  NativeListener& operator=(const NativeListener&) = delete;

  // `data` is null if the message's data isn't valid JSON. A second handler for the same message replaces the
  // first one.
  void On(std::string message, Handler handler);

  // For messages whose data contains a "state". Ignores messages if the state isn't the name of a value of
  // `E`.
  template <base::NamedEnum E, class StateHandler>
  void OnState(std::string message, StateHandler handler) {
    On(std::move(message), [handler = std::move(handler)](const core::Json& data) {
      if (const auto state = base::ParseEnum<E>(data.Get("state").AsText().value_or(""))) handler(*state);
    });
  }

 private:
  std::map<std::string, Handler> _handlers;
  base::Subscription _subscription;
};

}  // namespace platform

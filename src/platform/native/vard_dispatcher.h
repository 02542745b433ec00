// The one channel on which the native modules speak: every message goes to every listener, in order, and each
// picks its own by name.
//
//   NativeListener _native;
//   _native.On("EConsent", [this](const core::Json& data) { … });
//   AndroidInvoker::CallStatic(AndroidModule::Consent, "ConsentInit");   // only then: no answer is missed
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

  // The first one opens the channel. A listener that a message adds hears that message, too.
  [[nodiscard]] static base::Subscription RegisterListener(Listener listener);

  VardDispatcher();

 private:
  struct Entry {
    Listener listener;
    bool isListening = true;
  };

  static VardDispatcher& Current();
  void OnMessage(const std::string& message, const std::string& data);

  std::vector<std::shared_ptr<Entry>> _entries;
  std::string _moduleVersion;
};

// The messages that one service knows; it stops listening with the service.
class NativeListener {
 public:
  using Handler = std::function<void(const core::Json& data)>;

  NativeListener() = default;
  NativeListener(const NativeListener&) = delete;
  NativeListener& operator=(const NativeListener&) = delete;

  // `data` is null when the text that came is no JSON.
  void On(std::string message, Handler handler);

  // Most messages tell a state by name. One that is not among E's is dropped.
  template <base::NamedEnum E, class StateHandler>
  void OnState(std::string message, StateHandler handler) {
    On(std::move(message), [handler = std::move(handler)](const core::Json& data) {
      if (const auto state = base::ParseEnum<E>(data.Get("state").AsText().value_or(""))) handler(*state);
    });
  }

 private:
  std::map<std::string, Handler> _handlers;
  base::Subscription _listening;
};

}  // namespace platform

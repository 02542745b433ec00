// The interface to a phone's native modules. The game calls their methods by name, and receives messages from
// them. On a desktop, SimulatedDevice simulates the modules.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

namespace platform {

using NativeMessageHandler = std::function<void(const std::string& message, const std::string& data)>;

// An argument or a return value of a native method. std::monostate stands for a missing argument or no return
// value.
using NativeValue =
    std::variant<std::monostate, bool, int, std::int64_t, float, std::string, NativeMessageHandler>;

// The format for the local time of notifications. Sorting such strings also sorts the times.
inline constexpr std::string_view NotificationTimeFormat = "yyyy-MM-ddTHH:mm:ss";

// Thrown if no native layer is bound, if the module or method is unknown, or if the method doesn't accept the
// arguments.
struct NativeError : std::logic_error {
  using logic_error::logic_error;
};

class INativeLayer {
 public:
  virtual ~INativeLayer() = default;
  // Calls a native method. Must be called on the main thread. Messages also arrive on the main thread, but
  // never during a call.
  virtual NativeValue Call(std::string_view module, std::string_view method,
                           std::span<const NativeValue> arguments) = 0;
};

}  // namespace platform

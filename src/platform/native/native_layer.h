// The interface to the native modules of a phone. The game calls their methods by name. They send messages
// that consist of a name and a data string. On a desktop, NativeStandIn simulates them.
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

// An argument or a return value. std::monostate means that there is no return value, or that an optional
// argument is missing.
using NativeValue =
    std::variant<std::monostate, bool, int, std::int64_t, float, std::string, NativeMessageHandler>;

// The format of a notification's local time. Strings in this format have the same order as the times.
inline constexpr std::string_view NotificationTimeFormat = "yyyy-MM-ddTHH:mm:ss";

// Thrown if no native layer is bound, if the module or method is unknown, or if the method doesn't accept the
// arguments.
struct NativeError : std::logic_error {
  using logic_error::logic_error;
};

class INativeLayer {
 public:
  virtual ~INativeLayer() = default;
  // Called on the main thread. Messages also arrive on the main thread, but never during a call.
  virtual NativeValue Call(std::string_view module, std::string_view method,
                           std::span<const NativeValue> arguments) = 0;
};

}  // namespace platform

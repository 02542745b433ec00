// The maker's native modules as the game reaches them: methods called by name, and messages of two texts
// that come back. On a desktop the stand-in of this folder answers.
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

// An argument or an answer. Nothing stands for "no answer" and for a text that is missing.
using NativeValue =
    std::variant<std::monostate, bool, int, std::int64_t, float, std::string, NativeMessageHandler>;

// How the local time of a notification travels. Such texts sort as their times do.
inline constexpr std::string_view NotificationTimeFormat = "yyyy-MM-ddTHH:mm:ss";

// An unknown module or method, or arguments that it does not take.
struct NativeError : std::logic_error {
  using logic_error::logic_error;
};

class INativeLayer {
 public:
  virtual ~INativeLayer() = default;
  // On the main thread. Messages come there, too, and never inside a call.
  virtual NativeValue Call(std::string_view module, std::string_view method,
                           std::span<const NativeValue> arguments) = 0;
};

}  // namespace platform

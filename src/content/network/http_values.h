// HTTP statuses and headers that several clients use.
#pragma once

#include <string>

namespace content {

inline constexpr int NotModifiedStatus = 304;

// Returns the value of a "keep-alive" header. It asks the server to keep an idle connection open.
inline std::string FormatKeepAlive(int seconds = 600) {
  return "timeout=" + std::to_string(seconds) + ", max=1000";
}

}  // namespace content

// Statuses that clients act on.
#pragma once

namespace content {

inline constexpr int NotModifiedStatus = 304;

}  // namespace content

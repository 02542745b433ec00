// HTTP status codes that several clients check.
#pragma once

namespace content {

inline constexpr int NotModifiedStatus = 304;

}  // namespace content

// Helper functions for requests to servers that offer packages.
#pragma once

#include "base/text_list.h"
#include "core/reports/fallback_data.h"

namespace content {

// Returns the value of a "keep-alive" header.
inline std::string FormatKeepAlive(int seconds) {
  return base::Format("timeout={0}, max=1000", seconds);
}

inline core::ServerFallbackData MakeServerFailure(std::string url, int status, std::string message,
                                                  int seconds) {
  core::ServerFallbackData failure;
  failure.Url = std::move(url);
  failure.ServerCode = status;
  failure.Message = std::move(message);
  failure.Time1s = seconds;
  return failure;
}

// Describes a response that doesn't contain the requested list of CDNs. `errors` are the server's messages.
inline core::ServerFallbackData MakeMissingCdnListFailure(std::span<const std::string> errors, int seconds) {
  constexpr int WrongResponseData = 1001;  // not an HTTP status
  return MakeServerFailure({}, WrongResponseData,
                           errors.empty() ? "result is null" : base::Join(errors, "\n"), seconds);
}

}  // namespace content

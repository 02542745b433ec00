// What the services that hand out a feature's packages have in common, as their clients see it.
#pragma once

#include "base/text_list.h"
#include "core/reports/fallback_data.h"

namespace content {

// The value of the header "keep-alive".
inline std::string KeepAliveFor(int seconds) {
  return base::Format("timeout={0}, max=1000", seconds);
}

inline core::ServerFallbackData ServerFailure(std::string url, int status, std::string message, int seconds) {
  core::ServerFallbackData failure;
  failure.Url = std::move(url);
  failure.ServerCode = status;
  failure.Message = std::move(message);
  failure.Time1s = seconds;
  return failure;
}

// For an answer without the list of CDNs that was asked for; `errors` are the server's.
inline core::ServerFallbackData MissingCdnList(std::span<const std::string> errors, int seconds) {
  constexpr int WrongResponseData = 1001;  // no status of HTTP
  return ServerFailure({}, WrongResponseData, errors.empty() ? "result is null" : base::Join(errors, "\n"),
                       seconds);
}

}  // namespace content

// Describes and reports failed requests of the seasonal events, and decides when they are retried.
#pragma once

#include <functional>

#include "content/network/web_request_provider.h"
#include "core/reports/fallback_data.h"
#include "core/schedule/moments.h"
#include "engine/motion/routine.h"
#include "features/seasons/rules/live_ops_analytics.h"

namespace seasons {

struct PackageFallbackData final : core::IFallbackData {
  int Time1s = 0;
  core::ServerFallbackData InternalFallBackData;
  std::string Id;  // such as "LevelsPack/42"
  int Code() const override { return 10101; }
  std::string ToString() const override;
};

// `sentTime` is when the request was sent.
core::ServerFallbackData CreateServerFailure(std::string url, const content::WebRequestResponse& response,
                                             core::LocalTime sentTime);

// Reports to analytics that the list of events couldn't be loaded.
void ReportConfigFailure(const core::IFallbackData& failure);
// Reports to analytics that the storage is full, or that a server didn't send an event's pack.
void ReportPackFailure(const EventTag& event, const core::IFallbackData& failure);

// Returns true if the device is offline or its storage is full.
bool CanPlayerFix(const core::IFallbackData& failure);

// Calls `action` after 30, 60, 120 or 300 seconds, depending on the number of previous failures.
engine::Routine RetryLater(int previousFailures, std::function<void()> action);
inline constexpr int MaxRetries = 4;

}  // namespace seasons

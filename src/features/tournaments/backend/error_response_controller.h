// Decides whether and when to retry a failed request to the tournament server. Also stores the error, so that
// the next request can report it in its headers.
#pragma once

#include <string>
#include <string_view>

#include "engine/web/web.h"
#include "features/tournaments/rules/time_stamp_controller.h"

namespace tournaments {

class BackendErrorResponseController {
 public:
  static constexpr int MaxRetryCount = 3;
  static constexpr std::size_t MaxErrorMessageLength = 256;

  explicit BackendErrorResponseController(TimeStampController& clock) : _clock(clock) {}

  // Returns true if the request should be retried. The clock's `NextUpdateOffset` then contains the delay in
  // seconds.
  bool RegisterFail(std::string_view message, const engine::Headers& headers);
  void ResetRetries() { _currentRetry = 0; }
  void SetLastErrorData(int code, std::string_view message);

  int LastErrorCode() const { return _lastErrorCode; }
  const std::string& LastErrorMessage() const { return _lastErrorMessage; }

 private:
  // Results of the functions that decide whether to retry.
  static constexpr bool Retry = true, GiveUp = false;

  bool ShouldRetryRejectedRequest(int code, const engine::Headers& headers);
  bool DefaultRetry();

  TimeStampController& _clock;
  int _currentRetry = 0;
  int _lastErrorCode = -1;
  std::string _lastErrorMessage;
};

}  // namespace tournaments

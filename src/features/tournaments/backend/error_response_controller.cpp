/*
 * Turns the headers of a failed request into a decision to retry or give up, and writes the time
 * of the retry to the shared clock. RegisterFail records the error, then sends unreachable servers
 * to the growing delays of DefaultRetry and other status codes to TryScheduleRetryAfterRejection.
 * Both paths share _currentRetry, the index of the next delay.
 */
#include "features/tournaments/backend/error_response_controller.h"

#include <array>

#include "base/number_text.h"
#include "base/runtime.h"
#include "base/text.h"
#include "features/tournaments/wire/constants.h"
#include "features/tournaments/wire/requests.h"

namespace tournaments {

namespace {

// The minimum and maximum delay before each retry, in minutes. The actual delay is random, so that clients
// don't all retry at the same moment.
constexpr int SecondsPerMinute = 60;
// Needs MaxRetryCount entries, because DefaultRetry gives up only when the index reaches that
// number.
constexpr std::array RetryMinutes{std::pair{3, 5}, std::pair{10, 15}, std::pair{300, 359}};

bool IsAllowedInHeader(char32_t character) {
  return character == ' ' || (character >= '0' && character <= '9') ||
         (character >= 'A' && character <= 'Z') || (character >= 'a' && character <= 'z');
}

}  // namespace

bool BackendErrorResponseController::RegisterFail(std::string_view message, const engine::Headers& headers) {
  constexpr int NoResponse = 0, BadGateway = 502, GatewayTimeout = 504;
  const auto code =
      base::ParseNumber<int>(engine::GetHeaderValue(headers, Constants::ErrorResponseHeaderKey));
  if (!code) return Retry;
  SetLastErrorData(*code, message);
  const bool isServerUnreachable = code == NoResponse || code == BadGateway || code == GatewayTimeout;
  return isServerUnreachable ? DefaultRetry() : TryScheduleRetryAfterRejection(*code, headers);
}

// The response may say when to try again. If it doesn't, the longest retry delay is used.
bool BackendErrorResponseController::TryScheduleRetryAfterRejection(int code,
                                                                    const engine::Headers& headers) {
  const auto retryTimeFromServer = RetrieveLongHeader(headers, Constants::NextUpdateTimeHeader);
  if (!retryTimeFromServer) {
    constexpr int RetryWithLongestDelay = MaxRetryCount - 1;
    // Index 2 selects 300 to 359 minutes. DefaultRetry then raises it to 3, so if the server is
    // unreachable next, the retries end unless the counter is reset.
    _currentRetry = RetryWithLongestDelay;
    return DefaultRetry();
  }
  const bool isHttpError = code >= 400 && code <= 599;
  if (!isHttpError) return GiveUp;
  // The server is answering, so a later connection failure starts again with the shortest delay.
  _currentRetry = 0;
  _clock.UpdateNextUpdateTimeStamp(*retryTimeFromServer);
  return Retry;
}

bool BackendErrorResponseController::DefaultRetry() {
  if (_currentRetry == MaxRetryCount) return GiveUp;
  const auto [minimumMinutes, maximumMinutes] = RetryMinutes[_currentRetry];
  ++_currentRetry;
  // Draws whole minutes and stores seconds: on the first retry, a draw of 4 gives 240.
  _clock.NextUpdateOffset =
      SecondsPerMinute * base::Runtime::Current().random.Range(minimumMinutes, maximumMinutes + 1);
  return Retry;
}

void BackendErrorResponseController::SetLastErrorData(int code, std::string_view message) {
  _lastErrorCode = code;
  _lastErrorMessage.clear();
  // The text is cut before it's filtered, so the result can be shorter than the limit: "Error:
  // 5/x" becomes "Error 5x". Only ASCII passes the filter, so the cast to char loses nothing.
  for (const char32_t character : base::ToCodePoints(message).substr(0, MaxErrorMessageLength))
    if (IsAllowedInHeader(character)) _lastErrorMessage += static_cast<char>(character);
}

}  // namespace tournaments

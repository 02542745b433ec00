/*
 * Requests a timestamp from the server until a valid answer arrives, and after that only pings to
 * check the connection. TryConnect() stores the caller's callback and starts a request or a ping,
 * or relies on the one in progress. The answer then goes through CallWaitingCallbacks() to
 * everyone who waits. Only a failed time request is retried automatically, not a failed ping.
 */
#include "features/puzzle_of_the_day/clock/connection_controller.h"

#include "base/number_text.h"
#include "content/network/server_settings.h"

namespace puzzle_of_the_day {
namespace {

constexpr int RequestTimeoutSeconds = 5;
// Server times from this one on are rejected, because their day would end after the year 9999.
constexpr std::int64_t FirstUnsupportedTimestamp = 253'402'214'400;

// A failed request, text that isn't a number and a number out of range all give an empty result,
// which the caller treats as being offline.
std::optional<std::int64_t> ReadTimestamp(const content::WebRequestResponse& response) {
  if (!response.Success) return {};
  const auto seconds = base::ParseNumber<std::int64_t>(response.GetText());
  const bool isValid = seconds && *seconds >= 0 && *seconds < FirstUnsupportedTimestamp;
  return isValid ? seconds : std::nullopt;
}

}  // namespace

SudokuOfTheDayConnectionController::SudokuOfTheDayConnectionController(engine::Engine& engine,
                                                                       content::IWebRequestProvider& web,
                                                                       content::IApplication& application)
    : _web(web),
      _timestampUrl(content::ServerSettings::GetLink("Tournaments").value_or("") + "/timestamp"),
      _pingController(engine, application, /*isRepeatPingFlow*/ false),
      _retryController(engine) {
  _pingController.Initialize(content::PingSettings::Default());
  TryConnect();
}

SudokuOfTheDayConnectionController::CallbackId SudokuOfTheDayConnectionController::TryConnect(
    Callback onResponse, bool forcePing) {
  const bool needsCheck = !_isServerTimeKnown || forcePing;
  if (!needsCheck) {
    // Real IDs start at 1, so passing 0 to RemoveCallback() removes nothing.
    constexpr CallbackId NoWaitingCallback = 0;
    ReportOnlineWithoutCheck(onResponse);
    return NoWaitingCallback;
  }
  const CallbackId id = ++_lastCallbackId;
  // Stored before the check starts, so that the callback is found even if the answer comes at
  // once.
  if (onResponse) _callbacks.emplace(id, std::move(onResponse));
  if (!_isServerTimeKnown)
    RequestTime();
  else if (!_pingController.IsPingSent())
    _pingController.Ping([this](bool hasInternet) { CallWaitingCallbacks(hasInternet); });
  return id;
}

void SudokuOfTheDayConnectionController::ReportOnlineWithoutCheck(const Callback& onResponse) {
  constexpr bool hasInternet = true;
  _hasInternet = hasInternet;
  if (onResponse) onResponse(hasInternet);
  OnConnectionResponse.Invoke(hasInternet);
}

void SudokuOfTheDayConnectionController::RequestTime() {
  if (_requestInProgress) return;
  _requestInProgress = true;
  _web.Get(
      _timestampUrl, {.TimeOut = RequestTimeoutSeconds},
      _scope.WhileAlive([this](const content::WebRequestResponse& response) { OnTimeResponse(response); }));
}

void SudokuOfTheDayConnectionController::OnTimeResponse(const content::WebRequestResponse& response) {
  // Cleared before any callback runs, because a callback may call TryConnect(), which would
  // otherwise wait for a request that has already ended.
  _requestInProgress = false;
  const auto serverTime = ReadTimestamp(response);
  if (serverTime) {
    _hasInternet = true;
    _isServerTimeKnown = true;
    _serverUtcTimestamp = *serverTime;
    // The fields are set by now, so listeners can read the time. They run before the waiting
    // callbacks.
    Established.Invoke(*serverTime);
  }
  CallWaitingCallbacks(serverTime.has_value());
  if (!serverTime) _retryController.ScheduleRetry([this] { TryConnect(); });
}

void SudokuOfTheDayConnectionController::CallWaitingCallbacks(bool hasInternet) {
  _hasInternet = hasInternet;
  // Remove each callback before calling it, because it may call TryConnect() or RemoveCallback().
  const CallbackId lastCallback = _lastCallbackId;
  // IDs grow, so callbacks added during this loop have larger ones and wait for the next check.
  // Without this limit, a callback that calls TryConnect() again after each failure would keep the
  // loop going forever.
  while (!_callbacks.empty() && _callbacks.begin()->first <= lastCallback) {
    auto callback = _callbacks.extract(_callbacks.begin());
    base::CatchExceptions(std::move(callback.mapped()))(hasInternet);
  }
  OnConnectionResponse.Invoke(hasInternet);
}

}  // namespace puzzle_of_the_day

/*
 * Finds out whether a server responds by pinging all of its addresses at once. Initialize takes
 * the addresses from the settings or looks them up, and PreparePings creates a ping item for each.
 * Ping then starts a check or joins the running one, and FinishCheck gives all waiting callbacks
 * the same result.
 */
#include "content/network/ping_controller.h"

#include <algorithm>

#include "base/text.h"
#include "core/reports/error_handler.h"
#include "engine/engine.h"
#include "engine/web/transport.h"
#include "engine/web/web.h"

namespace content {

namespace {
constexpr std::string_view PingTag = "[Multiplayer][Ping][PingController]";

void ReportNoConnection(std::string object) {
  using core::HandleError;
  core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                            HandleError::ReasonType::no_connection, std::move(object)});
}
}  // namespace

std::string PingController::GetHost(std::string hostOrUrl) {
  const std::string withoutScheme =
      base::Replace(base::Replace(std::move(hostOrUrl), "https://", ""), "http://", "");
  // "host/status" is cut to "host". A text that starts with a slash is kept whole, because cutting
  // it would leave nothing.
  return withoutScheme.starts_with('/') ? withoutScheme : withoutScheme.substr(0, withoutScheme.find('/'));
}

void PingController::Initialize(PingSettings settings) {
  _settings = std::move(settings);
  if (!_settings.IsValid()) return ReportNoConnection(std::string(PingTag) + " Initialize");
  _isInitialized = true;
  PreparePings();
}

void PingController::AddAddressesOfHost(const std::string& host) {
  for (std::string& ip : _engine.GetWeb().GetTransport().ResolveHost(host)) {
    const bool isDuplicate = std::ranges::count(_settings.Ips, ip) > 0;
    if (!isDuplicate) _settings.Ips.push_back(std::move(ip));
  }
}

void PingController::PreparePings() {
  if (_settings.Ips.empty()) {
    const std::string host = GetHost(_settings.HostOrUrl);
    AddAddressesOfHost(host);
    if (_settings.Ips.empty()) return RetryLookupLater("no ips fo host: " + host);
  }
  _items.clear();
  for (const std::string& ip : _settings.Ips)
    _items.emplace_back(_engine, ip, _settings, static_cast<int>(_items.size()));
  if (_repeatsPings) StartRepeatedPings();
}

// Starts the repeated pings. They pause while the game is in the background.
void PingController::StartRepeatedPings() {
  SetLoopsRunning(true);
  _sessionChanged =
      _application.SessionChanged.Subscribe([this](bool isRunning) { SetLoopsRunning(isRunning); });
}

// Only the first failed lookup is reported. With a maximum of 3, the third failure ends the
// attempts, and with a maximum below 1 they continue until a lookup succeeds.
void PingController::RetryLookupLater(const std::string& failure) {
  if (++_connectionAttempts == 1)
    ReportNoConnection(base::Format("{0} Connect attempt: {1}, {2}", PingTag, _connectionAttempts, failure));
  if (_settings.MaxConnectionAttempts >= 1 && _connectionAttempts >= _settings.MaxConnectionAttempts) return;
  _tasks.CallAfter(static_cast<float>(_settings.ConnectionAttemptsInterval), [this] { PreparePings(); });
}

void PingController::SetLoopsRunning(bool areRunning) {
  for (PingIpItem& item : _items) areRunning ? item.StartLoop() : item.StopLoop();
}

PingController::CallbackId PingController::Ping(std::function<void(bool)> callback) {
  constexpr CallbackId NoPendingCallback = 0;
  const bool isInternetAssumed = IsPingLogicSkipped();
  // No ping is sent in these cases. The callback runs before this function returns and receives
  // true only if the ping logic is skipped.
  if (isInternetAssumed || !IsConnected()) {
    if (callback) callback(isInternetAssumed);
    return NoPendingCallback;
  }
  const bool isCheckRunning = IsPingSent();
  _callbacks.emplace(++_lastCallbackId, std::move(callback));
  if (isCheckRunning) return _lastCallbackId;
  _failures = 0;
  const auto onPingEnded = [this](bool hasResponse) {
    if (!hasResponse) ++_failures;
    // One response is enough for true, but false needs a failure from every address. With three
    // addresses, two failures leave the check running.
    const bool haveAllFailed = _failures == _items.size();
    if (hasResponse || haveAllFailed) FinishCheck(hasResponse);
  };
  for (PingIpItem& item : _items) item.Ping(onPingEnded);
  return _lastCallbackId;
}

void PingController::RemovePingCallback(CallbackId callback) {
  // Nobody waits for the result any more, so this call only stops the pings.
  if (_callbacks.erase(callback) > 0 && _callbacks.empty()) FinishCheck(false);
}

void PingController::FinishCheck(bool hasInternet) {
  // The pings are stopped and the list is emptied before the callbacks run, so a callback can
  // start a new check without having it aborted here or changing the list in this loop.
  for (PingIpItem& item : _items) item.AbortPing();
  for (const auto& [id, callback] : std::exchange(_callbacks, {}))
    if (callback) callback(hasInternet);
}

}  // namespace content

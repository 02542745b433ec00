#include "content/network/ping_controller.h"

#include <algorithm>
#include <numeric>

#include "base/text.h"
#include "core/reports/error_handler.h"
#include "engine/engine.h"
#include "engine/web/ping_request.h"
#include "engine/web/transport.h"

namespace content {

namespace {
constexpr std::string_view PingTag = "[Multiplayer][Ping][PingController]";

void ReportNoConnection(std::string object) {
  using core::HandleError;
  core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                            HandleError::ReasonType::no_connection, std::move(object)});
}

int CalculateAverage(const std::vector<int>& times) {
  return static_cast<int>(std::accumulate(times.begin(), times.end(), std::int64_t{0}) / std::ssize(times));
}
}  // namespace

bool PingSettings::IsValid() const {
  const auto isAddress = [](const std::string& ip) {
    return engine::IsIpAddress(std::string(base::Trim(ip)));
  };
  return std::ranges::all_of(Ips, isAddress) && (!Ips.empty() || !HostOrUrl.empty()) && Max >= 2 &&
         ResponseCheckRate > 0;
}

// --- PingIpItem

PingIpItem::PingIpItem(engine::Engine& engine, std::string ip, const PingSettings& settings, int addressIndex)
    : Ip(std::move(ip)), _engine(engine), _settings(settings), _addressIndex(addressIndex) {}

void PingIpItem::Ping(std::function<void(bool)> callback) {
  AbortPing();
  _ping = _tasks.Start(SendPing(std::move(callback)));
}

engine::Routine PingIpItem::SendPing(std::function<void(bool)> callback) {
  constexpr double MillisecondsPerSecond = 1000;
  const int timeoutMilliseconds = _settings.Max;
  const base::Clock& clock = *_engine.GetRuntime().clock;
  const double startTime = clock.Monotonic();
  const auto getElapsedMilliseconds = [&] { return (clock.Monotonic() - startTime) * MillisecondsPerSecond; };
  constexpr int NoResponseYet = -1;
  _currentPing = NoResponseYet;
  engine::PingRequest request(_engine);
  std::optional<int> responseMilliseconds;
  do {
    co_await engine::Seconds(_settings.ResponseCheckRate);
    responseMilliseconds = request.PollResponseMilliseconds();
  } while (!responseMilliseconds && getElapsedMilliseconds() <= timeoutMilliseconds);
  _currentPing = responseMilliseconds.value_or(timeoutMilliseconds);
  _isInternetConnected = responseMilliseconds.has_value();
  if (callback) callback(_isInternetConnected);
}

// --- repeated pings, which are currently unused

void PingIpItem::StartLoop() {
  StopLoop();
  _repeatedPings = _tasks.Start(PingRepeatedly());
}

void PingIpItem::StopLoop() {
  _repeatedPings.Stop();
}

// Pings the address at regular intervals, taking turns with the other addresses. These pings are independent
// of those that Ping() sends.
engine::Routine PingIpItem::PingRepeatedly() {
  const float startDelay = _settings.Interval * static_cast<float>(_addressIndex);
  if (startDelay > 0) co_await engine::Seconds(startDelay);
  while (true) {
    co_await SendPing(nullptr);
    AddToStatistics();
    co_await engine::Seconds(_settings.Interval * static_cast<float>(_settings.Ips.size()));
  }
}

void PingIpItem::AddToStatistics() {
  _pingTimes.push_back(_currentPing);
  _pingSuccesses.push_back(_isInternetConnected);
  if (std::ssize(_pingSuccesses) >= _settings.AverageuesAmount) _pingSuccesses.pop_front();
  if (std::ssize(_pingTimes) >= _settings.AverageuesAmount)
    _windowAverage = CalculateAverage(std::exchange(_pingTimes, {}));
}

int PingIpItem::AveragePing() const {
  if (_pingTimes.empty()) return _windowAverage.value_or(_settings.Max);
  return _windowAverage ? (CalculateAverage(_pingTimes) + *_windowAverage) / 2 : CalculateAverage(_pingTimes);
}

float PingIpItem::SuccessRate() const {
  if (_pingTimes.empty() || _pingSuccesses.empty()) return 0;
  return static_cast<float>(std::ranges::count(_pingSuccesses, true)) /
         static_cast<float>(_pingSuccesses.size());
}

// --- PingController

std::string PingController::GetHost(std::string hostOrUrl) {
  const std::string withoutScheme =
      base::Replace(base::Replace(std::move(hostOrUrl), "https://", ""), "http://", "");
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
  // IsConnected() returns false if there is no address to ping, for example because the host lookup has
  // failed.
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
    const bool haveAllFailed = _failures == _items.size();
    if (hasResponse || haveAllFailed) FinishCheck(hasResponse);
  };
  for (PingIpItem& item : _items) item.Ping(onPingEnded);
  return _lastCallbackId;
}

void PingController::RemovePingCallback(CallbackId callback) {
  if (_callbacks.erase(callback) > 0 && _callbacks.empty()) FinishCheck(false);
}

void PingController::FinishCheck(bool hasInternet) {
  for (PingIpItem& item : _items) item.AbortPing();
  for (const auto& [id, callback] : std::exchange(_callbacks, {}))
    if (callback) callback(hasInternet);
}

}  // namespace content

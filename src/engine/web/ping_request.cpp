/*
 * Times a ping from construction to the first poll that finds a response. With a probe address,
 * the constructor starts a HEAD request for polling to inspect; otherwise the device's state at
 * construction decides. Poll often, because the wait until the next poll counts too.
 */
#include "engine/web/ping_request.h"

#include <arpa/inet.h>

#include "engine/engine.h"
#include "engine/web/transport.h"

namespace engine {

bool IsIpAddress(const std::string& text) {
  // The 16 bytes of an in6_addr also have room for the 4 bytes of an IPv4 address.
  in6_addr address;
  return inet_pton(AF_INET, text.c_str(), &address) == 1 || inet_pton(AF_INET6, text.c_str(), &address) == 1;
}

PingRequest::PingRequest(Engine& engine)
    : _engine(engine),
      _startTime(engine.GetRuntime().clock->Monotonic()),
      _wasOnline(engine.GetDevice().reachability != Reachability::None) {
  const std::string probeAddress = engine.GetWeb().GetTransport().ProbeAddress();
  if (probeAddress.empty()) return;
  _probeRequest = engine.GetWeb().Make(Method::Head, probeAddress);
  _probeRequest->Start();
}

std::optional<int> PingRequest::PollResponseMilliseconds() {
  // Keep the first result; measuring again would make it grow with each poll.
  if (_responseMilliseconds) return _responseMilliseconds;

  constexpr double SimulatedResponseSeconds = 0.03;
  const double secondsPassed = _engine.GetRuntime().clock->Monotonic() - _startTime;
  const bool isSimulated = !_probeRequest;
  // An HTTP error also shows that the host is reachable.
  const bool hasResponse = isSimulated ? _wasOnline && secondsPassed >= SimulatedResponseSeconds
                                       : _probeRequest->IsDone() && _probeRequest->Response().status > 0;
  if (hasResponse) _responseMilliseconds = static_cast<int>(std::min(secondsPassed * 1000, 1e9));
  return _responseMilliseconds;
}

}  // namespace engine

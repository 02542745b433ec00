#include "engine/web/ping_request.h"

#include <arpa/inet.h>

#include "engine/engine.h"
#include "engine/web/transport.h"

namespace engine {

bool IsIpAddress(const std::string& text) {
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

bool PingRequest::HasResponse(double secondsPassed) const {
  constexpr double SimulatedResponseSeconds = 0.03;
  const bool isNetworkSimulated = !_probeRequest;
  if (isNetworkSimulated) return _wasOnline && secondsPassed >= SimulatedResponseSeconds;
  // An HTTP error also shows that the host is reachable.
  return _probeRequest->IsDone() && _probeRequest->Response().status > 0;
}

std::optional<int> PingRequest::PollResponseMilliseconds() {
  if (_responseMilliseconds) return _responseMilliseconds;
  const double secondsPassed = _engine.GetRuntime().clock->Monotonic() - _startTime;
  if (HasResponse(secondsPassed))
    _responseMilliseconds = static_cast<int>(std::min(secondsPassed * 1000, 1e9));
  return _responseMilliseconds;
}

}  // namespace engine

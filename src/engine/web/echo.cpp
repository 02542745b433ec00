/*
 * Times a reply on the runtime's monotonic clock. The constructor notes the start and, if the
 * transport gives a probe address, starts a HEAD request to it; ReplyMilliseconds() then polls for
 * the answer.
 */
#include "engine/web/echo.h"

#include <arpa/inet.h>

#include "engine/engine.h"
#include "engine/web/transport.h"

namespace engine {

bool IsIpAddress(const std::string& text) {
  in6_addr address;
  return inet_pton(AF_INET, text.c_str(), &address) == 1 || inet_pton(AF_INET6, text.c_str(), &address) == 1;
}

Echo::Echo(Engine& engine)
    : _engine(engine),
      _startTime(engine.GetRuntime().clock->Monotonic()),
      _wasOnline(engine.GetDevice().reachability != Reachability::None) {
  const std::string probe = engine.GetWeb().GetTransport().ProbeAddress();
  if (probe.empty()) return;
  _probe = engine.GetWeb().Make(Method::Head, probe);
  _probe->Start();
}

std::optional<int> Echo::ReplyMilliseconds() {
  constexpr double DeviceDelay = 0.03;
  const double passed = _engine.GetRuntime().clock->Monotonic() - _startTime;
  // An HTTP error also shows that the host is reachable.
  const bool isAnswered =
      _probe ? _probe->IsDone() && _probe->Response().status > 0 : _wasOnline && passed >= DeviceDelay;
  // Set once, at the first poll that sees the answer, so 42.7 ms becomes 42 and stays so. The cap
  // keeps the cast within the range of int.
  if (!_reply && isAnswered) _reply = static_cast<int>(std::min(passed * 1000, 1e9));
  return _reply;
}

}  // namespace engine

// Simulates a ping, because desktop programs usually aren't allowed to send ICMP packets. It sends a web
// request to the transport's probe address instead. If the transport has no such address, no request is sent,
// and the ping succeeds if the simulated device was online when the ping began.
#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/web/web.h"

namespace engine {

bool IsIpAddress(const std::string& text);  // IPv4 or IPv6

class PingRequest {
 public:
  explicit PingRequest(Engine& engine);           // sends the ping; destroying the object cancels it
  std::optional<int> PollResponseMilliseconds();  // std::nullopt until there is a reply

 private:
  Engine& _engine;
  double _startTime;
  bool _wasOnline;  // whether the device was online when the ping was sent
  std::unique_ptr<WebRequest> _probeRequest;
  std::optional<int> _responseMilliseconds;
};

}  // namespace engine

// A ping. A desktop program may not send ICMP packets, so the answer comes from whoever stands for the
// internet: the transport's probe address, or without one the device itself whenever it is reachable.
#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/web/web.h"

namespace engine {

bool IsIpAddress(const std::string& text);  // of version 4 or 6

class Echo {
 public:
  explicit Echo(Engine& engine);           // sends it; dropping it cancels it
  std::optional<int> ReplyMilliseconds();  // none while there is no answer

 private:
  Engine& _engine;
  double _startTime;
  bool _hasLeft;  // the device was reachable
  std::unique_ptr<WebRequest> _probe;
  std::optional<int> _reply;
};

}  // namespace engine

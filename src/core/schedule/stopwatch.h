// Measures how long the player takes to do something, for analytics. Includes the time in the background.
#pragma once

#include "core/schedule/moments.h"

namespace core {

class Stopwatch {
 public:
  void Restart() { _start = UtcNow(); }
  float Seconds() const { return static_cast<float>((UtcNow() - _start).TotalSeconds()); }

 private:
  UtcTime _start;
};

}  // namespace core

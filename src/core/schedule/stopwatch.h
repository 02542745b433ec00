// How long the player has taken, as analytics are told: by the device's clock, so absences count.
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

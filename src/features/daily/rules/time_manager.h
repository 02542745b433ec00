// The daily challenge uses the device's local date. The server's date only helps to explain a failed
// download.
#pragma once

#include "base/runtime.h"

namespace daily {

struct DailyChallengeTimeManager {
  static base::DateTime Now() { return base::Runtime::Current().clock->Now(); }
  // The date has no time zone. Otherwise, a stored day could become another day when the player travels.
  static base::DateTime Today() { return Now().Date().WithKind(base::DateKind::Unspecified); }
  static int GetTime1s(base::DateTime start) { return static_cast<int>((Now() - start).TotalSeconds()); }
};

inline base::DateTime Today() {
  return DailyChallengeTimeManager::Today();
}

}  // namespace daily

// The daily challenge uses the device's local date, not the server's.
#pragma once

#include "base/runtime.h"

namespace daily {

struct DailyChallengeTimeManager {
  static base::DateTime Now() { return base::Runtime::Current().clock->Now(); }
  // Without a time zone, so that stored days stay the same when the player travels.
  static base::DateTime Today() { return Now().Date().WithKind(base::DateKind::Unspecified); }
  static int GetTime1s(base::DateTime start) { return static_cast<int>((Now() - start).TotalSeconds()); }
};

inline base::DateTime Today() {
  return DailyChallengeTimeManager::Today();
}

}  // namespace daily

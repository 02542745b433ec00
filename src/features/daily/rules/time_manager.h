// The daily challenge lives on the device's local date. The server's only explains a failure.
#pragma once

#include "base/runtime.h"

namespace daily {

struct DailyChallengeTimeManager {
  static base::DateTime Now() { return base::Runtime::Current().clock->Now(); }
  // Without a zone: a day stays the same day wherever the device is taken.
  static base::DateTime Today() { return Now().Date().WithKind(base::DateKind::Unspecified); }
  static int GetTime1s(base::DateTime start) { return static_cast<int>((Now() - start).TotalSeconds()); }
};

inline base::DateTime Today() {
  return DailyChallengeTimeManager::Today();
}

}  // namespace daily

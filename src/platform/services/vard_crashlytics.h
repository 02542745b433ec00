// Adds logged exceptions, and optionally errors, to the crash reports, even though they don't crash the game.
// To limit the number of reports, at most two messages from the same place in the code are reported.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // Reports only exceptions from the module `serialization` until StartReportingAllExceptions() is called.
  VardCrashlytics();
  // From now on, reports exceptions from all modules and, if `reportsErrors` is true, also errors. For each
  // place in the code, only the first message and message number `spamCount` are reported. The second report
  // is marked as "[spam]". Only the first call of this function has an effect.
  void StartReportingAllExceptions(int spamCount = 2, bool reportsErrors = false);

  // `message` has the form "Type: reason". `stacktrace` has lines such as "Menu.Open () (at menu/start:0)".
  void LogException(std::string_view message, std::string_view stacktrace);

 private:
  bool IsReported(const base::LogEntry& entry) const;

  int _spamCount = 2;
  bool _reportsAllExceptions = false;
  bool _reportsErrors = false;
  std::map<std::string, int, std::less<>> _exceptionCounts;
  base::Subscription _logged;
};

}  // namespace platform

// Adds logged exceptions and errors to the crash reports, although the game continues. To limit their number,
// only two messages from the same place in the code are reported.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // Reports only exceptions from the module `serialization` until ReportLoggedExceptions() is called.
  VardCrashlytics();
  // From now on, reports all logged exceptions and, if `errorAsNonFatal` is true, all logged errors. For each
  // place in the code, reports the first message, and the one with the number `spamCount`, marked as
  // "[spam]". Only the first call has an effect.
  void ReportLoggedExceptions(int spamCount = 2, bool errorAsNonFatal = false);

  // `message` has the form "Type: reason". `stacktrace` has lines such as "Menu.Open () (at menu/start:0)".
  void LogException(std::string_view message, std::string_view stacktrace);

 private:
  bool IsReported(const base::LogEntry& entry) const;

  int _spamCount = 2;
  bool _reportsAllExceptions = false;
  bool _errorAsNonFatal = false;
  std::map<std::string, int, std::less<>> _exceptionCounts;
  base::Subscription _logged;
};

}  // namespace platform

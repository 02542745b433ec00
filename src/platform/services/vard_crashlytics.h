// Adds logged exceptions and errors to the crash reports, although the game continues. Messages from the same
// place in the code are considered the same problem: the first one is reported, a later one is reported again
// as "[spam]", and all others are ignored.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // At first, only reports exceptions from the module `serialization`, because saved data is read before
  // other code can call ReportLoggedExceptions().
  VardCrashlytics();
  // From now on, reports all logged exceptions, and with `errorAsNonFatal` also all logged errors. Of several
  // messages from the same place in the code, only the first one is reported, and later the one with the
  // number `spamCount`, marked as "[spam]". Only the first call of this function has an effect.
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

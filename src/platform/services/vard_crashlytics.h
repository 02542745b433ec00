// Sends logged exceptions and errors to the crash reports while the game continues. Messages from the same
// place in the code count as the same problem: the first is reported, a later one is reported again as
// "[spam]", and all others are ignored.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // At first, only exceptions of the module `serialization` are reported, because saved data is read before
  // anyone can call HearTheLog.
  VardCrashlytics();
  // From now on, reports every logged exception, and with `errorAsNonFatal` also every logged error.
  // `spamCount` is the number of the occurrence that is reported as "[spam]". Only the first call has an
  // effect.
  void HearTheLog(int spamCount = 2, bool errorAsNonFatal = false);

  // `message` has the form "Type: reason". `stacktrace` has lines such as "Menu.Open () (at menu/start:0)".
  void LogException(std::string_view message, std::string_view stacktrace);

 private:
  bool IsReported(const base::LogEntry& entry) const;

  int _spamCount = 2;
  bool _reportsAllExceptions = false;
  bool _errorAsNonFatal = false;
  std::map<std::string, int, std::less<>> _exceptions;
  base::Subscription _logged;
};

}  // namespace platform

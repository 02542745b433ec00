// Sends failures to the crash reports without ending the game. One that comes again is marked the second time
// and then left out: what tells failures apart is their place.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // At first it takes only the serializer's failures from the log: saves are read from the very start.
  VardCrashlytics();
  // From now on every logged exception, and with `errorAsNonFatal` every error. `spamCount`: which
  // occurrence is reported once more. The first call counts.
  void HearTheLog(int spamCount = 2, bool errorAsNonFatal = false);

  // "Type: reason", and lines such as "Menu.Open () (at menu/start:0)".
  void LogException(std::string_view message, std::string_view stacktrace);

 private:
  bool IsReported(const base::LogEntry& entry) const;

  int _spamCount = 2;
  bool _hearsTheLog = false;
  bool _errorAsNonFatal = false;
  std::map<std::string, int, std::less<>> _exceptions;
  base::Subscription _logged;
};

}  // namespace platform

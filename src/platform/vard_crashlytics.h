// Sends failures to the crash reports without ending the game. It hears every exception that is logged. One
// that comes again is marked the second time and then left out: what tells failures apart is their place.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/runtime.h"

namespace platform {

class VardCrashlytics {
 public:
  // `spamCount`: which repetition is reported once more. `errorAsNonFatal`: logged errors, too.
  explicit VardCrashlytics(int spamCount = 2, bool errorAsNonFatal = false);

  // "Type: reason", and lines such as "Menu.Open () (at menu/start:0)".
  void LogException(std::string_view message, std::string_view stacktrace);

 private:
  int _spamCount;
  std::map<std::string, int, std::less<>> _exceptions;
  base::Subscription _logged;
};

}  // namespace platform

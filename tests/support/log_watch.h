// Fails the test when something logs an error, or a missing picture, text or window, that the test has not
// announced; and when it does not log one that it has.
//
//   LogWatch log;                          // of the present runtime
//   log.Expect("unreadable level");        // a part of the message or the place
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "base/runtime.h"

namespace test {

class LogWatch {
 public:
  explicit LogWatch(base::Runtime& runtime = base::Runtime::Current()) { Attach(runtime); }
  LogWatch(const LogWatch&) = delete;
  LogWatch& operator=(const LogWatch&) = delete;
  ~LogWatch();

  void Attach(base::Runtime& runtime);
  // One such entry is to come.
  void Expect(std::string part) { _expected.push_back(std::move(part)); }
  const std::vector<base::LogEntry>& Entries() const { return _entries; }

 private:
  void Hear(const base::LogEntry& entry);

  std::vector<std::string> _expected;
  std::vector<base::LogEntry> _entries;
  base::Subscription _subscription;
};

}  // namespace test

// Fails a test if the game logs an error, or a warning about a missing picture, text, character or window. If
// a test expects such a log entry, it must call `Expect` first. It then fails if the entry is never logged.
//
//   LogWatch log;                          // watches the current runtime
//   log.Expect("unreadable level");        // a part of the message or of the place where it is logged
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
  // Expects one error, or one warning about missing content, that contains this text.
  void Expect(std::string partOfMessage) { _expected.push_back(std::move(partOfMessage)); }
  const std::vector<base::LogEntry>& Entries() const { return _entries; }

 private:
  void CheckEntry(const base::LogEntry& entry);

  std::vector<std::string> _expected;
  std::vector<base::LogEntry> _entries;
  base::Subscription _subscription;
};

}  // namespace test

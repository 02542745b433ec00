// Fails the test when something logs an error that the test has not announced, or does not log one that it
// has.
//
//   LogWatch log;                          // of the present runtime
//   log.Expect("unreadable level");        // a part of the message or the place
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "base/runtime.h"

namespace test {

class LogWatch {
 public:
  explicit LogWatch(base::Runtime& runtime = base::Runtime::Current()) { Attach(runtime); }
  LogWatch(const LogWatch&) = delete;
  LogWatch& operator=(const LogWatch&) = delete;
  ~LogWatch() {
    for (const std::string& part : _expected) ADD_FAILURE() << "never logged: " << part;
  }

  void Attach(base::Runtime& runtime) {
    _subscription = runtime.logged.Subscribe([this](const base::LogEntry& entry) { Hear(entry); });
  }
  // One entry of kind error or exception is to come.
  void Expect(std::string part) { _expected.push_back(std::move(part)); }
  const std::vector<base::LogEntry>& Entries() const { return _entries; }

  bool failsOnMissingContent = false;

 private:
  // The game only warns of a missing picture, text, character or window, and goes on.
  static bool IsMissingContent(const base::LogEntry& entry) {
    constexpr std::string_view Places[]{"Assets.Find", "[Localization]", "Fonts.FontFor",
                                        "WindowsByRecord.Open"};
    return entry.kind == base::LogKind::Warning && std::ranges::count(Places, entry.place) > 0;
  }
  void Hear(const base::LogEntry& entry) {
    _entries.push_back(entry);
    const bool isError = entry.kind == base::LogKind::Error || entry.kind == base::LogKind::Exception;
    if (!isError && !(failsOnMissingContent && IsMissingContent(entry))) return;
    const std::string whole = entry.place + ": " + entry.message;
    const auto announced = std::find_if(_expected.begin(), _expected.end(), [&](const std::string& part) {
      return whole.find(part) != std::string::npos;
    });
    if (announced == _expected.end())
      ADD_FAILURE() << "logged: " << whole;
    else
      _expected.erase(announced);
  }

  std::vector<std::string> _expected;
  std::vector<base::LogEntry> _entries;
  base::Subscription _subscription;
};

}  // namespace test

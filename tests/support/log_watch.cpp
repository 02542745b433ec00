#include "tests/support/log_watch.h"

#include <algorithm>

#include "tools/drive/log_rules.h"

namespace test {

LogWatch::~LogWatch() {
  for (const std::string& message : _expected)
    ADD_FAILURE() << "expected log message is missing: " << message;
}

void LogWatch::Attach(base::Runtime& runtime) {
  _subscription = runtime.logged.Subscribe([this](const base::LogEntry& entry) { CheckEntry(entry); });
}

void LogWatch::CheckEntry(const base::LogEntry& entry) {
  _entries.push_back(entry);
  if (!drive::IsFailure(entry)) return;
  const std::string message = entry.source + ": " + entry.message;
  const auto expected = std::ranges::find_if(_expected, [&](const std::string& partOfMessage) {
    return message.find(partOfMessage) != std::string::npos;
  });
  if (expected == _expected.end())
    ADD_FAILURE() << "unexpected log message: " << message;
  else
    _expected.erase(expected);
}

}  // namespace test

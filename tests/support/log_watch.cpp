#include "tests/support/log_watch.h"

#include <algorithm>

#include "tools/drive/log_rules.h"

namespace test {

LogWatch::~LogWatch() {
  for (const std::string& part : _expected) ADD_FAILURE() << "expected log message is missing: " << part;
}

void LogWatch::Attach(base::Runtime& runtime) {
  _subscription = runtime.logged.Subscribe([this](const base::LogEntry& entry) { CheckEntry(entry); });
}

void LogWatch::CheckEntry(const base::LogEntry& entry) {
  _entries.push_back(entry);
  if (!drive::IsFailure(entry)) return;
  const std::string whole = entry.source + ": " + entry.message;
  const auto announced = std::find_if(_expected.begin(), _expected.end(), [&](const std::string& part) {
    return whole.find(part) != std::string::npos;
  });
  if (announced == _expected.end())
    ADD_FAILURE() << "unexpected log message: " << whole;
  else
    _expected.erase(announced);
}

}  // namespace test

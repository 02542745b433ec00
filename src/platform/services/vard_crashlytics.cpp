/*
 * Listens to the game's log and sends selected entries to the native crash reporter. IsReported()
 * chooses by kind and source, LogException() counts entries from the same place to limit repeats,
 * and SendReport() builds the text.
 */
#include "platform/services/vard_crashlytics.h"

#include "base/text.h"
#include "platform/native/android_invoker.h"
#include "platform/services/stack_trace.h"
#include "serialization/log_source.h"

namespace platform {

namespace {
constexpr std::size_t ComparedCharacters = 100;

void SendReport(std::string_view message, std::string_view stacktrace) {
  // Splits at the first colon: "IOException: disk: full" gives the name "IOException" and the
  // reason "disk: full". A message without a colon gets the name "Exception".
  const std::size_t colon = message.find(':');
  const bool hasTypeName = colon != std::string_view::npos;
  const std::string name(hasTypeName ? base::Trim(message.substr(0, colon)) : "Exception");
  const std::string reason(hasTypeName ? base::Trim(message.substr(colon + 1)) : message);
  // While the game shuts down, the native layer can no longer be called.
  if (!AndroidInvoker::IsPresent()) return;
  AndroidInvoker::CallStatic(AndroidModule::Crashlytics, "LogEngineException",
                             name + " : " + reason + ". " + std::string(stacktrace),
                             ConvertStackTraceToJson(stacktrace));
}
}  // namespace

VardCrashlytics::VardCrashlytics()
    : _logged(base::Runtime::Current().logged.Subscribe([this](const base::LogEntry& entry) {
        if (IsReported(entry)) LogException(entry.message, entry.source);
      })) {}

void VardCrashlytics::StartReportingAllExceptions(int spamCount, bool reportsErrors) {
  if (_reportsAllExceptions) return;
  _reportsAllExceptions = true;
  _spamCount = spamCount;
  _reportsErrors = reportsErrors;
}

// Errors depend only on `_reportsErrors`, whatever their source.
bool VardCrashlytics::IsReported(const base::LogEntry& entry) const {
  if (entry.kind == base::LogKind::Error) return _reportsErrors;
  return entry.kind == base::LogKind::Exception &&
         (_reportsAllExceptions || entry.source.starts_with(serialization::LogSource));
}

void VardCrashlytics::LogException(std::string_view message, std::string_view stacktrace) {
  // The start of the stack trace identifies the place. It is cut by code points, not bytes, so no
  // UTF-8 character is split. Entries without a stack trace share one counter.
  const std::u32string comparedPart = base::ToCodePoints(stacktrace).substr(0, ComparedCharacters);
  const int count = ++_exceptionCounts[base::ToUtf8(comparedPart)];
  // With the default `_spamCount` of 2, the first two entries are sent and the third is dropped.
  // With 1, only the first is sent.
  if (count == 1)
    SendReport(message, stacktrace);
  else if (count == _spamCount)
    SendReport("[spam] " + std::string(message), stacktrace);
}

}  // namespace platform

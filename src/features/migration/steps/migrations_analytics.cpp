/*
 * Sends the analytics events of the import and measures how long its stages take. A start event
 * stores the time and the stage number, and the end event computes the duration from that time, so
 * stages must run one at a time, with the start sent before the end. The skip and failure events
 * don't use this state.
 */
#include "features/migration/steps/migrations_analytics.h"

#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/services/type_key.h"
#include "platform/analytics/vardimont_analytics.h"

namespace migration {

using platform::VardimontAnalytics;

namespace {
// Counted in code points, so that the cut can't split a UTF-8 sequence.
constexpr std::size_t MaxMessageLength = 128;
}  // namespace

std::string MigrationsAnalytics::FormatException(const std::exception& exception) {
  std::u32string message = base::ToCodePoints(exception.what());
  // A message of 200 code points becomes 128 plus three dots, 131 in all.
  if (message.size() > MaxMessageLength) message = message.substr(0, MaxMessageLength) + U"...";
  return core::TypeKey::OfObject(exception).ShortName() + " " + base::ToUtf8(message);
}

void MigrationsAnalytics::SendMigrationStartEvent(int stage) {
  _stageStartTime = base::Runtime::Current().clock->UtcNow();
  _lastStartedStage = stage;
  VardimontAnalytics::Create("migration_start").AddParam("stage", stage).Send();
}

void MigrationsAnalytics::SendMigrationEndEvent(int stage, bool isSuccess,
                                                const std::optional<std::string>& issue) {
  // The duration runs from the latest start event, whichever `stage` is passed.
  const base::TimeSpan duration = base::Runtime::Current().clock->UtcNow() - _stageStartTime;
  VardimontAnalytics event = VardimontAnalytics::Create("migration_finish");
  event.AddParam("stage", stage)
      .AddParam("time_1s", base::RoundToInt(duration.TotalSeconds()))
      .AddParam("status", isSuccess ? "success" : "fail");
  if (issue) event.AddParamWithValidation("issue", *issue);
  event.Send();
}

void MigrationsAnalytics::AdditionalMigrationStep(const std::function<void()>& step) {
  constexpr bool Success = true, Failure = false;
  // If stage 4 was the last one started, this sends 5 and also stores it, so both calls below
  // report stage 5.
  SendMigrationStartEvent(_lastStartedStage + 1);
  try {
    step();
    SendMigrationEndEvent(_lastStartedStage, Success);
  } catch (const std::exception& exception) {
    SendMigrationEndEvent(_lastStartedStage, Failure, FormatException(exception));
  }
}

void MigrationsAnalytics::SendMigrationSkipped() {
  VardimontAnalytics::Create("migration_skipped").Send();
}

void MigrationsAnalytics::SendMigrationFailEvent(int attempt, std::string_view deviceModel,
                                                 std::string_view applicationVersion,
                                                 std::int64_t availableDiskBytes) {
  VardimontAnalytics::Create("migration_fail")
      .AddParam("attempt", attempt)
      .AddParam("device_model", deviceModel)
      .AddParam("version", applicationVersion)
      .AddParam("available_disk_bytes", availableDiskBytes)
      .Send();
}

void MigrationsAnalytics::SendDcMigrationFailEvent(std::string_view dcDate) {
  VardimontAnalytics::Create("dc_migration_fail").AddParam("dc_date", dcDate).Send();
}

}  // namespace migration

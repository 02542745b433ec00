// Analytics events for the import of data from the old Android and iOS apps (migration). Each stage sends one
// event when it starts, and one when it ends.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/date_time.h"

namespace migration {

class MigrationsAnalytics {
 public:
  void SendMigrationStartEvent(int stage);
  void SendMigrationEndEvent(int stage, bool isSuccess, const std::optional<std::string>& issue = {});
  // Runs `step` as the next stage. If it throws a std::exception, reports the stage as failed and doesn't
  // rethrow.
  void AdditionalMigrationStep(const std::function<void()>& step);

  // Returns the exception's type and the first 128 characters of its message.
  static std::string FormatException(const std::exception& exception);
  static void SendMigrationSkipped();
  static void SendMigrationFailEvent(int attempt, std::string_view deviceModel,
                                     std::string_view applicationVersion, std::int64_t availableDiskBytes);
  static void SendDcMigrationFailEvent(std::string_view dcDate);

 private:
  base::DateTime _stageStartTime;
  int _lastStartedStage = 0;
};

}  // namespace migration

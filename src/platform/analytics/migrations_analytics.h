// The take-over of data from earlier versions: one stage at a time, each with its start, end and length.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/date_time.h"

namespace platform {

class MigrationsAnalytics {
 public:
  void SendMigrationStartEvent(int step);
  void SendMigrationEndEvent(int stage, bool isSuccess, const std::optional<std::string>& issue = {});
  // As the stage after the last one. What it throws is told as its issue and goes no further.
  void AdditionalMigrationStep(const std::function<void()>& step);

  static std::string FormatException(const std::exception& exception);  // its type and how its message begins
  static void SendMigrationSkipped();
  static void SendMigrationFailEvent(int attempt, std::string_view deviceModel,
                                     std::string_view applicationVersion, std::int64_t availableDiskBytes);
  static void SendDcMigrationFailEvent(std::string_view dcDate);

 private:
  base::DateTime _startStepTime;
  int _startedStepIndex = 0;
};

}  // namespace platform

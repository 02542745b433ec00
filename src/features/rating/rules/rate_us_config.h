// Settings that decide when the player is asked to rate the game. The defaults are in config/rating, and the
// remote configuration can override them.
#pragma once

#include <vector>

#include "core/settings/config_controller.h"
#include "engine/scene/fields.h"

namespace rating {

struct RateUsConfig {
  static constexpr std::string_view RecordName = "RateUsConfig";

  bool IsEnabled = true;
  // The numbers of wins at which the first prompts are due.
  std::vector<int> Impressions;
  // The number of wins between two prompts, after all `Impressions` have been used.
  int Interval = 0;
  // Limits for lost levels; negative numbers mean no limit. The player may have lost at most
  // `ActualLevelError` levels directly before the last win. Before the `PrevLevelCounted` wins that preceded
  // it, the player may have lost at most `PrevLevelError` levels in total.
  int PrevLevelCounted = 0;
  int ActualLevelError = 0;
  int PrevLevelError = 0;
  // After a prompt, a crash or a freeze, no prompt is shown for this number of days. 0 or less means no such
  // pause.
  int DaysAfterRate = 0;
  int DaysAfterCrash = 0;
  int DaysAfterAnr = 0;
  bool CustomUiForAndroid = true;  // true: our own window, false: the system's dialog
  int CustomSortingOrder = 10;

  void Describe(engine::Fields& fields);
  RateUsConfig With(const core::IConfigController& remote) const;
};

}  // namespace rating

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
  // The first prompts are due after these numbers of wins.
  std::vector<int> Impressions;
  // The number of wins between two prompts, after all `Impressions` have been used.
  int Interval = 0;
  // No prompt is shown if the player has lost too many levels. `ActualLevelError` limits the levels lost
  // directly before the last win. `PrevLevelError` limits the total number of levels lost before the
  // `PrevLevelCounted` wins that preceded it. Negative numbers mean no limit.
  int PrevLevelCounted = 0;
  int ActualLevelError = 0;
  int PrevLevelError = 0;
  // For how many days no prompt is shown after a prompt, a crash or a freeze. If a number is 0 or less, there
  // is no such pause.
  int DaysAfterRate = 0;
  int DaysAfterCrash = 0;
  int DaysAfterAnr = 0;
  bool CustomUiForAndroid = true;  // true: our own window, false: the system's dialog
  int CustomSortingOrder = 10;

  void Describe(engine::Fields& fields);
  RateUsConfig MergeRemoteValues(const core::IConfigController& remoteConfig) const;
};

}  // namespace rating

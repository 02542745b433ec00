// Settings that decide when the player is asked to rate the game. The remote configuration can override the
// defaults in config/rating.
#pragma once

#include <vector>

#include "core/settings/config_controller.h"
#include "engine/scene/fields.h"

namespace rating {

struct RateUsConfig {
  static constexpr std::string_view RecordName = "RateUsConfig";

  bool IsEnabled = true;
  // The first prompts are shown after these numbers of wins.
  std::vector<int> Impressions;
  // Once all `Impressions` have been used, another prompt is shown every `Interval` wins.
  int Interval = 0;
  // No prompt is shown if the player has recently lost too many levels. Negative limits are ignored.
  //   ActualLevelError: the maximum number of levels lost between the last two wins
  //   PrevLevelCounted: how many earlier wins are also taken into account
  //   PrevLevelError: the maximum total of levels lost before these earlier wins
  int PrevLevelCounted = 0;
  int ActualLevelError = 0;
  int PrevLevelError = 0;
  // No prompt is shown for this many days after the last prompt, crash or freeze. Zero or less turns the rule
  // off.
  int DaysAfterRate = 0;
  int DaysAfterCrash = 0;
  int DaysAfterAnr = 0;
  bool CustomUiForAndroid = true;  // true: our own window, false: the system's dialog
  int CustomSortingOrder = 10;

  void Describe(engine::Fields& fields);
  RateUsConfig MergeRemoteValues(const core::IConfigController& remoteConfig) const;
};

}  // namespace rating
